/**
 * The news as a grid: items of different sizes that fit together like a front page. The list and the cards are made of its
 * steps, with others in place of some.
 */
import { Component, type ReactElement, type ReactNode } from 'react'
import { type StyleProp, View, type ViewStyle } from 'react-native'
import { getAdsConfig, getRssIndex } from '../../../lib/core/Services'
import type { Article, CellSizes } from '../../../lib/news/content/Article'
import type { DrawerItem } from '../../../lib/news/index/DrawerItem'
import { colors } from '../../../lib/utils/colors'
import { PressArea } from '../../shared/buttons/PressArea'
import { Css } from '../../shared/css/Css'
import { Refresh } from '../../shared/scroll/Refresh'
import { type ChangeContainerStyle, ItemBox } from './grid/ItemBox'
import { deviceKey, raisedToAd, readCells, sizeText } from './grid/itemSizes'
import { type PackedRow, type PlacedItem, packRows, tallestColumn } from './grid/packing'
import { tileOf } from './grid/tileOf'
import { getRssGridBoxPadding } from './rssBaseStyle'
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

export class RssGridComponent<Props extends RssLayoutProps = RssLayoutProps> extends Component<Props> {
  /** Tiles have edges of their own. */
  isGrid = true
  /** What advertisements have changed, by the places of their items. */
  readonly containerStyles = new Map<string, ViewStyle>()
  readonly keptTile = new KeptTile()
  /** While the reader scrolls, what is drawn already stays as it is. */
  #drawn = new Map<number, ReactNode>()

  // Sizes

  /** A size is written as "2x1", columns first. */
  getItemColRow(text: string): CellSizes {
    const [col, row] = text.split('x')
    return { col: readCells(col), row: readCells(row) }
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
    const placed = items?.map((item, position): PlacedItem => {
      const size = raisedToAd(item.sizes ?? { col: 1, row: 1 }, side)
      item.setSizes(size)
      return { item, position, ...size }
    })
    const rows = placed && packRows(placed, this.getNumberOfColumns())
    rows
      ?.flatMap(({ columns }) => columns.flat())
      .forEach(({ item }, index) => {
        item.gridIndex = index
      })
    return rows
  }

  /** For columns in which items of any height stand, in place of rows. */
  getColsData(_items: readonly Article[] | undefined): readonly Article[] | undefined {
    return undefined
  }

  /** Of each row, in points. Only the grid knows them: elsewhere an advertisement can give up its place. */
  getRowHeights(rows: readonly LayoutRow[] = []): number[] | undefined {
    if (!this.isGrid) return undefined
    const [side, padding] = [this.getCellSide(), this.getPadding()]
    return rows.map((row, index) => {
      const margin = index === 0 || index === rows.length - 1 ? padding : 0
      return 'columns' in row ? tallestColumn(row) * side + margin : 0
    })
  }

  getListProps(): ListProps {
    return { initialNumToRender: 5, windowSize: WINDOW_SIZE }
  }

  getPlaceholderComponent(): ReactNode {
    return null
  }

  // Drawing

  getRowStyle(): StyleProp<ViewStyle> {
    return { flexDirection: 'row' }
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
    if (!('columns' in row)) return null
    const { orientation, width } = this.props
    const itemID = rowIndex * this.getNumberOfColumns()
    return (
      <View style={this.getRowStyle()}>
        {row.columns.map((column, index) => (
          // Texts are fitted once: in another width they begin anew.
          // biome-ignore lint/suspicious/noArrayIndexKey: a column is nothing but its place
          <View key={`${index}_${rowIndex}_${orientation}_${width}`}>
            {column.map(placed => this.renderItem(placed, itemID))}
          </View>
        ))}
      </View>
    )
  }

  renderItem(placed: PlacedItem, itemID: number): ReactNode {
    const { item, position } = placed
    const size = this.getItemStyle(placed)
    const place = `${item.feedId}_${position}`
    return (
      <ItemBox
        key={place}
        place={place}
        kept={this.keptTile}
        changes={this.containerStyles}
        style={[size, { padding: this.getPadding() }]}
      >
        {changeStyle => (
          <PressArea
            style={{ flex: 1 }}
            onPress={item.isTouchable ? () => this.onTilePress(item, place) : undefined}
          >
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
    return tileOf(item, { grid: this.isGrid, realSize, itemID, settings, changeContainerStyleCallback })
  }

  renderColContent(_place: { item?: Article; index: number }): ReactNode {
    return null
  }

  #drawOnce(index: number, draw: () => ReactNode): ReactNode {
    if (!this.#drawn.has(index)) this.#drawn.set(index, draw())
    return this.#drawn.get(index)
  }

  /** The reader comes back to it, however he holds the device then. */
  onTilePress(item: Article, place: string): void {
    this.keptTile.keep(place)
    this.onItemClick(item)
  }

  onItemClick(item: Article): void {
    this.props.onItemClick?.(this.props.items ?? [], item)
  }

  override componentDidMount(): void {
    this.keptTile.startIn(this.props.settings?.drawerItemKey)
  }

  override componentWillUnmount(): void {
    this.keptTile.leave(this.props.settings?.drawerItemKey)
  }

  #prepareItems(): void {
    const { items = [], settings } = this.props
    const hidesCategories = settings?.hideCategoryLabelInBox === '1'
    for (const item of items) {
      item.setSizes(this.formatSizes(item))
      item.setHideCategory(hidesCategories || item.isLinkToCategory)
      item.setIsHalfBox(this.isGrid ? this.props.numberOfColumns : 1, deviceKey())
    }
  }

  override render(): ReactNode {
    const { items, refreshing = false, onRefresh, renderHeader, renderEmpty, renderError } = this.props
    const { orientation, onUserScroll, nativeID } = this.props
    this.#prepareItems()
    this.#drawn = new Map()
    const rows = this.getRowsData(items)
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

/** In heights of the list. A browser scrolls on while the app still draws: much is ready before it is seen. */
export const WINDOW_SIZE = 11

export const refreshColor = (): string =>
  Css.isDarkTheme() ? Css.getDefaultForegroundColor() : (getRssIndex().supportColor ?? colors.black)
