/*
 * Renders the round menu in a real browser and checks where its items come to lie, what a press
 * does and who gets the Back key. The first test drives the bare menu with its own items; the
 * second goes through the article's menu and the favorites kept by the services. The last two call
 * the helpers for the mail subject and the plus's colour directly, after writing their settings
 * into the shared index and setup. A sample paper has to be open before any of this runs.
 */
import { BackHandler, View } from 'react-native'
import { beforeAll, expect, inject, onTestFinished, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { getRSSActivePSetup, getRssIndex, getRssIndexManager } from '../../../../lib/core/Services'
import { openPaper } from '../../../../lib/core/testPaper'
import { getRssFavoritesConfig } from '../../../../lib/news/index/RssFavoritesConfig'
import { newsItem } from '../../layouts/testItems'
import { CircularFloatingActionMenu, getSubject, plusColor } from './CircularFloatingActionMenu'
import { CircularMenu, offsetAt } from './CircularMenu'

const LOOK = { buttonColor: 'red', itemColor: 'white', backdropColor: 'gray', size: 45, itemSize: 50 }

beforeAll(async () => {
  await openPaper(inject('paper'), 'sample')
  await getRssIndexManager().init()
})

test('items fan out along their arc, a press acts at once, and then they go; Back closes them, and not the article', async () => {
  const onPress = vi.fn()
  const leave = vi.fn(() => true)
  // Stands for the screen below the menu. It is added before the menu opens, and returning true
  // would end the key's way here.
  const screen = BackHandler.addEventListener('hardwareBackPress', leave)
  onTestFinished(() => screen.remove())
  const items = ['Share', 'Save', 'Read'].map(label => ({ label, icon: null, onPress: () => onPress(label) }))
  await render(
    <View style={{ width: 400, height: 600 }}>
      <CircularMenu
        {...LOOK}
        items={items}
        label="More"
        icon={null}
        radius={120}
        startDegree={180}
        endDegree={270}
        style={{ justifyContent: 'flex-end' }}
      />
    </View>,
  )
  const main = page.getByRole('button', { name: 'More' })
  // Centres are compared because the items (50) and the button (45) differ in size.
  const centreOf = (name: string) => {
    const { x, y, width, height } = page.getByRole('button', { name }).element().getBoundingClientRect()
    return [x + width / 2, y + height / 2] as const
  }
  await main.click()
  const [x, y] = centreOf('More')
  // Gives a function that measures afresh at each poll, as the items are still moving. Its result
  // is the distance in pixels from the expected point.
  const isAt = (name: string, degree: number) => () => {
    const offset = offsetAt(degree, 120)
    return Math.hypot(centreOf(name)[0] - x - offset.x, centreOf(name)[1] - y - offset.y)
  }
  await expect.poll(isAt('Share', 180)).toBeLessThan(1)
  await expect.poll(isAt('Save', 225)).toBeLessThan(1)
  await expect.poll(isAt('Read', 270)).toBeLessThan(1)

  await page.getByRole('button', { name: 'Save' }).click()
  expect(onPress.mock.calls).toEqual([['Save']])
  // One button left means that the items are unmounted, not merely unseen. That takes the delay
  // after the press and then the way back, hence the poll.
  await expect.poll(() => page.getByRole('button').elements().length).toBe(1)

  await main.click()
  await userEvent.keyboard('{Escape}')
  await expect.poll(() => page.getByRole('button').elements().length).toBe(1)
  expect(leave).not.toHaveBeenCalled()
  // With the menu closed, the same key now reaches the listener below.
  await userEvent.keyboard('{Escape}')
  expect(leave).toHaveBeenCalledOnce()
})

test('the button that has saved an article then removes it', async () => {
  await getRssFavoritesConfig().init()
  const item = newsItem({ title: 'Rome' })
  await render(
    <View style={{ width: 400, height: 600 }}>
      <CircularFloatingActionMenu
        item={item}
        startDegree={180}
        endDegree={270}
        itemSize={50}
        style={{ justifyContent: 'flex-end' }}
      />
    </View>,
  )
  // The second round needs the first: the item's label changes only once the article is saved.
  // Each round waits until the items are gone before it opens the menu again.
  for (const name of ['Save for later', 'Remove from favorites']) {
    await page.getByRole('button', { name: 'More' }).click()
    await page.getByRole('button', { name }).click()
    await expect.poll(() => page.getByRole('button').elements().length).toBe(1)
  }
  expect(getRssFavoritesConfig().isFavorite(item)).toBe(false)
})

// A placeholder is filled in once: the second `##paper##` stays as it stands.
test.each([
  ['', 'Rome'],
  ['##paper##: ##title## (##paper##)', 'Tidings: Rome (##paper##)'],
])('with the template "%s" the subject is "%s"', (customSubject, subject) => {
  Object.assign(getRssIndex(), { customSubject })
  Object.assign(getRSSActivePSetup(), { paperName: 'Tidings' })
  expect(getSubject({ title: 'Rome' })).toBe(subject)
})

// The dark accent is kept on white but gives way to white on black, while a bright one is kept on
// black too.
test.each([
  ['#ffffff', '#17324d', '#17324d'],
  ['#000000', '#17324d', '#FFFFFF'],
  ['#000000', '#ffee00', '#ffee00'],
])('on %s, with the accent %s, the plus is %s', (ground, supportColor, color) => {
  Object.assign(getRssIndex(), { supportColor })
  expect(plusColor(ground)?.toUpperCase()).toBe(color.toUpperCase())
})
