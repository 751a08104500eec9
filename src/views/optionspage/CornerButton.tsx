/** Closes a page of the paper, or leads back from it. */
import { StyleSheet } from 'react-native'
import { strings } from '../../lib/core/Services'
import { circleIcons } from '../../lib/style/icons/circleIcons'
import { colors } from '../../lib/utils/colors'
import { CloseFolivox } from '../shared/buttons/CloseFolivox'

type CornerButtonProps = {
  isBack?: boolean
  onPress: () => void
  /** Of the icon, besides its usual ones. */
  classes?: readonly string[]
}

/** The icon, and how far it is from the edges. */
const SIZE = 24
const MARGIN = 13
/** What takes the touches is larger. */
const TOUCH_SIZE = SIZE + 2 * MARGIN

export function CornerButton({ isBack = false, onPress, classes = [] }: CornerButtonProps) {
  const name = isBack ? 'back' : 'close'
  const own = ['folivox-icon', 'folivox-close-icon', 'optionspage-icon', `optionspage-${name}-icon`]
  return (
    <CloseFolivox
      {...(isBack && { source: circleIcons.back, accessibilityLabel: strings('btn_back') })}
      cssProps={{ classes: [...own, ...classes] }}
      parentStyle={styles.touch}
      buttonStyle={styles.icon}
      onPress={onPress}
    />
  )
}

const styles = StyleSheet.create({
  touch: { position: 'absolute', top: 0, right: 0, width: TOUCH_SIZE, height: TOUCH_SIZE, zIndex: 3 },
  // Pages may be dark whatever the app's theme is.
  icon: { width: SIZE, height: SIZE, borderRadius: SIZE / 2, backgroundColor: colors.white },
})
