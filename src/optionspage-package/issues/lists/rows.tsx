/** How the newsstand's lists draw their rows. */
import type { ReactNode } from 'react'
import { type FlatListProps, type StyleProp, View, type ViewStyle } from 'react-native'
import type { Size } from '../useMeasuredSize'

export type Row<Item> = { item: Item; index: number; size?: Size; style?: StyleProp<ViewStyle> }
export type DrawRow<Item> = (row: Row<Item>) => ReactNode

export type RowDrawers<Item> = {
  renderItem?: DrawRow<Item>
  /** In lists of one direction these come before `renderItem`. */
  renderVerticalItem?: DrawRow<Item>
  renderHorizontalItem?: DrawRow<Item>
}

/** How far down the reader is. Whoever shows one list after the other holds one for each. */
export type ListPlace = { list: string; firstInView: number }

/** What a list takes besides. */
export type ListProps<Item> = Omit<
  FlatListProps<Item>,
  'data' | 'renderItem' | 'keyExtractor' | 'numColumns' | 'horizontal'
> & {
  data: readonly Item[]
  keyExtractor: (item: Item, index: number) => string
  /** Of each cell. */
  itemSize?: Size
  /** Only lists of cells follow it. */
  place?: ListPlace
}

/** In a box of the cell's size. Rows that draw nothing have none. */
export function inCells<Item>(drawers: RowDrawers<Item>, isHorizontal: boolean): DrawRow<Item> {
  const own = isHorizontal ? drawers.renderHorizontalItem : drawers.renderVerticalItem
  const draw = own ?? drawers.renderItem
  return row => {
    const content = draw?.(row)
    return content ? <View style={row.style}>{content}</View> : null
  }
}
