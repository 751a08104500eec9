/** A picture or video of a gallery, as the gallery screen takes it. Which fields it has depends on where it comes from. */
export type GalleryItem = {
  url: string
  title?: string
  /** How it is shown: "image", "videoStream", or what the news feed names. */
  action: string
  extension?: string
  caption?: string
  thumbnail?: string
  /** Its place in the list that it comes from. Those that can't be shown leave gaps. */
  index?: number
  width?: number
  height?: number
  textColor?: string
  playerId?: string
}
