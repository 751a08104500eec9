/*
 * Checks how the reader's settings are read, changed and kept from one start of the app to the
 * next. open decides which paper setup the code finds, and start writes stored texts, then builds
 * and loads a new UserConfig. Since the store is emptied only before each test, a second start
 * within a test acts as a restart and shows what has really been stored. Tests that involve the
 * printed edition's settings use the shared instances instead.
 */
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { setLaunchSettings } from '../../host/launch/LaunchSettings'
import { setupWith } from '../config/settings/paperSettings'
import { app } from '../core/AppValues'
import { EventRegister } from '../core/EventRegister'
import {
  getFolivoxConfig,
  getLocaleConfig,
  getPaperSetupManager,
  getRssIndexManager,
  getUserSettings,
  type PSetup,
} from '../core/Services'
import { PlatformUtils } from '../utils/PlatformUtils'
import { StorageUtils } from '../utils/StorageUtils'
import { UserConfig } from './UserConfig'
import { UserSettingsHelper } from './UserSettingsHelper'

const paper: Partial<PSetup> = {
  pSetup: 'sample',
  paper: 'smp',
  xpaper: 'smp',
  layoutStyle: 'sample',
  layoutSubStyle: 'base',
}

beforeEach(async () => {
  // The paper has to be set before any config is loaded, because many values depend on it or lie
  // under its name.
  open()
  await StorageUtils.clearAll(UserSettingsHelper.SP.name)
})

afterEach(async () => {
  vi.useRealTimers()
  vi.restoreAllMocks()
  setLaunchSettings()
  // The font scale is taken over from the launch settings only by this call, so it must follow
  // their reset; otherwise a test's scale would last into the next.
  await PlatformUtils.updateFontScale()
})

/** The main paper, the one that is open and that of the news feed are the same. */
function open(changes: Partial<PSetup> = {}): void {
  // Calling it again within a test replaces the setup, as if the reader had opened another paper.
  // The changes apply to the base paper, not to those of an earlier call.
  vi.spyOn(getPaperSetupManager(), 'getPSetupConfig').mockReturnValue(setupWith({ ...paper, ...changes }))
}

async function start(stored: Record<string, string> = {}) {
  for (const [key, value] of Object.entries(stored)) await UserSettingsHelper.setItem(key, value)
  // A new object rather than the shared one, so nothing can survive in memory and pass for stored.
  const config = new UserConfig()
  await config.init()
  return config
}

test('only a new layout of the same paper has its news loaded anew', async () => {
  ;(await start()).storeNewSubLayout()
  // Nothing is stored for this paper yet, so its different layout is no change. Back in the first
  // paper, "wide" with "base" differs from the stored "sample_base".
  open({ pSetup: 'other', layoutStyle: 'wide' })
  expect((await start()).appSubLayoutChanged).toBe(false)
  open({ layoutStyle: 'wide' })
  expect((await start()).appSubLayoutChanged).toBe(true)
})

// The versions begin at -1 because 0 is a real version, which would otherwise count as seen
// already.
test('a fresh installation', async () => {
  expect(await start()).toMatchObject({
    userDefinedStartupMode: undefined,
    userDefinedStartupModeTimestamp: '',
    previousAppModeSelectionVersion: -1,
    shouldShowSelectionScreen: false,
    allowFontScaling: true,
    fontSize: 100,
    landingPageVersionSeen: -1,
    pushNotificationsEnabled: true,
    startedAsTablet: false,
    appSubLayoutChanged: false,
    userShowedHints: [],
    maxShareCounters: {},
    selectedMyHomeCategories: [],
    notificationEmail: '',
    enableDebugOverlay: app.enableDebugger,
    layout: { id: 'grid', text: 'Grid', icon: 'view-grid' },
  })
})

test('the names of the news’ layouts follow the paper’s language', async () => {
  const { layout } = await start()
  // Registered before the language changes, so that it is put back even if the test fails; other
  // tests expect the name "Grid".
  onTestFinished(() => getLocaleConfig().init(setupWith({})))
  await getLocaleConfig().init({ ...setupWith({}), language: '2' })
  // The layout was fetched before the language changed, so its name has to be looked up when it is
  // read, not copied at the start.
  expect(layout?.text).toBe('Raster')
})

// Switches are stored as 0 and 1, so the text "false" doesn't switch anything off. A size of 0
// falls back to 100, and broken JSON gives an empty record instead of a failed start.
test.each<[key: string, text: string, field: keyof UserConfig, unknown]>([
  ['landingPageVersionSeen', '0', 'landingPageVersionSeen', 0],
  ['allowFontScaling', 'false', 'allowFontScaling', true],
  ['allowFontScaling', '0', 'allowFontScaling', false],
  ['fullScreenFontScale', '0', 'fontSize', 100],
  ['startedAsTablet', '1', 'startedAsTablet', true],
  ['previousAppSubLayout_sample', 'sample_old', 'appSubLayoutChanged', true],
  ['previousAppSubLayout_sample', 'sample_base', 'appSubLayoutChanged', false],
  ['maxSharesCounters', '{', 'maxShareCounters', {}],
  ['userShowedHints', 'zoom;index', 'userShowedHints', ['zoom', 'index']],
])('the stored %s "%s" gives %s %o', async (key, text, field, value) => {
  expect((await start({ [key]: text }))[field]).toEqual(value)
})

test('the side that an earlier version kept for all papers goes to the open one', async () => {
  const shared = { userDefinedStartupMode: 'rss', userDefinedStartupModeTimestamp: '20240101000000' }
  const moved = { ...shared, startInRss: true }
  // The first start moves the shared choice to the open paper and removes the shared key. The
  // second finds it there without being given anything.
  expect(await start(shared)).toMatchObject(moved)
  expect(await start()).toMatchObject(moved)
  expect(await UserSettingsHelper.getItem('userDefinedStartupMode')).toBeUndefined()
  // The paper has its own choice by now, so a shared one that turns up again doesn't replace it.
  expect((await start({ userDefinedStartupMode: 'folivox' })).userDefinedStartupMode).toBe('rss')
  open({ paper: 'other' })
  expect((await start()).userDefinedStartupMode).toBeUndefined()
})

const RULE = '20240105120000'
const both = { rssIsEnabled: true, foliVoxIsEnabled: true }

// Both results are values of startInRss. The rule counts only if the paper has both sides: 0
// starts with the news, 1 with the edition, 2 with the news on phones only, 3 with the news on
// tablets only. A reader's choice beats the rule unless the rule is newer. A choice without a time
// counts as older, and a rule whose time is still to come doesn't count yet.
test.each<
  [
    string,
    setup: Partial<PSetup>,
    choice: [side?: string, time?: string],
    onPhone: boolean,
    onTablet: boolean,
  ]
>([
  ['of a paper with a news feed only', { rssIsEnabled: true, startupMode: '1' }, [], true, true],
  ['of a paper without', { foliVoxIsEnabled: true, startupMode: '0' }, [], false, false],
  ['by the rule 0', { ...both, startupMode: '0' }, [], true, true],
  ['by the rule 1', { ...both, startupMode: '1' }, [], false, false],
  ['by the rule 2', { ...both, startupMode: '2' }, [], true, false],
  ['by the rule 3', { ...both, startupMode: '3' }, [], false, true],
  ['by choice', { ...both, startupMode: '0' }, ['folivox'], false, false],
  [
    'by a choice older than the rule',
    { ...both, startupMode: '0', startupModeTimestamp: RULE },
    ['folivox', '20240101000000'],
    true,
    true,
  ],
  [
    'by a choice at no known time',
    { ...both, startupMode: '0', startupModeTimestamp: RULE },
    ['folivox'],
    true,
    true,
  ],
  [
    'by a choice newer than the rule',
    { ...both, startupMode: '0', startupModeTimestamp: RULE },
    ['folivox', '20240106000000'],
    false,
    false,
  ],
  [
    'by an old choice before a rule to come',
    { ...both, startupMode: '0', startupModeTimestamp: '20990101000000' },
    ['folivox', '20240101000000'],
    false,
    false,
  ],
])('the start %s', async (_, setup, [side = '', time = ''], onPhone, onTablet) => {
  open(setup)
  // Rows without a choice store empty texts, which must be treated like no choice at all.
  const stored = { userDefinedStartupMode: side, userDefinedStartupModeTimestamp: time }
  expect((await start(stored)).startInRss).toBe(onPhone)
  setLaunchSettings({ tablet: true })
  expect((await start(stored)).startInRss).toBe(onTablet)
})

test('a chosen side counts at once, and until it is reset', async () => {
  const config = await start()
  config.setRssAsStartupMode()
  expect(config.startInRss).toBe(true)
  expect((await start()).startInRss).toBe(true)
  config.resetStartupMode()
  // The reset leaves the running app on its side; only the next start follows the paper again.
  expect(config.startInRss).toBe(true)
  expect((await start()).startInRss).toBe(false)
})

test('the page for choosing a side shows once for each version, and until a side is chosen', async () => {
  open({ appModeSelectionPageEnabled: true, appModeSelectionPageVersion: 0 })
  // Looking whether it has to show doesn't count.
  for (const config of [await start(), await start()]) expect(config.shouldShowSelectionScreen).toBe(true)
  const config = await start()
  config.setSelectionScreenShown()
  // Having been shown isn't enough while no side is chosen, so the page comes back. Once one is
  // chosen it stays away until the version rises from 0 to 1, and then a single showing is enough.
  expect((await start()).shouldShowSelectionScreen).toBe(true)
  config.setFolivoxAsStartupMode()
  expect((await start()).shouldShowSelectionScreen).toBe(false)
  open({ appModeSelectionPageEnabled: true, appModeSelectionPageVersion: 1 })
  const restarted = await start()
  expect(restarted.shouldShowSelectionScreen).toBe(true)
  restarted.setSelectionScreenShown()
  expect((await start()).shouldShowSelectionScreen).toBe(false)
})

// The paper's list decides what is offered and in which order; an empty one offers all three.
// Unknown names are dropped, and if none remains, all are offered again. A choice that isn't
// offered gives way to the first layout, and toggling goes from the last to the first: from "card"
// to "grid" in the last row.
test.each([
  ['', 'list', ['grid', 'list', 'card'], 'list', 'card'],
  ['card,grid', 'list', ['card', 'grid'], 'card', 'grid'],
  ['mosaic,grid', 'card', ['grid'], 'grid', 'grid'],
  ['mosaic', 'card', ['grid', 'list', 'card'], 'card', 'grid'],
])('of the layouts "%s" and the choice %s', async (availableLayouts, chosen, offered, current, next) => {
  // The index is fetched before the spy takes over, since the mocked method returns this same
  // object.
  const index = getRssIndexManager().getIndex()
  vi.spyOn(getRssIndexManager(), 'getIndex').mockReturnValue(Object.assign(index, { availableLayouts }))
  const config = await start({ userStartupLayout: chosen })
  expect(config.layoutsAvailable.map(({ id }) => id)).toEqual(offered)
  expect(config.layout?.id).toBe(current)
  expect(config.toggleLayout()?.id).toBe(next)
  expect(config.getLayout()?.id).toBe(next)
  expect((await start()).layout?.id).toBe(next)
})

test.each([
  [1.5, true, 162.5],
  [0.5, true, 87.5],
  [1.5, false, 125],
])('texts and pictures at the device’s text size %s, allowed %s', async (fontScale, isAllowed, size) => {
  setLaunchSettings({ fontScale })
  await PlatformUtils.updateFontScale()
  // The shared settings are needed here, because getGraphSize asks them whether sizes may follow
  // the device.
  const config = getUserSettings()
  config.toggleAllowFontScaling(isAllowed)
  config.setFontSize(125)
  getFolivoxConfig().setGraphSize(125)
  expect([config.getFontSize(), getFolivoxConfig().getGraphSize()]).toEqual([size, size])
})

test('open articles follow each change of their size', async () => {
  const config = await start()
  const heard = vi.fn()
  const listener = EventRegister.on('TOGGLE_FULLSCREEN_FONT_SIZE', heard)
  for (const change of [
    () => config.setFontSize(150),
    () => config.toggleFontSize(),
    () => config.toggleAllowFontScaling(),
  ]) {
    // Cleared before each change, so every one has to tell the articles exactly once by itself.
    heard.mockClear()
    change()
    expect(heard).toHaveBeenCalledOnce()
  }
  EventRegister.rm(listener)
})

test('the reader is asked whether texts follow the device', async () => {
  const config = await start()
  const listener = EventRegister.on('SHOW_ALERT', ({ buttons, options }) => {
    expect(options.cancelable).toBe(false)
    // The first button declines. The answer is stored along with the fact that the reader was
    // asked, so a refusal differs from never having answered.
    buttons[0]?.onPress?.()
  })
  expect(await config.showAllowFontScalingModal()).toBe(false)
  EventRegister.rm(listener)
  expect(await start()).toMatchObject({ allowFontScaling: false, userAlreadySetAllowFontScale: true })
})

test('a hint is kept once', async () => {
  const config = await start()
  config.setShowedHint('zoom')
  config.setShowedHint('index')
  config.setShowedHint('zoom')
  // The repeated hint neither appears twice nor moves to the end.
  expect((await start()).userShowedHints).toEqual(['zoom', 'index'])
  expect(['zoom', 'other'].map(key => config.isHintShown(key))).toEqual([true, false])
})

test('shares count for a day', async () => {
  // Only the date is faked, so timers that the store may wait for still run. Months count from 0,
  // which makes this 5 March 2024.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2024, 2, 5) })
  const config = await start()
  await config.incrementShareCounters('20240305', 'Main')
  await config.incrementShareCounters('20240305', 'Main')
  await config.incrementShareCounters('20240304', 'Main')
  const next = await start()
  // Each issue counts for itself: the share of 20240304 doesn't add to the two of 20240305.
  expect(next.getShareCounters('20240305', 'Main')).toBe(2)
  expect(next.getShareCounters('20240305', 'North')).toBe(0)

  vi.setSystemTime(new Date(2024, 2, 6))
  // The same object gives 0 the next day, so the day is compared on reading and not only at the
  // start.
  expect(next.getShareCounters('20240305', 'Main')).toBe(0)
  await next.incrementShareCounters('20240305', 'Main')
  // Counts lie under paper, edition, issue and day of sharing. The new day replaces the old one,
  // so the record doesn't grow.
  expect(next.maxShareCounters.smp?.Main?.['20240305']).toEqual({ 20240306: 1 })
})

test('the reader’s own page keeps its categories, also those of an earlier version', async () => {
  const config = await start({ selectedMyHomeCategories: '["sport"]' })
  expect(config.selectedMyHomeCategories).toEqual([])
  await config.migrateSelectedMyHomeCategories()
  config.addSelectedMyHomeCategory('local')
  config.addSelectedMyHomeCategory('local')
  expect((await start()).selectedMyHomeCategories).toEqual(['sport', 'local'])
  config.removeSelectedMyHomeCategory('sport')
  // A second migration must not bring back "sport", which the reader has removed since.
  await config.migrateSelectedMyHomeCategories()
  expect((await start()).selectedMyHomeCategories).toEqual(['local'])
  // A paper of the same name on another server
  open({ paper: 'smp@1a2b3c4d' })
  expect((await start()).selectedMyHomeCategories).toEqual([])
})

test('tags that the paper adds to its offer are chosen', async () => {
  open({ pushTags: 'a=Local' })
  const config = await start()
  expect(config.userDefinedPushTags).toBe('a=Local')
  // The reader chooses nothing from the offer "a=Local". When "b=Sport" joins, only that is
  // chosen, and his refusal of the first holds. The second start shows that the addition is kept.
  config.setUserDefinedPushTags('', 'a=Local')
  open({ pushTags: 'a=Local&b=Sport' })
  expect((await start()).userDefinedPushTags).toBe('b=Sport')
  expect((await start()).userDefinedPushTags).toBe('b=Sport')
})

test('another paper can take the place of the app’s own until it is reset', async () => {
  const config = await start()
  config.setNotificationEmail('demo@paper.example')
  expect((await start()).notificationEmail).toBe('demo@paper.example')
  // Called apart from its object, as a handler would be, so the method mustn't need to be called
  // on the config.
  const { resetNotificationEmail } = config
  resetNotificationEmail()
  expect((await start()).notificationEmail).toBe('')
})

test('plain preferences last', async () => {
  const config = await start()
  config.setPushNotificationsState(false)
  config.setStartedAsTablet(true)
  config.setLastEpaperLayoutConfig('0_sample_1_0')
  config.setResetConsentDate('20240306')
  config.setEnableDebugOverlay(true)
  config.setForceLayoutSubStyle('dark')
  config.tutorialAlreadyShowTrue()
  config.storeNewSubLayout()
  const expected = {
    pushNotificationsEnabled: false,
    startedAsTablet: true,
    lastEpaperLayoutConfig: '0_sample_1_0',
    resetConsentDate: '20240306',
    enableDebugOverlay: true,
    forceLayoutSubStyle: 'dark',
    tutorialAlreadyShown: true,
  }
  expect(config).toMatchObject(expected)
  expect(await start()).toMatchObject(expected)
  expect(app.enableDebugger).toBe(true)
  // The overlay also switches a value of the whole app, which a cleared store doesn't reset, so it
  // is turned off by hand.
  config.setEnableDebugOverlay(false)

  await config.resetLastEpaperLayoutConfig()
  await config.deleteResetConsentDate()
  expect(await start()).toMatchObject({ lastEpaperLayoutConfig: undefined, resetConsentDate: '' })
})
