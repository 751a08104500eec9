/*
 * Checks how the picture above an article opens, closes, follows a turned device and recovers from
 * a failed load. Most tests go through `open`, which draws an SVG of a chosen size in a fixed
 * width and returns helpers that wait for a height, since opening and closing are animated.
 * Expected heights follow from the width of 400: 600x900 becomes 600 high.
 */
import { createRef } from 'react'
import { Image, View } from 'react-native'
import { expect, onTestFinished, test, vi } from 'vitest'
import { render } from 'vitest-browser-react'
import { setLaunchSettings } from '../../../../host/launch/LaunchSettings'
import { ArticleExpandImage } from './ArticleExpandImage'

const PICTURE = `data:image/svg+xml,${encodeURIComponent('<svg xmlns="http://www.w3.org/2000/svg" width="600" height="900"/>')}`

/** In a frame 400 wide and 150 high, while it is closed. */
async function open(width: number, height: number, spaces: number[] = []) {
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}"><rect width="9" height="9"/></svg>`
  const ref = createRef<ArticleExpandImage>()
  const screen = await render(
    <View style={{ width: 420 }}>
      <View testID="picture">
        <ArticleExpandImage ref={ref} url={`data:image/svg+xml,${encodeURIComponent(svg)}`} />
      </View>
    </View>,
  )
  for (const space of spaces) ref.current?.expandIfEnoughSpace(space)
  // The component's own margin of 10 above and below, which also leaves 400 of the 420 in width.
  const margins = 20
  const shownHeight = () => screen.getByTestId('picture').element().clientHeight - margins
  await vi.waitFor(() => expect(screen.container.querySelector('img')).not.toBeNull())
  return {
    ...screen,
    picture: ref.current ?? expect.fail(),
    becomes: (height: number) => vi.waitFor(() => expect(shownHeight()).toBe(height)),
    toggle: screen.getByRole('button', { name: 'More' }),
  }
}

test('a picture opens by itself where the text leaves room, and makes way again', async () => {
  const { picture, becomes, toggle } = await open(600, 900)
  await becomes(150)
  // Room of exactly the picture's height is not enough, as the comparison is strict: 600 keeps it
  // closed with its button, 700 opens it and hides the button.
  picture.expandIfEnoughSpace(600)
  await expect.element(toggle).toBeVisible()
  picture.expandIfEnoughSpace(700)
  await becomes(600)
  await expect.element(toggle).not.toBeInTheDocument()
  picture.expandIfEnoughSpace(500)
  await becomes(150)
  await toggle.click()
  await becomes(600)
})

test('in a turned device its strip leaves room for the headline', async () => {
  const draw = (width: number, minHeight: number) => (
    <View style={{ width }}>
      <ArticleExpandImage url={PICTURE} minHeight={minHeight} />
    </View>
  )
  const { container, rerender } = await render(draw(420, 250))
  const height = () => container.querySelector('img')?.closest('[role=button]')?.clientHeight
  await vi.waitFor(() => expect(height()).toBe(250))
  await rerender(draw(820, 150))
  await vi.waitFor(() => expect(height()).toBe(150))
})

test('on a device with large letters its caption grows with the text, and no further', async () => {
  setLaunchSettings({ fontScale: 1.3 })
  onTestFinished(() => setLaunchSettings())
  const { getByText } = await render(
    <ArticleExpandImage url={PICTURE} caption="At the bridge" fontScale={1.3} />,
  )
  // 16 * 1.3 = 20.8. If the device's scale were applied on top, the letters would grow twice.
  await expect.element(getByText('At the bridge')).toHaveStyle({ fontSize: '20.8px' })
})

test('room that is told before the picture is there counts afterwards', async () => {
  // Only the latest room is remembered until the size is known, so 700 counts and 100 is
  // forgotten.
  const { becomes } = await open(600, 900, [100, 700])
  await becomes(600)
})

test('a picture that the network has refused comes at the next try', async () => {
  vi.spyOn(Image, 'getSize').mockRejectedValueOnce(new Error('no network'))
  const onError = vi.fn()
  const ref = createRef<ArticleExpandImage>()
  const screen = await render(<ArticleExpandImage ref={ref} url={PICTURE} onError={onError} />)
  await vi.waitFor(() => expect(onError).toHaveBeenCalledOnce())
  expect(screen.container.querySelector('img')).toBeNull()
  await vi.waitFor(() => {
    // `onError` is called before the error is in the state, and `retry` does nothing until it is
    // there, hence the repeated tries.
    ref.current?.retry()
    expect(screen.container.querySelector('img')).not.toBeNull()
  })
})

// At 400 wide, 1000x250 is only 100 high, less than the strip of 150, so the room of 500 changes
// nothing.
test('a picture that is low enough shows whole, with nothing to open', async () => {
  const { becomes, toggle } = await open(1000, 250, [500])
  await becomes(100)
  await expect.element(toggle).not.toBeInTheDocument()
})
