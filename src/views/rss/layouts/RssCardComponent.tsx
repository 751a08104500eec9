/** The news as cards of any height: in one column, and in two where there is room. */
import type { ReactNode } from 'react'
import { getActivePSetup } from '../../../lib/core/Services'
import type { Article, CellSizes } from '../../../lib/news/content/Article'
import { DeviceUtils } from '../../../lib/utils/DeviceUtils'
import { PlatformUtils } from '../../../lib/utils/PlatformUtils'
import { CardParent } from './cards/CardParent'
import { ItemBox } from './grid/ItemBox'
import { type LayoutRow, placeOf, RssGridComponent, type RssLayoutProps } from './RssGridComponent'
import { readRows } from './RssListComponent'
import { CARD_MARGIN_SIZE, getRssCardBoxPadding } from './rssBaseStyle'
import type { ListProps } from './scroll/RssBaseView'

/** In heights of the list, above and below it. */
const WINDOW_SIZE = 4

/**
 * Cards skip the packing of the grid. Items go to the host as columns when the list is asymmetric,
 * and also as rows of one item each; both paths end in `renderColContent`.
 */
export class RssCardComponent<Props extends RssLayoutProps = RssLayoutProps> extends RssGridComponent<Props> {
  override isGrid = false

  /**
   * The columns in the text are ignored: with one column, "2x1" gives one column and one row.
   */
  override getItemColRow(text: string): CellSizes {
    return { col: this.getNumberOfColumns(), row: readRows(text) }
  }

  /** Each card has the height that it needs. */
  isAsymmetricList(): boolean {
    return getActivePSetup().useAsymmetricCardList
  }

  override getColsData(items: readonly Article[] | undefined): readonly Article[] | undefined {
    return this.isAsymmetricList() ? items : undefined
  }

  /**
   * The articles themselves are the rows, in their given order. Undefined is passed on, as it
   * stands for the error view.
   */
  override getRowsData(items: readonly Article[] | undefined): LayoutRow[] | undefined {
    return items && [...items]
  }

  /**
   * A card's height is known only once it is drawn, so none can be promised to the host.
   */
  override getRowHeights(): undefined {
    return undefined
  }

  /**
   * Large tablets get two columns however they are held, other tablets only in landscape. The
   * `numberOfColumns` of the props plays no part.
   */
  override getNumberOfColumns(): number {
    const hasRoom =
      PlatformUtils.isTabletTenInches() || (PlatformUtils.isTablet() && !DeviceUtils.isPortrait())
    return this.isAsymmetricList() && hasRoom ? 2 : 1
  }

  override getPadding(): number {
    return getRssCardBoxPadding()
  }

  override getPlaceholderComponent(): ReactNode {
    return <CardParent />
  }

  /**
   * Half the margin on each card adds up to a whole one between two neighbours.
   */
  override getListProps(): ListProps {
    return {
      initialNumToRender: 5,
      windowSize: WINDOW_SIZE,
      numColumns: this.getNumberOfColumns(),
      columnStyle: { margin: CARD_MARGIN_SIZE / 2 },
    }
  }

  override renderRowContent(row: LayoutRow, index: number): ReactNode {
    return 'items' in row ? null : this.renderColContent({ item: row, index })
  }

  /**
   * The card receives the press as a callback, where tiles are wrapped in a `PressArea`. It is
   * undefined for an item that leads nowhere.
   */
  override renderColContent({ item, index }: { item?: Article; index: number }): ReactNode {
    if (!item) return null
    const { settings } = this.props
    // With a width of 800, a padding of 10 and two columns this is (800 - 20) / 2 = 390. It is
    // part of a story's key but not of an advertisement's, which therefore isn't loaded again when
    // the width changes.
    const width = this.getCellSide()
    return (
      // Texts that were fitted to another width begin anew.
      <ItemBox
        key={item.kind === 'advertisement' ? placeOf({ item }) : `${item.feedId}_${width}`}
        item={item}
        place={placeOf({ item })}
        kept={this.keptTile}
        changes={this.containerStyles}
        news={this.props.items}
        style={{ width }}
      >
        {changeContainerStyleCallback =>
          this.viewOf(item).card(item, {
            index,
            settings,
            changeContainerStyleCallback,
            onPress: this.pressOf(item),
          })
        }
      </ItemBox>
    )
  }
}
