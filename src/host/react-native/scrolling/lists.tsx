/** The library's lists on this folder's scroll view and pull gesture. */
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
