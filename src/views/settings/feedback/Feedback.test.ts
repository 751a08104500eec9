/*
 * Plays a reader's visits against a real Feedback object and a sample paper, with a clock that the
 * tests move by hand. Each visit advances the date and runs a check; alerts land in `asked`, where
 * `answer` presses a button of the latest one. Questions appear some time after the check has
 * returned, so the tests poll for an expected one and call `rest` before claiming that none came.
 */
import { afterEach, beforeEach, expect, inject, test, vi } from 'vitest'
import { API } from '../../../lib/core/API'
import { app } from '../../../lib/core/AppValues'
import type { AlertRequest } from '../../../lib/core/CustomAlert'
import { EventRegister } from '../../../lib/core/EventRegister'
import { openPaper } from '../../../lib/core/testPaper'
import { Feedback } from './Feedback'
import { FeedbackHelper } from './FeedbackHelper'

const HOUR = 3_600_000
let asked: AlertRequest[]

// Only Date is faked, so that timers and polling still run. The spy lets the real call through and
// merely records it for `rest`. Stored answers are removed, or one test would silence the next.
beforeEach(async () => {
  asked = []
  app.appVersionCode = '7'
  vi.spyOn(API, 'getAppStoreMetadata')
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2024, 2, 5) })
  for (const key of Object.values(FeedbackHelper.SP.keys)) await FeedbackHelper.removeItem(key)
  const listener = EventRegister.on('SHOW_ALERT', request => void asked.push(request))
  return () => EventRegister.rm(listener)
})
// Waits before the mocks are restored, because `rest` reads the spy's results and a late question
// would end up in the next test.
afterEach(async () => {
  await rest()
  vi.restoreAllMocks()
  vi.useRealTimers()
})

const openSample = (switches = '') => openPaper(inject('paper'), `sample.feedbackEnable=1${switches}`)

/** Comes back so many times, with so many hours in between. */
async function visit(times: number, hours: number) {
  for (let visits = 0; visits < times; visits++) {
    vi.setSystemTime(Date.now() + hours * HOUR)
    // A new object each time, as after a restart: whatever counts must come from storage.
    await new Feedback().check()
  }
}

const isAsked = (times: number) => expect.poll(() => asked.length).toBe(times)
const answer = (text: string) =>
  asked
    .at(-1)
    ?.buttons.find(button => button.text === text)
    ?.onPress?.()
/** A question waits for the store's address. */
async function rest() {
  const isThere = ({ type }: { type: string }) => type !== 'incomplete'
  await vi.waitFor(() =>
    expect(vi.mocked(API.getAppStoreMetadata).mock.settledResults.every(isThere)).toBe(true),
  )
  // The store's answer is not the end: the alert follows only after several writes to storage.
  await new Promise(resolve => setTimeout(resolve, 200))
}

test.each([
  ['daily visits', 25, 6],
  ['visits now and then', 4 * 24, 15],
])('after enough %s the app asks', async (_, hours, enough) => {
  await openSample()
  // With 6, the first visit sets the count to 1 and five more bring it to 6, which isn't yet past
  // the limit.
  await visit(1 + enough - 1, hours)
  await visit(3, 1)
  await rest()
  expect(asked).toEqual([])
  await visit(1, hours)
  await isAsked(1)
})

test('who declines a review is left alone for the time that the paper sets', async () => {
  await openSample('.feedbackTotalDaysToShow=1.feedbackCoolDownDays=10')
  await visit(2, 25)
  await isAsked(1)
  answer('Yes')
  await isAsked(2)
  answer('No')
  await rest()
  // Nine visits 25 hours apart make 225 hours, short of the ten days; the tenth comes at 250
  // hours, after them.
  await visit(9, 25)
  await rest()
  expect(asked).toHaveLength(2)
  await visit(1, 25)
  await rest()
  await visit(1, 25)
  await isAsked(3)
})

test('who doesn’t like the app is never asked again', async () => {
  await openSample('.feedbackTotalDaysToShow=1')
  await visit(2, 25)
  await isAsked(1)
  answer('No')
  await isAsked(2)
  answer('No')
  await rest()
  await visit(5, 100)
  await rest()
  expect(asked).toHaveLength(2)
})
