/** One of a page's stored pictures, stretched over the page, so that all of them meet whatever their sizes in pixels. */
import type { StyleProp, ViewStyle } from 'react-native'
import { PagePicture } from '../../../../../host/images/PagePicture'
import { EPaperImageType } from '../../../../../lib/store/model/EPaperImage'
import type { Page } from '../../../../../lib/store/model/Page'
import { VelmoraFileUtils } from '../../../../../lib/store/VelmoraFileUtils'
import { ProgressCircle } from '../../../../shared/progress/ProgressCircle'

type PageImageProps = {
  page: Page
  /** An `EPaperImageType`. */
  type: string
  style?: StyleProp<ViewStyle>
  /** Others lie over it: only its place is kept. */
  isCovered?: boolean
  onDrawn?: () => void
}

export function PageImage({ page, type, style, isCovered, onDrawn }: PageImageProps) {
  const isLow = type === EPaperImageType.LOW
  const path = getImagePath(page, type)
  if (!path) return isLow ? <ProgressCircle /> : null
  const uri = isCovered ? undefined : `file://${path}`
  return <PagePicture uri={uri} style={style} isFirst={isLow} onDrawn={onDrawn} />
}

export function getImagePath(page: Page, type: string): string | undefined {
  const image = page.getImageByType(type)
  return image && `${VelmoraFileUtils.getFolivoxBaseDirectory()}/${image.getBase64()}`
}
