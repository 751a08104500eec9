/** What can be pressed also takes touches around itself, as far as `hitSlop` says. The library's own forget that. */
import type { ComponentType, ReactNode } from 'react'
import type { Insets } from 'react-native'
import { View, Pressable as WebPressable, TouchableOpacity as WebTouchableOpacity } from 'react-native-web'

export const Pressable = /* @__PURE__ */ reachingOut(WebPressable) as typeof WebPressable
export const TouchableOpacity = /* @__PURE__ */ reachingOut(
  WebTouchableOpacity,
) as unknown as typeof WebTouchableOpacity

type TouchableProps = {
  hitSlop?: Insets | number | null
  children?: ReactNode | ((state: never) => ReactNode)
}

function reachingOut(component: unknown) {
  const Touchable = component as ComponentType<TouchableProps>
  return ({ hitSlop, children, ...props }: TouchableProps) => {
    if (!hitSlop) return <Touchable {...props}>{children}</Touchable>
    const around = <View style={{ position: 'absolute', ...edgesOf(hitSlop) }} />
    const withSurroundings = (content: ReactNode) => (
      <>
        {around}
        {content}
      </>
    )
    return (
      <Touchable {...props}>
        {typeof children === 'function'
          ? (state: never) => withSurroundings(children(state))
          : withSurroundings(children)}
      </Touchable>
    )
  }
}

function edgesOf(hitSlop: Insets | number) {
  const all = typeof hitSlop === 'number' ? hitSlop : 0
  const { top = all, right = all, bottom = all, left = all } = typeof hitSlop === 'number' ? {} : hitSlop
  return { top: -top, right: -right, bottom: -bottom, left: -left }
}
