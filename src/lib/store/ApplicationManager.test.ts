/*
 * Checks how the packaged folder gets onto the device, what happens to its fonts, and which
 * version and logo count when the server has sent none. The tests share one application folder and
 * one fonts directory, so both are cleared after each test. They rest on the copy being made in
 * the temporary directory and moved into place only when it is complete.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { bundle } from '../../host/bundle/Bundle'
import { setLaunchSettings } from '../../host/launch/LaunchSettings'
import { FileUtils } from '../utils/FileUtils'
import { ApplicationManager } from './ApplicationManager'
import { VelmoraFileUtils } from './VelmoraFileUtils'

afterEach(async () => {
  await ApplicationManager.deleteApplicationFolder()
  await FileUtils.clearUnusedDownloadedFiles(VelmoraFileUtils.getFontsDirectory())
  setLaunchSettings()
  vi.restoreAllMocks()
})

test.each(['android', 'ios'] as const)('on %s the packaged folder is put in place once', async system => {
  setLaunchSettings({ system })
  if (system === 'ios') await bundle.fillMainBundle()
  const [folder, fonts] = [ApplicationManager.getDirectory(), VelmoraFileUtils.getFontsDirectory()]
  expect(await ApplicationManager.copyApplicationFolder()).toBe(true)
  expect(await FileUtils.exists(`${folder}/code/icons/camera.png`)).toBe(true)

  // The second call finds the folder and returns before placeFolder(), which would empty the fonts
  // directory and take mine.ttf with it.
  await FileUtils.write(`${folder}/mark`, '')
  await ApplicationManager.makeFontsDirectory()
  await FileUtils.write(`${fonts}mine.ttf`, '')
  expect(await ApplicationManager.copyApplicationFolder()).toBe(true)
  expect([await FileUtils.exists(`${folder}/mark`), await FileUtils.exists(`${fonts}mine.ttf`)]).toEqual([
    true,
    true,
  ])

  expect(await ApplicationManager.deleteApplicationFolder()).toBe(true)
  expect(await ApplicationManager.deleteApplicationFolder()).toBe(false)
})

test('packaged fonts take the place of all fonts, and half a copy that of nothing', async () => {
  await ApplicationManager.makeFontsDirectory()
  await FileUtils.write(`${VelmoraFileUtils.getFontsDirectory()}old.ttf`, '')
  const copying = vi.spyOn(bundle, 'copyPackaged')
  copying.mockImplementation(async (folder, directory) => {
    await FileUtils.write(`${directory}/${folder}/fonts/new.ttf`, '')
    // The mock counts a call before its body runs, so the first copy breaks off with only a font
    // in it and the second goes through.
    if (copying.mock.calls.length === 1) throw new Error('the device is full')
    await FileUtils.write(`${directory}/${folder}/code/icon.png`, '')
  })
  expect(await ApplicationManager.copyApplicationFolder()).toBe(false)
  expect(await FileUtils.exists(ApplicationManager.getDirectory())).toBe(false)
  expect(await FileUtils.getFiles(VelmoraFileUtils.getFontsDirectory())).toEqual(['old.ttf'])

  expect(await ApplicationManager.copyApplicationFolder()).toBe(true)
  expect(await FileUtils.getFiles(VelmoraFileUtils.getFontsDirectory())).toEqual(['new.ttf'])
  // The fonts were moved out of the copy before it took its place, so only code is left.
  expect(await FileUtils.getFiles(ApplicationManager.getDirectory())).toEqual(['code'])
})

test('the version of what the server has replaced is kept with it', async () => {
  expect(await ApplicationManager.getHybridVersion()).toBe('-1')
  await ApplicationManager.sign(ApplicationManager.getDirectory(), 'a paper', '17')
  expect(await ApplicationManager.getHybridVersion()).toBe('17')
})

test('an edition has its own logo, or the paper’s', async () => {
  const header = `${ApplicationManager.getHybridDirectory()}/header`
  await FileUtils.write(`${header}/logo_zurichnord.gif`, '')
  // The space goes, ü becomes u and capitals become small, which gives zurichnord.
  expect(await ApplicationManager.getLogoPath('Zürich Nord')).toBe(`file://${header}/logo_zurichnord.gif`)
  // The first two end as an empty name, whose error getLogoPath() catches; the others have no logo
  // file.
  for (const edition of ['', ' ', 'Basel', '../../secret']) {
    expect(await ApplicationManager.getLogoPath(edition)).toBe(
      ApplicationManager.getDefaultArticleTextBanner(),
    )
  }
  expect(() => ApplicationManager.getEditionArticleTextBanner('')).toThrow('missing edition')
})
