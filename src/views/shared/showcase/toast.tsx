/*
 * Offers a button for each place where a toast can appear.
 */
import { Button, View } from 'react-native'
import { colors } from '../../../lib/utils/colors'
import { Toast } from '../toast/Toast'

/**
 * The constant type keeps the three exact words, where plain strings would be too wide a type.
 */
const POSITIONS = ['top', 'center', 'bottom'] as const

export function ToastShowcase() {
  return (
    <View style={{ gap: 8, padding: 16 }}>
      {POSITIONS.map(position => (
        <Button
          color={colors.md_blue_800}
          key={position}
          title={`Toast (${position})`}
          onPress={() => Toast.show('The link was copied', { position })}
        />
      ))}
    </View>
  )
}
