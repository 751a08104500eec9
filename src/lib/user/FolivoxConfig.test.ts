/*
 * Checks how a FolivoxConfig fills its fields from stored texts and from the settings of the open
 * paper, and which changes last. The usual path is that open() sets the paper, start() writes raw
 * texts to the storage and runs init() on a new config, and the test then looks at the fields. A
 * second start() within a test plays a restart of the app, because the new object has to find its
 * values again. The storage outlives a single test, so it is emptied before each one, and the
 * server's answer is replaced by a fixed list.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { HttpResponse } from '../../host/http/Http'
import { secureStore } from '../../host/storage/SecureStore'
import { newsstandPackage } from '../../optionspage-package/newsstandPackage'
import { paperCopies } from '../config/paperCopies'
import { API } from '../core/API'
import { EventRegister } from '../core/EventRegister'
import { getAudio, getUserSettings, type PSetup } from '../core/Services'
import { NavigationService } from '../navigation/NavigationService'
import { setSettings } from '../store/testSettings'
import { DeviceUtils } from '../utils/DeviceUtils'
import { OptionalPackages } from '../utils/OptionalPackages'
import { StorageUtils } from '../utils/StorageUtils'
import { FolivoxConfig } from './FolivoxConfig'
import { FolivoxHelper } from './FolivoxHelper'

/**
 * The server's answer in all tests, and also the list that a config is expected to hold
 * afterwards.
 */
const LANGUAGES = [
  { language: 'en', name: 'English' },
  { language: 'it', name: 'Italiano' },
]

/**
 * The first two values return as prefixes of stored keys: "sample_" for what belongs to this paper
 * setup, "readers_" for what belongs to its readers. The others are what a preference falls back
 * to when nothing is stored. It names no favourite edition, so tests that need one add it.
 */
const paper: Partial<PSetup> = {
  pSetup: 'sample',
  udb: 'readers',
  epaperStartMode: 'read',
  twoFingersTapToArticle: true,
  singleTapToZoom: true,
  twoFingersTapHintEnabled: true,
  twoFingersTapMaxHints: 2,
  translationAvailable: true,
  columnView: 1,
  showTypesArticle: '1',
}

beforeEach(async () => {
  // The test before may have left another paper open, and the clearing below should run with the
  // sample paper.
  open()
  // No test reaches a real server. The test of the translation languages takes hold of this same
  // mock to count the questions and to change the answer.
  vi.spyOn(API, 'get').mockResolvedValue({ data: { languages: LANGUAGES } } as HttpResponse)
  await new FolivoxConfig().clearAll()
  // The copy of the languages is removed separately. If one were left, a config would have no
  // reason to ask the server, and the count of questions would be wrong.
  await paperCopies.languages.remove('sample')
})

afterEach(() => {
  vi.restoreAllMocks()
})

/**
 * The changes go over the sample paper, so a call without any returns to it. Configs that were
 * started before are not started again.
 */
function open(changes: Partial<PSetup> = {}): void {
  setSettings({ ...paper, ...changes })
}

/**
 * Writes the texts before the config exists, so that init() finds them. Nothing is cleared here:
 * what an earlier start() or setValue() of the same test has stored is still there.
 */
async function start(stored: Record<string, string> = {}) {
  for (const [key, value] of Object.entries(stored)) await FolivoxHelper.setItem(key, value)
  const config = new FolivoxConfig()
  await config.init()
  return config
}

test('no start reads what other papers have left, however long that is', async () => {
  // Watches the database itself, so that a read by key is noticed whichever module makes it.
  const get = vi.spyOn(IDBObjectStore.prototype, 'get')
  const long = 'x'.repeat(20_000)
  expect(await start({ far_lastEdition: long, readers_prefEdi: 'North' })).toMatchObject({ prefEdi: 'North' })
  // Has to come before the next line, which reads the foreign key itself.
  expect(get.mock.calls.filter(([key]) => String(key).includes('far'))).toEqual([])
  expect(await FolivoxHelper.getItem('far_lastEdition')).toBe(long)
})

test('at first the paper decides', async () => {
  // Without translations, both language fields are expected to say "disabled".
  open({
    translationAvailable: false,
    favoriteEdition: 'North|sample-xp-north',
  })
  // The column view and the favourite edition come from the paper; values such as the limit of 4
  // and the sizes of 100 are the config's own, since neither the storage nor the paper names them.
  expect(await start()).toMatchObject({
    network: '1',
    networkTimestamp: '',
    limit: 4,
    isIphone: 1,
    graphSize: 100,
    fontSize: 100,
    columnView: 1,
    showDownloadTip: true,
    enableArticleExtras: true,
    readModeEnabled: true,
    articleFullscreen: { portrait: false, landscape: false },
    favoriteEdition: 'North|sample-xp-north',
    currentTranslationLanguage: 'disabled',
    lastTranslationLanguage: 'disabled',
  })
})

// A zero is no valid limit and gives way to 4, while it is a valid column view and stays. The
// scale factor is a fraction and the field a percentage, so 1.15 becomes 115. The last two rows
// differ only in the prefix: the mode counts for this paper's readers and not for those of another
// one.
test.each<[key: string, text: string, field: keyof FolivoxConfig, unknown]>([
  ['limit', '3', 'limit', 3],
  ['limit', '0', 'limit', 4],
  ['columnView', '0', 'columnView', 0],
  ['columnView', 'x', 'columnView', 1],
  ['customScaleFactor', '1.15', 'graphSize', 115],
  ['epaperStartMode', 'swipe', 'readModeEnabled', false],
  ['singleTapToZoom', '0', 'singleTapToZoom', false],
  ['articleFullscreenLandscape', '1', 'articleFullscreen', { portrait: false, landscape: true }],
  ['readers_prefEdi', 'North', 'prefEdi', 'North'],
  ['readers_accessibilityMode', '1', 'accessibilityModeEnabled', true],
  ['others_accessibilityMode', '1', 'accessibilityModeEnabled', false],
])('the stored %s "%s" gives %s %o', async (key, text, field, value) => {
  expect((await start({ [key]: text }))[field]).toEqual(value)
})

test('what the paper does not offer is off, whatever is stored', async () => {
  // The sample paper still allows singleTapToZoom here. It is expected to go off all the same,
  // because it depends on the gesture with two fingers.
  open({ twoFingersTapToArticle: false, twoFingersTapHintEnabled: false, enableTabIndexMode: false })
  const stored = { singleTapToZoom: '1', twoFingersTapHintEnabled: '1', enableTabIndexMode: '1' }
  expect(await start(stored)).toMatchObject({
    singleTapToZoom: false,
    twoFingersTapHintEnabled: false,
    enableTabIndexMode: false,
  })
})

test('pages set preferences by key, and they last', async () => {
  const config = await start()
  // setValue changes the config in place, so the comparison at the end needs a copy of the first
  // state.
  const before = { ...config }
  // None of these calls is awaited. The fields have to show the new values at once, and the start
  // that follows has to find them stored.
  config.setValue('limit', '3')
  config.setValue('singleTapToZoom', '0')
  config.setValue('epaperStartMode', 'swipe')
  config.setValue('readers_accessibilityMode', '1')
  config.setValue('readers_prefEdi', 'North')
  config.setValue('sample_extra', 'extra data')
  config.setValue('fontSize', '125')
  config.setValue('network', '2')

  const expected = {
    limit: 3,
    singleTapToZoom: false,
    readModeEnabled: false,
    accessibilityModeEnabled: true,
  }
  // Nobody sets networkTimestamp directly: choosing a network is expected to stamp the choice with
  // a time of 14 digits.
  const lasting = {
    ...expected,
    prefEdi: 'North',
    fontSize: 125,
    network: '2',
    networkTimestamp: expect.stringMatching(/^\d{14}$/),
  }
  expect(config).toMatchObject(lasting)
  expect(await start()).toMatchObject(lasting)
  expect(before).toMatchObject({ limit: 4, singleTapToZoom: true })

  const answers = ['limit', 'singleTapToZoom', 'sample_extra', 'fontSize', 'nothing'].map(key =>
    config.getValue(key),
  )
  // Numbers come back as numbers, but the switch as the text "0" that was set and not as false. An
  // unknown key gives undefined.
  expect(await Promise.all(answers)).toEqual([3, '0', 'extra data', 125, undefined])
  // The text size has lasted, but not under its own key in this storage.
  expect(await FolivoxHelper.getItem('fontSize')).toBeUndefined()
  // The keys that a page has added have to be part of the config's JSON as well.
  expect(JSON.parse(JSON.stringify(config))).toMatchObject({ limit: 3, sample_extra: 'extra data' })

  // Unlike restoreDefaults in a later test, this also takes away what a page has stored under a
  // key of its own.
  await config.reset()
  expect(config).toMatchObject({ limit: 4, prefEdi: '', fontSize: 100, singleTapToZoom: true })
  expect(await config.getValue('sample_extra')).toBeUndefined()
})

test('a text that is no number leaves a number to the paper', async () => {
  const config = await start({ limit: '3' })
  // Number('') is 0 in JavaScript, so a plain conversion would give a size of 0 and a column view
  // that even looks valid.
  for (const key of ['limit', 'fontSize', 'columnView']) config.setValue(key, '')
  expect(config).toMatchObject({ limit: 4, fontSize: 100, columnView: 1 })
  expect(getUserSettings().fontSize).toBe(100)
})

test('no key of a page takes the place of an operation', async () => {
  const config = await start()
  // An object has or inherits all of these names. Simply assigning them as fields would cover init
  // or replace the prototype, so each has to work as an ordinary key, and init has to run
  // afterwards.
  for (const key of ['init', 'toString', '__proto__', 'constructor']) {
    config.setValue(key, 'x')
    expect(await config.getValue(key)).toBe('x')
  }
  expect(await config.init()).toBe(true)
})

test('passwords lie in the secure store only, also those of earlier versions', async () => {
  // Puts a password into the ordinary storage on purpose; init() has to move it out of there.
  const config = await start({ old_password: 'old' })
  config.setValue('sample_password', 'correct horse')
  expect(await config.getValue('sample_password')).toBe('correct horse')
  expect(await config.getValue('old_password')).toBe('old')
  // Looks through the config's JSON and the whole ordinary storage at once. The pattern also
  // covers the keys, so not even the name of a password may remain.
  expect(JSON.stringify([config, await StorageUtils.multiGet('folivox')])).not.toMatch(
    /_password|correct horse/,
  )

  await config.removeValue('sample_password')
  expect(await config.getValue('sample_password')).toBeUndefined()
  // Clearing has to reach the secure store too, including the password that was moved there.
  await config.clearAll()
  expect(await secureStore.get('folivox', 'old_password')).toBeUndefined()
})

test('the reader’s choice of a download mode ends when the paper decides anew', async () => {
  open({ defaultConnectivity: '0' })
  const config = await start()
  // The reader has not chosen yet, so there is no time to compare with and the field stays empty.
  config.checkNetworkTimestamp('20990101000000')
  expect(config.networkTimestamp).toBe('')

  // Stamps the choice with the present time. The years 2020 and 2099 lie on either side of it, so
  // the first leaves the choice alone and the second ends it.
  config.setValue('network', '2')
  config.checkNetworkTimestamp('20200101000000')
  // A time in another form than 14 digits must not end the choice either.
  config.checkNetworkTimestamp('2020-01-01 00:00:00')
  expect((await start()).network).toBe('2')
  // The paper's defaultConnectivity takes over, both in the running config and after a restart.
  config.checkNetworkTimestamp('20990101000000')
  expect(config.network).toBe('0')
  expect((await start()).network).toBe('0')
})

test('the server tells the languages of translations once, and an open article gets its button', async () => {
  const ask = vi.mocked(API.get)
  const follow = vi.fn()
  const listener = EventRegister.on('FOLIVOX_CONFIG_CHANGE', () => follow())
  // The stored text is no list, so it has to count as none and lead to a question to the server.
  const config = await start({ translationsAvailable: 'no list' })
  // start() does not wait for the languages; the event tells that they have come.
  await vi.waitFor(() => expect(follow).toHaveBeenCalledOnce())
  EventRegister.rm(listener)
  expect(config.translationsAvailable).toEqual(LANGUAGES)
  expect((await start()).isTranslationAvailable()).toBe(true)
  // Still the one question, although a second config has been started: it has found the stored
  // copy.
  expect(ask).toHaveBeenCalledTimes(1)

  // From here on the server names no languages, so after the reset neither the field nor the
  // stored copy may keep the old ones.
  ask.mockResolvedValue({ data: {} } as HttpResponse)
  await config.resetTranslationAvailable()
  expect(config.isTranslationAvailable()).toBe(false)
  expect(await paperCopies.languages.getText('sample')).toBeUndefined()

  // Waits for the second question before the count is cleared. If it came later, it would be taken
  // for one that the paper without translations had asked.
  await vi.waitFor(() => expect(ask).toHaveBeenCalledTimes(2))
  open({ translationAvailable: false })
  ask.mockClear()
  await config.resetTranslationAvailable()
  expect(ask).not.toHaveBeenCalled()
})

test('speech follows the language of the translation', async () => {
  // Collects all calls, so the lists below grow: one from setting the language and one more from
  // the restart, which has to tell the audio service again.
  const speak = vi.spyOn(getAudio(), 'setLanguage')
  const config = await start()
  config.setValue('currentTranslationLanguage', 'it')
  expect(speak.mock.calls).toEqual([['it']])
  expect(await start()).toMatchObject({ currentTranslationLanguage: 'it', lastTranslationLanguage: 'it' })
  expect(speak.mock.calls).toEqual([['it'], ['it']])

  // With "none" the current language becomes empty, but the last one stays, so that the reader can
  // return to it.
  config.setValue('currentTranslationLanguage', 'none')
  expect(await start()).toMatchObject({ currentTranslationLanguage: '', lastTranslationLanguage: 'it' })

  config.setValue('currentTranslationLanguage', 'disabled')
  expect((await start()).isTranslationAvailable()).toBe(false)

  // A paper without translations is only visited.
  config.setValue('currentTranslationLanguage', 'it')
  // The field says "disabled" only while this paper is open. The stored "it" must not be
  // overwritten, or the return to the sample paper would not find it.
  open({ translationAvailable: false })
  expect(await start()).toMatchObject({ currentTranslationLanguage: 'disabled' })
  open()
  expect(await start()).toMatchObject({ currentTranslationLanguage: 'it' })
})

test('the defaults take back what the reader has set, and nothing else', async () => {
  // The place in the issue, the buttons, the login and the time of the last use are no preferences
  // and have to survive.
  const kept = {
    sample_lastIssue: '20240305',
    sample_lastPageNumber: '7',
    layout_sample: '{"main":[]}',
    sample_username: 'ann',
    lastOperationTimestamp: '1700000000000',
  }
  const config = await start({ ...kept, cssTheme: 'dark', limit: '8', readers_prefEdi: 'North' })
  config.setValue('sample_password', 'correct horse')
  config.setValue('favoriteEdition', 'North|sample-xp-north')
  config.setFullscreen(true, false)
  config.setAccessibilityMode(true)
  config.setValue('fontSize', 150)

  await config.restoreDefaults()
  const defaults = { cssTheme: '', limit: 4, prefEdi: '', favoriteEdition: '', fontSize: 100 }
  // Looks at the running config and at a restarted one, since a value could be reset in memory and
  // still be stored.
  for (const state of [config, await start()])
    expect(state).toMatchObject({
      ...defaults,
      accessibilityModeEnabled: false,
      articleFullscreen: { portrait: false },
    })
  expect(await StorageUtils.multiGet('folivox')).toMatchObject(kept)
  expect(await config.getValue('sample_password')).toBe('correct horse')
})

test('a reader can want no favourite edition, whatever the paper says', async () => {
  open({ favoriteEdition: 'North|sample-xp-north' })
  const config = await start()
  expect(config.getFavEdiSync()).toBe('North')
  // An empty text is a choice and has to be stored as such. If it counted as nothing stored, the
  // paper's "North" would come back at the next start.
  config.setValue('favoriteEdition', '')
  expect((await start()).getFavEdiSync()).toBeUndefined()
})

test('a theme that a page sets restarts the app once it is stored', async () => {
  const config = await start()
  // The listener has to be in place before the theme is set. It reads the storage at the moment of
  // the restart, which shows that the theme was written first.
  const stored = new Promise(resolve => {
    NavigationService.onRestart(() => resolve(FolivoxHelper.getItem('cssTheme')))
  })
  config.setValue('cssTheme', 'dark')
  expect(await stored).toBe('dark')
})

test('the hint for two fingers comes as often as the paper says, and never after the gesture', async () => {
  const config = await start()
  // The sample paper allows two hints. Asking counts as showing, so the third answer is no, and
  // the count also holds for the next start.
  expect([1, 2, 3].map(() => config.shouldShowTwoFingersTapHint())).toEqual([true, true, false])
  expect((await start()).shouldShowTwoFingersTapHint()).toBe(false)
})

// The sizes end at 75 and 250; with cycle a step beyond one end leads to the other, without it the
// size stays. 110 is no step of its own: forwards it goes to 75, backwards to 100.
test.each<[size: number, reverse: boolean, cycle: boolean, next: number]>([
  [100, false, true, 125],
  [250, false, true, 75],
  [250, false, false, 250],
  [110, false, true, 75],
  [100, true, true, 85],
  [75, true, true, 250],
  [75, true, false, 75],
  [110, true, true, 100],
])('from %s, reverse %s, cycle %s, pictures go to %s', async (size, reverse, cycle, next) => {
  const config = await start({ graphSize: String(size) })
  expect(config.toggleGraphSize(reverse, cycle)).toBe(next)
  expect(await FolivoxHelper.getItem('graphSize')).toBe(String(next))
})

test.each([
  ['North|sample-xp-north', 'North', 'sample-xp-north'],
  ['North', 'North', undefined],
  ['', undefined, undefined],
])('the favourite edition "%s"', async (favoriteEdition, edition, pSetup) => {
  const config = await start()
  // Written past the running config, which therefore knows nothing of it yet. The methods that
  // return promises read the storage and find it.
  await FolivoxHelper.setItem('favoriteEdition', favoriteEdition)
  expect(config.getFavEdiSync()).toBeUndefined()
  expect([await config.getFavEdi(), await config.getFavEdiPSetup()]).toEqual([edition, pSetup])
})

test.each([
  ['its own paper', {}, 'North'],
  ['an extra paper', { pSetup: 'sample-xp-south' }, 'North'],
  ['another paper', { pSetup: 'weekly' }, undefined],
  ['a stranger’s paper of the same name', { paper: 'smp@1a2b3c4d' }, undefined],
])('the favourite edition in %s', async (_, setup, expected) => {
  const config = await start({ favoriteEdition: 'North|sample-xp-north' })
  // The paper changes after the start, so the answer has to depend on the paper that is open when
  // the question is asked.
  open(setup)
  expect(config.getOwnFavEdi()).toBe(expected)
})

test('the native options page hears of a new favourite edition', async () => {
  open({ showNativeOptionsPage: true })
  const tell = vi.fn()
  // A copy with one method replaced, so the package itself stays unchanged. The page is told only
  // the part before the bar.
  const Methods = { ...newsstandPackage.Methods, setFavoriteEdition: tell }
  OptionalPackages.modules.NativeOptionsPage = { ...newsstandPackage, Methods }
  ;(await start()).setValue('favoriteEdition', 'North|sample-xp-north')
  expect(tell).toHaveBeenCalledWith('North')
})

test('the preferred edition is that of the paper’s readers until it is reset', async () => {
  const config = await start({ readers_prefEdi: 'North' })
  // This config has not run init(), and without a name it has no preferred edition to give. With
  // the readers' name it finds the stored one.
  expect(await new FolivoxConfig().getPrefEdi()).toBeUndefined()
  expect(await new FolivoxConfig().getPrefEdi('readers')).toBe('North')
  await config.resetPrefEdi()
  expect(await config.getPrefEdi('readers')).toBeUndefined()
})

test('each paper setup has its own buttons', async () => {
  const config = await start()
  // Text that is no valid JSON has to give an empty layout, while a setup for which nothing is
  // stored gives undefined.
  await paperCopies.buttons.setText('broken', '{')
  config.setLayout('sample', { main: ['search'] })
  expect(await config.getLayout('sample')).toEqual({ main: ['search'] })
  expect(await config.getLayout('broken')).toEqual({})
  expect(await config.getLayout('other')).toBeUndefined()
})

test('who has read one paper just now may have been away from another one for days', async () => {
  // Only in this state is a time recorded, as the next test shows.
  DeviceUtils.setCurrentAppState('active')
  const config = await start()
  await config.setLastOperationTimestamp()
  // The time belongs to the paper setup: the other one begins at 0, and the first finds its own
  // again on return.
  open({ pSetup: 'other' })
  expect((await start()).lastOperationTimestamp).toBe(0)
  open()
  expect((await start()).lastOperationTimestamp).toBeGreaterThan(0)
})

test('only what happens in the foreground counts as the reader’s', async () => {
  const config = await start()
  // The state is set after the start, so it has to be looked up at each call.
  DeviceUtils.setCurrentAppState('background')
  config.setLastOperationTimestamp()
  expect(config.lastOperationTimestamp).toBe(0)
  DeviceUtils.setCurrentAppState('active')
  config.setLastOperationTimestamp()
  expect((await start()).lastOperationTimestamp).toBeGreaterThan(0)
})
