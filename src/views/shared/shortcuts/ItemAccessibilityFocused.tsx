/**
 * A row of a list that keys walk. In the app's accessibility mode, unless a screen reader runs, it imitates one: it reads
 * its label aloud when it gets the focus, a tap reads it, a double tap presses it.
 */
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { View, type ViewProps } from 'react-native'
import { EventRegister } from '../../../lib/core/EventRegister'
import { PlatformUtils } from '../../../lib/utils/PlatformUtils'
import { StringUtils } from '../../../lib/utils/StringUtils'
import { TapView } from '../buttons/TapView'
import { VelmoraButton } from '../buttons/VelmoraButton'
import { styles } from '../css/indexList'
import { readLabel } from './readLabel'
import { useRowFocus } from './useRowFocus'

type ItemAccessibilityFocusedProps = ViewProps & {
  /** Nothing is drawn without it. */
  accessibilityLabel?: string
  focused?: boolean
  /** The row has got the focus by itself, or lost it. */
  onFocusChange?: (isFocused: boolean) => void
  onPress?: () => void
  touchable?: boolean
  /** The app's accessibility mode. */
  accessibilityEnabled?: boolean
  /** Taps pause the reading and go on with it. */
  enablePause?: boolean
}

export function ItemAccessibilityFocused(props: ItemAccessibilityFocusedProps) {
  return props.accessibilityLabel ? <Row {...props} accessibilityLabel={props.accessibilityLabel} /> : null
}

function Row({
  accessibilityLabel,
  focused = false,
  onFocusChange,
  onPress,
  touchable,
  accessibilityEnabled,
  enablePause = false,
  style,
  ...props
}: ItemAccessibilityFocusedProps & { accessibilityLabel: string }) {
  const rowFocus = useRowFocus(focused, onFocusChange)
  const isSimulated = !!accessibilityEnabled && !PlatformUtils.isSystemAccessibilityEnabled()
  const { isFramed, read } = useReading(accessibilityLabel, isSimulated && focused, enablePause)

  const isPressable = isSimulated || accessibilityEnabled || touchable
  const content = (
    <View
      {...(isPressable && { role: 'group', accessibilityLabel })}
      {...props}
      style={[style, isSimulated && isFramed && styles.itemListAccessibilitySimulated]}
    />
  )
  if (isSimulated) {
    return (
      <TapView
        {...rowFocus}
        style={styles.container}
        onSingleTap={read}
        onDoubleTap={onPress}
        onKeyPress={onPress}
      >
        {content}
      </TapView>
    )
  }
  if (isPressable) {
    return (
      <VelmoraButton {...rowFocus} style={styles.container} onPress={() => onPress?.()}>
        {content}
      </VelmoraButton>
    )
  }
  return (
    <View {...rowFocus} tabIndex={-1} style={styles.container}>
      {content}
    </View>
  )
}

function useReading(
  label: string,
  focused: boolean,
  canPause: boolean,
): { isFramed: boolean; read: () => void } {
  const [isFramed, setFramed] = useState(false)
  const lastRead = useRef<string>(undefined)

  const read = (isTap: boolean) => {
    const key = StringUtils.getMd5(label)
    if (!isTap && lastRead.current === key) return
    readLabel(label, { isTap, canPause })
    lastRead.current = key
    EventRegister.emit('ON_SIMULATE_ACCESSIBILITY_CHANGE', { key })
    setFramed(true)
  }
  const followFocus = useEffectEvent((hasFocus: boolean) => {
    if (hasFocus) read(false)
    else lastRead.current = undefined
  })
  const onRowFramed = useEffectEvent((key: string) => {
    if (key !== StringUtils.getMd5(label)) setFramed(false)
  })

  useEffect(() => {
    followFocus(focused)
    const listener = EventRegister.on('ON_SIMULATE_ACCESSIBILITY_CHANGE', ({ key }) => onRowFramed(key))
    return () => EventRegister.rm(listener)
  }, [focused])

  return { isFramed, read: () => read(true) }
}
