/** Cells in rows over the whole width, all of one size. */
import type { ReactNode } from 'react'
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native'
import { type Size, useMeasuredSize } from '../useMeasuredSize'
import { type Cells, fitCells } from './gridFit'

type GridProps<Item> = {
  data: readonly Item[]
  renderItem: (item: Item) => ReactNode
  style?: StyleProp<ViewStyle>
  /** About as large as this. */
  baseItemSize?: Size
  /** For cells as high as their content. */
  numberOfColumns?: number
  columnMargin?: number
}

export function Grid<Item>({
  data,
  renderItem,
  style,
  baseItemSize,
  numberOfColumns,
  columnMargin = 10,
}: GridProps<Item>) {
  const [area, onLayout] = useMeasuredSize()
  const cellsIn = ({ width }: Size): Cells => {
    if (baseItemSize) return fitCells(width, baseItemSize, columnMargin)
    if (!numberOfColumns) return { columns: 1 }
    return {
      columns: numberOfColumns,
      width: (width - (numberOfColumns - 1) * columnMargin) / numberOfColumns,
    }
  }
  const { columns, ...size } = area ? cellsIn(area) : { columns: 1 }
  const marginOf = (isAtEdge: boolean) => (isAtEdge || columns === 1 ? 0 : columnMargin / 2)
  return (
    <View style={[styles.grid, style]} onLayout={onLayout}>
      <View style={styles.cells}>
        {area &&
          data.map((item, index) => (
            <View
              // biome-ignore lint/suspicious/noArrayIndexKey: a cell is its place
              key={`grid_item${index}`}
              style={{
                ...size,
                marginStart: marginOf(index % columns === 0),
                marginEnd: marginOf((index + 1) % columns === 0),
              }}
            >
              {renderItem(item)}
            </View>
          ))}
      </View>
    </View>
  )
}

const styles = StyleSheet.create({
  grid: { width: '100%' },
  /** Measured widths are rounded: cells that fill one need up to half a point more than there is. */
  cells: { flexDirection: 'row', flexWrap: 'wrap', marginEnd: -1 },
})
