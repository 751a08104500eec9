/*
 * Reads the diagnostic texts back as labels and values, and checks which lines appear for which
 * paper, device and settings. The settings are changed directly on the shared config object, and
 * each reading opens the main paper before the one to be shown.
 */
import { afterEach, expect, inject, test, vi } from 'vitest'
import { setLaunchSettings } from '../../host/launch/LaunchSettings'
import { NetworkUtils } from '../utils/NetworkUtils'
import { getContentManager } from './ContentManager'
import { networkLabel } from './diagnostics'
import { GlobalConfig } from './GlobalConfig'
import { getFolivoxConfig, getPaperSetupManager } from './Services'
import { openPaper } from './testPaper'

const paper = inject('paper')

afterEach(() => {
  vi.restoreAllMocks()
  setLaunchSettings()
})

/** The lines by their labels. */
async function readInfo(pSetup: string): Promise<Record<string, string>> {
  await openPaper(paper, 'sample')
  await getPaperSetupManager().init(pSetup, paper)
  const lines = GlobalConfig.getDeviceInfoText().split('\n').filter(Boolean)
  // Splits only at the colon that ends the capital letters of the label, so a later ": " stays in
  // the value. The leading space stays in the label.
  return Object.fromEntries(lines.map(line => line.split(/(?<=^ [A-Z0-9 ]+): /)))
}

test('the device information tells of the paper, the device and the reader’s modes', async () => {
  await openPaper(paper, 'sample')
  const config = getFolivoxConfig()
  await GlobalConfig.initUserConfig()
  await GlobalConfig.initFolivoxConfig()
  // The last download ran in mode 2 while 1 is set, so both modes are listed. The speed is cut
  // after three decimals: rounding would give 1234.568.
  Object.assign(config, { network: '1', lastDbNetwork: 2, lastDbDownloadSpeed: 1234.56789, graphSize: 125 })
  vi.spyOn(NetworkUtils, 'getIP').mockReturnValue('203.0.113.9')
  const info = await readInfo('sample')
  expect(info).toMatchObject({
    ' PSETUP': 'sample',
    ' DOMAIN': paper,
    ' IS ADDON': 'NO',
    ' MACHINEID': 'device-1',
    ' IP ADDRESS': '203.0.113.9',
    ' CONNECTION TYPE': 'wifi',
    ' PUSH TOKEN': '',
    ' EPAPER DOWNLOAD MODE': '3G',
    ' EPAPER LAST DB DOWNLOAD MODE': 'WiFi',
    ' EPAPER LAST DB DOWNLOAD SPEED': '1234.567 Kbps',
    ' FONT SIZE': '100%',
    ' GRAPH SIZE': '125%',
  })
  expect(JSON.parse(info[' SAFE AREA INSETS'] ?? '')).toEqual({ top: 0, bottom: 0, left: 0, right: 0 })
  expect(Object.keys(info).filter(label => label.includes('ACTIVE'))).toEqual([])

  // A tablet adds the two mode lines. The last mode is now 1, the same as the set one, so its line
  // goes away.
  setLaunchSettings({ tablet: true })
  Object.assign(config, {
    twoFingersTapToArticle: true,
    readModeEnabled: false,
    columnView: 0,
    lastDbNetwork: 1,
  })
  const onTablet = await readInfo('sample')
  expect(onTablet).toMatchObject({ ' ACTIVE EPAPER MODE': 'swipe', ' COLUMN MODE': 'disabled' })
  expect(onTablet).not.toHaveProperty([' EPAPER LAST DB DOWNLOAD MODE'])
})

test('another paper on the same server is told by what differs', async () => {
  // The addition after the name makes this another setup than "sample". The server is the same, so
  // there is no line for an active domain.
  const info = await readInfo('sample.optionPageUrl=https%3A%2F%2Fp')
  expect(Object.keys(info).filter(label => label.includes('ACTIVE'))).toEqual([
    ' ACTIVE PSETUP',
    ' ACTIVE SUB LAYOUT',
    ' ACTIVE OPTIONS PAGE',
  ])
})

// A mode that fits none of the three comes back as it is, here the empty one.
test.each([
  ['0', 'Roaming'],
  ['1', '3G'],
  ['2', 'WiFi'],
  ['', ''],
])('the download mode "%s" is called %s', (mode, label) => {
  expect(networkLabel(mode)).toBe(label)
})

test('the used space is that of the last look', () => {
  // This reading must come before the numbers are changed below, as it expects them untouched.
  expect(GlobalConfig.getUsedSpaceText()).toBe('\n USED SPACE: 0 Kb\n PAPERS: 0\n ISSUES: 0\n PAGES: 0\n')
  Object.assign(getContentManager(), { usedSpace: 2_500_000, numberOfIssuesDirs: 3 })
  expect(GlobalConfig.getUsedSpaceText()).toContain(' USED SPACE: 2.5 MB\n PAPERS: 0\n ISSUES: 3\n')
})
