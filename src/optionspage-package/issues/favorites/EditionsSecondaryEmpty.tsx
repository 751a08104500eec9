/*
 * Draws a dashed, see-through tile with a plus in it and passes a press on to its caller. It holds
 * no state: whoever shows it decides what opens. The tile has no visible text, so the button takes
 * its name for screen readers from the heading of the favourites.
 */
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native'
import { colors } from '../../../lib/utils/colors'
import { VelmoraButton } from '../../../views/shared/buttons/VelmoraButton'
import { Css } from '../../../views/shared/css/Css'
import { IcPlus } from '../../icons/icons'
import { VmImageIcon } from '../../icons/VmImageIcon'
import { LiveConfig } from '../../settings/LiveConfig'
import { CARD_RADIUS, commonStyles, HEADER_HEIGHT } from '../../style/commonStyles'

/**
 * The colour goes to the border and the plus alike, and is black if none is given.
 */
type EditionsSecondaryEmptyProps = { onPress: () => void; color?: string; style?: StyleProp<ViewStyle> }

/** The place where the next favourite will stand. */
export function EditionsSecondaryEmpty({
  onPress,
  color = colors.black,
  style,
}: EditionsSecondaryEmptyProps) {
  // The caller's style stands last and wins over the tile's own: EditionsSecondary uses this to
  // set the side margins to 0 and the bottom margin to 30 / 2 + 5 = 20.
  return (
    <Css classes={['opt-editions-secondary-empty-container']}>
      <VelmoraButton
        aria-label={LiveConfig.getLocale().strings('str_modal_header_preferred_edition')}
        onPress={onPress}
        style={[commonStyles.container, commonStyles.card, styles.tile, { borderColor: color }, style]}
      >
        <Css classes={['opt-editions-secondary-empty-icon-container']}>
          <View style={styles.icon}>
            <Css classes={['opt-editions-secondary-empty-icon']}>
              <VmImageIcon DefaultComponent={<IcPlus width={40} height={40} fill={color} />} />
            </Css>
          </View>
        </Css>
      </VelmoraButton>
    </Css>
  )
}

/**
 * These values follow the common card styles in the list, so the transparent background replaces
 * one that a card may have.
 */
const styles = StyleSheet.create({
  tile: {
    minHeight: 50,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.transparent,
    borderWidth: 2,
    borderStyle: 'dashed',
    borderRadius: CARD_RADIUS,
  },
  icon: { width: 100, height: HEADER_HEIGHT, alignItems: 'center', justifyContent: 'center' },
})
