import { expect, onTestFinished, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import { back } from '../back/Back.ts'
import { showWebView } from './testWebView.tsx'

test('from a note Back leads to the text again, and only then out of it', async () => {
  const html = '<a href="#note">See the note</a><p style="height:3000px"></p><p id="note">A note</p>'
  const view = showWebView({ source: { html, folders: [] } })
  const isAtNote = () => {
    view.events.length = 0
    view.handle.injectJavaScript(
      'ReactNativeWebView.postMessage(JSON.stringify({ type: "PLACE", content: scrollY > 999 }))',
    )
    return view.message('PLACE')
  }
  const leave = vi.fn(() => true)
  onTestFinished(back.onBack(leave))
  await view.loaded()
  await view.page().getByText('See the note').click()
  await expect.poll(isAtNote).toBe(true)
  await userEvent.keyboard('{Escape}')
  await expect.poll(isAtNote).toBe(false)
  expect(leave).not.toHaveBeenCalled()
  await userEvent.keyboard('{Escape}')
  await vi.waitFor(() => expect(leave).toHaveBeenCalledOnce())
})
