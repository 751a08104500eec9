/*
 * Runs `loadAtStart` with single steps of `GlobalConfig` held back, to see which parts wait for
 * which. `hold` puts a step off until the function it returns is called; the tests let the steps
 * go in a chosen order and watch what has been called meanwhile.
 */
import { afterEach, expect, inject, test, vi } from 'vitest'
import { pause } from '../../../tools/pause'
import { losePatience } from '../utils/testPatience'
import { GlobalConfig } from './GlobalConfig'
import { ALL_PARTS, loadAtStart } from './paperParts'
import { getPaperSetupManager, getRssIndex, getUserSettings } from './Services'
import { openPaper } from './testPaper'

afterEach(() => vi.restoreAllMocks())

/** It goes on when the function is called that this gives. */
function hold(step: 'initLocale' | 'initRssIndex' | 'initUserConfig'): () => void {
  let goOn = () => {}
  const held = new Promise<void>(resolve => (goOn = resolve))
  // Called after `held` without the caller's arguments; once let go, later calls go straight
  // through.
  const original = GlobalConfig[step] as () => Promise<never>
  vi.spyOn(GlobalConfig, step).mockImplementation(() => held.then(original))
  return goOn
}

test('on a slow line nothing waits for texts but what is written in them', async () => {
  await openPaper(inject('paper'), 'sample.parts')
  const bringTexts = hold('initLocale')
  const [fonts, notices, buttons] = [
    vi.spyOn(GlobalConfig, 'initCustomFonts'),
    vi.spyOn(GlobalConfig, 'initAds'),
    vi.spyOn(GlobalConfig, 'initEpaperLayoutConfig'),
  ]
  const loaded = loadAtStart(ALL_PARTS)
  for (const part of [fonts, notices]) await vi.waitFor(() => expect(part).toHaveBeenCalled())
  // Buttons need texts; fonts and advertisements reach no further back than settings, menu and
  // news.
  expect(buttons).not.toHaveBeenCalled()
  bringTexts()
  await loaded
  expect(buttons).toHaveBeenCalled()
})

test('who begins with the news has their menu, however late it and his settings come', async () => {
  losePatience()
  await openPaper(inject('paper'), 'sample.parts2.disableRssAtStartup=0')
  // `loadMenu` asks `beginsWithNews` only after the settings have come, so this early value
  // mustn't decide how long the menu is waited for.
  getUserSettings().startInRss = false
  const [bringSettings, bringMenu] = [hold('initUserConfig'), hold('initRssIndex')]
  const isLoaded = vi.fn()
  const loaded = loadAtStart(ALL_PARTS).then(isLoaded)
  await pause(100)
  bringSettings()
  await pause(1500)
  expect(isLoaded).not.toHaveBeenCalled()
  bringMenu()
  await loaded
  expect(getRssIndex().drawerItems).not.toEqual([])
})

test('what a start has left out while another paper was open follows once the reader is back', async () => {
  const [server, own] = [inject('paper'), 'sample.parts3']
  await openPaper(server, own)
  const [bringTexts, bringMenu] = [hold('initLocale'), hold('initRssIndex')]
  const buttons = vi.spyOn(GlobalConfig, 'initEpaperLayoutConfig')
  const loaded = loadAtStart(ALL_PARTS)
  await getPaperSetupManager().load('sample.parts4', server, {}, true)
  bringTexts()
  // Time for the parts that need texts to notice the other paper and stay out. The held menu keeps
  // that round open until the reader is back; it then gives undefined, and `loadAtStart` begins
  // again.
  await pause(300)
  await getPaperSetupManager().load(own, server)
  bringMenu()
  await loaded
  expect(buttons).toHaveBeenCalled()
})
