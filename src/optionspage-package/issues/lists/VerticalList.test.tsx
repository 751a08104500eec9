/*
 * Renders `VerticalList` in boxes of changing size and checks which days are in view or drawn at
 * all. The box stands for the device: a new width changes the number of columns, and the list has
 * to find the reader's place again from the first issue in view.
 */
import { Text, View } from 'react-native'
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { pause } from '../../../../tools/pause'
import { VerticalList } from './VerticalList'

const daysOf = (length: number) => Array.from({ length }, (_, day) => `Day ${day}`)

/**
 * Cells 180 wide make two columns in a width of 400, and ten in 1900.
 */
const turned = (width: number, height: number, days = 30) => (
  <View style={{ width, height }}>
    <VerticalList
      data={daysOf(days)}
      itemSize={{ width: 180, height: 260 }}
      keyExtractor={day => day}
      renderItem={({ item, size }) => (
        <View style={size}>
          <Text>{item}</Text>
        </View>
      )}
    />
  </View>
)

test('a turned device shows the issues that the reader was looking at, and turned back again', async () => {
  const { rerender } = await render(turned(400, 800))
  const day = page.getByText('Day 22', { exact: true })
  await expect.element(page.getByText('Day 0', { exact: true })).toBeVisible()
  const list = page.getByText('Day 0', { exact: true }).element().closest('[class*=overflowY]')
  // The reader doesn't scroll in the first moment.
  await pause(600)
  // Eleven rows of two lie above, so Day 22 comes first in view. In ten columns it is in row 2, at
  // 520 of 780.
  if (list) list.scrollTop = 11 * 260
  await expect.element(day).toBeInViewport()
  // All thirty need less than the height of the list there.
  await rerender(turned(1900, 400))
  await expect.element(day).toBeInViewport()
  // The height comes first, and leaves nothing to scroll.
  await rerender(turned(1900, 800))
  await pause(50)
  await rerender(turned(400, 800))
  await expect.element(day).toBeInViewport()
})

test('of a long archive only the issues in view and around them are drawn', async () => {
  await render(turned(400, 800, 400))
  await expect.element(page.getByText('Day 0', { exact: true })).toBeVisible()
  const drawn = () => page.getByText(/^Day \d+$/).elements().length
  // The list goes on drawing for a while.
  await pause(1500)
  // A height of 800 shows three rows and part of a fourth, two days in each.
  expect(drawn()).toBeGreaterThanOrEqual(8)
  expect(drawn()).toBeLessThan(40)
})
