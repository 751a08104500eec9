/** A page's words: as a picture or painted from its PDF, with the sharper pictures of its articles below them. */
import { type StyleProp, View, type ViewStyle } from 'react-native'
import { getActivePSetup } from '../../../../../lib/core/Services'
import { EPaperImageType } from '../../../../../lib/store/model/EPaperImage'
import type { Page } from '../../../../../lib/store/model/Page'
import type { NewspaperIssue } from '../../../../../lib/store/NewspaperIssue'
import { PlatformUtils } from '../../../../../lib/utils/PlatformUtils'
import type { Size } from '../../pageTypes'
import { PageHr } from './PageHr'
import { getImagePath, PageImage } from './PageImage'
import { type PageArea, Pdf } from './Pdf'

export type PageTextProps = {
  newspaper: NewspaperIssue
  page: Page
  size: Size
  zoom: number
  visibleArea: PageArea
  /** Besides the page's own pictures those of its articles are wanted. */
  showHr: boolean
  /** Also those of advertisements and of the layout. */
  showEinkHr: boolean
  /** The zoom has passed the threshold of the sharpest texts. */
  showPdf: boolean
  style?: StyleProp<ViewStyle>
  isVisible: boolean
  onDrawn?: () => void
}

/** In pixels, for papers that name no width. */
const PNG_WIDTH_LIMIT = 1080

export function PageText(props: PageTextProps) {
  const { newspaper, page, size, zoom, visibleArea, showHr, showEinkHr, showPdf, style, isVisible, onDrawn } =
    props
  const { pngWidthLimit, considerPixelRatioInPNGGeneration } = getActivePSetup()
  const path = getImagePath(page, EPaperImageType.TEXT)
  const isGif = page.getTextImage()?.isTextGIF()
  return (
    <View pointerEvents="none" style={[style, { opacity: isVisible ? 1 : 0 }]}>
      {isGif && <PageImage page={page} type={EPaperImageType.TEXT} style={style} onDrawn={onDrawn} />}
      {showHr && newspaper && (
        <PageHr
          size={size}
          style={style}
          newspaper={newspaper}
          page={page}
          showAll={showEinkHr}
          visibleArea={visibleArea}
          hrProps={{ skipEmpty: PlatformUtils.isEInk() }}
        />
      )}
      {path && (
        <Pdf
          path={path}
          size={size}
          zoom={zoom}
          visibleArea={visibleArea}
          isDoubleTruck={page.isDoubleTruck()}
          thumbnailClear={showPdf}
          thumbnailMaxWidth={pngWidthLimit || PNG_WIDTH_LIMIT}
          thumbnailRatio={considerPixelRatioInPNGGeneration ? PlatformUtils.info.pixelRatio : 1}
          style={style}
          onPdfDrawn={onDrawn}
        />
      )}
    </View>
  )
}
