/** Makes room for the on-screen keyboard, except for one that floats and can be moved out of the way. */
import { useEffect, useState } from 'react'
import { Dimensions, Keyboard, KeyboardAvoidingView, type KeyboardAvoidingViewProps } from 'react-native'
import { PlatformUtils } from '../../../lib/utils/PlatformUtils'

export function VelmoraKeyboardAvoidingView({ enabled = true, ...props }: KeyboardAvoidingViewProps) {
  const [isFloating, setFloating] = useState(false)

  useEffect(() => {
    // Only iOS tells, and only iOS has floating ones.
    const subscription = Keyboard.addListener('keyboardWillChangeFrame', ({ endCoordinates }) =>
      setFloating(endCoordinates.width !== Dimensions.get('window').width),
    )
    return () => subscription.remove()
  }, [])

  return (
    <KeyboardAvoidingView
      style={{ flex: 1 }}
      behavior={PlatformUtils.isIOS() ? 'padding' : 'height'}
      {...props}
      enabled={enabled && !isFloating}
    />
  )
}
