/**
 * A view that makes room for the on-screen keyboard. It measures itself on the page, so `keyboardVerticalOffset`, which
 * elsewhere tells how far the view's parent lies from the top, has no meaning here.
 */
import { useEffect, useLayoutEffect, useRef, useState } from 'react'
import type { KeyboardAvoidingViewProps } from 'react-native'
import { View } from 'react-native-web'
import { Dimensions } from '../system/Dimensions.ts'
import { Keyboard } from './Keyboard.ts'

/** A centred view moves by half of the room that it gets, so the right measure is found step by step. */
const MOST_STEPS = 12

/** Where the room is taken: within the view, or from its height. */
const SIDES = { padding: 'paddingBottom', height: 'marginBottom' } as const

export function KeyboardAvoidingView({
  behavior,
  enabled = true,
  keyboardVerticalOffset: _,
  contentContainerStyle,
  style,
  children,
  ...props
}: KeyboardAvoidingViewProps) {
  const view = useRef<HTMLElement>(null)
  const [room, setRoom] = useState(0)

  useEffect(() => {
    const update = () => setRoom(enabled && view.current ? measureRoom(view.current, behavior) : 0)
    update()
    const subscriptions = [
      Keyboard.addListener('keyboardDidShow', update),
      Keyboard.addListener('keyboardDidHide', update),
      Dimensions.addEventListener('change', update),
    ]
    return () => {
      for (const subscription of subscriptions) subscription.remove()
    }
  }, [behavior, enabled])

  useLayoutEffect(() => {
    const field = document.activeElement
    if (room > 0 && view.current?.contains(field)) field?.scrollIntoView({ block: 'nearest' })
  }, [room])

  return (
    <View
      {...props}
      ref={view as never}
      style={[
        style,
        behavior === 'height' && { flexShrink: 1 },
        room > 0 && behavior && behavior !== 'position' && { [SIDES[behavior]]: room },
      ]}
    >
      {behavior === 'position' ? (
        <View style={[contentContainerStyle, { bottom: room }]}>{children}</View>
      ) : (
        children
      )}
    </View>
  )
}

function measureRoom(view: HTMLElement, behavior: KeyboardAvoidingViewProps['behavior']): number {
  const keyboard = Keyboard.metrics()
  if (!keyboard || !behavior) return 0
  const covered = () => view.getBoundingClientRect().bottom - keyboard.screenY
  if (behavior === 'position') return Math.max(0, covered())

  const given = view.style.cssText
  let room = 0
  for (let step = 0; step < MOST_STEPS; step++) {
    view.style[SIDES[behavior]] = `${room}px`
    room = Math.max(0, behavior === 'padding' ? covered() : room + covered())
  }
  view.style.cssText = given
  return Math.round(room)
}
