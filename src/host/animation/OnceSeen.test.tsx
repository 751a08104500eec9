import { Text, View } from 'react-native'
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { pause } from '../../../tools/pause'
import { OnceSeen } from './OnceSeen'

test('what a turn of the device brings into view for a moment wasn’t seen', async () => {
  await page.viewport(800, 400)
  const draw = (top: number) => (
    <View style={{ paddingTop: top }}>
      <OnceSeen style={{ height: 100 }}>
        <Text>Buy</Text>
      </OnceSeen>
    </View>
  )
  const { rerender } = await render(draw(500))
  // Or while a mouse makes the window larger.
  for (const height of [800, 810, 820, 830]) {
    await page.viewport(400, height)
    await pause(300)
  }
  await rerender(draw(3000))
  await pause(1200)
  expect(page.getByText('Buy').query()).toBeNull()
  await rerender(draw(0))
  await expect.element(page.getByText('Buy')).toBeVisible()
})
