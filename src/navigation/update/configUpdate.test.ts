/*
 * Runs the checks for a changed paper against a sample server and compares what the reader notices
 * with what is expected. A typical test opens a paper, alters it on the server through
 * `changePaper`, runs a check and then reads `seen`, a shared list that event listeners, the
 * navigator and a replaced restart hint fill in order. Opening has to come before the change,
 * because a check compares the server's state with the setup that is already loaded. The later
 * tests hold a restart back by downloads, typing or a voice and prove that it comes once they end.
 */
import { Keyboard } from 'react-native'
import { afterEach, beforeEach, expect, inject, onTestFinished, test, vi } from 'vitest'
import { pause } from '../../../tools/pause'
import { getAdsConfig } from '../../lib/ads/AdsConfig'
import { getFontsConfig } from '../../lib/config/FontsManager'
import { PaperSetupConfig } from '../../lib/config/PaperSetupConfig'
import { DEFAULT } from '../../lib/config/paperSetupConstants'
import { app } from '../../lib/core/AppValues'
import { EventRegister, type ListenerId } from '../../lib/core/EventRegister'
import { FolivoxAJAX } from '../../lib/core/FolivoxAJAX'
import { GlobalConfig } from '../../lib/core/GlobalConfig'
import { LiveConfig } from '../../lib/core/LiveConfig'
import {
  getActivePSetup,
  getAudio,
  getFolivoxConfig,
  getLocaleConfig,
  getMainPSetup,
  getPaperSetupManager,
  getUserSettings,
  strings,
} from '../../lib/core/Services'
import { PAUSES } from '../../lib/core/server/laterAttempt'
import { openPaper } from '../../lib/core/testPaper'
import { holdRestart, LONGEST_WAIT } from '../../lib/navigation/holdRestart'
import { onScreenOpened } from '../../lib/navigation/testNavigator'
import { PushHelper } from '../../lib/push/PushHelper'
import { decrementPendingOperations, incrementPendingOperations } from '../../lib/user/pendingOperations'
import { DeviceUtils } from '../../lib/utils/DeviceUtils'
import { takeLogs } from '../../lib/utils/testLogs'
import { HintOverlay } from '../../views/shared/hint/HintOverlay'
import { checkConfigUpdate, showHintRestart, triggerCheckConfigUpdateOnPSetup } from './configUpdate'
import { handleConfigUpdateOnPSetup } from './setupUpdate'

const paper = inject('paper')

/** What the reader notices, in the order in which it happens. */
let seen: string[] = []
/**
 * Kept so that `afterEach` can remove them. Listeners left over from an earlier test would write
 * into the same `seen` and double its entries.
 */
let listeners: ListenerId[] = []

beforeEach(() => {
  // The test of a refusing server leaves this true, and the tests share one `app`.
  app.unauthorized = false
  // On the e-paper side a changed `isAllowedIP` has no visible effect. The test that needs the
  // news side switches to it itself.
  LiveConfig.setEpaperSide()
  seen = []
  onScreenOpened(route => seen.push(route))
  vi.spyOn(HintOverlay, 'show').mockImplementation(params => {
    seen.push('restart hint')
    // The hint counts as hidden at once, so `forceRestart` follows without the 3000 ms for which
    // the real hint stays.
    params?.onHide?.()
  })
  listeners = [
    EventRegister.on('CONFIG_FORCE_UPDATE', () => seen.push('drawn again')),
    EventRegister.on('TRIGGER_FOLIVOX_RESTART', () => seen.push('issue reloaded')),
    EventRegister.on('ON_POSTPONE_ACTION', ({ resolve }) => resolve()),
  ]
})
afterEach(() => {
  vi.restoreAllMocks()
  for (const id of listeners) EventRegister.rm(id)
})

/** As the sample paper has it from the start. */
const MENU_TIME = 1_704_412_800

/** The menu of the news stays the same unless the switches say otherwise. */
async function changePaper(name: string, switches: string) {
  // The given switches come last, so a second `rssConfigFileTimestamp` among them has to win over
  // the first. A call replaces what an earlier one set: whatever should stay in force must be
  // passed again.
  const body = `rssConfigFileTimestamp=${MENU_TIME} ${switches}`
  await fetch(`${paper}/switches/${encodeURIComponent(name)}`, { method: 'POST', body })
}

/**
 * The checks start a restart without awaiting it. Without this pause an expected restart could be
 * missed, and an empty `seen` would prove little.
 */
const settled = () => pause(50)

/** With this time the server never says that the setup as a whole has changed. */
const SAME_SETUP = 'pSetupTime=1'

/**
 * `forceRestart` runs when the hint is hidden, so the route of the start screen comes second.
 */
const RESTART = ['restart hint', 'SplashScreen']
const REDRAW = ['drawn again']

// Each row runs with both checks. `forceRestart=1` alone does nothing, because the setup counts as
// changed too and then its own differences decide; with `SAME_SETUP` the answer's flag decides.
// Changes of `migrate` and of the certificate restart on return only, since
// `triggerCheckConfigUpdateOnPSetup` ignores them. A new `lastIssue` is the reverse:
// `checkConfigUpdate` doesn't look at it.
test.each([
  // What has changed, what follows when the reader comes back to the app, and what when a check is asked for
  ['', [], []],
  ['lastIssue=20200101', [], ['issue reloaded']],
  ['paperName=Other', REDRAW, REDRAW],
  ['checksum=new', REDRAW, REDRAW],
  ['layoutStyle=other', RESTART, RESTART],
  ['forceRestart=1', [], []],
  [`forceRestart=1 ${SAME_SETUP}`, RESTART, RESTART],
  [`migrate=1 ${SAME_SETUP}`, RESTART, []],
  [`sslCertificateTimestamp=2000000000 ${SAME_SETUP}`, RESTART, []],
  [`customFontsFileTimestamp=2000000000 ${SAME_SETUP}`, REDRAW, REDRAW],
  [`isAllowedIP=1 ${SAME_SETUP}`, [], []],
])('a paper that changes to "%s"', async (switches, onReturn, onRequest) => {
  // Gives each row a paper of its own: `lastIssue=20200101` becomes
  // `sample.changeslastIssue20200101`. Names can carry switches themselves, as
  // `sample.config=unauthorised` does below, so the equals sign has to go or the paper might open
  // already changed.
  const name = `sample.changes${switches.replace(/\W/g, '')}`
  for (const [check, expected] of [
    [checkConfigUpdate, onReturn],
    [triggerCheckConfigUpdateOnPSetup, onRequest],
  ] as const) {
    seen = []
    // The second check uses the same paper, so the first one's switches are taken back before it
    // is opened again.
    await changePaper(name, '')
    await openPaper(paper, name)
    await changePaper(name, switches)
    await check()
    await settled()
    // The function's name in the message tells which of the two checks failed.
    expect(seen, check.name).toEqual(expected)
  }
})

test('a right to read that comes with the network restarts the news only', async () => {
  const name = `sample.${SAME_SETUP}.office-network`
  await openPaper(paper, name)
  await changePaper(name, `isAllowedIP=1 ${SAME_SETUP}`)
  LiveConfig.setRssSide()
  await triggerCheckConfigUpdateOnPSetup()
  await settled()
  expect(seen).toEqual(RESTART)
  expect(getMainPSetup().isAllowedIP).toBe(true)
  // The setup holds `isAllowedIP` by now. `readSettings` drops values equal to the setup's, so the
  // same answer causes no second restart.
  await checkConfigUpdate()
  await settled()
  expect(seen).toEqual(RESTART)
})

test('new values are taken over without reading the setup again', async () => {
  const name = `sample.${SAME_SETUP}.values`
  await openPaper(paper, name)
  const setup = getMainPSetup()
  const values = 'lastIssue=20200101 cdnEnabled=1 cdnVersion=7 bundleUpdateAvailable=1 hybridVersion=1'
  await changePaper(name, `${values} ${SAME_SETUP}`)
  expect(await handleConfigUpdateOnPSetup()).toMatchObject({ lastIssueChanged: true, needUpdate: false })
  // The same object, not an equal one: others may hold a reference to it, and the values have to
  // reach them.
  expect(getMainPSetup()).toBe(setup)
  expect(setup).toMatchObject({
    lastIssue: '20200101',
    cdnEnabled: true,
    cdnVersion: 7,
    bundleUpdateAvailable: true,
  })
})

test('a menu of the news that can’t be had is asked for again', async () => {
  takeLogs(/The menu of the news can’t be had/)
  const name = `sample.${SAME_SETUP}.menu`
  await openPaper(paper, name)
  const changed = `rssConfigFileTimestamp=2000000000 ${SAME_SETUP}`
  await changePaper(name, `RSSindex=down ${changed}`)
  await handleConfigUpdateOnPSetup()
  // The new time must not be stored without its menu. Otherwise the next question would carry
  // 2000000000 and the server would have nothing newer to report.
  expect(getMainPSetup().rssIndexFileTime).toBe(-1)
  await changePaper(name, changed)
  await handleConfigUpdateOnPSetup()
  expect(getMainPSetup().rssIndexFileTime).toBe(2_000_000_000)
})

test('a restart that comes before the new menu leaves its time open', async () => {
  const name = 'sample.menu-restart'
  await openPaper(paper, name)
  await changePaper(name, 'rssConfigFileTimestamp=2000000000 layoutStyle=other')
  expect(await handleConfigUpdateOnPSetup()).toMatchObject({ forceRestart: true })
  // The setup that was read brings 2000000000, but a restart skips `fetchMenu`. The old 1704412800
  // is put back, so the menu still counts as outdated after the restart.
  expect(getMainPSetup().rssIndexFileTime).toBe(MENU_TIME)
})

test('without a good answer everything stays as it is', async () => {
  const name = 'sample.changes-offline'
  await openPaper(paper, name)
  const setup = getMainPSetup()
  // A copy, because settings are written into the setup in place. Comparing the object with itself
  // would show no change.
  const before = { ...setup }
  for (const fault of ['down', 'empty', 'nonsense']) {
    await changePaper(name, `config=${fault} paperName=Other`)
    await checkConfigUpdate()
  }
  // From here the question is answered well, but the setup it announces can't be read.
  await changePaper(name, 'paperName=Other')
  const unreadable = new PaperSetupConfig(name, paper)
  vi.spyOn(getPaperSetupManager(), 'initConfigOnly').mockResolvedValue({
    success: false,
    fromServer: false,
    config: unreadable,
  })
  await checkConfigUpdate()
  expect(getMainPSetup()).toBe(setup)
  expect({ ...setup }).toEqual(before)
  expect(seen).toEqual([])
})

test('a small paper, whose server knows no such question, brings its news with the setup', async () => {
  const name = 'sample.small-paper'
  await changePaper(name, 'config=unknown')
  await openPaper(paper, name)
  // `config=unknown` is repeated so that the server still doesn't know the question. `getConfig`
  // then answers with `ONLY_SETUP`, and the new issue is found among the differences of the setup
  // that is read again.
  await changePaper(name, 'config=unknown lastIssue=20200101')
  await triggerCheckConfigUpdateOnPSetup()
  await settled()
  expect(seen).toEqual(['issue reloaded'])
  expect(getMainPSetup().lastIssue).toBe('20200101')
})

test('news without a menu, which the start has switched off, start no small paper anew at each return', async () => {
  const name = 'sample.config=unknown.no-menu'
  await openPaper(paper, name)
  getMainPSetup().setModeEnabled?.(DEFAULT, true)
  await checkConfigUpdate()
  await settled()
  expect(seen).toEqual([])
  // Such a paper's setup is read again at each check. The news that were switched off must stay
  // off and must not count as a difference, or each return would restart the app.
  expect(getMainPSetup().rssIsEnabled).toBe(false)
})

test('who starts while the server is overloaded gets the new issue once it answers', async () => {
  // Shortens the pause before the question is repeated, so that the test needn't wait for the real
  // one.
  vi.spyOn(PAUSES, 'first', 'get').mockReturnValue(100)
  const name = 'sample.overloaded'
  await openPaper(paper, name)
  // The timer in `noteSilence` asks again only while the app is active.
  DeviceUtils.setCurrentAppState('active')
  await changePaper(name, 'config=down lastIssue=20200101')
  await triggerCheckConfigUpdateOnPSetup()
  expect(seen).toEqual([])
  await changePaper(name, 'lastIssue=20200101')
  await expect.poll(() => seen).toEqual(['issue reloaded'])
})

test('today’s issue is offered though the new setup can’t be read', async () => {
  takeLogs(/setup of "sample.unreadable" can’t be had/)
  const name = 'sample.unreadable'
  await openPaper(paper, name)
  // The question is answered with the new issue, while reading the setup fails. `takeAnswer` then
  // still stores `lastIssue`.
  await changePaper(name, 'lastIssue=20200101 message=broken')
  await triggerCheckConfigUpdateOnPSetup()
  await settled()
  expect(seen).toEqual(['issue reloaded'])
  expect(getMainPSetup().lastIssue).toBe('20200101')
})

test('an issue that is open asks the server to which the paper has moved', async () => {
  takeLogs(/icons and style sheets can’t be had/)
  const name = 'sample.moves-on'
  await changePaper(name, '')
  await openPaper(paper, name)
  const ofIssue = getMainPSetup()
  await changePaper(name, 'machine=https://new.example')
  // The reader has looked into another paper meanwhile.
  await getPaperSetupManager().init(name, paper, { fromCache: true })
  // `ofIssue` is no longer the setup in use. `readAgain` lets both objects take over the new
  // settings, so the open issue learns of the move as well.
  await handleConfigUpdateOnPSetup(ofIssue)
  expect([ofIssue.machine, getMainPSetup().machine]).toEqual(['https://new.example', 'https://new.example'])
})

test('a server that refuses the app gets no further questions', async () => {
  // The switch is part of the name, so no `changePaper` is needed.
  await openPaper(paper, 'sample.config=unauthorised')
  await checkConfigUpdate()
  expect(app.unauthorized).toBe(true)
  expect(seen).toEqual(['UnauthorizedScreen'])
})

test('an extra paper is checked beside the main one', async () => {
  const name = `sample.${SAME_SETUP}.both`
  await openPaper(paper, name)
  await getPaperSetupManager().load(`${name}-xp-north`, paper)
  expect(getActivePSetup().pSetup).toBe(`${name}-xp-north`)
  // It has no styles of its own.
  await changePaper(`${name}-xp-north`, 'paperName=Other pSetupTime=2 rnStylesFileTimestamp=0')
  await checkConfigUpdate()
  expect(seen).toEqual(REDRAW)
  expect(getActivePSetup().paperName).toBe('Other')

  await changePaper(name, `own-look ${SAME_SETUP}`)
  await checkConfigUpdate()
  await settled()
  // `seen` isn't emptied in between, so the first check's redraw still stands in front.
  expect(seen).toEqual([...REDRAW, ...RESTART])
  expect(getActivePSetup().rnStyles).toBe(getMainPSetup().rnStyles)
  // Two papers sharing an empty record would pass the line above, too.
  expect(getActivePSetup().rnStyles).not.toEqual({})
})

test('what has changed is in use at once: texts, fonts, preferences, buttons and ads', async () => {
  const name = `sample.${SAME_SETUP}.taken-over`
  await openPaper(paper, name)
  // Both spies let the real methods run and just count the calls.
  const [ads, buttons] = [vi.spyOn(getAdsConfig(), 'init'), vi.spyOn(FolivoxAJAX, 'getEpaperLayoutConfig')]
  const changed = ['customLanguagePackFile', 'customFontsFile', 'rssConfigFile'].map(
    file => `${file}Timestamp=2000000000`,
  )
  // Fonts within the setup go before those that are asked for.
  await changePaper(
    name,
    `${changed.join(' ')} customFonts= pSetupTime=2 checksum=new columnView=1 disableRssAtStartup=0`,
  )
  // The check awaits the loading of texts, fonts and settings, so they can be tested without a
  // pause.
  await checkConfigUpdate()
  expect(seen).toEqual(REDRAW)
  expect(strings('btn_thumbnail')).toBe('Sheets')
  expect(getFontsConfig().fonts.map(({ name }) => name)).toContain('LiberationSans-Bold')
  expect(getFolivoxConfig().columnView).toBe(1)
  expect(getUserSettings().startInRss).toBe(true)
  // The buttons follow without anybody waiting for them.
  await expect.poll(() => buttons.mock.calls.length).toBeGreaterThan(0)
  expect(ads).toHaveBeenCalled()
})

test('new texts of an English main paper leave the open paper German', async () => {
  const name = `sample.${SAME_SETUP}.two-languages`
  const north = `${name}-xp-north`
  await changePaper(north, `language=2 ${SAME_SETUP}`)
  await openPaper(paper, name)
  await getPaperSetupManager().load(north, paper)
  await GlobalConfig.initLocale()
  expect(getLocaleConfig().getCurrentLocale()).toBe('de')
  await changePaper(name, `customLanguagePackFileTimestamp=2000000000 ${SAME_SETUP}`)
  // The main paper's texts are new, but `load` loads the parts for the open paper, whose language
  // therefore stays.
  await checkConfigUpdate()
  expect(seen).toEqual(REDRAW)
  expect(getLocaleConfig().getCurrentLocale()).toBe('de')
})

test('the story that a notice leads to has to be closed before a restart, too', async () => {
  const name = `sample.${SAME_SETUP}.notice-follower`
  await openPaper(paper, name)
  await changePaper(name, `forceRestart=1 ${SAME_SETUP}`)
  const following = vi.spyOn(PushHelper, 'isTherePush').mockReturnValue(true)
  await checkConfigUpdate()
  await settled()
  following.mockReturnValue(false)
  // Follows without an `await` in between: a waiting restart finds no free moment between the
  // notice and the open story.
  const closeStory = holdRestart()
  await pause(1500)
  expect(seen).toEqual([])
  // Meanwhile he has begun a download.
  incrementPendingOperations()
  closeStory()
  await pause(1500)
  expect(seen).toEqual([])
  decrementPendingOperations()
  await expect.poll(() => seen).toEqual(RESTART)
})

test('a restart waits for downloads, and for who types or listens', async () => {
  const name = `sample.${SAME_SETUP}.busy-reader`
  await openPaper(paper, name)
  await changePaper(name, `forceRestart=1 ${SAME_SETUP}`)
  incrementPendingOperations()
  await checkConfigUpdate()
  await settled()
  expect(seen).toEqual([])
  // Each new hindrance in this test begins before the last one ends. Otherwise the restart could
  // slip into the gap, and the later steps would test nothing.
  const keyboard = vi.spyOn(Keyboard, 'isVisible').mockReturnValue(true)
  decrementPendingOperations()
  await settled()
  expect(seen).toEqual([])
  const field = document.body.appendChild(document.createElement('input'))
  field.focus()
  keyboard.mockReturnValue(false)
  await pause(1000)
  expect(seen).toEqual([])
  const speaking = vi.spyOn(getAudio(), 'ttsIsSpeaking').mockReturnValue(true)
  field.remove()
  await pause(1000)
  expect(seen).toEqual([])
  // The reader has turned on, and the next article is yet to come.
  getAudio().ttsAwaitText()
  speaking.mockReturnValue(false)
  await pause(1000)
  expect(seen).toEqual([])
  await getAudio().ttsDestroy()
  await expect.poll(() => seen).toEqual(RESTART)
})

test('a restart waits for a voice that is paused, but not for ever', async () => {
  vi.useFakeTimers()
  // Runs even if the test fails. Real timers come back first, as `ttsDestroy` might wait for one.
  onTestFinished(async () => {
    vi.useRealTimers()
    await getAudio().ttsDestroy()
  })
  // By the reader, or by the app during a call.
  await getAudio().ttsPause()
  // Not awaited, because the faked clock stands still until the next line moves it.
  showHintRestart()
  await vi.advanceTimersByTimeAsync(LONGEST_WAIT / 2)
  expect(seen).toEqual([])
  // He goes on: the voice takes a moment to begin.
  const starting = vi.spyOn(getAudio().tts, 'isStarting').mockReturnValue(true)
  // Ends the pause, while `isStarting` already holds the restart back in its place.
  await getAudio().ttsDestroy()
  await vi.advanceTimersByTimeAsync(5000)
  expect(seen).toEqual([])
  await getAudio().ttsPause()
  starting.mockReturnValue(false)
  // The voice is still paused, yet after the longest wait the restart comes all the same.
  await vi.advanceTimersByTimeAsync(LONGEST_WAIT)
  expect(seen).toEqual(RESTART)
})
