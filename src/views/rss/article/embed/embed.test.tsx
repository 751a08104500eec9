/*
 * Sends content to the strip through the event that it listens for, and compares two heights: that
 * of the iframe, which follows its page, and that of the box around it, which follows what was
 * told.
 */
import { View } from 'react-native'
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import type { AppEvents } from '../../../../lib/core/AppEvents'
import { EventRegister } from '../../../../lib/core/EventRegister'
import { CustomEmbedWebView } from './CustomEmbedWebView'

test('what an article hands over stays in a strip until it is closed, as high as told last', async () => {
  const screen = await render(
    <View style={{ width: 400, height: 600 }}>
      <CustomEmbedWebView />
    </View>,
  )
  // Goes the way of the app, through the register; the component gets no props here.
  const show = (content: AppEvents['CUSTOM_WEBVIEW_CONTENT']) =>
    EventRegister.emit('CUSTOM_WEBVIEW_CONTENT', content)
  const frame = () => screen.container.querySelector('iframe')
  const strip = () => page.getByRole('button', { name: 'Close' }).element().parentElement?.clientHeight
  expect(frame()).toBeNull()

  show({ embed: '<div style="height:90px">The next ferry</div>', height: 120 })
  await expect.poll(() => frame()?.clientHeight).toBe(90)
  // The page is 90 high, but the strip keeps the 120 it was told.
  expect(strip()).toBe(120)
  await page.getByRole('button', { name: 'Close' }).click()
  expect(frame()).toBeNull()

  show({ embed: '<div style="height:50px">The last ferry</div>' })
  await expect.poll(() => frame()?.clientHeight).toBe(50)
  // This time no height was told, so the 120 from before the closing still holds.
  expect(strip()).toBe(120)
  show({ embed: '<div style="height:3000px">All ferries</div>', height: 3000 })
  // The strip may take 40% of the screen: of 600 that is 240, whatever the article asks for.
  await expect.poll(strip).toBe(240)
  await expect.poll(() => frame()?.clientHeight).toBe(240)
  // Without an `embed` the content is empty, which closes the strip as the button does.
  show({})
  await expect.poll(frame).toBeNull()
})
