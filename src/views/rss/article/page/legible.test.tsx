/*
 * Puts news documents into a web view and asks the page itself how it looks, since colours,
 * columns and pictures come out of styles and scripts together. A test builds its markup with
 * newsDocument, waits for the page to load, then posts a script text whose READ message carries
 * the measured values back. The list of messages is emptied before a question, so that an earlier
 * answer can't be taken for the new one. The paper is opened anew before a test, as the documents
 * read its settings.
 */
import { ScrollView } from 'react-native'
import { beforeEach, expect, inject, onTestFinished, test, vi } from 'vitest'
import { getRssIndexManager } from '../../../../lib/core/Services'
import { openPaper } from '../../../../lib/core/testPaper'
import { Css } from '../../../shared/css/Css'
import { AutoHeightWebView } from '../../../shared/webview/AutoHeightWebView'
import { showPage } from '../../../shared/webview/testPages'
import { newsItem } from '../../layouts/testItems'
import { changeLook, newsDocument } from './newsDocument'

beforeEach(async () => {
  await openPaper(inject('paper'), 'sample')
  await getRssIndexManager().init()
})

const ARABIC = 'فُتح الجسر فوق النهر بعد ثلاثة أيام طويلة. '

test('a text under a title in other letters runs its own way, in columns too, and hides nothing in them', async () => {
  const player = '<iframe width="853" frameborder="0"></iframe>'
  const html = `<p style="color:#fff">${ARABIC.repeat(9)}</p>${player}${`<p>${ARABIC.repeat(9)}</p>`.repeat(9)}`
  const view = await showPage(
    AutoHeightWebView,
    {
      source: { html: newsDocument(newsItem({ title: 'Port Ellory', html }), true), folders: [] },
      htmlContentId: 'content',
      style: { width: 1200 },
    },
    webView => <ScrollView>{webView}</ScrollView>,
  )
  await view.loaded()
  // Asked again until the values fit, because the layout can still change after the page has
  // loaded.
  await vi.waitFor(async () => {
    view.messages.length = 0
    view.handle.postMessage(`{ type: 'READ', content: [
      Array.from(document.querySelectorAll('.column p'), text => text.getClientRects()[0].left),
      getComputedStyle(document.querySelector('.column p')).color,
      document.querySelector('iframe').offsetWidth <= document.querySelector('.column p').offsetWidth] }`)
    const [lefts, colour, fits] = (await view.message('READ')).content as [number[], string, boolean]
    // The last of the ten paragraphs lies columns further on. Where lines run from right to left
    // that is further left, so the first left edge must be the larger number; a single column
    // would give equal ones.
    expect(lefts[0]).toBeGreaterThan(lefts.at(-1) ?? 0)
    // The white stands in the paragraph's own style, which outdoes the colour that commonStyles
    // gives to paragraphs.
    expect(colour).not.toBe('rgb(255, 255, 255)')
    expect(fits).toBe(true)
  })
})

test('a picture that a tunnel has cost a story comes when the network is back', async () => {
  const html = `<p><img src="${inject('pages')}/news/pictures/shy.jpg?story"></p>`
  const view = await showPage(AutoHeightWebView, {
    source: { html: newsDocument(newsItem({ html })), folders: [] },
  })
  // A picture that failed counts as complete too, so its natural width has to be above zero as
  // well.
  const isShown = async () => {
    view.messages.length = 0
    view.handle.postMessage(
      `{ type: 'READ', content: document.images[0].complete && document.images[0].naturalWidth > 0 }`,
    )
    return (await view.message('READ')).content
  }
  await view.loaded()
  expect(await isShown()).toBe(false)
  view.handle.injectJavaScript(`dispatchEvent(new Event('online'))`)
  await vi.waitFor(async () => expect(await isShown()).toBe(true))
})

test('an open story can be read in the colours of another theme, and looks as before when the device turns back', async () => {
  const html = '<p style="color:#222">Written for white paper</p><p>Plain</p>'
  const view = await showPage(AutoHeightWebView, {
    source: { html: newsDocument(newsItem({ html })), folders: [] },
  })
  await view.loaded()
  const colours = async () => {
    view.messages.length = 0
    view.handle.postMessage(
      `{ type: 'READ', content: Array.from(document.querySelectorAll('p'), words => getComputedStyle(words).color) }`,
    )
    return (await view.message('READ')).content
  }
  Css.applyCustomStyles()
  const before = await colours()
  // The theme is shared by the tests, so it is set back even when a check below fails.
  onTestFinished(async () => void (await Css.updateCustomStyles('default')))
  await Css.updateCustomStyles('darkTheme')
  view.handle.injectJavaScript(changeLook())
  const light = 'rgba(255, 255, 255, 0.87)'
  expect(await colours()).toEqual([light, light])
  await Css.updateCustomStyles('default')
  view.handle.injectJavaScript(changeLook())
  expect(await colours()).toEqual(before)
})
