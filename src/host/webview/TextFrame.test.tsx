/*
 * Runs text frames in a real browser: many in a row, and single ones before their document has
 * come.
 */
import { expect, onTestFinished, test } from 'vitest'
import { offline } from '../offline/Offline.ts'
import { TextFrame } from './TextFrame.ts'
import { showWebView } from './testWebView.tsx'
import { expectTexts } from './WebView.tsx'

/** Milliseconds from one text to the next: a frame for it is on its way then. */
const [FIRST_PAUSE, LAST_PAUSE, STEP] = [130, 230, 5]

test('texts that are opened one right after the other are all drawn', async () => {
  await offline.start()
  onTestFinished(expectTexts({}))
  // Where nothing is drawn, the text is that of the scripts, too.
  const tell =
    'ReactNativeWebView.postMessage(JSON.stringify({ type: "TEXT", content: document.body.innerText }))'
  const html = `<!doctype html><body>Words<script>${tell}</script>`
  // Twenty rounds, with pauses of 130, 135 and so on up to 225, so that a text is opened at many
  // different moments of the next frame's preparation.
  for (let time = FIRST_PAUSE; time < LAST_PAUSE; time += STEP) {
    const view = showWebView({ source: { html, folders: [] } })
    expect(await view.message('TEXT')).toBe('Words')
    await new Promise(resolve => setTimeout(resolve, time))
  }
})

test('until its document has come, a finger on a text reaches what lies under it', async () => {
  const frame = new TextFrame('text', '')
  onTestFinished(() => frame.close())
  document.body.append(frame.element)
  const { x, y } = frame.element.getBoundingClientRect()
  // `elementFromPoint` passes over elements whose `pointer-events` are `none`, as they are until
  // `#take` clears the style.
  const isTouched = () => document.elementFromPoint(x + 10, y + 10) === frame.element
  expect(isTouched()).toBe(false)
  await expect.poll(isTouched).toBe(true)
})

test('an error page in place of its document is hidden at once, until the document has come', async () => {
  const frame = new TextFrame('text', '')
  onTestFinished(() => frame.close())
  document.body.append(frame.element)
  const isSeen = () => frame.element.checkVisibility({ visibilityProperty: true })
  // No page has spoken yet, so this load counts as the browser's error page, and `#onLoad` hides
  // the frame. `#take` shows it again.
  frame.element.dispatchEvent(new Event('load'))
  expect(isSeen()).toBe(false)
  await expect.poll(isSeen).toBe(true)
})
