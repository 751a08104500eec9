/** What can be pressed also takes touches around itself, as far as `hitSlop` says. The library's own forget that. */
import { type ComponentProps, type ComponentType, type ReactNode, useMemo } from 'react'
import type { Insets } from 'react-native'
import { View, Pressable as WebPressable, TouchableOpacity as WebTouchableOpacity } from 'react-native-web'
import { answerTouch } from '../../touch/answerTouch.ts'

/**
 * The mark lets a bundler drop this call when nothing uses its result.
 */
export const Pressable = /* @__PURE__ */ reachingOut(WebPressable) as typeof WebPressable
export const TouchableOpacity = /* @__PURE__ */ reachingOut(
  AnsweringTouchable,
) as unknown as typeof WebTouchableOpacity

type TouchableProps = {
  hitSlop?: Insets | number | null
  children?: ReactNode | ((state: never) => ReactNode)
}

/**
 * The memo keeps the wrapped handler the same from render to render until `onPress` itself
 * changes. Without an `onPress` there is nothing to wrap, and it stays undefined.
 */
function AnsweringTouchable({ onPress, ...props }: ComponentProps<typeof WebTouchableOpacity>) {
  const press = useMemo(() => onPress && answerTouch(onPress), [onPress])
  return <WebTouchableOpacity {...props} onPress={press} />
}

function reachingOut(component: unknown) {
  const Touchable = component as ComponentType<TouchableProps>
  return ({ hitSlop, children, ...props }: TouchableProps) => {
    // Null, undefined and 0 add no reach, so the extra view is left out.
    if (!hitSlop) return <Touchable {...props}>{children}</Touchable>
    const around = <View style={{ position: 'absolute', ...edgesOf(hitSlop) }} />
    const withSurroundings = (content: ReactNode) => (
      <>
        {around}
        {content}
      </>
    )
    // The larger view is a child of the touchable, so touches on it bubble up as the touchable's
    // own. Children given as a function of the state are called first, and the view is put beside
    // their result.
    return (
      <Touchable {...props}>
        {typeof children === 'function'
          ? (state: never) => withSurroundings(children(state))
          : withSurroundings(children)}
      </Touchable>
    )
  }
}

/**
 * Negative offsets push an edge outwards: `{ left: 12, right: 4 }` becomes left -12 and right -4,
 * with 0 for the sides not named. A plain number goes to all four.
 */
function edgesOf(hitSlop: Insets | number) {
  const all = typeof hitSlop === 'number' ? hitSlop : 0
  const { top = all, right = all, bottom = all, left = all } = typeof hitSlop === 'number' ? {} : hitSlop
  return { top: -top, right: -right, bottom: -bottom, left: -left }
}
