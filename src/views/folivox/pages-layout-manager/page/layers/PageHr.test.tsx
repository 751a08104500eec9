/*
 * Checks which article pictures a page asks for, where they lie and when they are drawn again. The
 * first two tests go through `PageHr`, which picks the boxes in view; the last two draw a single
 * `HrContainer` to follow its loading. In all of them `tiles.download` is replaced, so that each
 * test decides whether a picture comes, fails or stays on its way.
 */
import { afterEach, beforeAll, beforeEach, expect, inject, onTestFinished, test, vi } from 'vitest'
import { render } from 'vitest-browser-react'
import { pause } from '../../../../../../tools/pause'
import { files } from '../../../../../host/files/Files'
import { offline } from '../../../../../host/offline/Offline'
import { tiles } from '../../../../../host/tiles/Tiles'
import { EventRegister } from '../../../../../lib/core/EventRegister'
import { openPaper } from '../../../../../lib/core/testPaper'
import { HrContainer } from '../../hr/HrContainer'
import { addImage, newArticle, newIssue, newPage } from '../../testPages'
import { PageHr } from './PageHr'

/** Half as large as the page's medium picture. */
const size = { width: 200, height: 300 }

beforeAll(() => offline.start())
beforeEach(() => openPaper(inject('paper'), 'sample'))
afterEach(() => {
  vi.restoreAllMocks()
})

test('only boxes that are seen get their pictures, each in its place on the page', async () => {
  // A promise that never settles keeps the pictures on their way, so only the places of the boxes
  // are tested.
  const download = vi.spyOn(tiles, 'download').mockReturnValue(new Promise(() => {}))
  const page = newPage(3)
  // At half size the first box spans 0 to 50 and ends where the area begins; the second starts at
  // 50 and is seen. The third has no width and is left out even when the whole page is in view.
  newArticle(page, 12, [0, 100, 100, 100], [100, 100, 100, 100], [0, 0, 0, 50])
  newArticle(page, 13, [300, 500, 100, 100])
  const props = { page, newspaper: newIssue(page), size }
  const area = { left: 50, top: 50, width: 100, height: 100 }
  const { container, rerender, unmount } = await render(<PageHr {...props} visibleArea={area} />)
  // Measured from the container's corner and after scaling, so the numbers are in the units of
  // `size`.
  const places = () => {
    const corner = container.getBoundingClientRect()
    return [...(container.firstElementChild?.children ?? [])].map(box => {
      const { left, top, width, height } = box.getBoundingClientRect()
      return [left - corner.left, top - corner.top, width, height].map(Math.round)
    })
  }
  // The first box only touches the area.
  expect(places()).toEqual([[50, 50, 50, 50]])
  await expect.poll(() => download.mock.lastCall?.[1]).toMatch('/20240305/A03_0/pag_12_2.jpg')

  await rerender(<PageHr {...props} visibleArea={{ left: 0, top: 0, ...size }} />)
  expect(places()).toEqual([
    [0, 50, 50, 50],
    [50, 50, 50, 50],
    [150, 250, 50, 50],
  ])
  const onClear = vi.fn()
  const listener = EventRegister.on('FOLIVOX_CLEAR_HIGH_RES_QUEUE', onClear)
  onTestFinished(() => EventRegister.rm(listener))
  await unmount()
  expect(onClear).toHaveBeenCalledOnce()
})

test('a move over the page draws only what is new in view, and asks again for what couldn’t be had', async () => {
  const page = newPage(3)
  // On the screen these start at 0, 50 and 150. A view 100 wide holds the first two, and one 200
  // wide holds all three.
  newArticle(page, 21, [0, 0, 100, 100], [100, 0, 100, 100], [300, 0, 100, 100])
  const newspaper = newIssue(page)
  const asked: string[] = []
  vi.spyOn(tiles, 'download').mockImplementation(async (_, path) => {
    asked.push(path.slice(path.lastIndexOf('_') + 1))
    if (path.endsWith('_1.jpg')) throw new Error('No picture')
    return new Promise(() => {})
  })
  const draw = vi.spyOn(HrContainer.prototype, 'render')
  const show = (width: number) => (
    <PageHr
      page={page}
      newspaper={newspaper}
      size={size}
      visibleArea={{ left: 0, top: 0, width, height: 50 }}
    />
  )
  const { rerender } = await render(show(100))
  await expect.poll(() => asked.sort()).toEqual(['1.jpg', '2.jpg'])
  // The failure is only noted on the box's entry and draws nothing, so there is nothing to poll
  // for. It must be noted before the next move, or box 1 would not be drawn again.
  await pause(50)
  draw.mockClear()
  await rerender(show(200))
  // Box 1 had failed and box 3 is new. Box 2 is still on its way and keeps its old style object,
  // so it is not drawn again.
  expect(draw.mock.contexts.map(box => (box as HrContainer).props.boxId)).toEqual([1, 3])
  await expect.poll(() => asked.sort()).toEqual(['1.jpg', '1.jpg', '2.jpg', '3.jpg'])
})

test('a box with picture and text shows itself once both have come or failed', async () => {
  const page = newPage(3, { images: ['text.gif'] })
  // Replaced once the text is asked for; calling it then makes that request fail.
  let fail = () => {}
  vi.spyOn(tiles, 'download').mockImplementation((_, path) => {
    if (path.endsWith('.gif'))
      return new Promise((_, reject) => (fail = () => reject(new Error('No picture'))))
    return Promise.reject(new Error('No picture'))
  })
  const onGraphError = vi.fn()
  const { container } = await render(
    <HrContainer
      item={{ key: 'box', boxStyle: { start: 0, top: 0, width: 80, height: 40 } }}
      newspaper={newIssue(page)}
      page={page}
      xmlId={12}
      boxId={7}
      useImageDimensions={false}
      showAll
      onGraphError={onGraphError}
    />,
  )
  const width = () => container.firstElementChild?.getBoundingClientRect().width
  await expect.poll(() => onGraphError.mock.calls.length).toBeGreaterThan(0)
  // The picture has failed by now but the text is still awaited, so the box takes no width yet.
  expect(width()).toBe(0)
  fail()
  await expect.poll(width).toBe(80)
})

test('a picture that has come is entered into the issue once, and at the page’s edge has its own size', async () => {
  const page = newPage(3)
  const saved = vi.fn()
  const listener = EventRegister.on('FOLIVOX_SAVE_HR', saved)
  onTestFinished(() => EventRegister.rm(listener))
  const canvas = new OffscreenCanvas(9, 9)
  // A browser may refuse to encode a canvas that never had a context, so one is taken although
  // nothing is drawn.
  canvas.getContext('2d')
  const picture = new Uint8Array(await (await canvas.convertToBlob()).arrayBuffer())
  vi.spyOn(tiles, 'download').mockImplementation(async (_, path) => {
    // The file is written before the answer, so it is there when the container goes on to show it.
    await files.write(path, picture)
    return true
  })
  const onGraphLoaded = vi.fn()
  const { container } = await render(
    <HrContainer
      item={{ key: 'box', boxStyle: { start: 0, top: 0, width: 80, height: 40 } }}
      newspaper={newIssue(page)}
      page={page}
      xmlId={12}
      boxId={7}
      useImageDimensions
      onGraphLoaded={onGraphLoaded}
    />,
  )
  await expect.poll(() => onGraphLoaded.mock.calls.length).toBeGreaterThan(0)
  expect(saved).toHaveBeenCalledOnce()
  expect(saved.mock.lastCall?.[0]).toMatchObject({ page, xmlId: 12, boxId: 7, graph: true })
  // The image has to be in the page before the callback reports it as saved. Its width of 77 then
  // counts, not the 80 of the box or the 9 of the file.
  addImage(page, 'pag_12_7.jpg', 77, 44)
  saved.mock.lastCall?.[0].callback()
  const width = () => container.querySelector('img')?.getBoundingClientRect().width
  await expect.poll(width).toBe(77)
})
