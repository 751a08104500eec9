/*
 * Draws the view in a real browser, once in a box whose size the test sets and once in a window
 * that changes its height. The first must not shrink the content while the width stays; the second
 * must.
 */
import type { LayoutRectangle } from 'react-native'
import { View } from 'react-native'
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { pause } from '../../../tools/pause'
import { RootSizedView } from './RootSizedView'

test('keeps its height while the width stays, and tells each new size once', async () => {
  const sizes: string[] = []
  const onLayout = ({ nativeEvent }: { nativeEvent: { layout: LayoutRectangle } }) =>
    sizes.push(`${nativeEvent.layout.width} x ${nativeEvent.layout.height}`)
  const root = (width: number, height: number) => (
    <View style={{ width, height }}>
      <RootSizedView onLayout={onLayout} testID="content" />
    </View>
  )
  const frames = () => pause(100)

  const { rerender, getByTestId } = await render(root(300, 500))
  await expect.poll(() => sizes).toEqual(['300 x 500'])
  // Only the height of the box falls, from 500 to 200, as under a keyboard: the content stays at
  // 500 and nothing is reported.
  await rerender(root(300, 200))
  await frames()
  expect(getByTestId('content').element().clientHeight).toBe(500)
  expect(sizes).toHaveLength(1)

  // Another width drops the kept size, so the view is measured anew and reports 500 x 300, once.
  await rerender(root(500, 300))
  await expect.poll(() => sizes).toEqual(['300 x 500', '500 x 300'])
  await frames()
  expect(sizes).toHaveLength(2)
})

test('a window that gets lower leaves nothing of the app outside', async () => {
  // Here the window itself changes, from 700 to 300 to 800, and the content follows both ways
  // although the width stays 400.
  await page.viewport(400, 700)
  const { getByTestId } = await render(
    <div style={{ height: '100vh', display: 'flex', flexDirection: 'column' }}>
      <RootSizedView testID="content" />
    </div>,
  )
  const height = () => getByTestId('content').element().clientHeight
  await expect.poll(height).toBe(700)
  await page.viewport(400, 300)
  await expect.poll(height).toBe(300)
  await page.viewport(400, 800)
  await expect.poll(height).toBe(800)
})
