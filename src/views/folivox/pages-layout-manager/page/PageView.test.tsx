/*
 * Draws a PageView in a browser and drives it through its ref, as the pager does. The pages are
 * either bare ones from testPages, given just the pictures that a test names, or real ones from an
 * issue of the test paper, loaded by a DownloadManager. A listener on the download event stands in
 * for whoever fetches pictures: it notes what is asked for and may answer. Each answer makes the
 * page draw and check again, so what follows from it is awaited by polling.
 */
import { createRef } from 'react'
import { afterEach, beforeAll, beforeEach, expect, inject, onTestFinished, test, vi } from 'vitest'
import { render } from 'vitest-browser-react'
import { pause } from '../../../../../tools/pause'
import { files } from '../../../../host/files/Files'
import { localImages } from '../../../../host/images/LocalImages'
import { networkReturn } from '../../../../host/network/networkReturn'
import { offline } from '../../../../host/offline/Offline'
import { EventRegister } from '../../../../lib/core/EventRegister'
import { openPaper } from '../../../../lib/core/testPaper'
import { DownloadManager } from '../../../../lib/issues/queues/DownloadManager'
import { checkPageImagesToDownload } from '../../../../lib/issues/queues/pageImages'
import { openIssue } from '../../../../lib/issues/queues/testIssue'
import { DownloadType } from '../../../../lib/store/DownloadType'
import { type Page, PageType } from '../../../../lib/store/model/Page'
import { VelmoraFileUtils } from '../../../../lib/store/VelmoraFileUtils'
import { PlatformUtils } from '../../../../lib/utils/PlatformUtils'
import type { PageViewProps } from '../pageTypes'
import { addImage, newIssue, newPage } from '../testPages'
import { PageView } from './PageView'

/**
 * The view is 100 higher than the slot, so a page that fills the slot has a margin of 50 above and
 * below it.
 */
const size = { width: 400, height: 700 }
const slotSize = { width: 400, height: 600 }
const ALL = ['low.jpg', 'graph.jpg', 'pagetext.pdf']

beforeAll(() => offline.start())
beforeEach(() => openPaper(inject('paper'), 'sample'))
afterEach(() => {
  vi.restoreAllMocks()
})

/**
 * Without a newspaper among the props, the page gets an issue of its own. The given props are
 * spread last, so they also win over the default sizes.
 */
async function show(page: Page, props: Partial<PageViewProps> = {}) {
  const ref = createRef<PageView>()
  const newspaper = props.newspaper ?? newIssue(page)
  const { container } = await render(
    <PageView ref={ref} {...{ newspaper, page, size, slotSize }} {...props} />,
  )
  return { view: ref.current as PageView, container }
}

/** What is asked for, and how it is answered. */
function watchRequests(answer: (type: string, callback: () => void) => void = () => {}) {
  // This same array is handed back and goes on growing, which is why tests can poll it. With the
  // default answer a request stays open for good.
  const asked: string[] = []
  const listener = EventRegister.on('FOLIVOX_REQUEST_DOWNLOAD_IMAGE', ({ type, callback }) => {
    asked.push(type)
    answer(type, callback)
  })
  onTestFinished(() => EventRegister.rm(listener))
  return asked
}

test('the words are always there: first in the small picture, then over the sharper one', async () => {
  const { newspaper, first, second } = await openIssue('sample', 1)
  const manager = new DownloadManager('smp')
  await manager.loadMultiZip(newspaper, [first, second])
  const text = VelmoraFileUtils.getFolivoxBaseDirectory() + second.getTextImage()?.getBase64()
  // The second page's text can now never be drawn, while its other pictures are intact.
  await files.write(text, 'no PDF')

  // Lists what can really be seen, in drawing order. A picture with an opacity of 0 is left out,
  // and a canvas, which has no src, counts as text.
  const shownIn = (container: Element) =>
    [...container.querySelectorAll('[role=img] img, canvas')]
      .filter(picture => picture.checkVisibility({ opacityProperty: true }))
      .map(picture => picture.getAttribute('src')?.match(/low|graph/)?.[0] ?? 'text')
  const { container } = await show(first, { newspaper })
  const seen = new Set<string>()
  // A look every 5 ms gathers each distinct state on the way, not just the last one.
  await expect.poll(() => seen.add(String(shownIn(container))), { interval: 5 }).toContain('graph,text')
  // Allowed are the small picture, nothing yet, or both sharper layers together. The next check
  // also rules out "low,graph", since the graph may not show before its text, while
  // "low,graph,text" passes.
  expect([...seen].filter(pictures => !/low|^$|graph,text/.test(pictures))).toEqual([])
  expect([...seen].filter(pictures => /graph(?!,text)/.test(pictures))).toEqual([])

  const broken = await show(second, { newspaper })
  // Both the small picture and the graph are in the document, but the graph has to stay invisible,
  // as the words would be missing from it.
  await expect.poll(() => broken.container.querySelectorAll('img').length).toBe(2)
  await pause(500)
  expect(shownIn(broken.container)).toEqual(['low'])
})

test('what a page lacks is asked for, the small picture first', async () => {
  const page = newPage(1)
  const asked = watchRequests((type, callback) => {
    // Only the small picture ever arrives. It is asked for once, and then the other two take turns
    // until each has failed three times.
    if (type === 'LL') addImage(page, 'low.jpg')
    // The answer comes just after the request has returned, not in the midst of it.
    queueMicrotask(callback)
  })
  await show(page)
  await expect.poll(() => asked).toEqual(['LL', 'LT', 'LG', 'LT', 'LG', 'LT', 'LG'])
})

test('whoever comes to a page has it asked for once more, as what he sees now', async () => {
  const seen: unknown[] = []
  const listener = EventRegister.on('FOLIVOX_REQUEST_DOWNLOAD_IMAGE', ({ isSeen }) => seen.push(isSeen))
  onTestFinished(() => EventRegister.rm(listener))
  const { view } = await show(newPage(1))
  // Nobody answers here, so the second request comes from showHr alone and not from a retry.
  expect(seen).toEqual([false])
  view.showHr({ x: 0, y: 0, width: 1, height: 1, scale: 1, downloadIfMissing: true })
  await expect.poll(() => seen).toEqual([false, true])
})

test('who comes to a page that is still on its way sees that it is', async () => {
  let tell = () => {}
  watchRequests((_, callback) => {
    tell = callback
  })
  const page = newPage(1)
  // It must start hidden: a page that is visible from the start leaves the sign of waiting to the
  // pager. Hidden, it also asks for nothing until showHr.
  const { view, container } = await show(page, { hidePage: true })
  const isWaiting = () => container.querySelector('[role=progressbar]') !== null
  view.showHr({ x: 0, y: 0, width: 1, height: 1, scale: 1, downloadIfMissing: true })
  await expect.poll(isWaiting).toBe(true)
  // The picture has to be there before the answer, because the answer redraws the page, which then
  // looks for what is ready.
  addImage(page, 'low.jpg')
  tell()
  await expect.poll(isWaiting).toBe(false)
})

test('a corrected page is drawn anew as soon as its new pictures are there', async () => {
  const { newspaper, first } = await openIssue('sample', 1)
  const manager = new DownloadManager('smp')
  await manager.loadMultiZip(newspaper, [first])
  // The old pictures stay on the page and can be drawn, but they count as something to be asked
  // for.
  for (const image of first.getImages()) image.setOutdated(true)
  watchRequests(async (type, callback) => {
    // Loads just the type that was asked for, and answers only when it is stored.
    await manager.loadImages(newspaper, first, checkPageImagesToDownload(first, [type]))
    callback()
  })
  const { container } = await show(first, { newspaper })
  await expect.poll(() => first.getImages().some(image => image.isOutdated())).toBe(false)
  // The address tells the versions of a file apart.
  const path = () => VelmoraFileUtils.getFolivoxBaseDirectory() + first.getGraphImage()?.getBase64().slice(1)
  const drawn = () => [...container.querySelectorAll('img')].map(image => image.getAttribute('src'))
  await expect.poll(() => drawn().includes(localImages.source(`file://${path()}`))).toBe(true)
})

test.each([
  ['there is a connection', () => EventRegister.emit('ON_CONNECTIVITY_CHANGE', { online: true } as never)],
  ['a server answers, though the device never lost its network', () => networkReturn.tell()],
])('a picture that can’t be had is asked for three times, and anew once %s', async (_, comeBack) => {
  const asked = watchRequests((_, callback) => callback())
  // Only the small picture is lacking, so no other type turns up among the requests.
  const { container } = await show(newPage(1, { images: ALL.slice(1) }))
  await expect.poll(() => container.querySelector('[role=progressbar]')).not.toBeNull()
  expect(asked).toEqual(['LL', 'LL', 'LL'])
  comeBack()
  // The three failures are forgotten, which allows three more tries: 3 + 3 = 6.
  await expect.poll(() => asked).toHaveLength(6)
})

test('a page that couldn’t be had, and has come by an archive of several pages meanwhile, is shown', async () => {
  watchRequests((_, callback) => callback())
  const page = newPage(1)
  const { container } = await show(page)
  await expect.poll(() => container.querySelector('[role=progressbar]')).not.toBeNull()
  // No request is answered with these, so the page can't know of them until networkReturn makes it
  // look again.
  for (const name of ALL) addImage(page, name)
  networkReturn.tell()
  await expect.poll(() => container.querySelector('[role=progressbar]')).toBeNull()
})

test('without permission nothing is asked for, until it comes', async () => {
  const asked = watchRequests()
  const { view, container } = await show(newPage(1), { downloadIfMissing: false })
  // A check without permission asks for nothing, yet it counts as a try. The first three drawings
  // show no sign of waiting, and the fourth does.
  for (let drawing = 2; drawing <= 4; drawing++) {
    expect(container.querySelector('[role=progressbar]')).toBeNull()
    await new Promise<void>(resolve => view.forceUpdate(resolve))
  }
  expect(container.querySelector('[role=progressbar]')).not.toBeNull()
  expect(asked).toEqual([])
  // The page is in its mid form already, so it is the new permission alone that makes this call
  // change the state and start the tries afresh.
  view.show(true)
  await expect.poll(() => asked).toEqual(['LL'])
})

test('the pager moves a page between its forms', async () => {
  const page = newPage(1, { images: ALL })
  const { view } = await show(page, { hidePage: true, showOnlyLow: true })
  const area = { x: 10, y: 90, width: 100, height: 200, scale: 4, downloadIfMissing: true }
  // Runs the steps in one go, without a drawing between them, as the pager may. The empty setState
  // resolves once the updates queued before it are applied.
  const formAfter = async (...steps: (() => void)[]) => {
    for (const step of steps) step()
    await new Promise<void>(resolve => view.setState({}, resolve))
    const { hidePage, showOnlyLow, showHR } = view.state
    return hidePage ? 'hidden' : showOnlyLow ? 'low' : showHR ? 'high' : 'mid'
  }
  const [hide, low, mid] = [() => view.hide(), () => view.showLow(), () => view.show()]
  expect(await formAfter(low)).toBe('low')
  expect(await formAfter(mid)).toBe('mid')
  // What is drawn better stays so.
  expect(await formAfter(low)).toBe('mid')
  // The page is 600 high in a view of 700.
  expect(await formAfter(() => view.showHr(area))).toBe('high')
  // The top is counted from the page and not from the view: 90 - (700 - 600) / 2 = 40. The left
  // stays as the pager gave it.
  expect(view.state).toMatchObject({ zoom: 4, visibleArea: { left: 10, top: 40, width: 100, height: 200 } })
  expect(await formAfter(low)).toBe('low')
  expect(await formAfter(hide)).toBe('hidden')
  // All three are queued together, so each has to build on the state that the one before it left.
  expect(await formAfter(mid, hide, mid)).toBe('mid')
})

// The page is 400 wide. Filling the view gives 400 / 400 = 1, enough on a tablet but not on a
// phone, which needs more, such as 1.1. Beside a text it is 400 / (400 + 100) = 0.8, and in the
// wide view, zoomed to 2, 800 / 1200, rounded to 0.7. Both are too little even for a tablet.
test.each([
  ['a page that fills a tablet', 1, {}, true],
  ['the same on a phone', 1, { isTablet: false }, false],
  ['an enlarged one there', 1.1, { isTablet: false }, true],
  ['an issue of small pictures', 1, { network: DownloadType.LOW_ONLY }, false],
  ['a page beside a text', 1, { isLandscape: true }, false],
  ['a double truck in two slots', 1, { type: PageType.DOUBLE_TRUCK }, true],
  ['a page as wide as a third of the view', 2, { width: 1200 }, false],
])('high resolution for %s, zoomed to %s', async (_, scale, given, isSharp) => {
  const {
    isTablet = true,
    network = DownloadType.FULL,
    type,
    width = size.width,
    isLandscape,
  } = given as {
    isTablet?: boolean
    network?: string
    type?: number
    width?: number
    isLandscape?: boolean
  }
  vi.spyOn(PlatformUtils, 'isTablet').mockReturnValue(isTablet)
  const page = newPage(1, { type, images: ALL })
  const newspaper = newIssue(page)
  newspaper.setDbNetwork(network)
  const view = { ...size, width }
  const shown = await show(page, {
    newspaper,
    size: view,
    isLandscape,
    textSize: { width: 100, height: 700 },
  })
  const fitted = { width: page.getFrameWidth() }
  // Still in its mid form, the page never asks for high resolution, whatever its size.
  expect(shown.view._showHighResolution(fitted)).toBe(false)
  shown.view.showHr({ x: 0, y: 0, width: 1, height: 1, scale })
  await expect.poll(() => shown.view._showHighResolution(fitted)).toBe(isSharp)
})
