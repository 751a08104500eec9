/** The title and the summary of a tile, as much of them as fits. */
import { StyleSheet } from 'react-native'
import { DoubleTextAutoMeasured, type DoubleTextProps, type TextDescriptor } from './DoubleTextAutoMeasured'
import { HORIZONTAL_MARGIN, TITLE_TOP_PADDING } from './textMetrics'

type TilePreviewProps = Omit<DoubleTextProps, 'top' | 'bottom' | 'topPadding'> & {
  title: TextDescriptor
  summary?: TextDescriptor
}

/**
 * The caller's classes are added after the tile's own, while a type in title.props replaces
 * 'medium'; given there as undefined, it falls back to TextAutoMeasure's regular. Without a
 * summary, bottom stays undefined, so the fitting waits for the title alone and leaves it the
 * whole height.
 */
export function TilePreview({ title, summary, containerStyle, ...props }: TilePreviewProps) {
  return (
    <DoubleTextAutoMeasured
      {...props}
      topPadding={TITLE_TOP_PADDING}
      containerStyle={[styles.container, containerStyle]}
      top={{
        ...title,
        classes: ['tile-title', ...(title.classes ?? [])],
        props: { type: 'medium', ...title.props },
      }}
      bottom={summary && { ...summary, classes: ['tile-summary', ...(summary.classes ?? [])] }}
    />
  )
}

const styles = StyleSheet.create({ container: { marginHorizontal: HORIZONTAL_MARGIN } })
