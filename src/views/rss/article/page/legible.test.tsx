import { ScrollView } from 'react-native'
import { beforeEach, expect, inject, test, vi } from 'vitest'
import { getRssIndexManager } from '../../../../lib/core/Services'
import { openPaper } from '../../../../lib/core/testPaper'
import { AutoHeightWebView } from '../../../shared/webview/AutoHeightWebView'
import { showPage } from '../../../shared/webview/testPages'
import { newsItem } from '../../layouts/testItems'
import { newsDocument } from './newsDocument'

beforeEach(async () => {
  await openPaper(inject('paper'), 'sample')
  await getRssIndexManager().init()
})

const ARABIC = 'فُتح الجسر فوق النهر بعد ثلاثة أيام طويلة. '

test('a text under a title in other letters runs its own way, in columns too, and hides none of its words', async () => {
  const html = `<p style="color:#fff">${ARABIC.repeat(9)}</p>${`<p>${ARABIC.repeat(9)}</p>`.repeat(9)}`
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
  await vi.waitFor(async () => {
    view.messages.length = 0
    view.handle.postMessage(`{ type: 'READ', content: [
      Array.from(document.querySelectorAll('.column'), column => column.getBoundingClientRect().left),
      getComputedStyle(document.querySelector('.column p')).color] }`)
    const [lefts, colour] = (await view.message('READ')).content as [number[], string]
    expect(lefts.length).toBeGreaterThan(1)
    expect(lefts[0]).toBeGreaterThan(lefts[1] ?? 0)
    expect(colour).not.toBe('rgb(255, 255, 255)')
  })
})
