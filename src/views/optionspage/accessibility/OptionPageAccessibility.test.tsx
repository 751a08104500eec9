/*
 * Checks the issue list in a real browser, as a screen reader user and a keyboard user meet it.
 * Two tests mount the component, open it by event and read the result from the download event that
 * a chosen issue leads to; the third calls the row functions directly with hand-made data. The
 * paper has to be open before the component loads its list, so that happens before each test.
 */
import { View } from 'react-native'
import { afterEach, beforeEach, expect, inject, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { issueDate } from '../../../../sample-paper/issueDates'
import { keys } from '../../../host/keys/Keys'
import { EventRegister, type ListenerId } from '../../../lib/core/EventRegister'
import { getAudio } from '../../../lib/core/Services'
import { openPaper } from '../../../lib/core/testPaper'
import { KEY_GROUPS } from '../../../lib/shortcuts/keyGroups'
import { ShortcutManager } from '../../../lib/shortcuts/ShortcutManager'
import { PlatformUtils } from '../../../lib/utils/PlatformUtils'
import { KitRoot } from '../../shared/KitRoot'
import { followKeys } from '../../shared/shortcuts/followKeys'
import { makeStructure, shownText, spokenText } from './issueRows'
import { OptionPageAccessibility } from './OptionPageAccessibility'

let chosen: unknown
let listener: ListenerId

beforeEach(async () => {
  chosen = undefined
  listener = EventRegister.on('FOLIVOX_DOWNLOAD_EDITION', choice => {
    chosen = choice
  })
  await openPaper(inject('paper'), 'sample')
})
afterEach(() => {
  EventRegister.rm(listener)
  // The flag outlives the component: left on, it would keep the list from speaking in later tests.
  PlatformUtils.setSystemAccessibilityMode(false)
  vi.restoreAllMocks()
})

const show = () =>
  render(
    <View style={{ height: 800 }}>
      <KitRoot>
        <OptionPageAccessibility shortcutPriority={100} />
      </KitRoot>
    </View>,
  )
const open = () => EventRegister.emit('OPEN_OPTIONSPAGE_ACCESSIBILITY')
const list = () => page.getByLabelText('Issues list', { exact: true })

test('with a screen reader a tap opens an issue, and the app itself keeps silent', async () => {
  const speak = vi.spyOn(getAudio(), 'ttsStart')
  PlatformUtils.setSystemAccessibilityMode(true)
  await show()
  open()
  await expect.element(list()).toBeVisible()
  // The pattern needs the bullet, so the edition's own row doesn't match. Counting starts at 0
  // with the newest, so this is the second issue, issueDate(1).
  await page
    .getByLabelText(/^Main •/)
    .nth(1)
    .click()
  await vi.waitFor(() => expect(chosen).toMatchObject({ issue: issueDate(1), edition: 'Main' }))
  await expect.element(list()).not.toBeInTheDocument()
  expect(speak).not.toHaveBeenCalled()
})

test('keys lead to an issue and open it', async () => {
  // It has to resolve: a rejected announcement would make the component close the list again.
  vi.spyOn(getAudio(), 'ttsStart').mockResolvedValue(undefined)
  const stopKeys = followKeys()
  const covered = vi.fn(() => [{ keys: KEY_GROUPS.DOWN, callback: () => {} }])
  const behind = ShortcutManager.register({ props: { shortcutEnabled: true }, handleShortcut: covered })
  await show()
  open()
  await expect.element(list()).toBeVisible()
  await userEvent.keyboard('{Escape}')
  await expect.element(list()).not.toBeInTheDocument()
  open()
  await expect.element(list()).toBeVisible()
  // While the list was closed this handler could rightly be asked. Only calls made from here on
  // count.
  covered.mockClear()
  // The way out, the edition, its newest issue.
  for (const code of ['ArrowDown', 'ArrowDown', 'ArrowDown', 'Enter']) {
    keys.forward('down', code)
    keys.forward('up', code)
    // Gives the moved focus a frame to be drawn before the next key builds on it.
    await new Promise(requestAnimationFrame)
  }
  await vi.waitFor(() => expect(chosen).toMatchObject({ issue: issueDate(0), edition: 'Main' }))
  // At most that no key is down any more.
  expect(covered.mock.calls.flat().filter(Boolean)).toEqual([])
  ShortcutManager.unregister(behind)
  stopKeys()
})

test('each edition stands before its issues, the newest first', () => {
  const issue = (dateLabelAccessibility: string) => ({ dateLabelAccessibility, pSetup: 'p', machine: 'm' })
  // JavaScript walks number-like keys upwards however they are written, so newest first has to
  // come from the code. "Gone" has issues but no entry under edition, and gets no row; "Empty"
  // keeps its heading without issues.
  const rows = makeStructure({
    edition: { Late: { label_edition: 'Late &amp; last' }, Empty: { label_edition: 'Empty' } },
    pics: {
      Gone: { 20240301: issue('Friday') },
      Late: { 20240304: issue('Monday'), 20240306: issue('Wednesday'), 20240305: issue('Tuesday') },
      Empty: {},
    },
  })
  const texts = ['Close issues list', 'Late & last', '•  Wednesday', '•  Tuesday', '•  Monday', 'Empty']
  expect(rows.map(shownText)).toEqual(texts)
  expect(rows[2] && spokenText(rows[2], rows)).toBe('Late & last •  Wednesday')
  // The component relies on this throw to close the list when the answer is unusable.
  expect(() => makeStructure({})).toThrow()
})
