/** One rectangle of a page's stored picture, stretched over the view. */
import { Component } from 'react'
import { type StyleProp, View, type ViewStyle } from 'react-native'
import { PagePicture } from '../../../../host/images/PagePicture'
import { JSUtils } from '../../../../lib/utils/JSUtils'
import type { Size } from '../../pages-layout-manager/pageTypes'

/** In the measure of the page's medium picture. */
export type PagePart = { origin: { x: number; y: number }; size: Size }

type GraphBoxProps = {
  /** Absolute. */
  path: string
  coordinates: PagePart
  pageSize: Size
  style?: StyleProp<ViewStyle>
  /** The reader has nothing else to look at yet. */
  isFirst?: boolean
  onDrawn?: () => void
}

export class GraphBox extends Component<GraphBoxProps> {
  override shouldComponentUpdate(props: GraphBoxProps): boolean {
    return !JSUtils.equals(props, this.props)
  }

  override render() {
    const { path, coordinates, pageSize, style, isFirst, onDrawn } = this.props
    return (
      <View pointerEvents="none" style={[style, { overflow: 'hidden' }]}>
        <PagePicture
          uri={`file://${path}`}
          style={placeOfPage(coordinates, pageSize)}
          isFirst={isFirst}
          onDrawn={onDrawn}
        />
      </View>
    )
  }
}

/** Where the whole page lies behind the view that shows its part. Pages run from the left in every language. */
export function placeOfPage({ origin }: PagePart, pageSize: Size): ViewStyle {
  return { position: 'absolute', left: -origin.x, top: -origin.y, ...pageSize }
}
