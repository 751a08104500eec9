/*
 * Loads news documents with columns into a web view and measures in the browser how the text lies
 * in them. Each test builds its markup, loads it through one helper, and then reads sizes back by
 * having the page evaluate an expression and post the result. The layout goes on after loading and
 * after each change, so tests that alter the page or hold wide content poll until the measures
 * fit. A sample paper is opened before each test.
 */
import { ScrollView } from 'react-native'
import { beforeEach, expect, inject, test, vi } from 'vitest'
import { getRssIndexManager } from '../../../../lib/core/Services'
import { openPaper } from '../../../../lib/core/testPaper'
import { AutoHeightWebView } from '../../../shared/webview/AutoHeightWebView'
import { updateWebviewFontSizeScript } from '../../../shared/webview/contentHeight'
import { functionText, run } from '../../../shared/webview/pageScripts'
import { showPage } from '../../../shared/webview/testPages'
import { newsItem } from '../../layouts/testItems'
import { newsDocument } from './newsDocument'

beforeEach(async () => {
  await openPaper(inject('paper'), 'sample')
  await getRssIndexManager().init()
})

/**
 * Each paragraph has about 300 letters, and its number sets it apart from the others.
 */
const paragraphs = (count: number) =>
  Array.from({ length: count }, (_, i) => `<p>${i}. ${'Night in Rome. '.repeat(20)}</p>`).join('')

/**
 * The window is 900 wide and starts 500 high. The `true` passed to `newsDocument` asks for the
 * columns, and the scroll view around the page stands for the article's.
 */
async function show(html: string) {
  const view = await showPage(
    AutoHeightWebView,
    {
      source: { html: newsDocument(newsItem({ html }), true), folders: [] },
      htmlContentId: 'content',
      defaultHeight: 500,
      style: { width: 900 },
    },
    webView => <ScrollView>{webView}</ScrollView>,
  )
  await view.loaded()
  return {
    message: view.message,
    run: (script: string) => view.handle.injectJavaScript(script),
    async read<Value>(expression: string): Promise<Value> {
      // Older answers are thrown away first, or the wait for `READ` could end with the value of an
      // earlier reading.
      view.messages.length = 0
      // The expression is put into the script as text and evaluated inside the page, so it can use
      // the page's document but no variables of the test.
      view.handle.postMessage(`{ type: 'READ', content: ${expression} }`)
      return (await view.message('READ')).content as Value
    },
  }
}

/** How high each row is, and how much room is left below them. A row begins on the left, below the line before. */
const ROWS = `(() => {
  const range = document.createRange();
  range.selectNodeContents(document.querySelector('.column'));
  const rows = [];
  let before;
  for (const { left, top, bottom, height } of range.getClientRects()) {
    if (height > 40) continue;
    if (!before || (left < before.left - 100 && top > before.top)) rows.push({ top, bottom });
    rows.at(-1).bottom = Math.max(rows.at(-1).bottom, bottom);
    before = { left, top };
  }
  const end = document.getElementById('content').getBoundingClientRect().bottom;
  return [...rows.map(({ top, bottom }) => bottom - top), end - rows.at(-1).bottom]; })()`

/** In pixels, below the last row. */
const MARGIN = 100

test('long news stand in rows no higher than the window, however large its letters are', async () => {
  const view = await show(paragraphs(60))
  for (const [height, size] of [
    [500, 100],
    [500, 150],
    [800, 100],
  ] as const) {
    // Height and letters change together on a page that is already laid out, so each round also
    // checks that the rows are made anew.
    view.run(run(functionText('setRows'), height) + updateWebviewFontSizeScript('content', size))
    await vi.waitFor(async () => {
      // `ROWS` gives the rows from the top and the margin last. Reversed, [480, 470, 90, 30]
      // becomes a margin of 30 and the rows 90, 470, 480.
      const [margin = 0, ...rows] = (await view.read<number[]>(ROWS)).reverse()
      expect(margin).toBeLessThan(MARGIN)
      expect(rows.length).toBeGreaterThan(2)
      expect(Math.max(...rows)).toBeLessThan(height)
      // After the reversal the last entry is the top row, which has to be well filled: more than
      // 350 at a height of 500. The bottom row may be shorter, as the text ends there.
      expect(rows.at(-1)).toBeGreaterThan(height * 0.7)
    })
  }
})

/** Moves something in every frame, and tells as soon as ten in a row have cost no layout. */
const MOVE = `(() => {
  const column = document.querySelector('.column');
  let [frames, free] = [0, 0];
  new MutationObserver(() => { free = 0; }).observe(column, { attributes: true });
  (function move() {
    column.firstChild.style.left = frames++ + 'px';
    if (free++ < 10) requestAnimationFrame(move);
    else ReactNativeWebView.postMessage('{"type":"MOVED"}');
  })(); })()`

test('what a script moves costs no layout, and what it opens finds its place', async () => {
  // While hidden it has no boxes, so it takes no part in the first layout.
  const more = `<div><p id="more" style="display:none">${'And so on. '.repeat(900)}</p></div>`
  const view = await show(paragraphs(60) + more)
  view.run(MOVE)
  // The observer watches the attributes of the column alone, not those of its children. Moving the
  // child therefore doesn't reset the count, but a layout that writes to the column does. The
  // message comes only after a calm run of frames.
  await view.message('MOVED')
  view.run("document.getElementById('more').style.display = ''")
  // Not reversed here, so the last entry is the margin. It falls below the limit once the opened
  // text has its room.
  await vi.waitFor(async () => expect((await view.read<number[]>(ROWS)).at(-1)).toBeLessThan(MARGIN))
  const rows = (await view.read<number[]>(ROWS)).slice(0, -1)
  expect(Math.max(...rows)).toBeLessThan(500)
})

test('short news take no more room than they need', async () => {
  // Four paragraphs fit into one row, so nothing may follow the row and its margin.
  const view = await show(paragraphs(4))
  const [row, margin, ...others] = await view.read<number[]>(ROWS)
  expect(row).toBeGreaterThan(0)
  expect(margin).toBeLessThan(MARGIN)
  expect(others).toEqual([])
})

test('players that fit beside each other in no row leave no holes', async () => {
  const view = await show('<p>Night in Rome.</p><iframe height="250"></iframe>'.repeat(8))
  // Half the players' total height is what two full columns of them would need. With eight of 250
  // that is 1000, so the column may be up to 1400 high, the paragraphs between them included.
  const [height = 0, filled = 0] = await view.read<number[]>(`[document.querySelector('.column').offsetHeight,
    Array.from(document.querySelectorAll('iframe'), ({ offsetHeight }) => offsetHeight).reduce((a, b) => a + b) / 2]`)
  expect(height / filled).toBeLessThan(1.4)
})

test('a small picture is no larger than the words beside it', async () => {
  const view = await show('<p>North opened one <img width="14" height="14">, South said three.</p>')
  expect(await view.read('document.images[0].offsetWidth')).toBe(14)
})

test('what is wider than a column can be seen whole, and lies over no line', async () => {
  // The hard spaces keep each cell on one line, so twelve of them make the table wider than a
  // column. The long sum does the same for the formula.
  const results = `<table>${`<tr>${'<td>Lazio&nbsp;1:0</td>'.repeat(12)}</tr>`.repeat(40)}</table>`
  const formula = `<math display="block"><mrow>${'<mi>x</mi><mo>+</mo>'.repeat(60)}</mrow></math>`
  const view = await show(paragraphs(8) + results + paragraphs(8) + formula + paragraphs(8))
  // Two answers for each part: whether it fits its box or can be scrolled sideways, and whether a
  // line of text lies over it. Overlaps of up to 9 pixels in height don't count, as the boxes of
  // lines reach a little beyond their letters.
  const places = `[document.querySelector('table').parentElement, document.querySelector('math').parentElement].map(part => {
    const { left, right, top, bottom } = part.getBoundingClientRect();
    const lines = Array.from(document.querySelectorAll('.column p'), text => [...text.getClientRects()]).flat();
    return [part.scrollWidth <= part.clientWidth || getComputedStyle(part).overflowX === 'auto',
      lines.some(line => line.left < right && left < line.right && line.top + 9 < bottom && top + 9 < line.bottom)]; })`
  await vi.waitFor(async () =>
    expect(await view.read(places)).toEqual([
      [true, false],
      [true, false],
    ]),
  )
})
