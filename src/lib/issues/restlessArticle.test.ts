/*
 * Plays two runs of the app to see whether the next start opens the last article again. The
 * earlier run marks the device while the article opens, and a new `NewspaperStatus` then reads
 * what was left there.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { setupWith } from '../config/settings/paperSettings'
import { EventRegister } from '../core/EventRegister'
import { FolivoxHelper } from '../user/FolivoxHelper'
import { NewspaperStatus } from './purge/NewspaperStatus'

beforeEach(() => vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] }))
afterEach(() => vi.useRealTimers())

/** Each run of the app has a module of its own. */
const EARLIER_RUN = '/src/lib/issues/restlessArticle.ts?earlier'

async function open() {
  const status = new NewspaperStatus()
  await status.init(setupWith({ pSetup: 'sample', udb: 'readers' }))
  return status
}

const leave = () =>
  EventRegister.emit('ON_STATE_CHANGE_GOING_BACKGROUND', {
    currentAppState: 'active',
    nextAppState: 'background',
  })

// Ten seconds exceed the 4000 ms after which the mark goes. The hung case comes last: its alarm
// stays set in the cached module, so a later case would write no mark.
test.each([
  ['came to rest', () => vi.advanceTimersByTimeAsync(10_000), '3012'],
  ['was there when the reader left', leave, '3012'],
  ['hung the app', () => {}, undefined],
])('an article that %s the last time', async (_, end, reopened) => {
  await FolivoxHelper.clearAll()
  // In the module's usual copy the alarm would still be set, and `hasEndedInArticle` would say no.
  const { watchOpeningArticle } = await import(/* @vite-ignore */ EARLIER_RUN)
  await (await open()).setLastArticleId(3012)
  watchOpeningArticle()
  await end()
  expect((await open()).lastArticleId).toBe(reopened)
})
