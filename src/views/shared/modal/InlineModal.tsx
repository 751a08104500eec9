/** A panel over the screens, in the app's own root: toasts, hints and the loading overlay lie above it. */
import { type ReactNode, useEffect, useEffectEvent, useLayoutEffect, useRef } from 'react'
import {
  type StyleProp,
  StyleSheet,
  useWindowDimensions,
  View,
  type ViewInstance,
  type ViewProps,
  type ViewStyle,
} from 'react-native'
import { transition } from '../../../host/animation/transition'
import { back } from '../../../host/back/Back'
import { FocusScope } from '../../../host/modal/FocusScope'
import { colors } from '../../../lib/utils/colors'

type InlineModalProps = Omit<ViewProps, 'style'> & {
  visible?: boolean
  /** Also Escape. The press goes nowhere else. */
  onBackButtonPress?(): void
  /** Also for presses on the content, except on its buttons. */
  onBackdropPress?(): void
  /** For a panel that the back button doesn't close. */
  onEscape?(): void
  containerStyle?: StyleProp<ViewStyle>
  children?: ReactNode
}

const FADE_DURATION = 300

export function InlineModal({ visible = false, ...props }: InlineModalProps) {
  return visible ? <Panel {...props} /> : null
}

function Panel({
  role,
  'aria-label': label,
  onBackButtonPress,
  onBackdropPress,
  onEscape,
  containerStyle,
  children,
  ...props
}: InlineModalProps) {
  const panel = useRef<ViewInstance>(null)
  const { width } = useWindowDimensions()
  const onBack = useEffectEvent(() => onBackButtonPress?.())

  useLayoutEffect(() => transition(panel.current, { opacity: 1 }, FADE_DURATION), [])

  useEffect(() => back.openOverlay(() => onBack()), [])

  return (
    <View
      {...props}
      ref={panel}
      style={[styles.panel, { padding: width * 0.05 }, containerStyle]}
      // Not the end of a touch: a button that is gone by then would lose its press to the screen behind.
      onClick={() => onBackdropPress?.()}
    >
      <FocusScope key={label} role={role} aria-label={label} onEscape={onEscape} style={styles.content}>
        {children}
      </FocusScope>
    </View>
  )
}

const styles = StyleSheet.create({
  panel: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.transparent600,
    opacity: 0,
  },
  content: { width: '100%', maxHeight: '100%', alignItems: 'center' },
})
