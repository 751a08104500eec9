/**
 * A list that somebody who can't see it explores by touch: one finger feels for the rows, two scroll by whole screens.
 */
import { type ReactElement, type Ref, useRef, useState } from 'react'
import {
  type FlatList,
  type FlatListProps,
  type GestureResponderEvent,
  type NativeScrollEvent,
  type NativeSyntheticEvent,
  PanResponder,
  StyleSheet,
  View,
} from 'react-native'
import { VelmoraFlatList } from '../scroll/VelmoraFlatList'
import { VelmoraScrollView } from '../scroll/VelmoraScrollView'
import { rowAt, screenAt, screenOffsets } from './exploring'

type ExploredListProps<Row> = FlatListProps<Row> & {
  ref?: Ref<FlatList<Row>>
  ListHeaderComponent?: ReactElement
  /** The finger has come to another row; -1 when it lies on none. */
  onRow: (index: number) => void
  /** Scrolling has come to rest at this screen, counted from 0. */
  onScreen: (screen: number) => void
}

/** Points that a finger moves before it explores. Less is a tap. */
const SLOP = 5

export function ExploredList<Row>({
  onRow,
  onScreen,
  renderItem,
  ListHeaderComponent,
  contentContainerStyle,
  onLayout,
  onContentSizeChange,
  onScroll,
  ...props
}: ExploredListProps<Row>) {
  const [sizes, setSizes] = useState({ height: 0, content: 0 })
  const place = useRef({ offset: 0, header: 0, row: -1, rowHeights: new Map<number, number>() }).current

  const explore = ({ nativeEvent }: GestureResponderEvent) => {
    const average = sizes.content / (props.data?.length || 1)
    const row = rowAt(nativeEvent.locationY + place.offset - place.header, place.rowHeights, average)
    if (row !== place.row) onRow(row)
    place.row = row
  }
  // It keeps nothing of a gesture that is needed later, so a new one may take over in its middle.
  const finger = PanResponder.create({
    onMoveShouldSetPanResponder: (_, { dx, dy, numberActiveTouches }) =>
      numberActiveTouches === 1 && Math.hypot(dx, dy) > SLOP,
    onPanResponderGrant: explore,
    onPanResponderMove: explore,
  })

  return (
    // Only a view of its own can follow the finger.
    <View {...finger.panHandlers} collapsable={false} style={[styles.area, contentContainerStyle]}>
      <VelmoraFlatList
        {...props}
        onLayout={event => {
          const { height } = event.nativeEvent.layout
          setSizes(({ content }) => ({ content, height }))
          onLayout?.(event)
        }}
        onContentSizeChange={(width, content) => {
          setSizes(({ height }) => ({ content, height }))
          onContentSizeChange?.(width, content)
        }}
        onScroll={event => {
          place.offset = event.nativeEvent.contentOffset.y
          onScroll?.(event)
        }}
        onMomentumScrollEnd={({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) =>
          onScreen(screenAt(nativeEvent.contentOffset.y, nativeEvent.layoutMeasurement.height))
        }
        snapToOffsets={sizes.height && sizes.content ? screenOffsets(sizes.content, sizes.height) : undefined}
        ListHeaderComponent={
          <View
            onLayout={({ nativeEvent }) => {
              place.header = nativeEvent.layout.height
            }}
          >
            {ListHeaderComponent}
          </View>
        }
        renderItem={row => (
          <View onLayout={({ nativeEvent }) => place.rowHeights.set(row.index, nativeEvent.layout.height)}>
            {renderItem?.(row)}
          </View>
        )}
        renderScrollComponent={scroll => <VelmoraScrollView {...scroll} minPointers={2} />}
      />
    </View>
  )
}

const styles = StyleSheet.create({ area: { flexGrow: 1, flexShrink: 1 } })
