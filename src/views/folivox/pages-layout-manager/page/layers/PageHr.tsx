/**
 * The pictures of a page's articles in high resolution, for the part of the page that the reader sees. They are laid out in
 * their own pixels, and scaled to the page all at once.
 */
import { Component } from 'react'
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native'
import { EventRegister } from '../../../../../lib/core/EventRegister'
import { FolivoxUtils } from '../../../../../lib/store/FolivoxUtils'
import { type BoxStyle, scaleBox } from '../../../../../lib/store/geometry/boxStyles'
import type { Box } from '../../../../../lib/store/model/Box'
import type { BoxesInfo } from '../../../../../lib/store/model/BoxesInfo'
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

type VisibleBox = HrItem & {
  xmlId: number
  boxId: number
  useImageDimensions: boolean
  style: StyleProp<ViewStyle>
  /** Its picture, or its text, couldn't be had. */
  isMissing: boolean
  onError: () => void
}

export class PageHr extends Component<PageHrProps> {
  /** Those that have been in view: a page can have hundreds, and only what is new in them is to be drawn. */
  readonly #known = new Map<string, VisibleBox>()

  override shouldComponentUpdate({ visibleArea }: PageHrProps): boolean {
    return !JSUtils.equals(visibleArea, this.props.visibleArea)
  }

  override componentWillUnmount(): void {
    EventRegister.emit('FOLIVOX_CLEAR_HIGH_RES_QUEUE')
  }

  _getVisibleBoxes(): { hrScale: number; visibleBoxes: VisibleBox[] } {
    const { page, showAll = true, size, fitWidth = false, visibleArea } = this.props
    const articles = page.getArticles().filter(article => showAll || !(article.isAd() || article.isLayout()))
    const firstInfo = articles[0]?.getBoxesInfo()
    const hrScale = firstInfo ? FolivoxUtils.getHrScale(firstInfo, size, fitWidth) : 1
    const visibleBoxes = articles.flatMap(article => {
      const info = article.getBoxesInfo()
      if (!info) return []
      return article.getBoxes().flatMap(box => {
        if (!(box.getWidth() > 0 && box.getHeight() > 0)) return []
        const boxStyle = FolivoxUtils.getHrStyle(box, info)
        const isSeen = !visibleArea || _boxIntersectVisibleArea(visibleArea, scaleBox(boxStyle, hrScale))
        return isSeen ? [this.#boxOf(article.getXmlId(), box, info, boxStyle)] : []
      })
    })
    return { hrScale, visibleBoxes }
  }

  #boxOf(xmlId: number, box: Box, info: BoxesInfo, boxStyle: BoxStyle): VisibleBox {
    const key = `hr_${xmlId}_${box.getId()}`
    const known = this.#known.get(key)
    if (known && JSUtils.areEqualShallow(known.boxStyle, boxStyle)) return known
    const item: VisibleBox = {
      key,
      xmlId,
      boxId: box.getId(),
      boxStyle,
      useImageDimensions: FolivoxUtils.isBorderBoxToFix(box, info),
      style: [styles.box, boxStyle],
      isMissing: false,
      onError: () => {
        item.isMissing = true
      },
    }
    this.#known.set(key, item)
    return item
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
            // A new style draws it anew, which asks for what is missing.
            style={item.isMissing ? [item.style] : item.style}
            newspaper={newspaper}
            page={page}
            xmlId={item.xmlId}
            boxId={item.boxId}
            useImageDimensions={item.useImageDimensions}
            onGraphError={item.onError}
            onTextError={item.onError}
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
