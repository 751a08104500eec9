/** The library's animations with this folder's components. */
import { type ComponentType, createElement } from 'react'
import { Animated as WebAnimated } from 'react-native-web'
import { Image } from '../images/Image.tsx'
import { FlatList, SectionList } from '../scrolling/lists.tsx'
import { ScrollView } from '../scrolling/ScrollView.tsx'
import { Text } from '../texts/Text.tsx'

/**
 * The mark lets a bundler drop the call, and the components it wraps, where nothing uses
 * `Animated`.
 */
export const Animated: typeof WebAnimated = /* @__PURE__ */ withOwnComponents()

function withOwnComponents() {
  // The library's entries come first, so that the components named below replace them.
  return {
    ...WebAnimated,
    Image: WebAnimated.createAnimatedComponent(Image),
    Text: WebAnimated.createAnimatedComponent(Text),
    ScrollView: animatedScroller(ScrollView),
    FlatList: animatedScroller(FlatList),
    SectionList: animatedScroller(SectionList),
  } as never
}

/** Animations follow every scroll event unless a list asks for fewer. */
function animatedScroller(Scroller: unknown) {
  const Component = Scroller as ComponentType<object>
  // The caller's props come last and win over the default, even a `scrollEventThrottle` that is
  // passed as undefined.
  return WebAnimated.createAnimatedComponent((props: object) =>
    createElement(Component, { scrollEventThrottle: 0.0001, ...props } as object),
  )
}
