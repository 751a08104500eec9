/**
 * The news as a grid: items of different sizes that fit together like a front page. The list and the cards are made of its
 * steps, with others in place of some.
 */
import { sortBy, sum } from 'es-toolkit'
import { Component, type ReactElement, type ReactNode } from 'react'
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native'
import { getAdsConfig } from '../../../lib/ads/AdsConfig'
import { getRSSActivePSetup, getRssIndex } from '../../../lib/core/Services'
import type { Article, CellSizes } from '../../../lib/news/content/Article'
import type { DrawerItem } from '../../../lib/news/index/DrawerItem'
import { currentLook } from '../../../lib/style/styleStore'
import { colors } from '../../../lib/utils/colors'
import { JSUtils } from '../../../lib/utils/JSUtils'
import { PressArea } from '../../shared/buttons/PressArea'
import { Css } from '../../shared/css/Css'
import { Refresh } from '../../shared/scroll/Refresh'
import { viewOf } from '../items/itemViews'
import { wayFrom } from '../items/wayFrom'
import { type ChangeContainerStyle, type ChangedPlace, ItemBox } from './grid/ItemBox'
import { raisedToAd, readCells, sizeText } from './grid/itemSizes'
import { type ListedItem, type PackedRow, type PlacedItem, packRows } from './grid/packing'
import { getRssGridBoxPadding } from './rssBaseStyle'
import { distinctKeys } from './scroll/distinctKeys'
import { KeptTile } from './scroll/KeptTile'
import { type ListProps, RssBaseView, type ScrollStatus } from './scroll/RssBaseView'

export type RssLayoutProps = {
  /** Without any the error view is shown. */
  items?: readonly Article[]
  numberOfColumns: number
  /** Of the area that the layout fills. */
  width: number
  /** The menu's entry whose items they are. */
  settings?: DrawerItem
  orientation?: string
  /** The reader has pulled the list down. */
  refreshing?: boolean
  onRefresh?: () => void
  onItemClick?: (items: readonly Article[], item: Article) => void
  renderHeader?: () => ReactNode
  renderEmpty?: () => ReactNode
  renderError?: () => ReactNode
  onUserScroll?: (status: ScrollStatus) => void
  nativeID?: string
}

/** A row of the host: packed items, or a single one. */
export type LayoutRow = PackedRow | Article

type RowPlace = { item: LayoutRow; index: number; isFirst: boolean; isLast: boolean }

/** An advertisement can come several times. It stays where it is when newer stories come above it. */
export const placeOf = ({ item }: Pick<ListedItem, 'item'>) => `${item.feedId}_${item.adIndex ?? ''}`

export class RssGridComponent<Props extends RssLayoutProps = RssLayoutProps> extends Component<Props> {
  /** Tiles have edges of their own. */
  isGrid = true
  /** What advertisements have changed, by the places of their items. */
  readonly containerStyles = new Map<string, ChangedPlace>()
  readonly keptTile = new KeptTile({
    stories: () => this.props.items ?? [],
    offsetOf: story => this.#offsetOf(story),
  })
  #rows?: readonly LayoutRow[]
  /** What is drawn already stays as it is while the reader scrolls, and when the screen is drawn again for its own reasons. */
  #drawn = new Map<number, ReactNode>()
  #drawnWith?: object

  // Sizes

  /** A size is written as "2x1", columns first. What is wider than the grid is as wide as the grid. */
  getItemColRow(text: string): CellSizes {
    const [col, row] = text.split('x')
    return { col: Math.min(readCells(col), this.getNumberOfColumns()), row: readCells(row) }
  }

  formatSizes(item: Article): CellSizes {
    const sizes = this.getItemColRow(sizeText(item.getPriorityByCols(this.getNumberOfColumns())))
    const ad = item.getAdConfig()
    const needsRoom = ad && (this.isGrid || !getAdsConfig().useNativo(ad.provider))
    return needsRoom ? { ...sizes, minDimensions: { width: ad.width, height: ad.height } } : sizes
  }

  getPadding(): number {
    return getRssGridBoxPadding()
  }

  getNumberOfColumns(): number {
    return this.props.numberOfColumns
  }

  /** The side of a cell, in points. */
  getCellSide(): number {
    return (this.props.width - 2 * this.getPadding()) / this.getNumberOfColumns()
  }

  /** In points. */
  getItemStyle({ col, row }: CellSizes): { width: number; height: number } {
    const side = this.getCellSide()
    return { width: col * side, height: row * side }
  }

  // What the host shows

  /** Each item learns its size and its place. */
  getRowsData(items: readonly Article[] | undefined): LayoutRow[] | undefined {
    const side = this.getCellSide()
    const listed = items?.map((item, position): ListedItem => {
      const size = raisedToAd(item.sizes ?? { col: 1, row: 1 }, side)
      item.setSizes(size)
      return { item, position, ...size }
    })
    const rows = listed && packRows(listed, this.getNumberOfColumns())
    rows
      ?.flatMap(({ items }) => items)
      .forEach(({ item }, index) => {
        item.gridIndex = index
      })
    return rows
  }

  /** For columns in which items of any height stand, in place of rows. */
  getColsData(_items: readonly Article[] | undefined): readonly Article[] | undefined {
    return undefined
  }

  /** Of each row, in points, where they are known before anything is drawn. */
  getRowHeights(rows: readonly LayoutRow[] = []): number[] | undefined {
    const padding = this.getPadding()
    return rows.map((row, index) => {
      const margin = index === 0 || index === rows.length - 1 ? padding : 0
      return 'items' in row ? this.getRowHeight(row) + margin : 0
    })
  }

  getRowHeight({ height }: PackedRow): number {
    return height * this.getCellSide()
  }

  getListProps(): ListProps {
    return { initialNumToRender: 5, windowSize: WINDOW_SIZE }
  }

  getPlaceholderComponent(): ReactNode {
    return null
  }

  // Drawing

  getRowStyle(row: PackedRow): StyleProp<ViewStyle> {
    return { height: this.getRowHeight(row) }
  }

  getPlaceStyle({ x, y }: PlacedItem): StyleProp<ViewStyle> {
    const side = this.getCellSide()
    return { position: 'absolute', start: x * side, top: y * side }
  }

  renderRow({ item, index, isFirst, isLast }: RowPlace): ReactElement {
    const padding = this.getPadding()
    const style: ViewStyle = {
      flexDirection: 'row',
      paddingHorizontal: padding,
      marginTop: isFirst ? padding : 0,
      marginBottom: isLast && !isFirst ? padding : 0,
    }
    return <View style={style}>{this.renderRowContent(item, index)}</View>
  }

  renderRowContent(row: LayoutRow, rowIndex: number): ReactNode {
    if (!('items' in row)) return null
    const itemID = rowIndex * this.getNumberOfColumns()
    const isAd = ({ item }: PlacedItem) => item.kind === 'advertisement'
    // Tiles change places in another width: an advertisement that moves among its neighbours would load anew.
    const items = this.isGrid ? sortBy(row.items, [isAd]) : row.items
    // In another height texts are fitted anew. An advertisement would be asked for again.
    const keys = distinctKeys(
      items.map(placed => (isAd(placed) ? placeOf(placed) : `${placeOf(placed)}_${placed.row}`)),
    )
    return (
      <View style={[styles.row, this.getRowStyle(row)]}>
        {items.map((placed, index) => this.renderItem(placed, itemID, keys[index]))}
      </View>
    )
  }

  renderItem(placed: PlacedItem, itemID: number, key?: string): ReactNode {
    const { item } = placed
    const size = this.getItemStyle(placed)
    return (
      <ItemBox
        key={key}
        item={item}
        place={placeOf(placed)}
        kept={this.keptTile}
        changes={this.containerStyles}
        onChange={this.onContainerChange}
        news={this.props.items}
        style={[size, { padding: this.getPadding() }, this.getPlaceStyle(placed)]}
      >
        {changeStyle => (
          <PressArea style={{ flex: 1 }} onPress={this.pressOf(item)}>
            {this.getTile(item, size, itemID, changeStyle)}
          </PressArea>
        )}
      </ItemBox>
    )
  }

  getTile(
    item: Article,
    realSize: { width: number; height: number },
    itemID: number,
    changeContainerStyleCallback: ChangeContainerStyle,
  ): ReactNode {
    const { settings } = this.props
    const place = { grid: this.isGrid, realSize, itemID, settings, changeContainerStyleCallback }
    return this.viewOf(item).tile(item, place)
  }

  /** Lists and cards have the sizes of one column, however many there are. */
  viewOf(item: Article): ReturnType<typeof viewOf> {
    return viewOf(item, this.isGrid ? this.getNumberOfColumns() : 1)
  }

  renderColContent(_place: { item?: Article; index: number }): ReactNode {
    return null
  }

  #drawOnce(index: number, draw: () => ReactNode): ReactNode {
    if (!this.#drawn.has(index)) this.#drawn.set(index, draw())
    return this.#drawn.get(index)
  }

  /** The reader comes back to it, however he holds the device then. */
  pressOf(item: Article): (() => void) | undefined {
    if (!wayFrom(item)) return undefined
    return () => {
      this.keptTile.open(item.feedId)
      this.onItemClick(item)
    }
  }

  onItemClick(item: Article): void {
    this.props.onItemClick?.(this.props.items ?? [], item)
  }

  /** Rows beneath it move up. */
  readonly onContainerChange = (): void => {
    this.#drawnWith = undefined
    this.forceUpdate()
  }

  #offsetOf(story: number): number | undefined {
    const place = this.#rows?.findIndex(
      row => 'items' in row && row.items.some(({ item }) => item.feedId === story),
    )
    if (place === undefined || place < 0) return undefined
    return sum(this.getRowHeights(this.#rows)?.slice(0, place) ?? [])
  }

  /** The same in each layout. It belongs to the paper that was open when it was drawn. */
  readonly #listName =
    this.props.settings && `${getRSSActivePSetup().pSetup}/${this.props.settings.drawerItemKey}`

  override componentDidMount(): void {
    this.keptTile.startIn(this.#listName)
  }

  override getSnapshotBeforeUpdate({ items }: Props): null {
    if (items !== this.props.items) this.keptTile.beforeStories(items ?? [])
    return null
  }

  override componentDidUpdate({ items }: Props): void {
    if (items !== this.props.items) this.keptTile.onStories()
  }

  override componentWillUnmount(): void {
    this.keptTile.leave(this.#listName)
  }

  #prepareRows(): void {
    const drawnWith = { ...this.props, look: currentLook() }
    if (this.#drawnWith && JSUtils.areEqualShallow(this.#drawnWith, drawnWith)) return
    this.#drawnWith = drawnWith
    this.#prepareItems()
    this.#drawn = new Map()
    this.#rows = this.getRowsData(this.props.items)
  }

  #prepareItems(): void {
    const { items = [], settings } = this.props
    const hidesCategories = settings?.hideCategoryLabelInBox === '1'
    for (const item of items) {
      item.setSizes(this.formatSizes(item))
      item.setHideCategory(hidesCategories || item.kind === 'link')
    }
  }

  override render(): ReactNode {
    const { items, refreshing = false, onRefresh, renderHeader, renderEmpty, renderError } = this.props
    const { orientation, onUserScroll, nativeID } = this.props
    this.#prepareRows()
    const rows = this.#rows
    return (
      <View style={{ flex: 1 }}>
        <RssBaseView
          {...this.getListProps()}
          rowsData={rows}
          rowHeights={this.getRowHeights(rows)}
          colsData={this.getColsData(items)}
          renderRow={place => this.#drawOnce(place.index, () => this.renderRow(place)) as ReactElement}
          renderColItem={place => this.#drawOnce(place.index, () => this.renderColContent(place))}
          keptTile={this.keptTile}
          PlaceholderComponent={this.getPlaceholderComponent()}
          refreshControl={
            onRefresh && <Refresh refreshing={refreshing} onRefresh={onRefresh} colors={[refreshColor()]} />
          }
          {...{ renderHeader, renderEmpty, renderError, orientation, onUserScroll, nativeID }}
        />
      </View>
    )
  }
}

const styles = StyleSheet.create({ row: { flex: 1 } })

/** In heights of the list. A browser scrolls on while the app still draws: much is ready before it is seen. */
export const WINDOW_SIZE = 11

export const refreshColor = (): string =>
  Css.isDarkTheme() ? Css.getDefaultForegroundColor() : (getRssIndex().supportColor ?? colors.black)
