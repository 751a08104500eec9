/** Cells of one size, as many side by side as there is room for. */
import { useLayoutEffect, useRef, useState } from 'react'
import { type FlatList, StyleSheet, View } from 'react-native'
import { VelmoraFlatList } from '../../../views/shared/scroll/VelmoraFlatList'
import { useMeasuredSize } from '../useMeasuredSize'
import type { DrawRow, ListPlace, ListProps } from './rows'

/** Of the list that are drawn, with their front pages: the one in view and its neighbours. */
const SCREENS = 3

/** Milliseconds in which the browser moves a list of another size, and not the reader. */
const TURN = 500

type VerticalListProps<Item> = ListProps<Item> & { renderItem: DrawRow<Item> }

export function VerticalList<Item>({
  data,
  itemSize,
  renderItem,
  place: givenPlace,
  ...props
}: VerticalListProps<Item>) {
  const [area, onLayout] = useMeasuredSize()
  const [ownPlace] = useState<ListPlace>({ list: '', firstInView: 0 })
  const place = givenPlace ?? ownPlace
  const resized = useRef(0)
  const list = useRef<FlatList<Item>>(null)
  const rowHeight = itemSize?.height
  const columns = area && itemSize?.width ? Math.max(1, Math.floor(area.width / itemSize.width)) : 1
  const isShown = area !== undefined
  // biome-ignore lint/correctness/useExhaustiveDependencies: with other columns, or another content, it is another list
  useLayoutEffect(() => {
    const offset = Math.floor(place.firstInView / columns) * (rowHeight ?? 0)
    if (offset > 0) list.current?.scrollToOffset({ offset, animated: false })
  }, [isShown, columns, place])
  return (
    <View
      style={styles.area}
      onLayout={event => {
        resized.current = performance.now()
        onLayout(event)
      }}
    >
      {area && (
        <VelmoraFlatList
          // A list can't change the number of its columns.
          key={`${columns} ${place.list}`}
          numColumns={columns}
          data={data}
          ref={list}
          getItemLayout={
            rowHeight ? (_, index) => ({ index, length: rowHeight, offset: rowHeight * index }) : undefined
          }
          onScroll={({ nativeEvent: { contentOffset, layoutMeasurement } }) => {
            // It can move before the new size is told.
            const isNewSize = Math.abs(layoutMeasurement.height - area.height) > 1
            const isTurning = isNewSize || performance.now() - resized.current < TURN
            if (rowHeight && !isTurning) place.firstInView = Math.round(contentOffset.y / rowHeight) * columns
          }}
          contentContainerStyle={[styles.content, itemSize && { width: columns * itemSize.width }]}
          windowSize={SCREENS}
          renderItem={({ item, index }) => (
            <>{renderItem({ item, index, size: itemSize, style: itemSize })}</>
          )}
          {...props}
        />
      )}
    </View>
  )
}

const styles = StyleSheet.create({ area: { flex: 1 }, content: { alignSelf: 'center', maxWidth: '100%' } })
