/** One rectangle of a page's text file, on a transparent ground, as sharp as the reader sees it. */
import { type StyleProp, View, type ViewStyle } from 'react-native'
import { PdfPage } from '../../../../host/pdf/PdfPage'
import type { PageArea } from '../../pages-layout-manager/page/layers/Pdf'
import type { Size } from '../../pages-layout-manager/pageTypes'
import { type PagePart, placeOfPage } from './GraphBox'

type PdfBoxProps = {
  /** Absolute. */
  path: string
  coordinates: PagePart
  pageSize: Size
  /** Layout units for each unit of the page. */
  scale: number
  /** Of the page: no more than this is painted sharp. */
  visibleArea: PageArea
  /** Pixels of the coarse painting for each unit of the page. */
  coarseRatio: number
  style?: StyleProp<ViewStyle>
  onDrawn: () => void
}

export function PdfBox({ coordinates, pageSize, coarseRatio, style, ...page }: PdfBoxProps) {
  return (
    <View pointerEvents="none" style={[style, { overflow: 'hidden' }]}>
      <PdfPage
        {...page}
        size={pageSize}
        thumbnailRatio={coarseRatio}
        style={placeOfPage(coordinates, pageSize)}
      />
    </View>
  )
}
