/*
 * Mounts views and checks when `whenPicturesShow` calls back. In the first test the picture comes
 * after the watch has begun, so the mutation observer has to notice it; in the second it is there
 * from the start, and the check queued as a microtask finds it.
 */
import { createRef } from 'react'
import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { Image, View, type ViewInstance } from 'react-native'
import { expect, onTestFinished, test, vi } from 'vitest'
import { render } from 'vitest-browser-react'
import { PagePicture } from './PagePicture'
import { whenPicturesShow } from './picturesShow'

const PICTURE = `data:image/svg+xml,${encodeURIComponent('<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9"/>')}`

test('a page is seen once its picture is there, not when only an icon on it is', async () => {
  const place = createRef<ViewInstance>()
  const page = (uri?: string) => (
    <View ref={place}>
      <PagePicture uri={uri} isFirst />
      <Image source={{ uri: PICTURE }} style={{ width: 9, height: 9 }} />
    </View>
  )
  const { container, rerender } = await render(page())
  await expect.poll(() => container.querySelector('img')).not.toBeNull()
  const onShow = vi.fn()
  onTestFinished(whenPicturesShow([place.current as ViewInstance], onShow))
  expect(onShow).not.toHaveBeenCalled()
  await rerender(page(PICTURE))
  await expect.poll(() => onShow.mock.calls.length).toBe(1)
})

test('a picture that the browser still has is there at once, and is told once all around it is, too', async () => {
  const seen = document.createElement('img')
  seen.src = PICTURE
  await seen.decode()
  const root = createRoot(document.createElement('div'))
  onTestFinished(() => root.unmount())
  const [place, neighbour] = [createRef<ViewInstance>(), createRef<ViewInstance>()]
  // Returns what the neighbour's ref holds at the moment of the call, so the recorded result shows
  // whether React had finished attaching refs.
  const onShow = vi.fn(() => neighbour.current)
  // As a ref callback this runs in the middle of React's commit, before the later neighbour has
  // its ref. Calling back directly from here would record null.
  const watch = (view: ViewInstance | null) => (view ? whenPicturesShow([view], onShow) : undefined)
  flushSync(() =>
    root.render(
      <>
        <View ref={place}>
          <View ref={watch}>
            <PagePicture uri={PICTURE} isFirst />
          </View>
        </View>
        <View ref={neighbour} />
      </>,
    ),
  )
  expect((place.current as unknown as Element).querySelector('img')).not.toBeNull()
  // The whole list is compared, so a second call would fail the test as well.
  await expect.poll(() => onShow.mock.results).toMatchObject([{ value: neighbour.current }])
})
