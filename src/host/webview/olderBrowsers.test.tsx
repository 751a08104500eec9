/** Texts in browsers that don't tell them who is around them, as Firefox until its version 148. */
import { expect, inject, test, vi } from 'vitest'
import { showWebView } from './testWebView.tsx'

vi.mock('./bridge.js?raw', async loadOriginal => {
  const { default: bridge } = await loadOriginal<{ default: string }>()
  return { default: bridge.replace('= location', '= {}') }
})

test('a text speaks with the app there, and has its players and posts', async () => {
  const script = `onmessage = ({ origin }) =>
    ReactNativeWebView.postMessage(JSON.stringify({ type: 'ORIGIN', content: origin }))`
  const html = `<script>${script}</script><iframe src="${inject('pages')}/services/post.html"></iframe>`
  const view = showWebView({ source: { html, folders: [] } })
  await view.loaded()
  expect(await view.message('ORIGIN')).toBe(inject('pages'))
})
