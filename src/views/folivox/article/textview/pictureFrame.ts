/** How the picture above an article's text lies in its frame. */
import type { ImageProps } from 'react-native'
import { Css } from '../../../shared/css/Css'

type Size = { width: number; height: number }

/** The whole picture in the width of the view, and the strip that is seen while it is closed. */
export type PictureFrame = Size & {
  /** Of the strip. A low picture needs less. */
  minHeight: number
  closedHeight: number
  /** Of the picture against the strip. */
  closedTop: number
  resizeMode: ImageProps['resizeMode']
}

export function pictureFrame(picture: Size, width: number, minHeight: number): PictureFrame {
  const height = (picture.height * width) / picture.width
  const isLow = picture.width > picture.height && height < minHeight
  const closedHeight = isLow ? height : minHeight
  const middle = (closedHeight - height) / 2
  // No gap shows above the picture or below it.
  const closedTop = Math.max(closedHeight - height, Math.min(paperTop(closedHeight, height) ?? middle, 0))
  return { width, height, minHeight, closedHeight, closedTop, resizeMode: isLow ? 'contain' : 'cover' }
}

/** Papers can show another part than the middle. */
function paperTop(minHeight: number, height: number): number | undefined {
  const style = Css.getStyleByCssClasses(['folivox-article-image-center'])
  const { top } = Css.resolvePlaceholders(style, { minHeight, height })
  const number = Number.parseFloat(String(top))
  return Number.isNaN(number) ? undefined : number
}
