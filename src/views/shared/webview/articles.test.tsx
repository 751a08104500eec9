/*
 * Runs article documents in a real web view inside the test browser and checks them from outside.
 * Most tests open a page through showArticle, inject scripts into it, and judge the result by the
 * messages that the page posts back or by values read from its layout. The list of messages is the
 * state that all steps of a test share: read empties it, so whatever is still needed from it has
 * to be taken out first. Pages settle at their own pace, so checks that depend on loading or
 * layout are repeated until they hold.
 */
import { ScrollView } from 'react-native'
import { beforeAll, expect, inject, test, vi } from 'vitest'
import { pause } from '../../../../tools/pause'
import { files } from '../../../host/files/Files'
import { offline } from '../../../host/offline/Offline'
import { openPaper } from '../../../lib/core/testPaper'
import { AutoHeightWebView } from './AutoHeightWebView'
import * as scripts from './articleScripts'
import { getFontSizeChangeListenerScript, updateWebviewFontSizeScript } from './contentHeight'
import { jQueryBase64, letteringBase64 } from './libraries'
import { callInPage, functionText, run } from './pageScripts'
import { articleDocument } from './testArticles'
import { showPage } from './testPages'
import type { WebViewMessage } from './WebViewMessage'

beforeAll(() => openPaper(inject('paper'), 'sample'))

/**
 * Resolves only after the page has loaded, so that callers can inject scripts at once. The scroll
 * view around it lets the article grow to its full height.
 */
async function showArticle(html = articleDocument()) {
  const view = await showPage(
    AutoHeightWebView,
    { source: { html, folders: [] }, htmlContentId: 'content' },
    webView => <ScrollView>{webView}</ScrollView>,
  )
  await view.loaded()
  return {
    ...view,
    // Gives nothing back: what a script did shows only in messages or in a later read.
    run: (script: string) => view.handle.injectJavaScript(script),
    /** What an expression gives in the page. */
    async read(expression: string): Promise<unknown> {
      // Otherwise an answer to an earlier read could still be in the list and be taken for this
      // one.
      view.messages.length = 0
      // The expression is pasted into the source of an object, so it has to be a single
      // expression, not statements.
      view.handle.postMessage(`{ type: 'READ', content: ${expression} }`)
      return (await view.message('READ')).content
    },
  }
}

/**
 * The type is only asserted, not checked. Without a message the result is undefined.
 */
const contentOf = <Content,>(message?: WebViewMessage) => message?.content as Content

// Two visits to the same article: the first, online, yields the picture data that the second,
// offline, gets handed back. What the page asks for offline has to carry the same names under
// which the picture was saved.
test('pictures of an article are kept, and come back without a network', async () => {
  const online = await showArticle()
  const names = { paper: 'smp', issue: '20240105', edition: 'Main', filename: 'A01_0', filetime: '7' }
  const saved = await vi.waitFor(() => {
    const messages = online.messages.filter(({ type }) => type === 'SAVE_IMAGE')
    expect(messages).toHaveLength(2)
    return messages.map(message => contentOf<{ base64: string; image: string }>(message))
  })
  // The pictures are reported as they finish loading, in no fixed order.
  saved.sort((one, other) => one.image.localeCompare(other.image))
  expect(saved.map(({ image }) => image)).toEqual(['picture_1.jpg', 'picture_2.jpg'])
  expect(saved[0]).toMatchObject(names)
  // Decoding the data proves that it is a whole picture, 600 pixels wide, and not just some text.
  const kept = `data:image/jpeg;base64,${saved[0]?.base64}`
  expect((await createImageBitmap(await (await fetch(kept)).blob())).width).toBe(600)
  await online.unmount()

  const offline = await showArticle(articleDocument({ isOnline: false }))
  // Has to be looked up before the first read below, which empties the list.
  const wanted = offline.messages.find(({ type }) => type === 'RETRIEVE_IMAGE')
  expect(wanted?.content).toMatchObject({ ...names, image: 'picture_1.jpg' })
  const { imageSrc } = contentOf<{ imageSrc: string }>(wanted)
  // Until its data arrives, the picture takes no room in the text.
  expect(await offline.read('document.images[0].offsetHeight')).toBe(0)
  offline.run(callInPage('replaceImgSrcWithBase64', imageSrc, kept))
  await offline.page().getByRole('img').click()
  // Compared outside of expect, so that a failure reports a mere false instead of two very long
  // texts.
  expect(contentOf(await offline.message('OPEN_GALLERY')) === kept).toBe(true)
})

// Only 1.png is written to the folder. The first picture therefore comes from the device, 30
// pixels wide, while the second finds no file, falls back to the server's 600 pixels and is the
// only one to be saved.
test('a picture that is on the device is neither asked of its server nor kept again', async () => {
  await offline.start()
  const folder = `${files.directories.document}/kept`
  const canvas = new OffscreenCanvas(30, 20)
  // The result isn't used, but browsers may refuse to turn a canvas without a context into a blob.
  canvas.getContext('2d')
  await files.write(`${folder}/1.png`, new Uint8Array(await (await canvas.convertToBlob()).arrayBuffer()))
  // The server has larger ones.
  const address = `${inject('paper')}/folivoxvol1/sample/smp/20240105/A01_0.pdf.0/img/picture_1.jpg`
  const picture = (name: string) => `<img src="${address}" srcset="file://${folder}/${name}.png"
    crossorigin="anonymous" data-save="saveImage(this, 'smp', '20240105', 'Main', 'A01_0', '${name}.jpg', '7')" onerror="handleImageError(this)">`
  const html = articleDocument({ markup: picture('1') + picture('2') })
  const view = await showPage(AutoHeightWebView, { source: { html, folders: [folder] } })
  await view.loaded()
  const saved = () => view.messages.filter(({ type }) => type === 'SAVE_IMAGE')
  await vi.waitFor(() => expect(saved()).toHaveLength(1))
  expect(contentOf(saved()[0])).toMatchObject({ image: '2.jpg' })
  view.handle.postMessage(`{ type: 'READ', content: [...document.images].map(image => image.naturalWidth) }`)
  expect((await view.message('READ')).content).toEqual([30, 600])
})

test('the view is as high as the article in any text size', async () => {
  const view = await showArticle()
  const height = () => view.element.querySelector('iframe')?.clientHeight ?? 0
  const content = () => view.read('document.getElementById("content").offsetHeight')
  // The frame follows its content with a delay, so both are compared until they agree. The frame's
  // height is taken before the page is asked; if it changes in between, the next try sees it.
  const settled = async () => {
    await vi.waitFor(async () => expect(height()).toBe(await content()))
    return height()
  }
  const usual = await settled()
  // Rules out that two heights agree only because nothing is shown, as a missing frame counts as
  // 0.
  expect(usual).toBeGreaterThan(2000)
  // Comes before the changes of size, since it sets up the observer that measures again after each
  // of them.
  view.run(getFontSizeChangeListenerScript('content'))
  view.run(updateWebviewFontSizeScript('content', 150))
  const large = await settled()
  view.run(updateWebviewFontSizeScript('content', 50))
  expect([large > usual, (await settled()) < usual]).toEqual([true, true])
})

// From right to left the first column is the right one. Paragraph 0 stands at its top, so the
// answer has to be 0 in both directions, not the paragraph that begins the left column.
test.for(['ltr', 'rtl'])('in columns the reader’s place is in the first one: %s', async direction => {
  const paragraphs = Array.from({ length: 20 }, (_, place) => `<p>The ${place}th gull of the morning.</p>`)
  const body = `<div class="article_body0 column" dir="${direction}" style="columns: 2">${paragraphs.join('')}</div>`
  const view = await showArticle(articleDocument({ markup: body }))
  // The view gets its height a moment after the text.
  await vi.waitFor(() => {
    // Asked anew at each try, because the answer depends on a layout that may still change.
    view.run(run(functionText('getPositionId'), 0, 5))
    expect(view.messages.at(-1)).toEqual({ type: 'GET_POSITION_ID', content: { positionId: '0' } })
  })
})

test('an article tells its places, and what is touched in it', async () => {
  const view = await showArticle()
  // The tenth paragraph, whose place counts from 0 and is therefore 9.
  const paragraph = '[...document.querySelectorAll("#slideArt p")][9]'
  const [lines, top] = (await view.read(
    `[Array.from(document.querySelectorAll('hr'), line => line.getBoundingClientRect().top), ${paragraph}.offsetTop]`,
  )) as [number[], number]
  expect(lines).toHaveLength(2)
  const getPositionId = (y: number) => run(functionText('getPositionId'), 0, y)
  // Points 5 pixels below and 5 above the paragraph's top both give 9, so the gap before a
  // paragraph belongs to it. An id with a quote and a bracket, which could break a selector, leads
  // to the top, 0.
  const cases: [script: string, message: WebViewMessage][] = [
    [callInPage('getHrsPosition'), { type: 'HRS_POSITION', content: lines }],
    [getPositionId(top + 5), { type: 'GET_POSITION_ID', content: { positionId: '9' } }],
    [getPositionId(top - 5), { type: 'GET_POSITION_ID', content: { positionId: '9' } }],
    [run(functionText('goToPositionId'), '9'), { type: 'PLACE', content: top }],
    [run(functionText('goToPositionId'), 'x"]'), { type: 'PLACE', content: 0 }],
    [
      'art_getJumpId("A02", "20240105", "A02_0", 3)',
      { type: 'JUMP', page: 'A02', issue: '20240105', filename: 'A02_0', xmlId: 3 },
    ],
    ['scrollpageToContinue(2, 3)', { type: 'SCROLL_TO_PAGE', content: { page: 2, xmlId: 3 } }],
    [
      'showImageOptions("https://a.example", "b.jpg")',
      { type: 'SHOW_IMAGE_OPTIONS', content: { link: 'https://a.example', url: 'b.jpg' } },
    ],
  ]
  for (const [script, message] of cases) {
    view.messages.length = 0
    view.run(script)
    expect(await view.message(message.type ?? '')).toEqual(message)
  }

  // Whether fingers reach a document is up to the web view.
  const touch = (...events: string[]) =>
    view.run(events.map(type => `document.body.dispatchEvent(new Event('${type}'))`).join(';'))
  // A touch that lasts is reported. One that ends at once must leave the list empty even after 700
  // milliseconds, so the first touch is ended before the list is emptied for the second.
  view.messages.length = 0
  touch('touchstart')
  await view.message('LONG_PRESS')
  touch('touchend')
  view.messages.length = 0
  touch('touchstart', 'touchend')
  await pause(700)
  expect(view.messages).toEqual([])
})

test('whatever becomes of the lines above, the reader’s own stays', async () => {
  // Forty short lines stand above the bold word, so each change of size moves it far. The long
  // text after it leaves room to scroll.
  const markup = `<p>${'Night<br>'.repeat(40)}<b>Day</b> ${'and night '.repeat(900)}</p>`
  const view = await showArticle(articleDocument({ markup, more: scripts.watchPlace }))
  const line = 'document.querySelector("b").getBoundingClientRect().top'
  view.run(run(functionText('keepPlace'), await view.read(line)))
  for (const size of [150, 80]) {
    view.run(updateWebviewFontSizeScript('content', size))
    await vi.waitFor(async () => {
      // The read that follows empties the list, so a try that came too early waits for a newer
      // message next time.
      const place = Number((await view.message('PLACE')).content)
      expect(Math.abs(place - Number(await view.read(line)))).toBeLessThan(10)
    })
  }
})

test('ads get their places in an article', async () => {
  const slot = (id: string) =>
    `<div class="native_ad" unitId="${id}" provider="dfp" width="300" height="250"></div>`
  // One slot stands alone and gets a marker from the script. The other is in a container, and the
  // paragraph before that already serves as its marker.
  const markup = `${slot('a')}<p class="advp">Ad</p><div class="native_ad_container">${slot('b')}</div>`
  const view = await showArticle(articleDocument({ markup }))
  view.run(`getLoadedAds = ${scripts.retrieveAdPlaceholders(true)}; getLoadedAds();`)
  // Calling it again must not add a second marker: the list of five elements below would then have
  // six.
  view.run(callInPage('getLoadedAds'))
  const slots = contentOf(await view.message('GET_NATIVE_ADS_PLACEHOLDER'))
  expect(slots).toEqual([
    expect.objectContaining({ key: 'native_ad_0', unitId: 'a', provider: 'dfp', os: null, height: 250 }),
    expect.objectContaining({ key: 'native_ad_1', unitId: 'b', left: 0, width: 300 }),
  ])
  const shown = () =>
    view.read('Array.from(document.querySelectorAll("#slideArt *"), element => element.offsetHeight)')
  const [marker] = (await shown()) as number[]
  expect(marker).toBeGreaterThan(0)
  // In order: the added marker, slot a, the marker from the markup, the container, slot b. Showing
  // b makes it 250 high and its container 10 more, 260; hiding it also hides the marker before the
  // container.
  expect(await shown()).toEqual([marker, 0, marker, 0, 0])
  view.run(callInPage('showNativeAd', 'native_ad_1'))
  expect(await shown()).toEqual([marker, 0, marker, 260, 250])
  view.run(callInPage('hideNativeAd', 'native_ad_1'))
  expect(await shown()).toEqual([marker, 0, 0, 0, 0])
  view.run(callInPage('hideAdMarkerText'))
  expect(await view.read('document.body.innerText.trim()')).toBe('')
  view.run(callInPage('showAdMarkerText'))
  // The first marker is the added one, so it has the app's wording and not the "Ad" of the markup.
  expect(await view.read('document.querySelector(".advp").innerText')).toBe('Advertisement')
})

test('an advertisement that is a page is asked for once it is seen, and again only after a failure', async () => {
  const ad = (address: string) =>
    `<p class="advp">Ad</p><p style="height:100px"><object data-page="${address}"></object></p>`
  // Browsers block port 9, so the first advertisement fails without any server; the second carries
  // its page in its address.
  const seen = ad('http://127.0.0.1:9') + ad('data:text/html,Tea')
  const markup = `${seen}<div style="height:3000px"></div>${ad('data:text/html,Stoves')}`
  const view = await showArticle(articleDocument({ markup, more: run(functionText('loadSeenAds')) }))
  // For each advertisement, whether it was asked for and how high its place is. A failed one is
  // replaced by an empty copy in a hidden place, which gives false and 0.
  const places = () =>
    view.read(
      'Array.from(document.querySelectorAll("object"), ad => [!!ad.data, ad.parentElement.offsetHeight])',
    )
  const [missing, shown, unseen] = [
    [false, 0],
    [true, 100],
    [false, 100],
  ]
  await vi.waitFor(async () => expect(await places()).toEqual([missing, shown, unseen]))
  // The place is shown again, but has to be in view for 300 milliseconds before it loads, so the
  // pause must be longer than that.
  view.run(run(functionText('retryPictures')))
  // Time enough to fail again.
  await pause(500)
  expect(await places()).toEqual([missing, shown, unseen])
  // The address is read only when the place loads, so the copy left by the failure can still get a
  // new one.
  view.run('document.querySelector("object").setAttribute("data-page", "data:text/html,Books");')
  view.run(run(functionText('retryPictures')))
  await vi.waitFor(async () => expect(await places()).toEqual([shown, shown, unseen]))
  // Aligns the frame's lower end with the window's, which brings the last advertisement into view.
  view.element.querySelector('iframe')?.scrollIntoView(false)
  await vi.waitFor(async () => expect(await places()).toEqual([shown, shown, shown]))
})

test('pictures and page jumps find their places in the text', async () => {
  const text = '<p class="abody" style="height:100px;margin:0"></p>'
  const markup = `
    <div id="imgArt1"><img src="none.jpg" hrsrc="none either.jpg" height="50" onerror="handleImageError(this)"></div>
    <div id="imgArt2"></div>
    <div id="imgArt3"><br></div>
    ${text.repeat(4)}
    <div data-pjindex="0"></div><div data-pjindex="1"></div><div data-pjindex="2"></div>
    <div id="ArtADD0"></div><hr><div id="ArtADD1"></div><br><hr>`
  const view = await showArticle(articleDocument({ markup }))
  view.run(`(${scripts.moveImages(100)})();`)
  // Names each child by its id, else its jump index, else its tag. The index "0" is a text and so
  // counts as present.
  const order =
    'Array.from(document.getElementById("slideArt").children, ({ id, tagName, dataset }) => id || dataset.pjindex || tagName).join(" ")'
  // The picture block lands after two of the four paragraphs, the block with only a line break
  // after all of them, and the empty one stays in front. Jump 1 moves behind the first rule; 0 and
  // 2 stay.
  expect(await view.read(order)).toBe('imgArt2 P P imgArt1 P P imgArt3 0 2 ArtADD0 HR 1 ArtADD1 BR HR')
  // Both addresses fail one after the other, and then the picture gives up its room despite its
  // height of 50.
  await vi.waitFor(async () =>
    expect(
      await view.read('[document.images[0].getAttribute("src"), document.images[0].offsetHeight]'),
    ).toEqual(['none either.jpg', 0]),
  )
})

test('the libraries for papers’ own scripts work in a document', async () => {
  // The order matters: lettering extends jQuery, which has to be there first.
  const libraries = [jQueryBase64, letteringBase64].map(
    library => `<script src="data:text/javascript;base64,${library}"></script>`,
  )
  const more = `jQuery('.maintitle').first().lettering('words');`
  const view = await showArticle(libraries.join('') + articleDocument({ more }))
  expect(await view.read('document.querySelector(".word1").innerText')).toBe('The')
})

// The second picture has no error handler of its own, so the retry has to find it without one. The
// kind in the query gives each case an address of its own.
test.each([
  ['kept', 'onerror="handleImageError(this)"'],
  ['foreign', ''],
])('a %s picture that a tunnel has cost the text comes when the network is back', async (kind, more) => {
  // With an empty alternative text a broken picture takes no room, which the first check relies
  // on.
  const picture = `<p><img alt="" src="${inject('pages')}/news/pictures/shy.jpg?${kind}" ${more}></p>`
  const view = await showArticle(articleDocument({ markup: picture }))
  const size = () => view.read('[document.images[0].naturalWidth > 0, document.images[0].offsetHeight > 0]')
  await vi.waitFor(async () => expect(await size()).toEqual([false, false]))
  view.run(run(functionText('retryPictures')))
  await vi.waitFor(async () => expect(await size()).toEqual([true, true]))
})
