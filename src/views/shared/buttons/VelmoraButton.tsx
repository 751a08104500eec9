import type { ComponentProps } from 'react'
import { type StyleProp, TouchableOpacity, type ViewStyle } from 'react-native'

export type VelmoraButtonProps = Omit<ComponentProps<typeof TouchableOpacity>, 'style'> & {
  style?: StyleProp<ViewStyle>
}

/** Something to press, without a look of its own but that it dims. */
export function VelmoraButton(props: VelmoraButtonProps) {
  return <TouchableOpacity role="button" {...props} />
}
