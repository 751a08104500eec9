/*
 * Draws a square button with an icon in it for the gallery's toolbar; as no text is visible,
 * `label` is what names it to a screen reader.
 */
import { StyleSheet } from 'react-native'
import { colors } from '../../lib/utils/colors'
import { VelmoraButton } from '../shared/buttons/VelmoraButton'
import { VelmoraIcon } from '../shared/icon/VelmoraIcon'
import { GALLERY_ITEM_HEIGHT } from './layout'

type ToolbarButtonProps = { label: string; type: string; name: string; onPress: () => void }

export function ToolbarButton({ label, type, name, onPress }: ToolbarButtonProps) {
  return (
    <VelmoraButton aria-label={label} style={styles.button} onPress={onPress}>
      <VelmoraIcon type={type} name={name} style={styles.icon} />
    </VelmoraButton>
  )
}

/**
 * The sides are as long as the toolbar is high, 50, around an icon of 30.
 */
const styles = StyleSheet.create({
  button: {
    width: GALLERY_ITEM_HEIGHT,
    height: GALLERY_ITEM_HEIGHT,
    alignItems: 'center',
    justifyContent: 'center',
  },
  icon: { fontSize: 30, color: colors.white },
})
