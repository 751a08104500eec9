/*
 * Checks the addresses built for the options page and what is read back out of such addresses.
 * Tests that build a page address first put a paper in place with setSettings, since the base
 * address and the reader's parameters come from the active setup. The app object and the launch
 * settings are shared, so both are put back after each test.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { setLaunchSettings } from '../../host/launch/LaunchSettings'
import { app } from '../core/AppValues'
import { getFolivoxConfig } from '../core/Services'
import { setSettings } from '../store/testSettings'
import { LoginStatus } from './LoginStatus'
import { OptionspageConfig } from './OptionspageConfig'
import { OptionspageUtils, tabs } from './OptionspageUtils'
import { setupWith } from './settings/paperSettings'

/**
 * Copied before any test runs. Object.assign later writes these values back into the same app
 * object, which the tested code reads too.
 */
const before = { ...app }
const page = 'http://paper.example:81/optionspage.stable.3.1/initpage.php'

afterEach(() => {
  vi.restoreAllMocks()
  setLaunchSettings()
  Object.assign(app, before)
})

function pageAt(baseURL: string, VMUID?: string | number) {
  const optionspageConfig = new OptionspageConfig({ mode: 2, baseURL, coordinatesString: '', modal: false })
  const loginStatus = new LoginStatus()
  Object.assign(loginStatus, { VMUID })
  return setupWith({ pSetup: 'sample', optionspageConfig, loginStatus })
}

/**
 * The order matters, as whole addresses are compared: it follows the order in which
 * getDefaultParams lists its keys.
 */
const reader =
  'pSetup=sample&MACHINEID=device-1&useDB=1&ver=1.0&isDebug=false&network=2&isPhone=1&limit=4&connectivity=0&accessibilityMode=0&isAndroid=1'

// A later spread changes a value but keeps the key's first position, so pSetup=north and network=1
// stay where the defaults stood. An undefined limit drops out of the query, and an empty VMUID is
// not added at all.
test.each([
  ['none', page, undefined, {}, `tab=home&${reader}`],
  [
    'a login and parameters',
    `${page}?x=a%20b`,
    1001,
    { issue: '1&2' },
    `tab=home&${reader}&VMUID=1001&x=a%20b&issue=1%262`,
  ],
  [
    'others in place of its own',
    `${page}?pSetup=north`,
    '',
    { network: '1', limit: undefined },
    `tab=home&${reader}`
      .replace('=sample', '=north')
      .replace('network=2', 'network=1')
      .replace('&limit=4', ''),
  ],
])('the page is told who asks; with %s', (_, baseURL, VMUID, getParams, query) => {
  Object.assign(app, { machineId: 'device-1', appVersionName: '1.0', isDebug: false })
  Object.assign(getFolivoxConfig(), { network: '2', limit: 4, connectivity: 0 })
  setSettings(pageAt(baseURL, VMUID))
  expect(OptionspageUtils.getHomeTabUrl(getParams)).toBe(`${page}?${query}`)
})

test('the page is told what the device is', () => {
  setLaunchSettings({ system: 'ios', tablet: true, screenReader: true })
  Object.assign(app, { isKindle: true })
  expect(OptionspageUtils.getDefaultParams()).toMatchObject({
    isXcode: 1,
    isPhone: 0,
    isKindle: 1,
    accessibilityMode: '1',
  })
})

// No tab is passed for a custom address, so its own tab=x survives; the fragment is dropped.
test('an address of its own is opened like the tabs', () => {
  setSettings(pageAt(page))
  const url = new URL(OptionspageUtils.getCustomUrl('https://pages.example?tab=x#top', { issue: 1 }))
  expect(url.origin + url.pathname + url.hash).toBe('https://pages.example/')
  expect(Object.fromEntries(url.searchParams)).toMatchObject({ pSetup: 'sample', tab: 'x', issue: '1' })
})

test('without a paper there is no page', () => {
  setSettings({})
  expect(() => OptionspageUtils.getTabUrl(tabs.account)).toThrow()
})

// Only r and edition are removed before comparing, so both addresses in the first row shrink to
// tab=home, while a different tab still counts.
test.each([
  [`${page}?r=1&edition=Main&tab=home`, `${page}?tab=home&r=2`, true],
  [`${page}?tab=home`, `${page}?tab=help`, false],
])('%s and %s show the same page: %s', (url, otherUrl, expected) => {
  expect(OptionspageUtils.isSamePage(url, otherUrl)).toBe(expected)
})

// A known file name wins over the tab in the query. The file names are kept in a Map, so
// "constructor" finds nothing, where a plain object would return an inherited member.
test.each([
  [page, tabs.home],
  ['https://paper.example/o/ipad_connection.php?tab=archive', tabs.settings],
  ['https://paper.example/o/other.php?tab=archive', tabs.archive],
  ['https://paper.example/constructor', undefined],
  [undefined, undefined],
])('%s shows the tab %s', (url, tab) => {
  expect(OptionspageUtils.getTabByURL(url)).toBe(tab)
})

test.each([
  [page, 'optionspage.stable.3.1'],
  ['https://paper.example/opt.beta.2/', 'opt.beta.2'],
  ['https://paper.example/options/', 'n/a'],
  ['', 'n/a'],
])('%s has the version %s', (baseURL, version) => {
  expect(OptionspageUtils.optionPageVersion(pageAt(baseURL))).toBe(version)
})

// The separate edition is spread last and so replaces the X within extraParams. A malformed escape
// such as "100%" comes back as it was instead of throwing.
test.each([
  [
    { invalid: 1, extraParams: 'a=1&edition=X&b=c%20d', edition: 'Late%20Edition' },
    { invalid: 1, a: '1', b: 'c d', edition: 'Late Edition' },
  ],
  [{ edition: '100%' }, { edition: '100%' }],
  [undefined, {}],
])('a refused download %o is explained with %o', (errorParams, getParams) => {
  expect(OptionspageUtils.getOptionspageGetParams(errorParams)).toEqual(getParams)
})
