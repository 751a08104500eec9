/*
 * Opens an article graph in a real browser, on a page made of plain colours, and checks its print,
 * its waiting, its zooming and its extras. open() builds the page, the article and the event
 * listeners, and its draw() renders the view and waits for the load report. The tests then act
 * through touches, the component's own methods or app events, and read the results from the
 * document or from the recorded events. Pictures are real files that the tests write, some before
 * the drawing and some after it.
 */
import { createRef } from 'react'
import { View } from 'react-native'
import { beforeAll, beforeEach, expect, inject, onTestFinished, test, vi } from 'vitest'
import { render } from 'vitest-browser-react'
import { pause } from '../../../../../tools/pause'
import { drag } from '../../../../../tools/touch'
import { files } from '../../../../host/files/Files'
import { networkReturn } from '../../../../host/network/networkReturn'
import { offline } from '../../../../host/offline/Offline'
import type { AppEvents } from '../../../../lib/core/AppEvents'
import { EventRegister } from '../../../../lib/core/EventRegister'
import { getActivePSetup, getFolivoxConfig } from '../../../../lib/core/Services'
import { openPaper } from '../../../../lib/core/testPaper'
import { ExtraLink } from '../../../../lib/store/model/ExtraLink'
import { VelmoraFileUtils } from '../../../../lib/store/VelmoraFileUtils'
import { addImage, newArticle, newIssue, newPage } from '../../pages-layout-manager/testPages'
import { ZoomDevice } from '../../pages-layout-manager/zoom/ZoomDevice'
import { ArticleGraph } from './ArticleGraph'

const WIDTH = 300

beforeAll(async () => {
  await offline.start()
  ZoomDevice.init()
})
beforeEach(async () => {
  await openPaper(inject('paper'), 'sample')
  await getFolivoxConfig().init()
})

/**
 * What the article sends when it asks for a picture of its page; the callback tells it that the
 * request is over.
 */
type Request = AppEvents['FOLIVOX_REQUEST_DOWNLOAD_IMAGE']

/**
 * An article in two boxes, green on a red page: the second box stands lower, and to the right. There is nothing else to be had of
 * the page, unless somebody answers.
 */
async function open({ hasPicture = true, answer = ({ callback }: Request) => callback(undefined) } = {}) {
  // By default each request is answered at once, so a picture that isn't there counts as failed
  // and not as still on its way.
  const answers = EventRegister.on('FOLIVOX_REQUEST_DOWNLOAD_IMAGE', answer)
  onTestFinished(() => EventRegister.rm(answers))
  const page = newPage(1, { images: hasPicture ? ['graph.jpg'] : [] })
  // Left, top, width and height in the pixels of a page of 400 x 600. Together the boxes reach
  // from 20 to 290 across and from 40 to 300 down, so the article is 270 x 260.
  const boxes: [number, number, number, number][] = [
    [20, 40, 100, 100],
    [200, 100, 90, 200],
  ]
  const article = newArticle(page, 1, ...boxes)
  const write = async () => {
    // The path is looked up at each call. A test that starts without a picture therefore has to
    // call addImage before write, or there is no name to write to.
    const path = `${VelmoraFileUtils.getFolivoxBaseDirectory()}/${page.getGraphImage()?.getBase64()}`
    await files.write(path, await drawPage(boxes))
  }
  if (hasPicture) await write()
  const newspaper = newIssue(page)
  const graph = createRef<ArticleGraph>()
  const navigate = vi.fn()
  // The header's button is told visible: true when the article fills the width exactly, so the
  // last entry shows the state of the zoom.
  const events: AppEvents['TOGGLE_GRAPH_UNFIT_CHANGE_BUTTON_VISIBILITY'][] = []
  const listener = EventRegister.on('TOGGLE_GRAPH_UNFIT_CHANGE_BUTTON_VISIBILITY', event =>
    events.push(event),
  )
  onTestFinished(() => EventRegister.rm(listener))
  const onLoaded = vi.fn()
  const [goNext, goPrev] = [vi.fn(), vi.fn()]
  const draw = async () => {
    const { container } = await render(
      <View style={{ width: WIDTH, height: 500 }}>
        <ArticleGraph
          ref={graph}
          index={0}
          {...{ article, page, newspaper, goNext, goPrev }}
          edition={newspaper.getEditionModel() as never}
          navigation={{ navigate }}
          isActive={() => true}
          renderGraphContent
          onGraphLoadEnd={onLoaded}
        />
      </View>,
    )
    // The load report doesn't depend on a picture: tests without one pass this point as well.
    await expect.poll(() => onLoaded.mock.calls.length).toBe(1)
    return container
  }
  // graph is a function because the ref is empty until draw has rendered the component.
  return { page, write, draw, graph: () => graph.current as ArticleGraph, events, navigate, goNext }
}

async function drawPage(boxes: [number, number, number, number][]): Promise<Uint8Array> {
  const canvas = new OffscreenCanvas(400, 600)
  const context = canvas.getContext('2d') as OffscreenCanvasRenderingContext2D
  context.fillStyle = 'red'
  context.fillRect(0, 0, 400, 600)
  // CSS lime is full green at 255; the colour named green is darker and would miss the threshold
  // of 200 in colorsAt.
  context.fillStyle = 'lime'
  for (const box of boxes) context.fillRect(...box)
  return new Uint8Array(await (await canvas.convertToBlob({ type: 'image/jpeg', quality: 1 })).arrayBuffer())
}

/** From 0 to 255; the places in parts of the picture. */
async function colorsAt(address: string, places: [number, number][]): Promise<string[]> {
  const answer = await fetch(address)
  const picture = await createImageBitmap(await answer.blob())
  const context = new OffscreenCanvas(picture.width, picture.height).getContext('2d')
  context?.drawImage(picture, 0, 0)
  return places.map(([x, y]) => {
    const [red = 0, green = 0, blue = 0] =
      context?.getImageData(x * picture.width, y * picture.height, 1, 1).data ?? []
    // The red of the page around the boxes comes out as 'other', so a strip of a neighbour in the
    // print can't pass for white paper.
    return red > 200 && green > 200 && blue > 200 ? 'white' : green > 200 && red < 60 ? 'green' : 'other'
  })
}

test('on paper an article stands in its printed arrangement, and nothing of its neighbours', async () => {
  const { draw, graph } = await open()
  await draw()
  const html = await graph().getHtmlToPrint()
  const [, file = ''] = html.match(/<img src="file:\/\/([^"]+)"/) ?? []
  // Left above, right below, and the two corners between them.
  const places: [number, number][] = [
    [0.2, 0.2],
    [0.8, 0.7],
    [0.8, 0.1],
    [0.2, 0.8],
  ]
  // The second box starts 180 of 270 across and 60 of 260 down. The point 0.8, 0.7 therefore lies
  // inside it and 0.8, 0.1 above it, where the page is red but the sheet has to be white.
  expect(await colorsAt(`/device-files${file}`, places)).toEqual(['green', 'green', 'white', 'white'])
})

test('an article without a picture gives no sheet', async () => {
  const { draw, graph } = await open({ hasPicture: false })
  await draw()
  expect(await graph().getHtmlToPrint()).toBe('')
})

test('an article that was opened while its page is still on its way shows a wait, and the picture when that comes', async () => {
  // Keeps the callback of the LG request for later, while other types are answered at once. That
  // leaves this one picture on its way.
  let tell = () => {}
  const answer = ({ type, callback }: Request) => {
    if (type === 'LG') tell = () => callback(undefined)
    else callback(undefined)
  }
  const { page, write, draw } = await open({ hasPicture: false, answer })
  const container = await draw()
  // Layers can be mounted with an opacity of 0, so finding an img isn't enough: the opacity has to
  // count as well.
  const isSeen = () =>
    [...container.querySelectorAll('img')].some(image => image.checkVisibility({ opacityProperty: true }))
  /** Nothing lies over it. */
  const isWaiting = () => {
    // The browser lists the elements at a point from the top down, so the first one that isn't
    // hidden is what the reader sees in the middle of the view.
    const [top] = document
      .elementsFromPoint(WIDTH / 2, 250)
      .filter(element => element.checkVisibility({ opacityProperty: true }))
    return Boolean(top?.closest('[role=progressbar]'))
  }
  expect([isSeen(), isWaiting()]).toEqual([false, true])
  // The order counts: the page has to know the picture and the file has to exist before the answer
  // makes the article draw again.
  addImage(page, 'graph.jpg')
  await write()
  tell()
  await expect.poll(() => [isSeen(), isWaiting()]).toEqual([true, false])
})

test('an article whose page couldn’t be had shows the picture once the network may be back', async () => {
  const { page, write, draw } = await open({ hasPicture: false })
  const container = await draw()
  expect(container.querySelector('img')).toBeNull()
  // By an archive of several pages.
  addImage(page, 'graph.jpg')
  await write()
  // The failed request has left the article waiting for this signal, on which it forgets the
  // failure and looks at the page again.
  networkReturn.tell()
  await expect.poll(() => container.querySelector('img')).not.toBeNull()
})

test('a lost connection leaves an article as large as the reader has made it', async () => {
  const { draw, events } = await open()
  const container = await draw()
  await expect.poll(() => events.at(-1)).toEqual({ visible: true })
  EventRegister.emit('ARTICLE_GRAPH_ZOOM_UNFIT')
  await expect.poll(() => events.at(-1)).toEqual({ visible: false })
  EventRegister.emit('ON_CONNECTIVITY_CHANGE', { type: 'none', effectiveType: 'unknown', online: false })
  await expect.poll(() => container.querySelector('[role=alert]')?.textContent).toBeTruthy()
  // If the message made the view smaller, the article would start again at its first scale and
  // report visible: true. The pause gives such a late layout time to show.
  await pause(300)
  expect(events.at(-1)).toEqual({ visible: false })
})

test('an article that is there lets the device rest', async () => {
  const { draw } = await open()
  const container = await draw()
  // A spinner that went on turning behind the finished article would be listed here.
  const moving = () => container.getAnimations({ subtree: true }).map(({ playState }) => playState)
  await expect.poll(moving).toEqual([])
})

test('two fingers enlarge the article, and the header hears when it fills the width and when not', async () => {
  const { draw, graph, events } = await open()
  await draw()
  await expect.poll(() => events.at(-1)).toEqual({ visible: true })
  // The fingers start 40 apart and end 200 apart, so they spread to five times their distance.
  const [left, right] = [
    { from: { x: 120, y: 100 }, to: { x: 40, y: 100 } },
    { from: { x: 160, y: 100 }, to: { x: 240, y: 100 } },
  ]
  await drag([left, right])
  await expect.poll(() => events.at(-1)).toEqual({ visible: false })
  expect(graph().isFitScale()).toBe(false)

  // From an enlarged article the same event leads back to the full width; in the test of the lost
  // connection it led away from it.
  EventRegister.emit('ARTICLE_GRAPH_ZOOM_UNFIT')
  await expect.poll(() => events.at(-1)).toEqual({ visible: true })
})

test('a tap on an extra of the article opens it', async () => {
  // Has to be set before draw, as the article reads it while rendering.
  Object.assign(getActivePSetup(), { showExtrasInArticleGraphicMode: true })
  const { page, draw, navigate } = await open()
  const size = { width: 400, height: 600 }
  const box = { width: 90, height: 100 }
  // The extra lies in the second box. With the article's 280 fitted to a width of 300, it reaches
  // from (200 - 20 + 5) x 300 / 280, about 198, to about 295, so a tap at 250 hits it.
  page.setExtralinks([new ExtraLink('url', 'https://shop.example', '', { left: 200, top: 200 }, box, size)])
  await draw()
  // The article is 270 wide, with a margin of 5 on each side: nearly as large as the view.
  await drag([{ from: { x: 250, y: 200 }, to: { x: 250, y: 200 } }], { steps: 1 })
  await expect.poll(() => navigate.mock.calls).toEqual([['WebScreen', { url: 'https://shop.example' }]])
})
