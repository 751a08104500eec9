/*
 * Draws a plain line whose default height gives way to the caller's style, and adds the caller's
 * class to the common one.
 */
import { type StyleProp, View, type ViewStyle } from 'react-native'
import { Css } from '../../../shared/css/Css'
import { HEADER_HR_SIZE } from '../../../shared/css/layout'

/** A line between two parts of a view. */
export function hr(style?: StyleProp<ViewStyle>, cssClass?: string) {
  return (
    <Css classes={['folivox-separator', ...(cssClass ? [cssClass] : [])]}>
      <View style={[{ height: HEADER_HR_SIZE }, style]} />
    </Css>
  )
}
