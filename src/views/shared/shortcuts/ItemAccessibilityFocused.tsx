/**
 * A row that reads its label aloud when it gets the focus. In the app's accessibility mode, unless a screen reader runs,
 * it imitates one: a tap reads the row, a double tap presses it.
 */
import { type RefObject, useEffect, useEffectEvent, useRef, useState } from 'react'
import { View, type ViewInstance, type ViewProps } from 'react-native'
import { EventRegister } from '../../../lib/core/EventRegister'
import { PlatformUtils } from '../../../lib/utils/PlatformUtils'
import { StringUtils } from '../../../lib/utils/StringUtils'
import { TapView } from '../buttons/TapView'
import { VelmoraButton } from '../buttons/VelmoraButton'
import { styles } from '../css/indexList'
import { readLabel } from './readLabel'

type ItemAccessibilityFocusedProps = ViewProps & {
  /** Nothing is drawn without it. */
  accessibilityLabel?: string
  focused?: boolean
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
  onPress,
  touchable,
  accessibilityEnabled,
  enablePause = false,
  style,
  ...props
}: ItemAccessibilityFocusedProps & { accessibilityLabel: string }) {
  const view = useRef<ViewInstance>(null)
  const { isFramed, read } = useReading(view, accessibilityLabel, focused, enablePause)
  const isSimulated = accessibilityEnabled && !PlatformUtils.isSystemAccessibilityEnabled()

  const content = (
    <View
      role="group"
      accessibilityLabel={accessibilityLabel}
      {...props}
      style={[style, isSimulated && isFramed && styles.itemListAccessibilitySimulated]}
    />
  )
  if (isSimulated) {
    return (
      <TapView ref={view} style={styles.container} onSingleTap={read} onDoubleTap={onPress}>
        {content}
      </TapView>
    )
  }
  if (accessibilityEnabled || touchable) {
    return (
      <VelmoraButton ref={view} style={styles.container} onPress={() => onPress?.()}>
        {content}
      </VelmoraButton>
    )
  }
  return (
    <View ref={view} tabIndex={-1} style={styles.container}>
      {content}
    </View>
  )
}

function useReading(
  view: RefObject<ViewInstance | null>,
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
  const onFocusChange = useEffectEvent(() => {
    if (focused) read(false)
    else lastRead.current = undefined
  })
  const onRowFramed = useEffectEvent((key: string) => {
    if (key !== StringUtils.getMd5(label)) setFramed(false)
  })

  useEffect(() => {
    if (PlatformUtils.isSystemAccessibilityEnabled()) {
      if (focused) view.current?.focus()
      return
    }
    onFocusChange()
    const listener = EventRegister.on('ON_SIMULATE_ACCESSIBILITY_CHANGE', ({ key }) => onRowFramed(key))
    return () => EventRegister.rm(listener)
  }, [focused, view])

  return { isFramed, read: () => read(true) }
}
