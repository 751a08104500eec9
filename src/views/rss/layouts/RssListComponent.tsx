/** The news as a list: one item beneath the other, each as wide as the list. */
import type { StyleProp, ViewStyle } from 'react-native'
import { getAdsConfig, getRssIndex } from '../../../lib/core/Services'
import type { Article, CellSizes } from '../../../lib/news/content/Article'
import { deviceKey, readCells, sizeText } from './grid/itemSizes'
import { RssGridComponent } from './RssGridComponent'
import { getRssListBoxPadding } from './rssBaseStyle'

const LOW_ROW = { 1: { D: '1x0.5', d: '1x0.5' } }

export class RssListComponent extends RssGridComponent {
  override isGrid = false

  override getItemColRow(text: string): CellSizes {
    return { col: this.getNumberOfColumns(), row: readRows(text) }
  }

  override formatSizes(item: Article): CellSizes {
    if (item.image && item.isLinkToCategory) {
      item.priority = LOW_ROW
      item.setIsHalfBox(1, deviceKey())
    }
    const isHighlighted = item.isHighlightedBox && !item.isAdvertisement
    const entry = isHighlighted ? item.getPriorityByCols(this.props.numberOfColumns) : item.priority?.['1']
    const { col, row } = this.getItemColRow(sizeText(entry))
    const size = { col, row: row * getRssIndex().listHeightMultipliers }
    const ad = item.getAdConfig()
    if (!ad || getAdsConfig().useNativo(ad.provider)) return size
    return { ...size, minDimensions: { width: ad.width, height: ad.height } }
  }

  override getPadding(): number {
    return getRssListBoxPadding()
  }

  override getRowStyle(): StyleProp<ViewStyle> {
    return { flexDirection: 'column' }
  }
}

/** What is one number alone means rows. */
export function readRows(text: string): number {
  const [first, second] = text.split('x')
  return readCells(second ?? first)
}
