/*
 * Touches and asks in turn for 50 ms. That is under the 500 ms in which touches don't count, so
 * the first question stays open and blocks the rest.
 */
import { expect, test, vi } from 'vitest'
import { ReaderTouch } from '../../../host/webview/ReaderTouch'
import { CustomAlert } from '../../../lib/core/CustomAlert'
import { takeLogs } from '../../../lib/utils/testLogs'
import { askForPage } from './pageQuestions'

test('a page that claims to be touched again and again gets one question', () => {
  takeLogs(/A page asks too much of the reader/)
  const asked = vi.spyOn(CustomAlert, 'alert')
  const touch = new ReaderTouch()
  const end = performance.now() + 50
  while (performance.now() < end) {
    touch.note()
    askForPage('', 'Stay?', [])
  }
  expect(asked).toHaveBeenCalledOnce()
})
