/*
 * Runs newsUpdates against downloads that the tests hold open and answer by hand, so that each
 * step between a request and its answer can be looked at. The counts, the running updates and the
 * time of the last one live in the module and pass from one test to the next. A test therefore
 * answers what it has asked for and ends what it has served; an update left running would be
 * shared by the next test on the same paper, which would then see no download of its own.
 */
import { beforeEach, expect, inject, onTestFinished, test, vi } from 'vitest'
import { EventRegister } from '../../core/EventRegister'
import { getRssIndexManager } from '../../core/Services'
import { openPaper } from '../../core/testPaper'
import { NetworkUtils } from '../../utils/NetworkUtils'
import { RssIndexConfig } from '../index/RssIndexConfig'
import { DbDownloadPriority, DOWNLOAD_CODES, type DownloadResult } from './downloadResults'
import { newsUpdates } from './newsUpdates'
import { RssContentHelper } from './RssContentHelper'

const { ERROR, NO_NEW_ITEMS_AVAILABLE } = DOWNLOAD_CODES
const outcome = (code: DownloadResult['code']): DownloadResult => ({ code, priority: DbDownloadPriority.LOW })

beforeEach(async () => {
  await openPaper(inject('paper'), 'sample.news-due')
  vi.restoreAllMocks()
})

/** Downloads wait until they are answered. */
function holdDownloads() {
  // Requests in the order in which they came: answer() takes the oldest, and does nothing when
  // none is waiting.
  const answers: ((result: DownloadResult) => void)[] = []
  const download = vi.spyOn(RssContentHelper, 'download').mockImplementation(
    (_category, _isForced, onStored, onAnswered) =>
      new Promise(resolve => {
        // First answered, then stored, then the result: whoever shares the update has its
        // callbacks run off the first two.
        answers.push(result => {
          onAnswered?.()
          onStored?.()
          resolve(result)
        })
      }),
  )
  return { download, answer: (code: DownloadResult['code']) => answers.shift()?.(outcome(code)) }
}

test('what is due stays due until all news have come, and comes with the network', async () => {
  const { download, answer } = holdDownloads()
  const told = vi.fn()
  const listener = EventRegister.on('TRIGGER_RSS_DB_UPDATE', told)
  const isOnline = vi.spyOn(NetworkUtils, 'isOnline').mockReturnValue(false)
  const end = newsUpdates.serve()
  onTestFinished(() => {
    end()
    EventRegister.rm(listener)
  })
  // Also sends the event once, which is why told is cleared before the network returns.
  newsUpdates.fallDue()
  // Offline, update() returns before it looks for a running download, so nothing has to be
  // answered here.
  expect(await newsUpdates.update()).toMatchObject({ code: ERROR, error: expect.stringContaining('connect') })
  expect(download).not.toHaveBeenCalled()
  expect(newsUpdates.isDue()).toBe(true)

  isOnline.mockReturnValue(true)
  told.mockClear()
  const comeBack = () =>
    EventRegister.emit('ON_CONNECTIVITY_CHANGE', { type: 'wifi', effectiveType: 'unknown', online: true })
  comeBack()
  expect(told).toHaveBeenCalledOnce()
  // Not awaited yet: update() calls download before it first gives way, so the request is already
  // there to be answered. Awaiting it first would wait forever.
  const failed = newsUpdates.update()
  answer(ERROR)
  await failed
  expect(newsUpdates.isDue()).toBe(true)

  // Counts one more occasion before the update begins, so a good answer covers this one too.
  comeBack()
  const done = newsUpdates.update()
  answer(NO_NEW_ITEMS_AVAILABLE)
  await done
  expect(newsUpdates.isDue()).toBe(false)
  expect(download).toHaveBeenCalledTimes(2)
  comeBack()
  expect(download).toHaveBeenCalledTimes(2)

  // The reader is on the other side when he comes back to the app.
  end()
  // end() takes away the listener for the network, but the one for the foreground stays for the
  // whole run and still counts an occasion.
  const change = { currentAppState: 'background', nextAppState: 'active' }
  EventRegister.emit('ON_STATE_CHANGE_GOING_FOREGROUND', change)
  expect(newsUpdates.isDue()).toBe(true)
})

test('the news are due again once they are as old as the paper allows, though nobody has had them in view', async () => {
  const { answer } = holdDownloads()
  const index = Object.assign(new RssIndexConfig(), { appAutoRefreshMinutes: 10 })
  vi.spyOn(getRssIndexManager(), 'getIndex').mockReturnValue(index)
  // Only the clock is replaced, and it stands still unless set. The update's start is thus exactly
  // the moment from which the minutes count.
  vi.useFakeTimers({ toFake: ['Date'] })
  onTestFinished(() => void vi.useRealTimers())
  const done = newsUpdates.update()
  answer(NO_NEW_ITEMS_AVAILABLE)
  await done
  // 9 minutes are 540,000 ms, less than the 600,000 allowed; one more minute reaches the limit,
  // which already counts as old.
  vi.setSystemTime(Date.now() + 9 * 60_000)
  expect(newsUpdates.isDue()).toBe(false)
  vi.setSystemTime(Date.now() + 60_000)
  expect(newsUpdates.isDue()).toBe(true)
})

test('whoever asks while an update runs shares it; a category alone doesn’t do for all', async () => {
  const { download, answer } = holdDownloads()
  // While all news are due, a request for Town is widened to all, and so joins the first one.
  newsUpdates.fallDue()
  const [onStored, onAnswered] = [vi.fn(), vi.fn()]
  const asked = [newsUpdates.update(), newsUpdates.update({ category: 'Town', onStored, onAnswered })]
  expect(download.mock.calls.map(([category]) => category)).toEqual([''])
  answer(NO_NEW_ITEMS_AVAILABLE)
  expect(await Promise.all(asked)).toEqual(asked.map(() => outcome(NO_NEW_ITEMS_AVAILABLE)))
  expect([onStored, onAnswered].map(callback => callback.mock.calls.length)).toEqual([1, 1])

  // Nothing is due now, so Town is fetched alone. The update for all that follows can't join it,
  // as only one for all or for the same category is shared.
  const alone = newsUpdates.update({ category: 'Town' })
  newsUpdates.fallDue()
  newsUpdates.update()
  expect(download.mock.calls.map(([category]) => category)).toEqual(['', 'Town', ''])
  answer(NO_NEW_ITEMS_AVAILABLE)
  await alone
  // The oldest answer was that for Town, and an update of one category leaves the count of met
  // occasions as it was.
  expect(newsUpdates.isDue()).toBe(true)
  answer(NO_NEW_ITEMS_AVAILABLE)
})

test('what falls due while an update runs is brought after it: the answer may be older', async () => {
  const { download, answer } = holdDownloads()
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  const end = newsUpdates.serve()
  onTestFinished(() => {
    end()
    vi.useRealTimers()
  })
  newsUpdates.update()
  // With n occasions at the update's start, there are now n + 1; its answer will meet only n.
  newsUpdates.fallDue()
  // The attempt after 3000 ms finds the update still running and shares it, hence no second
  // download.
  await vi.advanceTimersByTimeAsync(60_000)
  expect(download).toHaveBeenCalledOnce()
  answer(NO_NEW_ITEMS_AVAILABLE)
  // Moves no time, but lets the promises settle, so that the next attempt is set and hasn't yet
  // run.
  await vi.advanceTimersByTimeAsync(0)
  expect(newsUpdates.isDue()).toBe(true)
  await vi.advanceTimersByTimeAsync(60_000)
  expect(download).toHaveBeenCalledTimes(2)
  answer(NO_NEW_ITEMS_AVAILABLE)
  await vi.advanceTimersByTimeAsync(0)
  expect(newsUpdates.isDue()).toBe(false)
})

test('the news come without any list in view; a server out of reach is asked less and less often', async () => {
  const { download, answer } = holdDownloads()
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  const end = newsUpdates.serve()
  newsUpdates.fallDue()
  const told = vi.fn()
  const listener = EventRegister.on('TRIGGER_RSS_DB_UPDATE', told)
  onTestFinished(() => {
    vi.useRealTimers()
    EventRegister.rm(listener)
  })
  expect(download).not.toHaveBeenCalled()
  // Chance is held fixed, as the pauses below are checked to the millisecond.
  vi.spyOn(Math, 'random').mockReturnValue(1)
  await vi.advanceTimersByTimeAsync(3000)
  // Failures 1, 2 and 3 in a row. Each round ends with a request that hangs, which the next round
  // answers with an error.
  for (const pause of [60_000, 120_000, 240_000]) {
    download.mockClear()
    answer(ERROR)
    await vi.advanceTimersByTimeAsync(pause - 1)
    expect(download).not.toHaveBeenCalled()
    await vi.advanceTimersByTimeAsync(1)
    expect(download).toHaveBeenCalledOnce()
  }
  expect(told).not.toHaveBeenCalled()
  // The network is back while a request still hangs.
  EventRegister.emit('ON_CONNECTIVITY_CHANGE', { type: 'wifi', effectiveType: 'unknown', online: true })
  // The network's return has sent the event itself; from here on only the one after a successful
  // attempt counts.
  told.mockClear()
  download.mockClear()
  // An occasion came after this request began, so its failure isn't counted: the row starts again
  // at 0 and the next attempt comes after 3000 ms instead of a still longer pause.
  answer(ERROR)
  await vi.advanceTimersByTimeAsync(3000)
  expect(download).toHaveBeenCalledOnce()
  answer(NO_NEW_ITEMS_AVAILABLE)
  await vi.advanceTimersByTimeAsync(0)
  expect(told).toHaveBeenCalledOnce()

  newsUpdates.fallDue()
  await vi.advanceTimersByTimeAsync(3000)
  answer(ERROR)
  await vi.advanceTimersByTimeAsync(0)
  end()
  // The failure had set another attempt, which end() cancels. The two downloads are the one after
  // the network's return and the one that just failed.
  await vi.advanceTimersByTimeAsync(60_000)
  expect(download).toHaveBeenCalledTimes(2)
})
