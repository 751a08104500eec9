/*
 * Runs small setups, records from a key to its text, through `readPaperSettings` and checks the
 * settings that come out. The first test changes one key at a time to find keys without any
 * effect, the table pins single rules and defaults, and the last two cover the user agent on iOS
 * and debug mode. Device and debug flag are global state that settings consult while they are
 * read, so each test sets them before it calls `read`.
 */
import { afterEach, expect, test } from 'vitest'
import { setLaunchSettings } from '../../../host/launch/LaunchSettings'
import { app } from '../../core/AppValues'
import { JSUtils } from '../../utils/JSUtils'
import { FeedbackConfig } from '../FeedbackConfig'
import { getDifferences } from '../paperSetupChanges'
import { AdobeAnalyticsConfig } from '../trackers/AdobeAnalyticsConfig'
import { BlueConicConfig } from '../trackers/BlueConicConfig'
import { ChartbeatConfig } from '../trackers/ChartbeatConfig'
import { MatomoConfig } from '../trackers/MatomoConfig'
import { MatomoTrackerConfig } from '../trackers/MatomoTrackerConfig'
import { keys } from './keys'
import { type PaperSettings, readPaperSettings } from './paperSettings'

type Setup = Record<string, string>

const phone = { tablet: false }
const tablet = { tablet: true }
const appleTablet = { system: 'ios', tablet: true } as const

// A debug flag left on would make settings such as `useCarMode` true whatever their text says, and
// a device left over would change the next test's defaults.
afterEach(() => {
  setLaunchSettings()
  app.isDebug = false
})

/**
 * A key that the setup lacks reads as an empty text, which lets the setting's default apply.
 */
const read = (setup: Setup) => readPaperSettings(key => setup[key] ?? '')

test('every key of a setup steers a setting', async () => {
  /** Lets settings count that others can switch off. */
  const setup = { protectSite: '1', twoFingersTapToArticle: '1', changeUserAgentForOAuth: '1' }
  // These take their keys from the setup in their own `init`; without them those keys would stay
  // idle below.
  const SubConfigs = [
    FeedbackConfig,
    AdobeAnalyticsConfig,
    BlueConicConfig,
    ChartbeatConfig,
    MatomoConfig,
    MatomoTrackerConfig,
  ]
  // The change is spread last, so it also overrides the base setup: `protectSite` can go from "1"
  // to "0". The configs are built anew each time and land in the result under their indices, 0 to
  // 5.
  const readAll = async (change: Setup = {}) => {
    const values = { ...setup, ...change }
    const subConfigs = SubConfigs.map(SubConfig => new SubConfig('sample', 'paper.example'))
    for (const config of subConfigs) await config.init(values)
    return { ...read(values), ...subConfigs }
  }
  // The consent services read their own keys; the login and the network get these two.
  const { app_tracking_transparency, iubenda, osano, user_ip, preview_token, ...others } = keys
  // Some keys sit in nested groups, such as `background_color_article.selected`, hence the
  // flattening.
  const idle = new Set(Object.values(JSUtils.flattenObject(others)).map(String))

  // Some keys count on one kind of device only: `scrollTilesPhone` on phones, `scrollTiles` on
  // tablets, the link of the notice about outside accounts on iOS.
  for (const device of [phone, tablet, appleTablet]) {
    setLaunchSettings(device)
    // Read again for each device, or differences between devices would pass for effects of a key.
    const before = await readAll()
    for (const key of idle) {
      // One value is not enough: "1" changes nothing where the default is 1, as with `hrFactor`,
      // but "7" does, and of these five only "[1,2]" is accepted as a pair of angles. Deleting
      // from the set during the loop is fine, and spares the key the next devices.
      for (const value of ['0', '1', '7', '{"a":1}', '[1,2]']) {
        if (getDifferences(before, await readAll({ [key]: value })).length > 0) idle.delete(key)
      }
    }
  }
  // Comparing the list instead of its size makes a failure name the idle keys.
  expect([...idle]).toEqual([])
})

// Only the settings named in a row are compared, and a row without a device runs as a phone.
// `fitPageType` adds up: 1 + 2 + 4 = 7 by default, 2 + 4 = 6 without the start.
test.each<[name: string, setup: Setup, expected: Partial<PaperSettings>, device?: object]>([
  [
    'the badge of premium articles',
    { machine: 'https://paper.example', layoutStyle: 'a' },
    { premiumIconURL: 'https://paper.example/eeLayout/a//images/webapp/velmora_premium_article.png' },
  ],
  ['no side without a mode', {}, { rssIsEnabled: false, foliVoxIsEnabled: false }],
  ['the printed edition by "0"', { rssIsEnable: '0' }, { rssIsEnabled: false, foliVoxIsEnabled: true }],
  ['both sides by "3"', { rssIsEnable: '3' }, { rssIsEnabled: true, foliVoxIsEnabled: true }],
  ['the server of sharp pictures', { machine: 'one' }, { machineForHR: 'one' }],
  ['pages upright and on the side', {}, { fitPageType: 7 }],
  ['pages upright only', { enableVmodeAndFitOrientation: '0' }, { fitPageType: 6 }],
  ['gestures without a choice', {}, { twoFingersTapToArticle: false, singleTapToZoom: false }],
  [
    'gestures chosen by the paper',
    { twoFingersTapToArticle: '1' },
    { twoFingersTapToArticle: true, singleTapToZoom: true },
  ],
  [
    'gestures that readers can’t choose',
    { enableAdvancedGesturesMode: '0', twoFingersTapToArticle: '0', singleTapToZoom: '0' },
    { twoFingersTapToArticle: true, singleTapToZoom: true },
  ],
  ['a zoom that can’t be', { zoomingFactor: '-5' }, { zoomingFactor: 100 }],
  ['any angle of a pan', { lockPanIfNotZoomedByDegrees: '[10]' }, { lockPanIfNotZoomedByDegrees: [0, 90] }],
  ['two angles', { lockPanIfNotZoomedByDegrees: '[10,80]' }, { lockPanIfNotZoomedByDegrees: [10, 80] }],
  ['thumbnails on phones', { scrollTiles: '1', scrollTilesPhone: '2' }, { scrollTiles: 2 }, phone],
  ['thumbnails on tablets', { scrollTiles: '1', scrollTilesPhone: '2' }, { scrollTiles: 1 }, tablet],
  ['no fixed bar on phones', { fixButtonsBarToBottom: '1' }, { fixButtonsBarToBottom: false }, phone],
  ['a mark that stays', { backgroundTimerArticleSelected: '0' }, { backgroundTimerArticleSelected: 0 }],
  ['a mark that fades', { backgroundTimerArticleSelected: 'x' }, { backgroundTimerArticleSelected: 3000 }],
  [
    'one colour for both marks',
    { backgroundColorArticleSelected: '1' },
    { backgroundColorArticleToSelect: '1' },
  ],
  ['the app’s own styles', {}, { cssFilesToAdd: 'csscustom' }],
  ['the paper’s styles', { cssFilesToAdd: 'a,b' }, { cssFilesToAdd: 'csscustom,a,b' }],
  ['the choice of tabs', { enableTabIndexMode: '1' }, { showTabIndexModeCustomization: true }],
  ['an open paper', { validateSite: '1' }, { protectSite: 0, validateSite: 0 }],
  ['a closed paper', { protectSite: '2', validateSite: '1' }, { protectSite: 2, validateSite: 1 }],
  ['the web view’s own user agent', { customUserAgentForOAuth: 'a' }, { overrideFoliVoxUserAgent: '' }],
  [
    'another user agent',
    { changeUserAgentForOAuth: '1', customUserAgentForOAuth: 'a' },
    { overrideFoliVoxUserAgent: 'a' },
  ],
  ['no notice before outside accounts', {}, { disableReaderAppModal: true, readerAppLearnMoreLink: '' }],
  ['a notice before outside accounts', {}, { disableReaderAppModal: false }, appleTablet],
  [
    'pictures that can’t be kept',
    { galleryDownloadEnabled: '1' },
    { galleryDownloadEnabled: false },
    appleTablet,
  ],
])('%s', (_, setup, expected, device = phone) => {
  setLaunchSettings(device)
  expect(read(setup)).toMatchObject(expected)
})

test('the system’s version ends the user agent on iOS', () => {
  setLaunchSettings(appleTablet)
  const { overrideFoliVoxUserAgent } = read({ changeUserAgentForOAuth: '1' })
  // Needs a digit or dot right after "Safari/", so a placeholder left unfilled fails.
  expect(overrideFoliVoxUserAgent).toMatch(/^Mozilla.* Safari\/[\d.]+$/)
})

// The flag wins over an explicit "0" as well as over a missing text, as with
// `useNativeAccessibility`.
test('debugging opens all modes', () => {
  app.isDebug = true
  expect(read({ useCarMode: '0', showNativeSettingsScreen: '0' })).toMatchObject({
    useNativeAccessibility: true,
    useCarMode: true,
    showNativeSettingsScreen: true,
  })
})
