/** The news as a list: one item beneath the other, each as wide as the list. */
import { sumBy } from 'es-toolkit'
import type { StyleProp, ViewStyle } from 'react-native'
import { getAdsConfig } from '../../../lib/ads/AdsConfig'
import { getRssIndex } from '../../../lib/core/Services'
import type { Article, CellSizes, PriorityEntry } from '../../../lib/news/content/Article'
import { isLowInList } from '../items/itemViews'
import { readCells, sizeText } from './grid/itemSizes'
import type { PackedRow } from './grid/packing'
import { placeOf, RssGridComponent } from './RssGridComponent'
import { getRssListBoxPadding } from './rssBaseStyle'

const LOW_ROW = { D: '1x0.5', d: '1x0.5' }

/**
 * Every size spans all columns, and the tiles stand in the normal flow instead of at computed
 * positions.
 */
export class RssListComponent extends RssGridComponent {
  override isGrid = false

  override getItemColRow(text: string): CellSizes {
    return { col: this.getNumberOfColumns(), row: readRows(text) }
  }

  /**
   * The multiplier of the index stretches the rows: "1x0.5" with a multiplier of 2 becomes one
   * row. Only advertisements outside Nativo carry minimum dimensions.
   */
  override formatSizes(item: Article): CellSizes {
    const { col, row } = this.getItemColRow(sizeText(this.#priorityOf(item)))
    const size = { col, row: row * getRssIndex().listHeightMultipliers }
    const ad = item.getAdConfig()
    if (!ad || getAdsConfig().useNativo(ad.provider)) return size
    return { ...size, minDimensions: { width: ad.width, height: ad.height } }
  }

  /**
   * The order matters: a low link stays low even when highlighted. Highlighted items use the entry
   * for the real number of columns, the rest the one for a single column.
   */
  #priorityOf(item: Article): PriorityEntry | undefined {
    if (isLowInList(item)) return LOW_ROW
    const isHighlighted = item.isHighlightedBox && item.kind !== 'advertisement'
    return isHighlighted ? item.getPriorityByCols(this.props.numberOfColumns) : item.priority?.['1']
  }

  override getPadding(): number {
    return getRssListBoxPadding()
  }

  // An advertisement that failed gives up its place, and what stands beneath it moves up.

  override getRowHeight({ items }: PackedRow): number {
    // Uses the same key under which `ItemBox` records a change. Items of 150 and 300 points make
    // 450, or 300 once the first is recorded.
    const shown = items.filter(placed => !this.containerStyles.has(placeOf(placed)))
    return sumBy(shown, placed => this.getItemStyle(placed).height)
  }

  /**
   * A fixed height would keep the gap of an advertisement that is gone.
   */
  override getRowStyle(): StyleProp<ViewStyle> {
    return undefined
  }

  override getPlaceStyle(): StyleProp<ViewStyle> {
    return undefined
  }
}

/** What is one number alone means rows. */
export function readRows(text: string): number {
  // "1x0.5" gives 0.5, and "2" alone gives 2.
  const [first, second] = text.split('x')
  return readCells(second ?? first)
}
