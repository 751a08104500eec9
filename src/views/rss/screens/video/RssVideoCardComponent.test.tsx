/*
 * Renders the stream in a real browser and checks which film is in view after newer ones arrive, a
 * swipe or a turn of the device. The films are made from bare markup, and each test draws the
 * stream anew with other items or another size, so that the list has to find its place by the film
 * and not by the old offset.
 */
import { NavigationContext } from '@react-navigation/native'
import { View } from 'react-native'
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { pause } from '../../../../../tools/pause'
import { drag } from '../../../../../tools/touch'
import { navigation } from '../../../../lib/navigation/testNavigator'
import { newsItem } from '../../layouts/testItems'
import { RssVideoCardComponent } from './RssVideoCardComponent'

/**
 * The call stands in a paragraph, not in a script: enough to count as a film, but no player runs
 * in the frame and none reports that it is ready.
 */
const film = (feedId: number, title: string) =>
  newsItem({
    feedId,
    title,
    actions: '{"mainAction":{"action":"isHtml5VideoStream"}}',
    html: '<p>Meride.initEmbed({ embedID: 1, });</p>',
  })

/** Frames that are only just loading can keep a swipe for themselves. */
async function swipeTo(title: string) {
  await expect.element(page.getByText(title)).toBeInTheDocument()
  await vi.waitFor(async () => {
    await drag([{ from: { x: 100, y: 380 }, to: { x: 100, y: 100 } }], { steps: 3 })
    await expect.element(page.getByText(title), { timeout: 2000 }).toBeInViewport({ ratio: 0.9 })
  }, 30_000)
}

/**
 * Without focus the stream would treat its cards as hidden behind another screen.
 */
const inView = { ...navigation, isFocused: () => true } as never

test('what can’t play is left out: the film that plays goes on in its place when newer ones come', async () => {
  const playing = film(1, 'The ferry')
  const stream = (...newer: ReturnType<typeof film>[]) => (
    <NavigationContext value={inView}>
      <View style={{ width: 300, height: 400 }}>
        <RssVideoCardComponent
          items={[...newer, playing, newsItem({ kind: 'advertisement' }), film(2, 'The bridge')]}
          width={300}
          numberOfColumns={1}
        />
      </View>
    </NavigationContext>
  )
  const { container, rerender } = await render(stream())
  await expect.element(page.getByText('The ferry')).toBeInViewport()
  await expect.element(page.getByText('The bridge')).toBeInTheDocument()
  // Kept as a node, since a frame that was made anew would look the same but begin the film again.
  const frame = container.querySelector('iframe')
  // The ferry moves from page 0 to page 3, so the list must jump by three pages; the tower, on
  // page 2, then lies just above it.
  await rerender(stream(film(3, 'The harbour'), film(4, 'The market'), film(5, 'The tower')))
  await expect.element(page.getByText('The ferry')).toBeInViewport({ ratio: 0.9 })
  await expect.element(page.getByText('The tower')).not.toBeInViewport()
  expect(frame?.isConnected).toBe(true)

  await swipeTo('The bridge')
  await expect.element(page.getByText('The ferry')).not.toBeInViewport()
})

test('the film that plays stays in view when the device is turned, and turned back', async () => {
  const films = ['The ferry', 'The bridge', 'The harbour'].map((title, index) => film(index + 1, title))
  const stream = (width: number, height: number) => (
    <NavigationContext value={inView}>
      <View style={{ width, height }}>
        <RssVideoCardComponent items={films} width={width} numberOfColumns={1} />
      </View>
    </NavigationContext>
  )
  const { rerender } = await render(stream(300, 500))
  for (const title of ['The bridge', 'The harbour']) {
    await expect.element(page.getByText(title)).toBeInTheDocument()
    page.getByText(title).element().scrollIntoView()
    // The page becomes the active one only when the scroll has ended, and the turn below keeps the
    // active one in view.
    await pause(500)
  }
  const last = page.getByText('The harbour')
  // Page 2 starts at another offset for each height, so the old one would show a different place.
  for (const [width, height] of [
    [400, 250],
    [300, 500],
  ] as const) {
    await rerender(stream(width, height))
    await pause(500)
    await expect.element(last).toBeInViewport({ ratio: 0.9 })
  }
})
