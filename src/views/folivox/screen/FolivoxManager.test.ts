/*
 * Drives a FolivoxManager through starts, returns, refusals and lost networks, with a sample paper
 * served at the injected address. A test usually calls start(), which leaves the manager in a
 * variable shared with the clean-up, then acts on it and looks at three things: the issues asked
 * of the engine, the options pages opened and the alerts shown. Where the choice of an issue is
 * all that matters, spyOnDownloads() stands in for the engine; where the open issue or its page
 * matters, the real engine fetches it. Slow answers are promises that the test resolves by hand,
 * so the order of events is fixed and not left to timing.
 */
import { afterEach, beforeEach, describe, expect, inject, test, vi } from 'vitest'
import { issueDate } from '../../../../sample-paper/issueDates'
import { pause } from '../../../../tools/pause'
import { LoginStatus } from '../../../lib/config/LoginStatus'
import type { PaperSetupConfig } from '../../../lib/config/PaperSetupConfig'
import { PaperSetupService } from '../../../lib/config/PaperSetupService'
import type { AppEvents } from '../../../lib/core/AppEvents'
import type { AlertRequest } from '../../../lib/core/CustomAlert'
import { DOWNLOAD_ERROR_CODES, DownloadError } from '../../../lib/core/DownloadError'
import { overLine, trustLine } from '../../../lib/core/downloads/line'
import { expectRoom, needingRoom } from '../../../lib/core/downloads/room'
import { EventRegister, type ListenerId } from '../../../lib/core/EventRegister'
import { FolivoxAJAX } from '../../../lib/core/FolivoxAJAX'
import { GlobalConfig } from '../../../lib/core/GlobalConfig'
import { isOpeningPaper, openPaper } from '../../../lib/core/openPaper'
import { getActivePSetup, getFolivoxConfig, strings } from '../../../lib/core/Services'
import {
  getFolivoxStartupParams,
  resetFolivoxStartupParams,
  setFolivoxStartupParams,
} from '../../../lib/core/StartupParams'
import { noteCheck } from '../../../lib/core/setupCheck'
import { openPaper as startOn } from '../../../lib/core/testPaper'
import { fetchAhead } from '../../../lib/issues/newspaper/IssueStore'
import { NewspaperManager } from '../../../lib/issues/newspaper/NewspaperManager'
import { NewspaperStatus } from '../../../lib/issues/purge/NewspaperStatus'
import { PurgeTask } from '../../../lib/issues/purge/PurgeTask'
import { NavigationService } from '../../../lib/navigation/NavigationService'
import { FolivoxDatabasesManager } from '../../../lib/store/FolivoxDatabasesManager'
import { VelmoraFileUtils } from '../../../lib/store/VelmoraFileUtils'
import { LoginError, PROT_ERROR } from '../../../lib/user/LoginError'
import { LoginManager } from '../../../lib/user/LoginManager'
import { DeviceUtils } from '../../../lib/utils/DeviceUtils'
import { NetworkUtils } from '../../../lib/utils/NetworkUtils'
import { takeLogs } from '../../../lib/utils/testLogs'
import { losePatience } from '../../../lib/utils/testPatience'
import { FolivoxManager } from './FolivoxManager'

/**
 * Counted in days back from today. The names recur in the tables below: `before` is the day before
 * yesterday, so a reader on it has missed yesterday's issue as well as today's.
 */
const [today, yesterday, before] = [issueDate(0), issueDate(1), issueDate(2)]
const HOUR = 3_600_000

/**
 * A test that makes a second manager has to assign it here, since the clean-up ends the one that
 * this variable holds.
 */
let manager: FolivoxManager
let listeners: ListenerId[]
let optionsPages: AppEvents['OPEN_OPTIONSPAGE'][]
let alerts: AlertRequest[]

// The database goes first, so that no issue stored by an earlier test can be opened from the
// device. The listeners look up the arrays when an event comes, and therefore fill the ones made
// for the current test.
beforeEach(async () => {
  await FolivoxDatabasesManager.resetDatabase()
  optionsPages = []
  alerts = []
  listeners = [
    EventRegister.on('OPEN_OPTIONSPAGE', page => optionsPages.push(page)),
    EventRegister.on('SHOW_ALERT', alert => alerts.push(alert)),
  ]
})

// The spies go first, so that the status is cleared and the manager ended by the real methods,
// with a network again. The status must be cleared before destroy(), after which there is no
// current engine to reach it through. Listeners that a test has pushed onto the shared list are
// removed with the rest.
afterEach(async () => {
  vi.restoreAllMocks()
  await manager.currentNewspaperManager?.status?.clear()
  await manager.destroy()
  getFolivoxConfig().accessibilityModeEnabled = false
  resetFolivoxStartupParams()
  for (const listener of listeners) EventRegister.rm(listener)
})

/** `read` is the issue that was open last, `known` the newest one at that time. */
async function start({ pSetup = 'sample', read = '', known = '', idle = 0, isStored = true } = {}) {
  await startOn(inject('paper'), pSetup)
  manager = new FolivoxManager()
  await manager.init(getActivePSetup() as PaperSetupConfig)
  // The reader's past is written after init(), through the status of the engine that init() has
  // made. Whatever load() or restart() decides later is thus decided on these values.
  const status = manager.currentNewspaperManager?.status
  if (read) {
    await status?.setLastIssue(read)
    await status?.setLastEdition('North')
    // Puts the issue into the table of stored ones without any file behind it. With isStored false
    // the status still names the issue, but the device no longer knows it.
    if (isStored)
      await FolivoxDatabasesManager.insertIssue(`${read}.db`, 'smp', read, 'North', undefined, pSetup)
  }
  if (known) await status?.setLastMostRecentIssueOnServer(known)
  // Comes last and shifts the reader's latest action into the past: idle 1000 means that he was
  // here a second ago, HOUR that he has been away long enough to want the newest issue.
  getFolivoxConfig().lastOperationTimestamp = Date.now() - idle
}

/** What the engine is asked for; it answers that all went well. */
function spyOnDownloads() {
  // Both methods are replaced on the prototype, so it makes no difference whether the manager is
  // made before or after this call. The spy is returned, so a test can read the calls from it or
  // give it another answer, such as a refusal.
  vi.spyOn(NewspaperManager.prototype, 'loadPages').mockResolvedValue()
  return vi
    .spyOn(NewspaperManager.prototype, 'downloadNewspaper')
    .mockResolvedValue({ success: true, downloadedDB: true })
}

/** Each with its edition. */
const issuesOf = (download: ReturnType<typeof spyOnDownloads>) =>
  download.mock.calls.map(([issue, edition]) => [issue, edition])

/** As on the paper's page: the issue is one of the paper that is active then. */
const choose = (issue?: string, edition?: string) => manager.downloadChosen({ issue, edition })

/**
 * The params carry what the server adds to a refusal. movedTo() uses them to name the paper to
 * which an issue has gone; without them the same code means that the issue is simply not there.
 */
const refusalWith = (code: DownloadError['code'], params = {}) => new DownloadError(code, 'refused', params)

const movedTo = (pSetup: string) => refusalWith(DOWNLOAD_ERROR_CODES.NO_ZIP, { pSetupChange: { pSetup } })

/**
 * Changes what the app believes about the network, not the network: the sample server can still be
 * reached. A test in which a request has to break off must make it fail itself. The spy lasts
 * until the clean-up restores it.
 */
function goOffline() {
  vi.spyOn(NetworkUtils, 'isOnline').mockReturnValue(false)
}

describe('at the start', () => {
  // Each row gives the reader's past and the one issue to be opened. In the last row the newest
  // issue is also the one he read, so its edition stays North; in the other rows that lead to
  // today's issue the choice falls on Main.
  test.each([
    ['the newest for a new reader', {}, [today, 'Main']],
    ['the one that was read, soon after', { read: before, idle: 1000 }, [before, 'North']],
    ['the newest, when that has gone from the device,', { read: before, isStored: false }, [today, 'Main']],
    ['the newest after a while', { read: before, idle: HOUR }, [today, 'Main']],
    ['the newest where it was left, after a while', { read: today, idle: HOUR }, [today, 'North']],
  ])('%s opens', async (_, reading, issue) => {
    const download = spyOnDownloads()
    await start(reading)
    await manager.load()
    // The whole list is compared, so a second download fails the test even when the right issue is
    // among them.
    await vi.waitFor(() => expect(issuesOf(download)).toEqual([issue]))
  })

  test.each([
    ['', 'Main'],
    ['North', 'North'],
  ])('a link names the issue; who prefers the edition "%s" gets "%s"', async (preferred, edition) => {
    const download = spyOnDownloads()
    // The link is set before the manager exists, as for an app that is started by it. An hour of
    // absence would otherwise lead to today's issue, so yesterday's shows that the link counts
    // more.
    setFolivoxStartupParams({ date: yesterday })
    await start({ idle: HOUR })
    getFolivoxConfig().prefEdi = preferred
    await manager.load()
    await vi.waitFor(() => expect(issuesOf(download)).toEqual([[yesterday, edition]]))
  })

  // The favourite is used when downloadPublication() is called without an issue. After the reader
  // has opened the paper "sample" himself, choose() names no issue either, and yet the favourite
  // must not take its place.
  test('the favourite paper opens in place of the app’s own, unless the reader has chosen one', async () => {
    spyOnDownloads()
    await start()
    vi.spyOn(getFolivoxConfig(), 'getFavEdiPSetup').mockResolvedValue('sample.favourite')
    await manager.downloadPublication()
    expect(getActivePSetup().pSetup).toContain('sample.favourite')
    await openPaper({ pSetup: 'sample' })
    await choose()
    expect(getActivePSetup().pSetup).toBe('sample')
  })

  // In the first row the setup itself can't be had, in the second the setup opens but its list of
  // issues doesn't. Both must end in the same way: one download, from the app's own paper, and no
  // options page.
  test.each([
    ['', 'sample.message=unknown'],
    [', though its setup lies on the device', 'sample.issues=unknown'],
  ])('a favourite paper that has been withdrawn keeps nobody from today’s issue%s', async (_, favourite) => {
    takeLogs(/setup of "sample-xp-sample.message=unknown" can’t be had/)
    const download = spyOnDownloads()
    await start()
    // Opening the favourite and then going back leaves the app as it would be after an earlier
    // visit. From then on getJson answers with an empty object, so no new setup arrives to help.
    await openPaper({ pSetup: favourite })
    await openPaper({ pSetup: 'sample' })
    vi.spyOn(PaperSetupService, 'getJson').mockResolvedValue({})
    vi.spyOn(getFolivoxConfig(), 'getFavEdiPSetup').mockResolvedValue(favourite)
    await manager.downloadLatestPublication()
    expect(issuesOf(download)).toEqual([[today, 'Main']])
    expect(getActivePSetup().pSetup).toBe('sample')
    expect(optionsPages).toEqual([])
  })

  // The counterpart of the test above: these answers may pass, so they don't count as a
  // withdrawal. The favourite remains the active paper, even if its issue can't be shown just now.
  test.each(['down', 'broken', 'nonsense', 'empty'])(
    'a favourite paper whose server answers for a while as if it were %s stays',
    async answer => {
      spyOnDownloads()
      await start()
      const favourite = `sample.issues=${answer}`
      await openPaper({ pSetup: favourite })
      await openPaper({ pSetup: 'sample' })
      vi.spyOn(PaperSetupService, 'getJson').mockResolvedValue({})
      vi.spyOn(getFolivoxConfig(), 'getFavEdiPSetup').mockResolvedValue(favourite)
      await manager.downloadLatestPublication()
      expect(getActivePSetup().pSetup).toContain(favourite)
    },
  )

  // After one second away the old issue is opened again and the newer one is merely noted as
  // hasNews. The question comes with the restart that forces the message.
  test('who was here just now is asked about an issue that has come out since', async () => {
    const download = spyOnDownloads()
    await start({ read: yesterday, known: yesterday, idle: 1000 })
    await manager.load()
    expect(issuesOf(download)).toEqual([[yesterday, 'North']])
    expect(manager.phase).toMatchObject({ name: 'reading', hasNews: true })
    await manager.restart({ forceMessage: true })
    expect(alerts).toMatchObject([{ message: expect.stringMatching(/is now available/) }])
  })

  test('without a network the issue on the device opens, and none is purged for one that can’t come', async () => {
    const download = spyOnDownloads()
    await start({ read: before, idle: HOUR })
    // Watched from here on, so that just the calls made by load() count. A purge that is given an
    // issue's name makes room for that issue; offline nothing can come, and the stored issue could
    // be lost for it. Calls without a name are allowed.
    const purge = vi.spyOn(PurgeTask.prototype, 'purge')
    goOffline()
    await manager.load()
    await vi.waitFor(() => expect(issuesOf(download)).toContainEqual([before, 'North']))
    // Not for a place to come.
    expect(purge).not.toHaveBeenCalledWith(expect.any(String))
  })

  // Two visits in one test. In the first the network is gone when the paper opens and the issue is
  // fetched after it returns. In the second the fetch has begun while there was a network, and the
  // issue has to be shown although the app is offline by then.
  test('a first visit in a tunnel shows the issue once it has come: before the tunnel, or after it', async () => {
    DeviceUtils.setCurrentAppState('active')
    await start()
    const isOnline = vi.spyOn(NetworkUtils, 'isOnline').mockReturnValue(false)
    const openIssue = () => manager.currentNewspaperManager?.getCurrentNewspaper()?.getIssue()
    await manager.load()
    await vi.waitFor(() => expect(alerts).toMatchObject([{ message: strings('err_offline') }]))
    // The answer changes before the event is sent, so that whoever hears the event and asks
    // isOnline() gets the new state.
    isOnline.mockReturnValue(true)
    EventRegister.emit('ON_CONNECTIVITY_CHANGE', { online: true, type: 'wifi', effectiveType: '4g' })
    await vi.waitFor(() => expect(openIssue()).toBe(today))

    // The first half has left today's issue on the device. Without the reset the second half would
    // find it there and prove nothing about fetchAhead().
    await manager.destroy()
    await FolivoxDatabasesManager.resetDatabase()
    await start({ pSetup: 'sample.odd' })
    fetchAhead(getActivePSetup() as PaperSetupConfig, today, 'Main')
    isOnline.mockReturnValue(false)
    await manager.load()
    await vi.waitFor(() => expect(openIssue()).toBe(today))
  })

  test.each([false, true])(
    'a paper for subscribers asks a stranger to log in, unless a link lets him in (%s)',
    async hasToken => {
      const download = spyOnDownloads()
      await start({ pSetup: 'sample.members' })
      // The login check is refused in both rows; the token is the one difference between them. It
      // is taken back before the assertions, so that a failing one doesn't leave it to the tests
      // that follow.
      if (hasToken) await getActivePSetup().loginStatus?.setOneTimeToken('once-1001')
      vi.spyOn(LoginManager, 'recheckLogin').mockRejectedValue(new LoginError(PROT_ERROR.NOT_LOGGEDIN, ''))
      await manager.load()
      await getActivePSetup().loginStatus?.resetOneTimeToken()
      expect(optionsPages).toMatchObject(hasToken ? [] : [{ tab: 'home' }])
      expect(issuesOf(download)).toEqual(hasToken ? [[today, 'Main']] : [])
    },
  )

  test('who has nothing to read meanwhile is let in by his network address over a slow line, too', async () => {
    losePatience()
    const download = spyOnDownloads()
    await start({ pSetup: 'sample.office' })
    // The real function is taken before the spy replaces it, or the late answer below would call
    // the spy. The login is held back until FOLIVOX_LOGIN_CHECK_ENDED, so it succeeds after the
    // check has already been given up, and the issue has to open even then.
    const { login } = FolivoxAJAX
    vi.spyOn(FolivoxAJAX, 'login').mockImplementationOnce(async (...question) => {
      const late = new Promise<void>(resolve => {
        listeners.push(EventRegister.on('FOLIVOX_LOGIN_CHECK_ENDED', () => resolve()))
      })
      return late.then(() => login(...question))
    })
    await manager.load()
    // Clears the stored logins before the assertion, so that they are gone for the next test
    // whether this one passes or not.
    await LoginStatus.clearAll()
    expect([optionsPages, issuesOf(download)]).toEqual([[], [[today, 'Main']]])
  })

  // The archive tab is asked for, but a page from the server couldn't be shown offline. The stored
  // issue takes its place.
  test('without a network a tab of the options page is no reason to leave the reader with nothing', async () => {
    const download = spyOnDownloads()
    await start({ read: before })
    goOffline()
    await manager.load('archive')
    await vi.waitFor(() => expect(issuesOf(download)).toContainEqual([before, 'North']))
  })

  test.each([
    ['the paper’s page', 'sample', false],
    ['an issue, where the paper has the newsstand,', 'sample.showNativeOptionsPage=1', true],
  ])('%s opens in the accessible mode', async (_, pSetup, opensIssue) => {
    const download = spyOnDownloads()
    await start({ pSetup, read: before })
    // Set after start() and reset in the clean-up, because the configuration outlives the test.
    // Both outcomes are checked in each row: either the hidden accessibility page and no download,
    // or one download and no page.
    getFolivoxConfig().accessibilityModeEnabled = true
    await manager.load()
    expect(optionsPages).toMatchObject(opensIssue ? [] : [{ tab: 'accessibility', hidden: true }])
    expect(download).toHaveBeenCalledTimes(Number(opensIssue))
  })

  test('a tab of the options page opens in place of an issue', async () => {
    const download = spyOnDownloads()
    await start()
    await manager.load('account')
    expect(optionsPages).toMatchObject([{ tab: 'account' }])
    expect(download).not.toHaveBeenCalled()
  })
})

describe('when the reader comes back', () => {
  const NEW = /is now available/
  const OLD = /not viewing the latest/
  // An outcome that is a string names the issue that has to open without a question; a pattern is
  // the question that has to come instead. `known` decides whether the reader was on the newest
  // issue: with read and known both yesterday he is moved on after an hour, with read before and
  // known yesterday he is asked, as he had chosen an older one.
  test.each<[string, object, string | RegExp]>([
    ['the newest opens for who was on the newest', { read: yesterday, known: yesterday, idle: HOUR }, today],
    [
      'it opens without a list of issues, too',
      { pSetup: 'sample.issues=unknown', read: yesterday, known: yesterday, idle: HOUR },
      today,
    ],
    ['soon, a new issue is a question', { read: yesterday, known: yesterday, idle: 1000 }, NEW],
    ['an old issue is a question', { read: before, known: yesterday, idle: HOUR }, OLD],
    ['an old issue stays while none is new', { read: before, known: today, idle: 1000 }, before],
  ])('%s', async (_, reading, outcome) => {
    const download = spyOnDownloads()
    await start(reading)
    await manager.restart()
    if (typeof outcome === 'string') {
      await vi.waitFor(() => expect(issuesOf(download)).toContainEqual([outcome, expect.any(String)]))
      expect(alerts).toEqual([])
    } else {
      expect(alerts).toMatchObject([{ message: expect.stringMatching(outcome) }])
      // While the question is open nothing may be fetched. The last button is the one that agrees,
      // and it leads to the main edition although the reader was in North.
      expect(download).not.toHaveBeenCalled()
      alerts[0]?.buttons.at(-1)?.onPress?.()
      await vi.waitFor(() => expect(issuesOf(download)).toContainEqual([today, 'Main']))
    }
  })
})

// The alert outlives the manager that has shown it. Its button does nothing while the app's
// navigation is still starting, and resets it once when pressed again later.
test('whom a notice has led away from the question gets the new issue all the same', async () => {
  await start({ read: yesterday, known: yesterday, idle: 1000 })
  await manager.restart()
  await manager.destroy()
  vi.spyOn(NavigationService.main, 'reset').mockReturnValue()
  const starting = vi.spyOn(NavigationService.main, 'isStarting').mockReturnValue(true)
  alerts[0]?.buttons.at(-1)?.onPress?.()
  expect(NavigationService.main.reset).not.toHaveBeenCalled()
  starting.mockReturnValue(false)
  alerts[0]?.buttons.at(-1)?.onPress?.()
  expect(NavigationService.main.reset).toHaveBeenCalledOnce()

  const download = spyOnDownloads()
  // A new manager finds a reader who was on yesterday's issue a second ago, which by itself would
  // open that issue again. That today's opens shows that his answer has survived the change of
  // managers.
  manager = new FolivoxManager()
  await manager.init(getActivePSetup() as PaperSetupConfig)
  await manager.load()
  await vi.waitFor(() => expect(issuesOf(download)).toEqual([[today, 'Main']]))
})

describe('overnight', () => {
  /** The evening before: yesterday's issue is the newest one. */
  async function startLastEvening(pSetup?: string) {
    await startOn(inject('paper'), pSetup ?? 'sample')
    const setup = getActivePSetup() as PaperSetupConfig
    // Set before init(), so that the manager knows yesterday's issue as the newest from its first
    // moment. goToSleep() later changes the same setup object and moves the reader's latest action
    // nine hours back, with the manager still alive.
    setup.set({ lastIssue: yesterday })
    manager = new FolivoxManager()
    await manager.init(setup)
    return {
      goToSleep() {
        setup.set({ lastIssue: today })
        getFolivoxConfig().lastOperationTimestamp = Date.now() - 9 * HOUR
      },
    }
  }
  const openIssue = () => manager.currentNewspaperManager?.getCurrentNewspaper()?.getIssue()

  test('who logged in last and left the app open gets today’s issue at once', async () => {
    const evening = await startLastEvening('sample.protectSite=1')
    const login = vi.spyOn(LoginManager, 'recheckLogin')
    login.mockRejectedValue(new LoginError(PROT_ERROR.NOT_LOGGEDIN, ''))
    await manager.load()
    expect(optionsPages).toMatchObject([{ tab: 'home' }])
    login.mockResolvedValue()
    await getActivePSetup().loginStatus?.updateVMUID('1001')
    await getActivePSetup().loginStatus?.updateToken('tk-1001')
    await choose(yesterday, 'Main')
    expect(openIssue()).toBe(yesterday)
    evening.goToSleep()
    await manager.restart()
    expect(openIssue()).toBe(today)
  })

  test('a question that was left open means the issue that is newest when it is answered', async () => {
    const download = spyOnDownloads()
    const evening = await startLastEvening()
    // The question is put while yesterday's issue is the newest, and answered after the setup has
    // changed. The button must therefore look up the newest issue when pressed, not keep the one
    // it was made with.
    manager.showDialog(true)
    evening.goToSleep()
    alerts[0]?.buttons.at(-1)?.onPress?.()
    await vi.waitFor(() => expect(issuesOf(download)).toContainEqual([today, expect.any(String)]))
  })
})

describe('in the morning, over a slow line', () => {
  const openIssue = () => manager.currentNewspaperManager?.getCurrentNewspaper()?.getIssue()
  /** The setup on the device names yesterday's issue, and the server is being asked. */
  async function startBeforeAnswer(reading = { read: yesterday, known: yesterday }) {
    await start({ ...reading, idle: 9 * HOUR })
    const setup = getActivePSetup() as PaperSetupConfig
    setup.set({ lastIssue: yesterday })
    let answer = () => {}
    // noteCheck() is given a promise that the test holds open. The executor runs at once, so
    // `answer` is already the real resolve when the function below is returned. That function
    // changes the setup before it resolves, so whoever was waiting finds today's issue named.
    noteCheck(setup, new Promise<void>(resolve => (answer = resolve)))
    return () => {
      setup.set({ lastIssue: today })
      answer()
    }
  }

  test('the start waits for today’s issue to be named', async () => {
    const download = spyOnDownloads()
    const answer = await startBeforeAnswer()
    // Not awaited yet, since it can't end before the answer. Had the start given up within the 300
    // milliseconds, yesterday's issue would be the first entry in the list.
    const load = manager.load()
    await pause(300)
    answer()
    await load
    expect(issuesOf(download)).toEqual([[today, 'Main']])
  })

  test.each([
    ['opens it', undefined],
    ['is a question to who touches', 'pointerdown'],
    ['is a question to who scrolls', 'wheel'],
  ])('a late answer %s', async (_, doing) => {
    // Without patience the start doesn't wait for the answer and opens yesterday's issue. What
    // follows depends on whether the reader has done anything since: if not, he is moved on; after
    // a touch or a scroll he is asked.
    losePatience()
    const download = spyOnDownloads()
    const answer = await startBeforeAnswer()
    await manager.load()
    expect(issuesOf(download)).toEqual([[yesterday, 'North']])
    // Sent from the body and bubbling, so that listeners on the document or the window hear it
    // like a real touch.
    if (doing) document.body.dispatchEvent(new Event(doing, { bubbles: true }))
    answer()
    await manager.restart({ forceMessage: true })
    // The first download is yesterday's, checked above. With no touch there is exactly one more
    // and no alert, with a touch no more and one alert.
    expect(issuesOf(download).slice(1)).toEqual(doing ? [] : [[today, 'Main']])
    expect(alerts).toHaveLength(doing ? 1 : 0)
  })

  // The setup on the device names yesterday's issue, so a reader who was on the one before is on
  // his way to that. The answer naming today's comes at the very moment when yesterday's database
  // is requested. As he has not chosen yesterday's himself, the restart replaces it without
  // asking.
  test('who has missed some issues isn’t asked either, when the answer overtakes the one that is coming', async () => {
    losePatience()
    const answer = await startBeforeAnswer({ read: before, known: before })
    const { downloadEditionDB } = FolivoxAJAX
    vi.spyOn(FolivoxAJAX, 'downloadEditionDB').mockImplementationOnce((...request) => {
      answer()
      return downloadEditionDB(...request)
    })
    await manager.load()
    expect(openIssue()).toBe(yesterday)
    await manager.restart({ forceMessage: true })
    expect([openIssue(), alerts]).toEqual([today, []])
  })

  test.each([
    ['slowly', 'FOLIVOX_DB_DOWNLOAD_PROGRESS', { progress: 0.1 }],
    ['not at all', 'FOLIVOX_DB_DOWNLOAD_STALLED', undefined],
  ] as const)(
    'when it comes %s, the one on the device can be read until it is there',
    async (_, event, report) => {
      await start()
      // Fetches yesterday's issue for real, before the line is blocked, so that there is something
      // on the device to read.
      await manager.downloadPublication(yesterday, 'Main')
      const { downloadEditionDB } = FolivoxAJAX
      let goOn = () => {}
      // All requests for a database wait for this promise, until goOn() opens the line.
      const line = new Promise<void>(resolve => (goOn = resolve))
      vi.spyOn(FolivoxAJAX, 'downloadEditionDB').mockImplementation(async (...request) => {
        await line
        return downloadEditionDB(...request)
      })
      const news = vi.fn()
      listeners.push(EventRegister.on('TRIGGER_FOLIVOX_RESTART', news))
      // Not awaited: it can't end before goOn(), and the test has to look at the manager in
      // between.
      manager.downloadPublication(today, 'Main')
      await vi.waitFor(() => expect(FolivoxAJAX.downloadEditionDB).toHaveBeenCalled())
      // He would be sent back to the silent line at once.
      manager.tell({ type: 'news', wait: true })
      const { opening } = manager.phase
      // Just the next reading of the clock is moved forward, so passTime() belongs directly before
      // the event whose time it sets.
      const passTime = (time: number) =>
        vi.spyOn(performance, 'now').mockReturnValueOnce(performance.now() + time)
      // For the last moments nobody is sent to another issue and back.
      passTime(20_000)
      // Nine tenths after about twenty seconds leave, at an even pace, some two seconds more. For
      // so short a wait the opening must go on as it is, which the unchanged phase.opening shows.
      EventRegister.emit('FOLIVOX_DB_DOWNLOAD_PROGRESS', { progress: 0.9 })
      await pause(200)
      expect(manager.phase.opening).toBe(opening)

      // A tenth after four seconds would mean some 36 seconds more, and a stalled line has no end
      // in sight. In both cases yesterday's issue becomes readable while today's is still on its
      // way.
      passTime(4000)
      EventRegister.emit(event, report)
      const readable = { name: 'reading', inView: 'issue', hasNews: false }
      await vi.waitFor(() => expect(manager.phase).toMatchObject(readable))
      expect(openIssue()).toBe(yesterday)

      // Once the line opens, the arrival is announced by one event, and the restart it asks for
      // shows today's issue without a question. The single request proves that the download begun
      // earlier was used, not repeated.
      goOn()
      await vi.waitFor(() => expect(news).toHaveBeenCalledOnce())
      await manager.restart({ forceMessage: true })
      expect([openIssue(), alerts]).toEqual([today, []])
      expect(FolivoxAJAX.downloadEditionDB).toHaveBeenCalledOnce()
    },
  )

  test('when it is refused after a while, who reads the one on the device is asked, not sent there and back', async () => {
    await start()
    await manager.downloadPublication(yesterday, 'Main')
    let refuse = () => {}
    // Rejected by hand later, so that the refusal comes after the reader has been given
    // yesterday's issue. Until then the download neither ends nor fails.
    const refused = new Promise<never>((_, reject) => {
      refuse = () => reject(refusalWith(DOWNLOAD_ERROR_CODES.NO_GRANTS))
    })
    const download = vi.spyOn(FolivoxAJAX, 'downloadEditionDB').mockReturnValue(refused)
    const news = vi.fn()
    listeners.push(EventRegister.on('TRIGGER_FOLIVOX_RESTART', news))
    manager.downloadPublication(today, 'Main')
    await vi.waitFor(() => expect(download).toHaveBeenCalled())
    EventRegister.emit('FOLIVOX_DB_DOWNLOAD_STALLED')
    await vi.waitFor(() => expect(manager.phase.name).toBe('reading'))
    refuse()
    await vi.waitFor(() => expect(news).toHaveBeenCalledOnce())
    // The refusal has been announced like an arrival. The restart must ask here: moving the reader
    // would take him to an issue that has just been refused, and back again. The last line checks
    // that it wasn't requested anew.
    await manager.restart({ forceMessage: true })
    expect(openIssue()).toBe(yesterday)
    expect(alerts).toMatchObject([{ message: expect.stringMatching(/is now available/) }])
    expect(download).toHaveBeenCalledOnce()
  })
})

test('nobody is asked whether he wants the issue that he reads, whatever he knew of its paper', async () => {
  await start()
  await openSecond()
  // A status of its own, made for the second paper that is now active, writes that the reader last
  // knew an old issue there. Today's then looks new to him, but as it is the one he has open, no
  // question may come.
  const status = new NewspaperStatus()
  await status.init(getActivePSetup())
  await status.setLastMostRecentIssueOnServer(before)
  await choose(today, 'Main')
  await manager.restart({ forceMessage: true })
  expect(alerts).toEqual([])
})

test('a new issue that comes out behind an open page is offered when that is closed', async () => {
  spyOnDownloads()
  await start({ read: yesterday, known: yesterday })
  // With an options page open the restart changes the issue without showing the question, which
  // would lie behind or over that page. The forced message afterwards brings it.
  await manager.restart({ isOptionspageOpen: true })
  expect(alerts).toEqual([])
  await vi.waitFor(() => expect(manager.phase.name).toBe('reading'))
  await manager.restart({ forceMessage: true })
  expect(alerts).toMatchObject([{ message: expect.stringMatching(/is now available/) }])
})

test('who comes back is offered the new issue also when the server tells of it only while he is being logged in', async () => {
  spyOnDownloads()
  await start({ read: yesterday, known: yesterday, idle: 1000 })
  const setup = getActivePSetup() as PaperSetupConfig
  setup.set({ lastIssue: yesterday })
  let letIn = () => {}
  vi.spyOn(LoginManager, 'recheckLogin').mockReturnValue(new Promise(resolve => (letIn = resolve)))
  const back = manager.restart()
  // The first restart hangs in the login check and began when yesterday's issue was the newest.
  // The setup changes meanwhile and a second restart overlaps the first. After letIn() ends both,
  // there must be exactly one question: neither none, because the first knew of nothing new, nor
  // two.
  setup.set({ lastIssue: today })
  const told = manager.restart({ forceMessage: true })
  letIn()
  await Promise.all([back, told])
  expect(alerts).toMatchObject([{ message: expect.stringMatching(/is now available/) }])
})

describe('an issue that can’t be had', () => {
  test('is asked for once more after a login by the network’s address, then the reader decides', async () => {
    takeLogs(/The issue can’t be downloaded: DownloadError: refused/)
    const download = spyOnDownloads().mockRejectedValue(
      refusalWith(DOWNLOAD_ERROR_CODES.NO_GRANTS_ALLOWED_IP),
    )
    await start()
    await manager.downloadPublication(today, 'Main')
    // The first refusal says that the device has just been logged in by its address, so a second
    // attempt is worthwhile. The spy refuses each time, so a third call would show a loop; instead
    // the alert leaves it to the reader.
    expect(download).toHaveBeenCalledTimes(2)
    expect(alerts).toMatchObject([{ message: strings('err_download_edition_db') }])
  })

  test('over a line that keeps breaking off can be left, until it has come after all', async () => {
    const withdrawn = vi.fn()
    listeners.push(EventRegister.on('WITHDRAW_ALERT', withdrawn))
    // Each download puts a function here that ends it, with or without success. The test thus
    // decides when the line gives its result.
    const ends: ((success: boolean) => void)[] = []
    spyOnDownloads().mockImplementation(
      () => new Promise(resolve => ends.push(success => resolve({ success, downloadedDB: success }))),
    )
    await start()
    const begin = async () => {
      const end = manager.downloadPublication(today, 'Main')
      // Read directly after the call, which relies on the engine being asked a moment later. The
      // loop then sends three stalls. A function is returned and not the promise `end` itself,
      // because an async function would wait for it and begin() could not return before the
      // download is over.
      const count = ends.length
      await vi.waitFor(() => expect(ends).toHaveLength(count + 1))
      for (let attempt = 4; attempt < 7; attempt++) EventRegister.emit('FOLIVOX_DB_DOWNLOAD_STALLED')
      return async (success: boolean) => {
        ends.at(-1)?.(success)
        await end
      }
    }
    const finish = await begin()
    expect(alerts.map(({ buttons }) => buttons.map(({ text }) => text))).toEqual([
      [strings('btn_cancel'), strings('retry')],
    ])
    await finish(true)
    expect(withdrawn).toHaveBeenCalledWith({ subject: alerts[0]?.options.subject })

    // Here the reader cancels and is shown the home tab. The download that fails afterwards no
    // longer concerns him: the two alerts from the stalls remain the only ones.
    const finishLeft = await begin()
    alerts[1]?.buttons[0]?.onPress?.()
    expect(optionsPages).toMatchObject([{ tab: 'home' }])
    await finishLeft(false)
    expect(alerts).toHaveLength(2)
  })

  test('comes by itself once the server has it, unless the reader has left it', async () => {
    DeviceUtils.setCurrentAppState('active')
    const withdrawn = vi.fn()
    listeners.push(EventRegister.on('WITHDRAW_ALERT', withdrawn))
    const download = spyOnDownloads().mockResolvedValue({ success: false, downloadedDB: false })
    await start()
    // Sends the app to the foreground and waits for the given total of downloads. The pause and
    // the second look are needed because waitFor() is content as soon as the number is reached and
    // would miss one attempt too many.
    const comeBack = async (attempts: number) => {
      EventRegister.emit('ON_STATE_CHANGE_GOING_FOREGROUND', { currentAppState: '', nextAppState: '' })
      await vi.waitFor(() => expect(download).toHaveBeenCalledTimes(attempts))
      await pause(100)
      expect(download).toHaveBeenCalledTimes(attempts)
    }
    await manager.downloadPublication(today, 'Main')
    await comeBack(2)
    // There may be several alerts, but they share one subject, by which the question can be
    // withdrawn later. It must not be withdrawn while the issue is still missing.
    expect(new Set(alerts.map(({ options }) => options.subject)).size).toBe(1)
    expect(withdrawn).not.toHaveBeenCalled()
    download.mockResolvedValue({ success: true, downloadedDB: true })
    await comeBack(3)
    expect(withdrawn).toHaveBeenCalledWith({ subject: alerts[0]?.options.subject })
    // The issue has come, so another return to the app starts nothing: the total stays at 3.
    // Yesterday's makes it 4, and since the reader cancels that one, the next return leaves it at
    // 4.
    await comeBack(3)

    download.mockResolvedValue({ success: false, downloadedDB: false })
    await manager.downloadPublication(yesterday, 'Main')
    alerts.at(-1)?.buttons[0]?.onPress?.()
    await comeBack(4)
  })

  test('costs the reader no other one; neither does a reset', async () => {
    const download = spyOnDownloads().mockResolvedValue({ success: false, downloadedDB: false })
    await start()
    // With this limit stored issues may be removed. The two in the table have to survive both the
    // failed download and the reset button; after a successful download one of them is gone. The
    // pause gives the reset time to do harm, as its handler isn't awaited.
    getFolivoxConfig().limit = -1
    for (const issue of [yesterday, before])
      await FolivoxDatabasesManager.insertIssue(`${issue}.db`, 'smp', issue, 'Main')
    await manager.downloadPublication(today, 'Main')
    alerts[0]?.buttons.find(({ text }) => text === strings('btn_reset'))?.onPress?.()
    await pause(100)
    expect(await FolivoxDatabasesManager.getAllIssues()).toHaveLength(2)

    download.mockResolvedValue({ success: true, downloadedDB: true })
    await manager.downloadPublication(today, 'Main')
    expect(await FolivoxDatabasesManager.getAllIssues()).toHaveLength(1)
  })

  test('costs a full device others, but not the one that the reader has open', async () => {
    spyOnDownloads().mockResolvedValue({ success: false, downloadedDB: false })
    await start()
    getFolivoxConfig().limit = 0
    for (const issue of [before, yesterday]) {
      const path = `${FolivoxDatabasesManager.getNewspaperIssueDirectory('smp', issue)}Main.db`
      await VelmoraFileUtils.write(path, '')
      await FolivoxDatabasesManager.insertIssue(path, 'smp', issue, 'Main')
    }
    const open = await FolivoxDatabasesManager.getIssue('smp', before, 'Main')
    manager.currentNewspaperManager?.setCurrentNewspaper(open)
    // A QuotaExceededError is how the browser reports that storage is full. The failure itself is
    // swallowed here, what matters is that it has been seen. Afterwards yesterday's issue is
    // removed although it is newer, since the older one is open.
    await needingRoom(() => Promise.reject(new DOMException('', 'QuotaExceededError'))).catch(() => {})
    await manager.downloadPublication(today, 'Main')
    const stored = await FolivoxDatabasesManager.getAllIssues()
    expect(stored.map(issue => issue.getIssue())).toEqual([before])
    expectRoom()
  })

  test.each([
    ['refuses', new DownloadError(DOWNLOAD_ERROR_CODES.NO_GRANTS, 'refused')],
    ['fails to send', new Error('unreachable')],
  ])('leads back to the page that the reader had open, when the server %s it', async (_, error) => {
    takeLogs(/The issue can’t be downloaded: Error: unreachable/)
    await start()
    await manager.downloadPublication(today, 'Main')
    // The third page, so that a return to the right issue but to its first page would be noticed.
    // The pages are compared by name in the end, as the issue may have been loaded anew.
    const page = manager.currentNewspaperManager?.getCurrentNewspaper()?.getPages()[2]
    manager.currentNewspaperManager?.setCurrentPage(page?.getPageId())

    vi.spyOn(NewspaperManager.prototype, 'downloadNewspaper').mockRejectedValueOnce(error)
    await choose(yesterday, 'Main')
    alerts[0]?.buttons.find(({ text }) => text === strings('btn_cancel'))?.onPress?.()
    const { currentNewspaperManager: engine } = manager
    await vi.waitFor(() => expect(engine?.getCurrentNewspaper()?.getIssue()).toBe(today))
    expect(engine?.getCurrentPage()?.getPage()).toBe(page?.getPage())
  })

  test('in a tunnel is given up without a page that couldn’t come either', async () => {
    await start()
    await manager.downloadPublication(today, 'Main')
    const lost = new DownloadError(DOWNLOAD_ERROR_CODES.TIMEOUT, 'No line')
    // The app still takes itself to be online; it is the timeout reported through overLine() that
    // shows the line is dead. Cancelling therefore goes straight back to the open issue and not to
    // a page that would need the same line. trustLine() takes the finding back for later tests.
    vi.spyOn(NewspaperManager.prototype, 'downloadNewspaper').mockImplementationOnce(async () => {
      await overLine(() => Promise.reject(lost)).catch(() => {})
      return { success: false, downloadedDB: false }
    })
    await choose(yesterday, 'Main')
    alerts[0]?.buttons.find(({ text }) => text === strings('btn_cancel'))?.onPress?.()
    await vi.waitFor(() => expect(manager.phase.name).toBe('reading'))
    expect(optionsPages).toEqual([])
    trustLine()
  })

  test('is looked for in the paper that the server names, and in no paper twice', async () => {
    // Each request is answered with the same paper. The first is made in "sample", the second in
    // "sample.other", which names itself again; there the search ends with the home tab, where it
    // could otherwise go round for ever.
    const download = spyOnDownloads().mockRejectedValue(movedTo('sample.other'))
    await start()
    await manager.downloadPublication(today, 'Main')
    expect(getActivePSetup().pSetup).toContain('sample.other')
    expect(download).toHaveBeenCalledTimes(2)
    expect(optionsPages).toMatchObject([{ tab: 'home' }])
  })

  test('is today’s when a login names one that has left the server', async () => {
    // The refusal comes once and names no other paper. With orNewest the second attempt goes to
    // today's issue, in its main edition and not in the one that the login named.
    const download = spyOnDownloads().mockRejectedValueOnce(refusalWith(DOWNLOAD_ERROR_CODES.NO_ZIP))
    await start()
    await manager.downloadChosen({ issue: before, edition: 'North', orNewest: true })
    expect(issuesOf(download)).toEqual([
      [before, 'North'],
      [today, 'Main'],
    ])
    expect(optionsPages).toEqual([])
  })

  test('comes from the paper to which it has moved', async () => {
    await start()
    // Fails one level below the engine, and just once, so the second request really fetches the
    // issue. The paper noted in the open issue shows where it came from.
    vi.spyOn(FolivoxAJAX, 'downloadEditionDB').mockRejectedValueOnce(movedTo('sample.other'))
    await manager.downloadPublication(today, 'Main')
    expect(manager.phase.name).toBe('reading')
    expect(manager.currentNewspaperManager?.getCurrentNewspaper()?.getPSetup()).toContain('sample.other')
  })

  test('leads to what is on the device when there is no network', async () => {
    takeLogs(/The issue can’t be opened: Error: unreadable/)
    const openMenu = vi.fn()
    listeners.push(EventRegister.on('FOLIVOX_OPEN_OFFLINE_EDITION_MENU', openMenu))
    await start({ read: before })
    goOffline()
    await manager.downloadPublication(before, 'North')
    expect(alerts).toMatchObject([{ message: strings('err_offline') }])
    alerts[0]?.buttons.at(-1)?.onPress?.()
    expect(openMenu).toHaveBeenCalledOnce()

    // The second way to the menu: the line stalls during the download, and the first button of the
    // alert leads to the stored issues.
    vi.spyOn(NewspaperManager.prototype, 'downloadNewspaper').mockImplementationOnce(async () => {
      EventRegister.emit('FOLIVOX_DB_DOWNLOAD_STALLED')
      return { success: false, downloadedDB: false }
    })
    await manager.downloadPublication(before, 'North')
    alerts.at(-1)?.buttons[0]?.onPress?.()
    await vi.waitFor(() => expect(openMenu).toHaveBeenCalledTimes(2))

    // The third way needs no button. Object.create() makes a setup that has all values of the
    // active one but is another object; the engine started for it fails, and with no issue open
    // the menu appears at once.
    vi.spyOn(NewspaperManager.prototype, 'init').mockRejectedValueOnce(new Error('unreadable'))
    const setup: PaperSetupConfig = Object.create(getActivePSetup())
    await manager.downloadChosen({ issue: before, edition: 'North', setup })
    expect(openMenu).toHaveBeenCalledTimes(3)
  })
})

test('a page that closes itself with nothing behind it leaves the reader an issue, or the stored ones', async () => {
  const openMenu = vi.fn()
  listeners.push(EventRegister.on('FOLIVOX_OPEN_OFFLINE_EDITION_MENU', openMenu))
  const refusal = refusalWith(DOWNLOAD_ERROR_CODES.NO_GRANTS)
  const download = spyOnDownloads().mockRejectedValue(refusal)
  await start({ read: before })
  const login = getActivePSetup().loginStatus
  await login?.updateVMUID()
  await manager.load('account')
  // The first return tries the issue that was read last and is refused. A second try under the
  // same login would end in the same way, so the next return asks for nothing and opens the menu
  // of stored issues. After the login has changed the issue is tried again.
  await manager.returnToOpenIssue()
  expect(issuesOf(download)).toEqual([[before, 'North']])
  expect(openMenu).not.toHaveBeenCalled()
  await manager.returnToOpenIssue()
  expect(download).toHaveBeenCalledOnce()
  expect(openMenu).toHaveBeenCalledOnce()
  // There he has logged in.
  await login?.updateVMUID('1001')
  download.mockResolvedValue({ success: true, downloadedDB: true })
  await manager.returnToOpenIssue()
  expect(manager.phase.name).toBe('reading')
})

describe('the open issue stays', () => {
  const openIssue = () => manager.currentNewspaperManager?.getCurrentNewspaper()
  // Runs after the general preparation. Today's issue is really fetched and turned to its third
  // page, the place that the tests below expect to find again.
  beforeEach(async () => {
    await start()
    await manager.downloadPublication(today, 'Main')
    const third = openIssue()?.getPages()[2]
    manager.currentNewspaperManager?.setCurrentPage(third?.getPageId())
  })

  test('on its page for who has logged in meanwhile', async () => {
    const page = manager.currentNewspaperManager?.getCurrentPage()
    await manager.downloadChosen({ issue: today, edition: 'Main', orNewest: true })
    expect(manager.phase.name).toBe('reading')
    expect(manager.currentNewspaperManager?.getCurrentPage()?.getPage()).toBe(page?.getPage())
  })

  test('without a network, when another one is chosen that isn’t stored', async () => {
    // Kept as objects and compared with toBe at the end: the same engine has to hold the same
    // issue. An equal issue loaded again by a new engine would not be enough. The status, too,
    // must still name the old issue and page.
    const [open, engine] = [openIssue(), manager.currentNewspaperManager]
    goOffline()
    await choose(yesterday, 'Main')
    expect(alerts).toMatchObject([{ message: strings('err_offline') }])
    expect(openIssue()).toBe(open)
    expect(manager.currentNewspaperManager).toBe(engine)
    expect(engine?.status).toMatchObject({ lastIssue: today, lastPageNumber: open?.getPages()[2]?.getPage() })
  })

  test.each([false, true])('or of another paper (the network goes while it comes: %s)', async isLate => {
    await openSecond()
    // The network goes in the middle of the request, and the request fails with it. If the reader
    // is offline from the beginning no request may be made at all. Either way the first paper's
    // issue is shown again, although the second paper was already active.
    const download = vi.spyOn(FolivoxAJAX, 'downloadEditionDB').mockImplementation(async () => {
      goOffline()
      throw new Error('unreachable')
    })
    takeLogs(/can not be downloaded: Error: unreachable/, /opens without its menu/)
    if (!isLate) goOffline()
    await choose(yesterday, 'Main')
    expect(download).toHaveBeenCalledTimes(isLate ? 1 : 0)
    expect(alerts).toMatchObject([{ message: strings('err_offline') }])
    expect(manager.phase.name).toBe('reading')
    expect([openIssue()?.getPSetup(), openIssue()?.getIssue()]).toEqual(['sample', today])
  })

  test('when the network goes while another one comes', async () => {
    vi.spyOn(NewspaperManager.prototype, 'downloadNewspaper').mockImplementationOnce(async () => {
      goOffline()
      return { success: false, downloadedDB: false }
    })
    await choose(yesterday, 'Main')
    expect(alerts[0]).toMatchObject({ message: strings('err_offline') })
    expect(openIssue()?.getIssue()).toBe(today)
  })

  test('and opens again without a question to the server, whichever edition of it was meant', async () => {
    // This answer doesn't come, so anything that waited for it would keep the test from ending.
    // Today's issue is closed by then but stored, and its edition Main has to be found on the
    // device, not guessed from North, which was open last.
    const ask = vi.spyOn(FolivoxAJAX, 'getEditions').mockReturnValue(new Promise(() => {}))
    await manager.downloadPublication(yesterday, 'North')
    await choose(today)
    expect([openIssue()?.getIssue(), openIssue()?.getEdition()]).toEqual([today, 'Main'])
    expect(ask).not.toHaveBeenCalled()
  })

  test.each(['issues', 'editions'])('when the server has no list of %s', async list => {
    takeLogs(/The issue can’t be opened: Error: The server names no/)
    const open = openIssue()
    const fail = list === 'issues' ? 'getIssues' : 'getEditions'
    vi.spyOn(FolivoxAJAX, fail).mockResolvedValue([])
    const setup = getActivePSetup() as PaperSetupConfig
    setup.set({ lastIssue: '' })
    await choose(list === 'issues' ? undefined : yesterday)
    expect(openIssue()).toBe(open)
  })

  test.each([
    ['fails to come', new Error('unreachable')],
    ['is refused', new DownloadError(DOWNLOAD_ERROR_CODES.NO_GRANTS, 'refused')],
  ])('and is shown again where it was, when a newer one %s', async (_, error) => {
    takeLogs(/can not be downloaded: Error: unreachable/)
    // Taken before the second issue is asked for. As each request for a database fails from here
    // on, the way back can use nothing but what the device has, and the status must name the old
    // issue and its third page again.
    const [engine, page] = [manager.currentNewspaperManager, openIssue()?.getPages()[2]]
    vi.spyOn(FolivoxAJAX, 'downloadEditionDB').mockRejectedValue(error)
    await manager.downloadPublication(yesterday, 'Main')
    alerts[0]?.buttons.find(({ text }) => text === strings('btn_cancel'))?.onPress?.()
    await vi.waitFor(() => expect(manager.phase.name).toBe('reading'))
    expect(engine?.status).toMatchObject({ lastIssue: today, lastPageNumber: page?.getPage() })
    // It counts as left no longer: closing a page changes nothing.
    const { phase } = manager
    await manager.returnToOpenIssue()
    expect(manager.phase).toBe(phase)
  })

  test('until the reader has lost his right to it: then nothing lies behind the page that says so', async () => {
    takeLogs(/can not be brought up to date: DownloadError: No grants/)
    await getActivePSetup().loginStatus?.updateVMUID('1001')
    const refusal = { invalid: DOWNLOAD_ERROR_CODES.NO_GRANTS }
    // The issue is stored, but the check for news of it brings a refusal. It must then be closed
    // as well as covered: hasOpenIssue() is false, or closing the page would reveal it. Once the
    // real answer is restored, returning opens it again.
    vi.spyOn(FolivoxAJAX, 'downloadPaperIndex').mockResolvedValue(refusal)
    await manager.downloadPublication(today, 'Main')
    expect(optionsPages).toMatchObject([{ tab: 'validation' }])
    expect(manager.hasOpenIssue()).toBe(false)
    // He has paid there.
    vi.mocked(FolivoxAJAX.downloadPaperIndex).mockRestore()
    await manager.returnToOpenIssue()
    expect(openIssue()?.getIssue()).toBe(today)
  })

  test('but not for who has left: the options page over it closes last', async () => {
    await manager.destroy()
    await manager.returnToOpenIssue()
    expect(manager.currentNewspaperManager).toBeUndefined()
  })

  test('and comes back with its paper after a refusal by another one', async () => {
    const page = manager.currentNewspaperManager?.getCurrentPage()?.getPage()
    // The other paper becomes the active one before its issue is refused, and has to remain so
    // while its page is open, since a login there is meant for it. Just the return brings back the
    // first paper, with its issue and page.
    await openPaper({ pSetup: 'sample.no-grants', server: inject('paper'), external: true })
    await choose(today, 'Main')
    // The page on which he could log in is the other paper's.
    expect(optionsPages).toMatchObject([{ tab: 'validation' }])
    expect(getActivePSetup().pSetup).toBe('sample.no-grants')
    await manager.returnToOpenIssue()
    expect(getActivePSetup().pSetup).toBe('sample')
    expect(openIssue()?.getPSetup()).toBe('sample')
    expect(manager.currentNewspaperManager?.getCurrentPage()?.getPage()).toBe(page)
  })
})

/**
 * Tests further up use this, too. That works because their bodies run after the whole module has
 * been read.
 */
const openSecond = () => openPaper({ pSetup: 'sample.second', server: inject('paper'), external: true })

test('who is on his way to another paper isn’t asked about the issue that he has left', async () => {
  const download = spyOnDownloads()
  await start()
  let fail = () => {}
  download.mockReturnValueOnce(
    new Promise(resolve => (fail = () => resolve({ success: false, downloadedDB: false }))),
  )
  const left = manager.downloadPublication(today, 'Main')
  await vi.waitFor(() => expect(download).toHaveBeenCalledOnce())
  // The second paper is being opened but not there yet when the first download fails. Its failure
  // must produce neither an alert nor a page, because the reader has already turned away from it.
  const second = openSecond().then(() => choose(today, 'Main'))
  fail()
  await Promise.all([left, second])
  expect([alerts, optionsPages]).toEqual([[], []])
})

test.each([true, false])('when that paper can’t be had, his issue goes on (it comes: %s)', async success => {
  takeLogs(/setup of "sample.message=down" can’t be had/)
  const download = spyOnDownloads()
  await start()
  let end = () => {}
  download.mockReturnValueOnce(
    new Promise(resolve => (end = () => resolve({ success, downloadedDB: success }))),
  )
  const first = manager.downloadPublication(today, 'Main')
  await vi.waitFor(() => expect(download).toHaveBeenCalledOnce())
  // The setup of the new paper can't be had, so the reader has not left the first one after all.
  // Its result then counts as usual: on success he reads, on failure he is asked.
  const second = openPaper({ pSetup: 'sample.message=down', server: inject('paper'), external: true })
  end()
  await Promise.all([first, second])
  expect(manager.phase.name).toBe(success ? 'reading' : 'asking')
  expect(alerts).toHaveLength(success ? 0 : 1)
})

test('nor is he led to where that issue has moved', async () => {
  spyOnDownloads().mockRejectedValueOnce(movedTo('sample.other.message=late'))
  await start()
  const left = manager.downloadPublication(today, 'Main')
  // Makes sure that the move to the other paper has begun before the second one is opened.
  // Otherwise the test could pass without the two ever overlapping.
  await vi.waitFor(() => expect(isOpeningPaper()).toBe(true))
  await openSecond()
  await choose(yesterday, 'Main')
  await left
  expect([alerts, optionsPages]).toEqual([[], []])
  expect(getActivePSetup().pSetup).toBe('sample.second')
})

test('who comes back to the app on his way to another paper stays on it', async () => {
  const download = spyOnDownloads()
  await start({ read: yesterday, known: yesterday, idle: HOUR })
  let goOn = () => {}
  // Holds the opening at a point where the second paper is active but not ready. A restart in
  // between has to do nothing: the reading noted for the first paper must not open an issue in the
  // second.
  vi.spyOn(GlobalConfig, 'initLocale').mockReturnValue(new Promise(resolve => (goOn = resolve)))
  const second = openSecond()
  await vi.waitFor(() => expect(getActivePSetup().pSetup).toBe('sample.second'))
  await manager.restart()
  goOn()
  await second
  expect([alerts, optionsPages, issuesOf(download)]).toEqual([[], [], []])
})

test('a stranger’s server that names another paper means one of its own', async () => {
  spyOnDownloads()
  await start()
  // The same machine under another name, which the app takes for a different server. The paper
  // that its list names must be opened from there, as originalMachine shows, and not from the
  // app's own server.
  const stranger = inject('paper').replace('127.0.0.1', 'localhost')
  await openPaper({ pSetup: 'sample.first', server: stranger, external: true })
  vi.spyOn(FolivoxAJAX, 'getIssues').mockResolvedValue([
    { issue: today, mainEdition: 'Main', pSetup: 'sample.second' },
  ] as never)
  await choose()
  expect(getActivePSetup()).toMatchObject({ pSetup: 'sample.second', originalMachine: stranger })
})

test('of two papers with the same name the open issue’s own comes back after a refusal by the other', async () => {
  await start()
  const own = inject('paper')
  const open = (server: string) => openPaper({ pSetup: 'sample.two', server, external: true })
  await open(own)
  await choose(today, 'Main')
  // The name of the paper is the same as before, so the server is all that tells the two apart.
  // After the refusal the return must compare it as well, or it would take the active paper for
  // the right one and stay there.
  await open(own.replace('127.0.0.1', 'localhost'))
  const refusal = refusalWith(DOWNLOAD_ERROR_CODES.NO_GRANTS)
  vi.spyOn(NewspaperManager.prototype, 'downloadNewspaper').mockRejectedValueOnce(refusal)
  await choose(yesterday, 'Main')
  expect(manager.currentNewspaperManager?.setup.originalMachine).toContain('localhost')
  await manager.returnToOpenIssue()
  expect(getActivePSetup().originalMachine).toBe(own)
  expect(manager.currentNewspaperManager?.getCurrentNewspaper()?.getIssue()).toBe(today)
})

test('the reader’s own choice counts more than the issue that a late answer to his login would open', async () => {
  const download = spyOnDownloads()
  await start()
  let answer = () => {}
  vi.spyOn(LoginManager, 'recheckLogin').mockReturnValue(new Promise(resolve => (answer = resolve)))
  setFolivoxStartupParams({ date: before })
  // Begun first and stopped in the login check, with the link's issue waiting behind it. The
  // reader's choice is completed in the meantime, and the late answer must not add a second
  // download.
  const load = manager.load()
  await choose(yesterday, 'North')
  answer()
  await load
  expect(issuesOf(download)).toEqual([[yesterday, 'North']])
  // Nor does the link open again at the next start.
  await vi.waitFor(() => expect(getFolivoxStartupParams()).toEqual({}))
})

test('who has left the printed edition is led nowhere by what was under way, and nothing begins', async () => {
  spyOnDownloads()
  await start()
  let answer = () => {}
  vi.spyOn(LoginManager, 'recheckLogin').mockReturnValue(new Promise(resolve => (answer = resolve)))
  const load = manager.load()
  await manager.destroy()
  // A link that arrives after the manager has ended belongs to whoever comes next. The load that
  // is still under way must therefore leave it untouched when its answer comes.
  setFolivoxStartupParams({ date: before })
  answer()
  await load
  expect(getFolivoxStartupParams()).toEqual({ date: before })
  // An ended manager can't be revived: init() makes no engine, and neither of the two ways to ask
  // for an issue does anything.
  await manager.init(getActivePSetup() as PaperSetupConfig)
  expect(manager.currentNewspaperManager).toBeUndefined()
  await manager.downloadPublication(today, 'Main')
  await choose(today, 'Main')
  expect(manager.currentNewspaperManager).toBeUndefined()
  expect(optionsPages).toEqual([])
})

test('who comes back to the app while his choice is on its way gets that', async () => {
  const download = spyOnDownloads()
  await start({ read: today, known: today })
  let answer = (_: { edition: string }[]) => {}
  vi.spyOn(FolivoxAJAX, 'getEditions').mockReturnValue(new Promise(resolve => (answer = resolve)) as never)
  // Without an edition the server has to be asked for the list first, and here it keeps the choice
  // waiting. The restart in between would open today's issue, which was read last, but has to give
  // way to the choice.
  const choice = manager.downloadPublication(before)
  await manager.restart()
  answer([{ edition: 'Main' }])
  await choice
  expect(issuesOf(download)).toEqual([[before, 'Main']])
})

test('the issue that was asked for last is the one that opens', async () => {
  const download = spyOnDownloads()
  await start()
  let answer = (_: { edition: string }[]) => {}
  vi.spyOn(FolivoxAJAX, 'getEditions').mockReturnValue(new Promise(resolve => (answer = resolve)) as never)
  // The earlier request waits for its editions while the later one is completed. When the answer
  // comes it is out of date, so it must not lead to a download.
  const slow = manager.downloadPublication(before)
  await manager.downloadPublication(today, 'Main')
  answer([{ edition: 'Main' }])
  await slow
  expect(issuesOf(download)).toEqual([[today, 'Main']])
})

test('of two papers that are opened at once, one stays', async () => {
  await start()
  const end = vi.spyOn(NewspaperManager.prototype, 'destroy')
  const setup = getActivePSetup() as PaperSetupConfig
  const first = manager.currentNewspaperManager
  await Promise.all([manager.init(setup), manager.init(setup)])
  // Three engines have existed: the first and one for each call. Two must be ended, the first one
  // before the other, and the one in use must not be among them. mock.contexts holds the object on
  // which each call was made.
  expect(end).toHaveBeenCalledTimes(2)
  expect(end.mock.contexts[0]).toBe(first)
  expect(end.mock.contexts).not.toContain(manager.currentNewspaperManager)
})
