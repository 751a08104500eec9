/** A picture of an article's text: an entry of its gallery, perhaps the one that is shown above the text. */
export type EPaperArticleImage = {
  /** Where it is loaded from: an address, or the picture itself when it was kept on the device. */
  url: string
  /** The same in high resolution; empty when there is none. */
  hrUrl: string
  /** In pixels, as the text declares it; no number when it doesn't. */
  width: number
  height: number
  biggestImage: boolean
  caption: string
  /** The element that holds the picture, as markup. */
  tag: string
  /** Of an article within the article. */
  childArt: boolean
  /** Stays where it stands in the text. */
  inline: boolean
  qrCode: boolean
}
