/*
 * Shows an advertisement 300 pixels down a scrolling list and checks where the list stands while
 * the document scrolls its own content into view. The reader's place has to hold, unless he goes
 * on by Tab, and a document that never stops loses its frame.
 */
import { expect, test } from 'vitest'
import { userEvent } from 'vitest/browser'
import { pause } from '../../../tools/pause.ts'
import { showWebView } from './testWebView.tsx'

/** Its pictures turn by themselves. */
const carousel = (
  way: string,
) => `<!doctype html><style>div { display: flex; overflow: hidden } p { flex: none; width: 100% }</style>
  <div><p>Tea<p>Coffee</div>
  <script>
    let turns = 0
    onmessage = () => {
      const turning = setInterval(() => {
        document.querySelectorAll('p')[turns++ % 2].scrollIntoView(${way})
        if (turns < 6) return
        clearInterval(turning)
        ReactNativeWebView.postMessage('{"type":"TURNED"}')
      }, 50)
    }
  </script>`

/**
 * The carousel waits for a message before it turns, so a test can first scroll the list away from
 * it.
 */
async function readOn(html: string) {
  const view = showWebView(
    { source: { html, folders: [] }, kind: 'advertisement', style: { height: 100 } },
    ad => (
      <div style={{ overflow: 'auto' }}>
        <div style={{ height: 300 }} />
        {ad}
        <div style={{ height: 3000 }} />
      </div>
    ),
  )
  await view.loaded()
  return { view, news: view.element.firstElementChild as Element }
}

test.each([
  '{}',
  '{ block: "center" }',
  '{ block: "end" }',
  '{ block: "nearest" }',
  '{ behavior: "smooth" }',
])(
  'an advertisement that turns its pictures by scrollIntoView(%s) leaves the reader where he is',
  async way => {
    const { view, news } = await readOn(carousel(way))
    news.scrollTop = 1000
    // Places are kept when a frame is drawn, and looked up as of a moment ago: 1000 has to be on
    // record before the turning starts.
    await pause(100)
    view.handle.postMessage('The reader has scrolled.')
    await view.message('TURNED')
    // A smooth scroll may still be running after the last turn.
    await pause(200)
    expect(Math.abs(news.scrollTop - 1000)).toBeLessThan(2)
  },
)

test('an advertisement that turns smoothly takes next to nothing back of what the reader scrolls', async () => {
  const { view, news } = await readOn(carousel('{ behavior: "smooth" }'))
  const STEP = 20
  const steps: number[] = []
  view.handle.postMessage('The reader scrolls.')
  // Each entry is the net movement over one frame, about 20 when nothing interferes. Below -40 the
  // list would have lost more than 60 of it at once.
  for (let last = 0; steps.length < 40; last = news.scrollTop) {
    news.scrollTop += STEP
    await new Promise(requestAnimationFrame)
    steps.push(news.scrollTop - last)
  }
  await view.message('TURNED')
  expect(Math.min(...steps)).toBeGreaterThan(-2 * STEP)
})

test('an advertisement that never lets go of the reader has to go', async () => {
  const { view } = await readOn(
    '<!doctype html><p>Tea</p><script>setInterval(() => document.querySelector("p").scrollIntoView())</script>',
  )
  // The calls come without a pause, so the patience of 2000 ms runs out well within this timeout.
  await expect.poll(() => view.element.querySelector('iframe'), { timeout: 5000 }).toBeNull()
})

test('who goes on by Tab sees the links of an advertisement', async () => {
  const { view, news } = await readOn('<!doctype html><a href="https://shop.example">Tea</a>')
  view.element.prepend(document.createElement('button'))
  news.scrollTop = 1000
  await pause(100)
  view.element.querySelector('button')?.focus()
  await userEvent.keyboard('{Tab}{Tab}')
  await expect.poll(() => news.scrollTop).toBeLessThan(500)
})
