/** The library's lists on this folder's scroll view and pull gesture. */
import { isEqual, range } from 'es-toolkit'
import { type ComponentType, useContext } from 'react'
import type { ScrollViewProps } from 'react-native'
import {
  FlatList as WebFlatList,
  VirtualizedList as WebList,
  SectionList as WebSectionList,
} from 'react-native-web'
import { VirtualizedListContext } from 'react-native-web/dist/vendor/react-native/VirtualizedList/VirtualizedListContext.js'
import { RefreshControl } from './RefreshControl.tsx'
import { ScrollView } from './ScrollView.tsx'

type ListScrollProps = ScrollViewProps & {
  onRefresh?: () => void
  refreshing?: boolean
  progressViewOffset?: number
}

type Rows = {
  data: unknown
  getItem(data: unknown, index: number): unknown
  getItemCount(data: unknown): number
  keyExtractor(item: unknown, index: number): string
}
type Drawn = {
  cellsAroundViewport: { first: number; last: number }
  /** The last of these rows, and how many the list had. */
  end?: { index: number; key?: string; count: number }
}

/**
 * The library counts from the top what it has drawn. When more rows come above them, the last ones would go and come anew, and
 * an advertisement in them count once more.
 */
const list = WebList as unknown as { getDerivedStateFromProps(rows: Rows, drawn: Drawn): Drawn }
const derive = list.getDerivedStateFromProps
list.getDerivedStateFromProps = (rows, { end, ...drawn }) => {
  const count = rows.getItemCount(rows.data)
  const keyOf = (index: number) =>
    index >= 0 && index < count ? rows.keyExtractor(rows.getItem(rows.data, index), index) : undefined
  const { cellsAroundViewport } = drawn
  const { first, last } = cellsAroundViewport
  const more = end?.index === last ? Math.max(count - end.count, 0) : 0
  const moved = range(last, last + more + 1).find(index => keyOf(index) === end?.key) ?? last
  const next = derive(rows, {
    ...drawn,
    cellsAroundViewport: moved === last ? cellsAroundViewport : { first, last: moved },
  })
  const index = next.cellsAroundViewport.last
  const newEnd = { index, key: keyOf(index), count }
  // Other objects would be a reason to draw the list again.
  return { ...next, end: isEqual(end, newEnd) ? end : newEnd }
}

export const FlatList = /* @__PURE__ */ withScrollView(WebFlatList, 'FlatList')
export const SectionList = /* @__PURE__ */ withScrollView(WebSectionList, 'SectionList')
export const VirtualizedList = /* @__PURE__ */ withScrollView(WebList, 'VirtualizedList')

function withScrollView<List>(WebComponent: List, displayName: string): List {
  const Component = WebComponent as ComponentType<object>
  // No arrow function: the gesture package asks whether a view is an instance of `FlatList`.
  function List(props: { horizontal?: boolean | null }) {
    const outer = useContext(VirtualizedListContext)
    // A list within a list of the same direction scrolls with that one.
    const isNested = outer && !outer.horizontal === !props.horizontal
    return <Component {...(isNested ? {} : { renderScrollComponent: drawScrollView })} {...props} />
  }
  List.displayName = displayName
  return List as List
}

function drawScrollView({ onRefresh, refreshing = false, progressViewOffset, ...props }: ListScrollProps) {
  const pull = onRefresh && (
    <RefreshControl refreshing={refreshing} onRefresh={onRefresh} progressViewOffset={progressViewOffset} />
  )
  return <ScrollView {...props} refreshControl={props.refreshControl ?? pull} />
}
