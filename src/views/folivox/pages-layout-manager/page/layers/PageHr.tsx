/**
 * The pictures of a page's articles in high resolution, for the part of the page that the reader sees. They are laid out in
 * their own pixels, and scaled to the page all at once.
 */
import { Component } from 'react'
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native'
import { EventRegister } from '../../../../../lib/core/EventRegister'
import { FolivoxUtils } from '../../../../../lib/store/FolivoxUtils'
import { type BoxStyle, scaleBox } from '../../../../../lib/store/geometry/boxStyles'
import type { Page } from '../../../../../lib/store/model/Page'
import type { NewspaperIssue } from '../../../../../lib/store/NewspaperIssue'
import { JSUtils } from '../../../../../lib/utils/JSUtils'
import { HrContainer, type HrItem } from '../../hr/HrContainer'
import type { Size } from '../../pageTypes'
import type { PageArea } from './Pdf'

type PageHrProps = {
  page: Page
  newspaper: NewspaperIssue
  /** Of the page on the screen. */
  size: Size
  fitWidth?: boolean
  style?: StyleProp<ViewStyle>
  /** Without it all of the page counts as seen. */
  visibleArea?: PageArea
  /** Also advertisements, and parts of the layout. */
  showAll?: boolean
  hrProps?: { skipEmpty?: boolean }
}

type VisibleBox = HrItem & { xmlId: number; boxId: number; useImageDimensions: boolean }

export class PageHr extends Component<PageHrProps> {
  override shouldComponentUpdate({ visibleArea }: PageHrProps): boolean {
    return !JSUtils.equals(visibleArea, this.props.visibleArea)
  }

  override componentWillUnmount(): void {
    EventRegister.emit('FOLIVOX_CLEAR_HIGH_RES_QUEUE')
  }

  _getVisibleBoxes(): { hrScale: number; visibleBoxes: VisibleBox[] } {
    const { page, showAll = true, size, fitWidth = false, visibleArea } = this.props
    const data = FolivoxUtils.allPageArticlesHrImages(page, showAll)
    const firstInfo = data[0]?.boxesInfo
    const hrScale = firstInfo ? FolivoxUtils.getHrScale(firstInfo, size, fitWidth) : 1
    const visibleBoxes = data.flatMap(({ xmlId, boxesInfo, boxes }) => {
      if (!boxesInfo) return []
      const items = boxes.map(({ box, graph, text }) => ({
        key: `hr_${xmlId}_${box.getId()}`,
        boxStyle: FolivoxUtils.getHrStyle(box, boxesInfo),
        useImageDimensions: FolivoxUtils.isBorderBoxToFix(box, boxesInfo),
        xmlId,
        boxId: box.getId(),
        path: graph?.getBase64(),
        pathText: text?.getBase64(),
      }))
      return items.filter(
        ({ boxStyle }) => !visibleArea || _boxIntersectVisibleArea(visibleArea, scaleBox(boxStyle, hrScale)),
      )
    })
    return { hrScale, visibleBoxes }
  }

  override render() {
    const { page, newspaper, style, hrProps } = this.props
    const { hrScale, visibleBoxes } = this._getVisibleBoxes()
    return (
      <View pointerEvents="none" style={[style, styles.layer, { transform: [{ scale: hrScale }] }]}>
        {visibleBoxes.map(item => (
          <HrContainer
            key={`fragment_${item.key}`}
            item={item}
            showAll={page.getTextImage()?.isTextGIF()}
            style={[styles.box, item.boxStyle]}
            newspaper={newspaper}
            page={page}
            xmlId={item.xmlId}
            boxId={item.boxId}
            useImageDimensions={item.useImageDimensions}
            {...hrProps}
          />
        ))}
      </View>
    )
  }
}

/** A box that only touches the area's edge is not seen. */
export function _boxIntersectVisibleArea(area: PageArea, box: BoxStyle): boolean {
  return (
    box.start < area.left + area.width &&
    box.start + box.width > area.left &&
    box.top < area.top + area.height &&
    box.top + box.height > area.top
  )
}

const styles = StyleSheet.create({
  layer: { transformOrigin: 'top left' },
  box: { position: 'absolute' },
})
