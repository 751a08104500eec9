/*
 * Shares a text or a file with and without a share sheet and checks the word that comes back,
 * along with what reached the sheet, the clipboard or the download link. A replaced `navigator`
 * plays the sheet, which either accepts or fails with a chosen error. Tests that end at the
 * clipboard first get the permission and the focus, without which browsers refuse access to it.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { clipboard } from '../clipboard/Clipboard.ts'
import { files } from '../files/Files.ts'
import { answerPermission } from '../testPermissions.ts'
import { share } from './Share.ts'

/** Chromium has a share sheet on phones and on some computers only, and none without a display. */
function shareSheet(answer: (content: ShareData) => Promise<void>) {
  // The whole navigator is replaced, so the real clipboard is carried over for the text that a
  // refused sheet leaves to it.
  vi.stubGlobal('navigator', {
    clipboard: navigator.clipboard,
    canShare: () => true,
    share: answer,
  })
}

const refusing = (name: string) => () => Promise.reject(new DOMException('', name))
const story = { title: 'Flood', text: 'The river rises', url: 'https://paper.example/7' }

afterEach(() => {
  vi.unstubAllGlobals()
  vi.restoreAllMocks()
})

test('hands a file to the share sheet with its name and type', async () => {
  const sheet = vi.fn(async (_content: ShareData) => {})
  shareSheet(sheet)
  await files.write('/documents/page 1.pdf', '%PDF-')
  expect(await share.share({ file: { path: '/documents/page 1.pdf', type: 'application/pdf' } })).toBe(
    'shared',
  )
  // The name is the last part of the path, and "%PDF-" makes five bytes.
  const [file] = sheet.mock.calls[0]?.[0].files ?? []
  expect(file).toMatchObject({ name: 'page 1.pdf', type: 'application/pdf', size: 5 })
})

// The first two end the sharing there. The third goes on to the clipboard, since the sheet never
// opened.
test.each([
  ['AbortError', 'dismissed'],
  ['InvalidStateError', 'dismissed'],
  ['NotAllowedError', 'copied'],
])('a sheet that ends with %s counts as %s', async (name, result) => {
  await answerPermission('clipboard-read', 'granted')
  window.focus()
  shareSheet(refusing(name))
  expect(await share.share(story)).toBe(result)
})

test('without a share sheet a text goes to the clipboard', async () => {
  await answerPermission('clipboard-read', 'granted')
  window.focus()
  expect(await share.share(story)).toBe('copied')
  // The title is left out, and the text and the address each get a line.
  expect(await clipboard.read()).toBe('The river rises\nhttps://paper.example/7')
})

test('without a share sheet a file is saved to the device', async () => {
  await files.write('/documents/page.pdf', '%PDF-')
  // Catches the click so that no download starts, and keeps the link it was called on.
  const click = vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(() => {})
  expect(await share.share({ file: { path: '/documents/page.pdf', type: 'application/pdf' } })).toBe('saved')
  expect(click.mock.contexts[0]).toMatchObject({ download: 'page.pdf' })
})
