/** A list whose cells have the form of a front page, and fit its width. */
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native'
import { CssStyle } from '../../style/CssStyle'
import { commonStyles } from '../../style/commonStyles'
import { type Size, useMeasuredSize } from '../useMeasuredSize'
import { BaseList, type BaseListProps, listStyle, SPARING } from './List'
import { THUMBNAIL_HEIGHT, updateSize } from './sizes'

export type LayoutListProps<Item> = Omit<BaseListProps<Item>, 'itemSize'> & {
  /** Width by height. Without it nothing is drawn. */
  aspectRatio?: number
  itemHeight?: number
  /** Its height comes before `itemHeight`. */
  itemStyle?: StyleProp<ViewStyle>
  containerStyle?: StyleProp<ViewStyle>
  /** Their margins take from the room for cells. */
  cssListClasses?: readonly string[]
}

export function LayoutList<Item>({
  aspectRatio,
  itemHeight = THUMBNAIL_HEIGHT,
  itemStyle,
  containerStyle = commonStyles.container,
  cssListClasses,
  ...props
}: LayoutListProps<Item>) {
  const [area, onLayout] = useMeasuredSize()
  if (!aspectRatio) return null
  const { height = itemHeight } = StyleSheet.flatten(itemStyle) ?? {}
  const sizeIn = (area: Size) =>
    updateSize({
      height: Number(height),
      aspectRatio,
      constraints: CssStyle.updateSizeByApplingStyle(area, listStyle(cssListClasses) as object as never),
    })
  return (
    <View style={containerStyle} onLayout={onLayout}>
      {area && <BaseList {...SPARING} {...props} itemSize={sizeIn(area)} />}
    </View>
  )
}
