/*
 * Takes a `VerticalList` of fifteen days through a turn and back, where height and width change
 * one after the other. After each step it notes the remembered place beside the scroll position
 * and the sizes that the browser reports.
 */
import { Text, View } from 'react-native'
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { VerticalList } from './VerticalList'

const DAYS = Array.from({ length: 15 }, (_, day) => `Day ${day}`)
/**
 * Held outside the component, so that the notes can read what the list writes into it.
 */
const place = { list: '', firstInView: 0 }
const turned = (width: number, height: number) => (
  <View style={{ width, height }}>
    <VerticalList
      place={place}
      data={DAYS}
      itemSize={{ width: 173, height: 260 }}
      keyExtractor={day => day}
      removeClippedSubviews
      initialNumToRender={5}
      renderItem={({ item, size }) => (
        <View style={size}>
          <Text>{item}</Text>
        </View>
      )}
    />
  </View>
)
test('x', async () => {
  const { rerender } = await render(turned(402, 815))
  await expect.element(page.getByText('Day 0', { exact: true })).toBeVisible()
  const wait = (ms: number) => new Promise(resolve => setTimeout(resolve, ms))
  const list = () => [...document.querySelectorAll('[class*=overflowY]')].pop() as HTMLElement
  const seen: string[] = []
  const say = (what: string) =>
    seen.push(
      `${what}: ${place.firstInView} top=${list()?.scrollTop} ${list()?.clientWidth}x${list()?.clientHeight} of ${list()?.scrollHeight}`,
    )
  // Longer than the time after a layout in which the list takes scrolling for the browser's own.
  await wait(600)
  // 900 / 260 rounds to row 3, which in two columns makes 6 the first in view.
  list().scrollTop = 900
  await wait(300)
  say('scrolled')
  await rerender(turned(402, 312))
  await wait(60)
  say('flat')
  // Five columns now: 6 is in row 1, so the list asks for an offset of 260.
  await rerender(turned(905, 312))
  await wait(60)
  say('wide')
  await wait(1500)
  say('wide later')
  await rerender(turned(905, 815))
  await wait(60)
  say('high')
  await rerender(turned(402, 815))
  await wait(60)
  say('narrow')
  await wait(700)
  say('narrow later')
  expect(seen).toEqual([])
})
