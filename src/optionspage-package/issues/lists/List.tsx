/** A list whose cells have the size that its owner gives them. */
import { type StyleProp, View, type ViewStyle } from 'react-native'
import { CssHelper } from '../../style/CssHelper'
import { HorizontalList } from './HorizontalList'
import { inCells, type ListProps, type RowDrawers } from './rows'
import { VerticalList } from './VerticalList'

export type BaseListProps<Item> = ListProps<Item> & RowDrawers<Item> & { horizontal?: boolean }
export type OwnListProps<Item> = BaseListProps<Item> & {
  /** Behind the one that all lists have. */
  cssListClasses?: readonly string[]
  listContainerStyle?: StyleProp<ViewStyle>
}

/** Rows far out of sight aren't drawn. */
export const SPARING = { initialNumToRender: 5, removeClippedSubviews: true }

export function List<Item>({ cssListClasses, listContainerStyle, ...props }: OwnListProps<Item>) {
  return (
    <View style={listStyle(cssListClasses, listContainerStyle)}>
      <BaseList {...SPARING} {...props} />
    </View>
  )
}

export function BaseList<Item>({
  horizontal = true,
  renderItem,
  renderVerticalItem,
  renderHorizontalItem,
  ...props
}: BaseListProps<Item>) {
  const drawRow = inCells({ renderItem, renderVerticalItem, renderHorizontalItem }, horizontal)
  const Direction = horizontal ? HorizontalList<Item> : VerticalList<Item>
  return <Direction {...props} renderItem={drawRow} />
}

/** Of the box around a list. */
export function listStyle(classes: readonly string[] = [], style?: StyleProp<ViewStyle>): ViewStyle {
  return CssHelper.flatten(
    [{ flexGrow: 1, flexShrink: 1, flexBasis: 0, margin: 5 }, style],
    ['opt-list-container', ...classes],
  ) as ViewStyle
}
