/** The handle on the upper edge of the extras panel. */
import { StyleSheet, View } from 'react-native'
import { colors } from '../../../../lib/utils/colors'
import { VelmoraButton } from '../../../shared/buttons/VelmoraButton'
import { Css } from '../../../shared/css/Css'
import { ImageIconChooser } from '../../../shared/icon/ImageIconChooser'
import { VelmoraIconType } from '../../../shared/icon/VelmoraIcon'

/**
 * The row is moved down by half of this, 0.5, to centre it on the line.
 */
export const TAB_LINE_HEIGHT = 1
/**
 * As high as the icon, which is 20 as well.
 */
const TAB_HEIGHT = 20

/**
 * Keeps no state: the caller owns `expanded`, which picks the arrow and is told to screen readers.
 * The row spans the whole width, but with `box-none` it takes no touches itself, so what lies
 * beside the button can still be reached.
 */
export function ExtraTab({ expanded, onPress }: { expanded: boolean; onPress: () => void }) {
  return (
    <View pointerEvents="box-none" style={styles.row}>
      <Css classes={['folivox-article-extra-tab-parent']}>
        <VelmoraButton
          accessibilityRole="button"
          aria-expanded={expanded}
          onPress={onPress}
          style={styles.tab}
        >
          <Css classes={['folivox-article-extra-tab']}>
            <ImageIconChooser
              type={VelmoraIconType.MATERIAL_ICONS}
              name={expanded ? 'keyboard-arrow-down' : 'keyboard-arrow-up'}
              size={20}
              iconStyle={{ color: colors.white }}
            />
          </Css>
        </VelmoraButton>
      </Css>
    </View>
  )
}

/**
 * A radius of 50 is more than the height of 20 allows, so it is cut to 10 and the ends become half
 * circles.
 */
const styles = StyleSheet.create({
  row: {
    position: 'absolute',
    top: TAB_LINE_HEIGHT / 2,
    start: 0,
    end: 0,
    alignItems: 'center',
    zIndex: 1,
    elevation: 1,
  },
  tab: {
    width: 50,
    height: TAB_HEIGHT,
    borderRadius: 50,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.black,
  },
})
