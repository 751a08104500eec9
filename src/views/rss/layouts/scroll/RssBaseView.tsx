/**
 * The scrolling list under every layout of the news: rows one beneath the other, or columns in which items of different
 * heights stand. It leaves room for the footer, and tells how the reader scrolls.
 */
import { type ReactElement, type ReactNode, useContext, useMemo, useRef } from 'react'
import {
  type LayoutChangeEvent,
  type ScrollEvent,
  type ScrollViewInstance,
  type ScrollViewProps,
  type StyleProp,
  StyleSheet,
  View,
  type ViewStyle,
} from 'react-native'
import { PlatformUtils } from '../../../../lib/utils/PlatformUtils'
import { VelmoraFlatList } from '../../../shared/scroll/VelmoraFlatList'
import type { VelmoraScrollViewProps } from '../../../shared/scroll/VelmoraScrollView'
import { useHeld } from '../../../shared/useHeld'
import { FooterContext } from '../../footer/FooterContext'
import { AsymmetricGrid, type AsymmetricGridProps } from './AsymmetricGrid'
import { distinctKeys } from './distinctKeys'
import type { KeptTile } from './KeptTile'
import { PagedContext } from './PagedContext'
import { isBetweenEnds, type ScrollPoint, type ScrollStatus, scrollStatus } from './scrollStatus'

export type { ScrollStatus }

/** How much is drawn at first, and how much around the part in view, in heights of the view. */
export type ListProps = Pick<AsymmetricGridProps<unknown>, 'numColumns' | 'columnStyle' | 'itemStyle'> & {
  initialNumToRender: number
  windowSize: number
}

type RowPlace<Row> = { item: Row; index: number; isFirst: boolean; isLast: boolean }

type RssBaseViewProps<Row, Item> = ListProps &
  Omit<VelmoraScrollViewProps, 'children' | 'ref' | 'onScroll'> & {
    rowsData?: readonly Row[]
    /** In points, when they are known. */
    rowHeights?: readonly number[]
    /** Given, the items stand in columns. */
    colsData?: readonly Item[]
    renderRow?: (place: RowPlace<Row>) => ReactElement
    renderColItem?: (place: { item?: Item; index: number }) => ReactNode
    renderHeader?: () => ReactNode
    /** For a list without items. */
    renderEmpty?: () => ReactNode
    /** For no list at all. */
    renderError?: () => ReactNode
    onUserScroll?: (status: ScrollStatus) => void
    /** Only of columns: at the end of a drag, and when the list rests. */
    onScrollEnd?: (status: ScrollStatus) => void
    onLayout?: (event: LayoutChangeEvent) => void
    contentContainerStyle?: StyleProp<ViewStyle>
    PlaceholderComponent?: ReactNode
    onScrollViewRef?: AsymmetricGridProps<Item>['onScrollViewRef']
    keptTile?: KeptTile
    orientation?: string
  }

export function RssBaseView<Row, Item>({
  rowsData,
  rowHeights,
  colsData,
  renderRow,
  renderColItem,
  renderHeader,
  renderEmpty,
  renderError,
  onUserScroll,
  onScrollEnd,
  onLayout,
  contentContainerStyle,
  numColumns,
  columnStyle,
  PlaceholderComponent,
  onScrollViewRef,
  keptTile,
  ...props
}: RssBaseViewProps<Row, Item>) {
  const rows = useHeld(rowsData)
  const items = useHeld(colsData)
  const { height: footerHeight } = useContext(FooterContext)
  const style = [sidewaysStyle(useContext(PagedContext)), props.style]
  const keys = useMemo(() => distinctKeys((rows ?? []).map(idsIn)), [rows])
  const scrolling = useScrollReports(onUserScroll, onScrollEnd, keptTile)
  const getItemLayout = useRowPlaces(rowHeights)
  const commands = { onTouchStart: keptTile?.letGo, onWheel: keptTile?.letGo, onKeyDown: keptTile?.letGo }

  const data = items ?? rows
  if (!data) return renderError?.()
  const header = renderHeader?.()
  if (data.length === 0)
    return (
      <View style={styles.full}>
        {header}
        {renderEmpty?.()}
      </View>
    )

  const contentStyle = [styles.list, contentContainerStyle, { paddingBottom: footerHeight }]
  if (items)
    return (
      <AsymmetricGrid
        {...props}
        {...commands}
        style={style}
        {...{ numColumns, columnStyle, PlaceholderComponent }}
        onScrollViewRef={view => {
          keptTile?.setScroller(() => view)
          onScrollViewRef?.(view)
        }}
        onLayout={keptTile?.onLayout}
        data={items}
        renderItem={place => renderColItem?.(place)}
        keyOf={idsIn}
        contentContainerStyle={contentStyle}
        ListHeaderComponent={header}
        onScroll={scrolling.onScroll}
        onScrollEndDrag={scrolling.onScrollEnd}
        onMomentumScrollEnd={scrolling.onScrollEnd}
      />
    )
  return (
    <VelmoraFlatList
      {...props}
      {...commands}
      style={style}
      ref={list => keptTile?.setScroller(() => list?.getNativeScrollRef() as ScrollViewInstance | undefined)}
      data={rows}
      extraData={renderRow}
      keyExtractor={(_, index) => keys[index] ?? `${index}`}
      getItemLayout={getItemLayout}
      renderItem={({ item, index }) =>
        renderRow?.({ item, index, isFirst: index === 0, isLast: index === data.length - 1 }) ?? null
      }
      contentContainerStyle={contentStyle}
      ListHeaderComponent={header as ReactElement}
      maxToRenderPerBatch={ROWS_IN_A_FRAME}
      updateCellsBatchingPeriod={EVERY_FRAME}
      scrollEventThrottle={EVERY_FRAME}
      onScroll={scrolling.onScroll}
      onLayout={event => {
        keptTile?.onLayout()
        onLayout?.(event)
      }}
    />
  )
}

/** Where nothing lies at a side, the browser leaves a finger from there to the app: it draws out the menu. */
function sidewaysStyle(page: { isFirst: boolean } | undefined): StyleProp<ViewStyle> {
  if (!page) return styles.alone
  if (!page.isFirst) return undefined
  return PlatformUtils.isRTL() ? styles.nextIsLeft : styles.nextIsRight
}

const EVERY_FRAME = 16
/** More would hold up the finger that throws the list. */
const ROWS_IN_A_FRAME = 1

function useScrollReports(
  onUserScroll: ((status: ScrollStatus) => void) | undefined,
  onScrollEnd: ((status: ScrollStatus) => void) | undefined,
  keptTile: KeptTile | undefined,
): Required<Pick<ScrollViewProps, 'onScroll'>> & { onScrollEnd: (event: ScrollEvent) => void } {
  const last = useRef<ScrollPoint>({ offset: 0, time: Date.now() })
  return {
    onScroll({ nativeEvent }) {
      const isReader = keptTile?.onScroll() ?? true
      const now = Date.now()
      const status = scrollStatus(nativeEvent, last.current, now)
      if (isReader && isBetweenEnds(nativeEvent) && status.step !== 0) onUserScroll?.(status)
      last.current = { offset: nativeEvent.contentOffset.y, time: now }
    },
    onScrollEnd: ({ nativeEvent }) => onScrollEnd?.(scrollStatus(nativeEvent, last.current, Date.now())),
  }
}

/** With them a list need not draw its rows to know how long it is. */
function useRowPlaces(heights: readonly number[] | undefined) {
  const known = useHeld(heights)
  return useMemo(() => {
    if (!known) return undefined
    let end = 0
    const ends = known.map(height => {
      end += height
      return end
    })
    return (_: unknown, index: number) => {
      const length = known[index] ?? 0
      return { index, length, offset: (ends[index] ?? end) - length }
    }
  }, [known])
}

/**
 * Of all items in a row, however deep they lie. One with an advertisement stays the same row when others come beside that, or
 * a second one does in another width.
 */
function idsIn(row: unknown): string {
  if (Array.isArray(row)) {
    const advertisement = row.find(({ item }) => item?.kind === 'advertisement')
    return advertisement ? idsIn(advertisement) : row.map(idsIn).join()
  }
  const { feedId, adIndex, item, items } = row as {
    feedId?: number
    adIndex?: number
    item?: unknown
    items?: unknown
  }
  return feedId === undefined ? idsIn(item ?? items ?? []) : `${feedId}_${adIndex ?? ''}`
}

const styles = StyleSheet.create({
  full: { flex: 1 },
  list: { alignItems: 'stretch' },
  alone: { touchAction: 'pan-y pinch-zoom' } as object,
  nextIsRight: { touchAction: 'pan-y pan-right pinch-zoom' } as object,
  nextIsLeft: { touchAction: 'pan-y pan-left pinch-zoom' } as object,
})
