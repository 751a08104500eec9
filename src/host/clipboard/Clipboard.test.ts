/*
 * Sends a text with characters beyond ASCII through the browser's clipboard, which serves only
 * pages that have focus and permission.
 */
import { expect, test } from 'vitest'
import { answerPermission } from '../testPermissions.ts'
import { clipboard } from './Clipboard.ts'

test('reads back what was written', async () => {
  await answerPermission('clipboard-read', 'granted')
  window.focus()
  await clipboard.write('Zürich — 7 ✓')
  expect(await clipboard.read()).toBe('Zürich — 7 ✓')
})
