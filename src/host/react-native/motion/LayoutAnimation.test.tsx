/*
 * Checks layout animations by asking the browser which ones run on an element after a render.
 * `configureNext` notes the places at once, so each test calls it before the change that it should
 * animate.
 */
import { LayoutAnimation, ScrollView, Text, View } from 'react-native'
import { expect, test, vi } from 'vitest'
import { render } from 'vitest-browser-react'

const rows = (...names: string[]) => (
  <View style={{ height: 400 }}>
    {names.map(name => (
      <Text key={name} style={{ height: 40 }}>
        {name}
      </Text>
    ))}
  </View>
)

/** Where each running animation begins, and how long it takes. */
const animationsOf = (element: Element) =>
  element.getAnimations().map(animation => {
    const effect = animation.effect as KeyframeEffect
    const { translate, opacity } = effect.getKeyframes()[0] as ComputedKeyframe
    return { translate, opacity, duration: effect.getTiming().duration }
  })

test('the next change lets rows slide to their places and new ones fade in, the one after it does not', async () => {
  const screen = await render(rows('Sports', 'Weather'))
  const weather = screen.getByText('Weather').element()
  const onEnd = vi.fn()
  LayoutAnimation.configureNext(LayoutAnimation.create(200, 'easeInEaseOut', 'opacity'), onEnd)
  await screen.rerender(rows('Sports', 'Culture', 'Weather'))

  const culture = screen.getByText('Culture').element()
  // Weather goes from 40 to 80, so it starts 40 pixels above its new place.
  await vi.waitFor(() => expect(animationsOf(weather)).toEqual([{ translate: '0px -40px', duration: 200 }]))
  expect(animationsOf(culture)).toEqual([{ opacity: '0', duration: 200 }])
  expect(animationsOf(screen.getByText('Sports').element())).toEqual([])
  await vi.waitFor(() => expect(onEnd).toHaveBeenCalledOnce())

  // Weather moves again, from 80 to 0, but the first animated change has already ended the
  // watching.
  await screen.rerender(rows('Weather'))
  // Mutation observers report before the next frame, so an unwanted animation would exist by then.
  await new Promise(requestAnimationFrame)
  expect(animationsOf(weather)).toEqual([])
})

test('rows that the reader scrolls meanwhile stay under his finger', async () => {
  const list = (height: number) => (
    <View>
      <ScrollView style={{ height: 300 }}>{rows('Sports', 'Weather')}</ScrollView>
      <Text style={{ height }}>Below</Text>
    </View>
  )
  const screen = await render(list(40))
  const weather = screen.getByText('Weather').element()
  // The rows' parent is the scrolled content, and the parent of that is the element that scrolls.
  const content = weather.parentElement?.parentElement as Element
  LayoutAnimation.linear()
  // Both move up by 30, which the scroller's own offset explains, so 30 - 30 leaves nothing to
  // animate. The taller text below only provides the change that sets off the comparison.
  Object.assign(content.parentElement as Element, { scrollTop: 30 })
  await screen.rerender(list(60))
  await new Promise(requestAnimationFrame)
  expect([content, weather].map(animationsOf)).toEqual([[], []])
})
