/** One page. Its content is built while the reader is near, and kept until there is a reason to build it anew. */
import { memo, type ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'
import { FolivoxUtils } from '../../../lib/store/FolivoxUtils'
import { ProgressCircle } from '../progress/ProgressCircle'

export type ViewPagerChildProps<Item> = {
  item: Item
  index: number
  isInInterval: boolean
  /** Next to the pages that are built. */
  isInProgressInterval: boolean
  renderChildContent: (item: Item, index: number) => ReactNode
  orientation?: string
  skipMemo: boolean
}

function Child<Item>({
  item,
  index,
  isInInterval,
  isInProgressInterval,
  renderChildContent,
}: ViewPagerChildProps<Item>) {
  return (
    <>
      {isInInterval && renderChildContent(item, index)}
      {isInProgressInterval && (
        <View style={styles.wait}>
          <ProgressCircle spinnerColor={FolivoxUtils.getSpinnerColor()} />
        </View>
      )}
    </>
  )
}

const styles = StyleSheet.create({
  // Beyond the screen's edge nothing turns: it would cost battery for as long as the page beside it is read.
  wait: { flex: 1, ...({ contentVisibility: 'auto' } as object) },
})

/** A new item or a new `renderChildContent` alone builds nothing anew: callers ask for that with `skipMemo`. */
export const ViewPagerChild = memo(
  Child,
  (last, next) =>
    !last.skipMemo &&
    !next.skipMemo &&
    last.isInInterval === next.isInInterval &&
    last.isInProgressInterval === next.isInProgressInterval &&
    last.orientation === next.orientation,
) as typeof Child
