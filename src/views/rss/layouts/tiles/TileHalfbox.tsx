/** A low strip in the grid, which leads to a category. */
import { memo } from 'react'
import { StyleSheet } from 'react-native'
import type { Article } from '../../../../lib/news/content/Article'
import { colors } from '../../../../lib/utils/colors'
import { PlatformUtils } from '../../../../lib/utils/PlatformUtils'
import { Css } from '../../../shared/css/Css'
import { ImageComponent } from '../../../shared/image/ImageComponent'
import { DoubleTextAutoMeasured } from '../text/DoubleTextAutoMeasured'
import { HORIZONTAL_MARGIN, TITLE_VERTICAL_MARGIN } from '../text/textMetrics'
import { halfboxLabel } from './halfboxLabel'
import { TileParent } from './TileParent'

/**
 * TileEpaper and TileListHalfbox use it too, so a new size changes three kinds of tile. As a
 * function it asks for the device at each drawing, not once when the module loads.
 */
export const halfboxFontSize = (): number => (PlatformUtils.isTablet() ? 24 : 18)

export const TileHalfbox = memo(({ item }: { item: Article }) => {
  Css.use()
  // One key goes to the strip, its text and its image, so that a paper's look for a category
  // reaches all three.
  const { label, cssKey } = halfboxLabel(item)
  // Two pictures can appear: the thumbnail lies behind the whole strip, as TileParent draws bgUrl
  // as a background, and the image stands after the label.
  return (
    <Css classes={['tile', 'tile-halfbox', 'tile-grid-halfbox']} cssKey={cssKey}>
      <TileParent bgUrl={item.thumbnail} enableBorderEffect style={styles.frame}>
        <DoubleTextAutoMeasured
          top={{
            text: label,
            classes: ['tile-text', 'tile-halfbox-text', 'tile-grid-halfbox-text'],
            cssKey,
            style: { fontSize: halfboxFontSize(), color: colors.title, textAlign: 'center' },
            props: { type: 'medium' },
          }}
          containerStyle={styles.label}
        />
        {!!item.image && (
          <Css classes={['tile-halfbox-image', 'tile-grid-halfbox-image']} cssKey={cssKey}>
            <ImageComponent source={item.image} resizeMode="contain" style={styles.image} />
          </Css>
        )}
      </TileParent>
    </Css>
  )
})

/**
 * Label and image share these margins, so they keep the same distances from the edges.
 */
const margins = { marginHorizontal: HORIZONTAL_MARGIN, marginVertical: TITLE_VERTICAL_MARGIN }

/**
 * The frame centres its children vertically; stretch exempts the label, which gets the height of
 * the strip and centres its text in that.
 */
const styles = StyleSheet.create({
  frame: { flexDirection: 'row', justifyContent: 'space-evenly', alignItems: 'center' },
  label: { alignSelf: 'stretch', justifyContent: 'center', ...margins },
  image: { width: 50, height: 50, ...margins },
})
