import { View } from 'react-native'
import { afterEach, beforeEach, expect, inject, onTestFinished, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { drag } from '../../../tools/touch'
import { setLaunchSettings } from '../../host/launch/LaunchSettings'
import { offline } from '../../host/offline/Offline'
import { app } from '../../lib/core/AppValues'
import { getActivePSetup } from '../../lib/core/Services'
import { openPaper } from '../../lib/core/testPaper'
import type { GalleryItem } from '../../lib/store/model/GalleryItem'
import { DeviceUtils } from '../../lib/utils/DeviceUtils'
import { FileUtils } from '../../lib/utils/FileUtils'
import { ZoomDevice } from '../folivox/pages-layout-manager/zoom/ZoomDevice'
import { GalleryScreen } from './GalleryScreen'
import { zoomBounds } from './items/GalleryImage'
import { fileNameOf, saveImage } from './saveImage'

const pages = inject('pages')
const picture = (caption: string): GalleryItem => ({
  url: `${pages}/news/pictures/swanRide.jpg`,
  action: 'image',
  extension: 'jpg',
  caption,
})
const film: GalleryItem = { url: `${pages}/tunnel.mp4`, action: 'videoStream', caption: 'The tunnel' }
/**
 * 16 characters, 40 times, make 640, far more than fits on one line of a view 400 wide.
 */
const LONG_CAPTION = 'A long caption. '.repeat(40)

beforeEach(async () => {
  await offline.start()
  ZoomDevice.init()
  await openPaper(inject('paper'), 'sample')
})
afterEach(() => vi.restoreAllMocks())

async function open(items: readonly GalleryItem[], index = 0) {
  // Keeps one callback for each event name, the latest, so that `cover` can call the one for
  // `blur` by hand.
  const listeners: Record<string, () => void> = {}
  const navigation = {
    addListener(event: string, callback: () => void) {
      listeners[event] = callback
      return () => {}
    },
    isFocused: () => true,
    dispatch() {},
    goBack: vi.fn(),
  }
  // Turning draws the same tree with another width, so the screen keeps its state, as it would on
  // a device. The height stays 700.
  const draw = (width: number) => (
    <View style={{ width, height: 700 }}>
      <GalleryScreen navigation={navigation} route={{ params: { items, index, caller: 'epaper' } }} />
    </View>
  )
  const screen = await render(draw(400))
  return {
    navigation,
    container: screen.container,
    turn: (width: number) => screen.rerender(draw(width)),
    close: () => screen.unmount(),
    /** Another screen opens above it. */
    cover: () => listeners.blur?.(),
  }
}

/**
 * The finger goes 320 of the 400 to the left, which leads to the next item.
 */
const swipeLeft = () => drag([{ from: { x: 350, y: 300 }, to: { x: 30, y: 300 } }])

test('each picture comes with its place and its caption, of which a press shows the rest', async () => {
  await open([picture('The swan'), picture(LONG_CAPTION), picture('The end')])
  await expect.element(page.getByText('1 of 3')).toBeVisible()
  await expect.element(page.getByText('The swan')).toBeVisible()
  await swipeLeft()
  await expect.element(page.getByText('2 of 3')).toBeVisible()
  const caption = page.getByText('A long caption.')
  // Measured before the press, to have something to compare with; the unfolded caption must be
  // more than twice as high.
  const height = () => caption.element().clientHeight
  const folded = height()
  await caption.click()
  await expect.poll(height).toBeGreaterThan(2 * folded)
  await swipeLeft()
  await expect.element(page.getByText('The end')).toBeVisible()
})

test('arrow keys turn the pictures, though a document below has had the focus', async () => {
  // The frame takes the focus and is then hidden, so the keys must reach the gallery without a
  // press on it first.
  const below = document.body.appendChild(document.createElement('iframe'))
  onTestFinished(() => below.remove())
  below.focus()
  below.style.display = 'none'
  await open([picture('The swan'), picture('The end')])
  await expect
    .poll(async () => {
      // The key is pressed again at each poll until the second picture has come. `query` gives
      // null where nothing matches, so a miss doesn't end the polling.
      await userEvent.keyboard('{ArrowRight}')
      return page.getByText('2 of 2').query()
    })
    .not.toBeNull()
})

test('a picture is whole and in the middle, also when the device is turned, and grows under a double tap', async () => {
  const { container, turn } = await open([picture('The swan')])
  // Until the picture is there an empty rectangle with width 0 stands for it, and the poll goes
  // on.
  const box = () => container.querySelector('img[decoding=sync]')?.getBoundingClientRect() ?? new DOMRect()
  const middle = () => [box().x + box().width / 2, box().y + box().height / 2].map(Math.round)
  await expect.poll(() => box().width).toBeCloseTo(400, 0)
  // The view is 400 by 700, so its middle is at 200 and 350. At a width of 300 it is at 150 and
  // 350.
  expect(middle()).toEqual([200, 350])
  await turn(300)
  await expect.poll(() => box().width).toBeCloseTo(300, 0)
  expect(middle()).toEqual([150, 350])
  await page
    .elementLocator(container.querySelector('img[decoding=sync]') as Element)
    .dblClick({ force: true })
  // The item tells no size of its own, so it can grow to 3 times the whole: 3 × 300 = 900.
  await expect.poll(() => box().width).toBeCloseTo(900, 0)
})

test('where the browser leaves the finger to the app, it leads from the side of an enlarged picture to the next', async () => {
  const { container } = await open([picture('The swan'), picture('The end')])
  const swan = () => container.querySelector('img[decoding=sync]') as HTMLElement
  await expect.poll(() => swan()?.getBoundingClientRect().width).toBeCloseTo(400, 0)
  // One short of the right edge of a picture 400 wide. Enlarging it there brings its right side
  // into view, from which a swipe to the left should lead on.
  const rightSide = { x: 399, y: 100 }
  await page.elementLocator(swan()).dblClick({ force: true, position: rightSide })
  await expect.poll(() => swan().getBoundingClientRect().width).toBeCloseTo(1200, 0)
  // Events made by a script don't make the browser scroll, so what turns the picture here is the
  // app's own handling of the finger.
  const touch = (type: string, clientX: number) =>
    swan().dispatchEvent(new PointerEvent(type, { pointerId: 1, clientX, clientY: 300, bubbles: true }))
  await expect
    .poll(() => {
      // A whole swipe, from 350 to 50, is repeated at each poll until the second picture is there.
      touch('pointerdown', 350)
      for (const x of [250, 150, 50]) touch('pointermove', x)
      touch('pointerup', 50)
      return page.getByText('2 of 2').query()
    })
    .not.toBeNull()
})

test.each(['/missing.jpg', '/advertisement.html'])(
  'nobody waits for a picture that can’t be had (%s)',
  async address => {
    const { container } = await open([{ ...picture('Gone'), url: pages + address }])
    const wait = () => container.querySelector('[role=progressbar]')
    // The circle is there from the first drawing, as nothing has been found yet. It goes once both
    // ways of getting the picture have failed.
    expect(wait()).not.toBeNull()
    await expect.poll(wait).toBeNull()
  },
)

test('a film stops when the reader goes on, or something opens above it', async () => {
  const { container, cover } = await open([film, picture('The swan')])
  // Above 0 the browser knows at least the film's length and size.
  await expect.poll(() => container.querySelector('video')?.readyState).toBeGreaterThan(0)
  const video = container.querySelector('video') as HTMLVideoElement
  // Browsers let a muted film start without a press. The loop matters too: a film that reaches its
  // end is paused by itself, and the test would pass for the wrong reason.
  Object.assign(video, { muted: true, loop: true })
  await video.play()
  cover()
  await expect.poll(() => video.paused).toBe(true)
  // Started again, so that the swipe has a playing film to stop.
  await video.play()
  await swipeLeft()
  await expect.element(page.getByText('2 of 2')).toBeVisible()
  await expect.poll(() => video.paused).toBe(true)
})

test('a film that comes as markup stops too', async () => {
  Object.assign(getActivePSetup(), { webviewAllowAutoplay: true })
  // The script sits in an attribute with double quotes, so its text has single ones. Each event
  // thus leaves words in the frame that the test can look for.
  const tell = (text: string) => `document.body.append('${text}')`
  const url = `<video src="${film.url}" muted loop autoplay
    onplaying="${tell('It plays.')}" onpause="${tell('It is silent.')}"></video>`
  const { container, cover } = await open([{ ...film, url, action: 'videoEmbed' }])
  const frame = page.frameLocator(page.elementLocator(container.querySelector('iframe') as Element))
  // The click serves as a wait: it goes through once the words are there. So the film surely plays
  // before the gallery is covered.
  await frame.getByText('It plays.').click()
  cover()
  await frame.getByText('It is silent.').click()
})

test.each(['/missing.mp4', '/missing.m3u8'])(
  'a film that can’t be had (%s) says so, and can be tried again',
  async address => {
    await open([{ ...film, url: pages + address }])
    const retry = page.getByRole('button', { name: 'Retry' })
    await expect.element(retry).toBeVisible()
    // The element itself is kept. A second failure may bring a new message, but the old one must
    // have left the page, which shows that the press did something.
    const message = retry.element()
    await retry.click()
    await expect.poll(() => message.isConnected).toBe(false)
  },
)

test('the small pictures lead to the large ones, and follow them', async () => {
  await open([picture('One'), picture('Two'), picture('Three')])
  await page.getByRole('button', { name: 'Pages' }).click()
  const small = (name: string) => page.getByRole('button', { name })
  await expect.element(small('1 of 3')).toHaveAttribute('aria-selected', 'true')
  // These items have no thumbnail, so the small picture is expected to come from the large one's
  // address.
  const shown = () => small('1 of 3').element().querySelector('img')?.src
  await expect.poll(shown).toContain('swanRide.jpg')
  await small('3 of 3').click()
  await expect.element(page.getByText('Three')).toBeVisible()
  await expect.element(small('3 of 3')).toHaveAttribute('aria-selected', 'true')
  await expect.element(small('1 of 3')).toHaveAttribute('aria-selected', 'false')
})

test('a small picture that a tunnel has cost comes back; a film has a sign of its own', async () => {
  const site = 'https://pictures.example'
  // Leads the invented site to the test's own pages, so the thumbnail has an address of another
  // site and can still be had.
  setLaunchSettings({ sites: { [site]: pages } })
  onTestFinished(() => setLaunchSettings())
  // It comes at the second call.
  const shy = `/news/pictures/shy.jpg?for=${crypto.randomUUID()}`
  await open([picture('One'), film, { ...picture('Two'), thumbnail: site + shy }])
  await page.getByRole('button', { name: 'Pages' }).click()
  const small = (name: string) => page.getByRole('button', { name }).element()
  // For each image in the third button: whether it is the shy one, and whether it can be seen.
  const hasPicture = () =>
    Array.from(small('3 of 3').querySelectorAll('img')).map(image => [
      image.src.endsWith(shy),
      image.checkVisibility({ visibilityProperty: true }),
    ])
  // At first another image is visible, while the shy one is there but hidden.
  await expect.poll(hasPicture).toEqual([
    [false, true],
    [true, false],
  ])
  await expect
    .poll(() => {
      // The browser's sign that the network is back. It is sent at each poll, until the shy
      // picture is the one image left and visible.
      dispatchEvent(new Event('online'))
      return hasPicture()
    })
    .toEqual([[true, true]])
  expect(small('2 of 3').querySelector('img')).toBeNull()
})

test('the small pictures hide no film’s buttons, and begin with those before the open one', async () => {
  // 20 pictures, the film at index 20 and a last picture make 22. The button "20 of 22" is thus
  // the one just before the open film.
  const others = Array.from({ length: 20 }, (_, place) => picture(`${place}`))
  const { container } = await open([...others, film, picture('Last')], 20)
  await page.getByRole('button', { name: 'Pages' }).click()
  const small = page.getByRole('button', { name: '20 of 22' })
  await expect.element(small).toBeInViewport()
  const video = container.querySelector('video') ?? expect.fail('There is no film')
  const topOfFooter = () => small.element().getBoundingClientRect().top
  // A film that ends at 600 above small pictures that begin at 610 gives -10. Anything above 0
  // would mean that they cover its lower edge.
  await expect.poll(() => video.getBoundingClientRect().bottom - topOfFooter()).toBeLessThanOrEqual(0)
  await small.click()
  await expect.element(small).toHaveAttribute('aria-selected', 'true')
})

test('an empty gallery leaves once, however often it is drawn', async () => {
  const { navigation, turn } = await open([])
  // Draws the empty gallery a second time, which must not lead back again.
  await turn(300)
  expect(navigation.goBack).toHaveBeenCalledOnce()
})

test('a place that a gallery lacks is its first', async () => {
  // Index 7 lies beyond a list of one.
  await open([picture('The swan')], 7)
  await expect.element(page.getByText('1 of 1')).toBeVisible()
})

test.each([
  [{}, { minZoom: 1, maxZoom: 3 }],
  [
    { width: 200, height: 100 },
    { minZoom: 0.5, maxZoom: 1.8 },
  ],
  [
    { width: 10, height: 10 },
    { minZoom: 0.25, maxZoom: 1.8 },
  ],
  [
    { width: 300, height: 900 },
    { minZoom: 1, maxZoom: 3 },
  ],
])('a picture of %o can have the sizes %o', (size, bounds) => {
  // With an area of 400 by 800, 200 by 100 gives 0.5, the larger of 0.5 and 0.125. 10 by 10 would
  // give 0.025 and is held at 0.25. 300 by 900 gives 1.125 and is held at 1. The 1.8 is the least
  // magnification on Android, as 3 × 0.5 is just 1.5.
  vi.spyOn(DeviceUtils, 'getSafeArea').mockReturnValue({ width: 400, height: 800 } as never)
  expect(zoomBounds(size)).toEqual(bounds)
})

test('a picture is saved under its own name, and an error page never takes its place', async () => {
  app.appName = 'Tidings'
  // `scanFile` is the last step of a save, so its calls tell which saves went through to the end.
  const shown = vi.spyOn(FileUtils, 'scanFile').mockResolvedValue()
  const file = `${FileUtils.picturesDirectory}/Tidings/image_Election night_2.jpg`
  await saveImage(picture('One'), 2, 'Election night')
  expect(shown.mock.calls).toEqual([[file]])
  const { size } = await FileUtils.stat(file)
  expect(size).toBeGreaterThan(1000)
  // The same position and title give the same file name, so a wrongly saved answer would replace
  // the good picture and change its size.
  await saveImage({ ...picture('One'), url: `${pages}/missing.jpg` }, 2, 'Election night')
  expect((await FileUtils.stat(file)).size).toBe(size)
  expect(shown).toHaveBeenCalledOnce()
})

test.each([
  ['', 'jpg', 'image__0.jpg'],
  ['a/../b', 'jpg/../../x', 'image_a_.._b_0.jpg_.._.._x'],
  ['Boats', '', 'image_Boats_0'],
])('with the title "%s" and the type "%s" it is %s', (title, extension, name) => {
  // Slashes become underscores while dots stay, so neither a title nor a type can name another
  // folder. An empty title leaves two underscores in a row, and an empty type leaves out the dot.
  expect(fileNameOf({ ...picture(''), extension }, 0, title)).toBe(name)
})
