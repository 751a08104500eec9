/** A picture of an article's text: an entry of its gallery, perhaps the one that is shown above the text. */
export class EPaperArticleImage {
  /** Where it is loaded from: an address, or the picture itself when it was kept on the device. */
  url?: string
  /** The same in high resolution. */
  hrUrl?: string
  /** In pixels, as the text declares it; no number when it doesn't. */
  width?: number
  height?: number
  biggestImage = false
  caption = ''
  /** The element that holds the picture, as markup. */
  tag?: string
  /** Of an article within the article. */
  childArt = false
  /** Stays where it stands in the text. */
  inline = false
  qrCode = false

  setUrl(url: string): void {
    this.url = url
  }
  getUrl(): string | undefined {
    return this.url
  }
  setHrUrl(hrUrl: string): void {
    this.hrUrl = hrUrl
  }
  getHrUrl(): string | undefined {
    return this.hrUrl
  }
  setWidth(width: number): void {
    this.width = width
  }
  getWidth(): number | undefined {
    return this.width
  }
  setHeight(height: number): void {
    this.height = height
  }
  getHeight(): number | undefined {
    return this.height
  }
  setBiggestImage(isBiggest: boolean): void {
    this.biggestImage = isBiggest
  }
  isBiggestImage(): boolean {
    return this.biggestImage
  }
  setCaption(caption?: string): void {
    this.caption = caption?.trim() ?? ''
  }
  getCaption(): string {
    return this.caption
  }
  setTag(tag: string): void {
    this.tag = tag
  }
  getTag(): string | undefined {
    return this.tag
  }
  setChildArt(isChildArt: boolean): void {
    this.childArt = isChildArt
  }
  isChildArt(): boolean {
    return this.childArt
  }
  setInline(inline: boolean): void {
    this.inline = inline
  }
  isInline(): boolean {
    return this.inline
  }
  setQrCode(isQrCode: boolean): void {
    this.qrCode = isQrCode
  }
  isQrCode(): boolean {
    return this.qrCode
  }
}
