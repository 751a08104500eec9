/*
 * Runs the file operations under the settings of either system and compares the paths and the
 * files they leave. The system chosen by setLaunchSettings decides every path, so each test sets
 * it before asking for one, and the hook below undoes it together with the spies.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { setLaunchSettings } from '../../host/launch/LaunchSettings'
import { links } from '../../host/links/Links'
import { share } from '../../host/share/Share'
import { zip } from '../../host/zip/Zip'
import { app } from '../core/AppValues'
import { VelmoraFileUtils } from './VelmoraFileUtils'

afterEach(() => {
  setLaunchSettings()
  vi.restoreAllMocks()
})

// On iOS the base folder is itself the cache directory, and passing things go to a temporary
// folder inside it.
test.each([
  ['android', '/documents', '/cache', ''],
  ['ios', '/cache', '/cache/temporary', '/cache/xcodeversion.txt'],
] as const)('on %s all lies below %s, and passing things below %s', (system, base, cache, marker) => {
  setLaunchSettings({ system })
  app.appVersionName = '5.12.3'
  expect([
    VelmoraFileUtils.getNewspaperBaseDirectory(),
    VelmoraFileUtils.getBundleDirectory(),
    VelmoraFileUtils.getDownloadedPdfDirectory(),
    VelmoraFileUtils.getDebugDirectory(),
    VelmoraFileUtils.getXCodeVersionFilename(),
  ]).toEqual([
    `${base}/folivoxvol/`,
    `${base}/bundles/5_12_3/`,
    `${cache}/downloaded_pdf`,
    `${cache}/debug_files/`,
    marker,
  ])
})

// Off iOS the name of the mark is empty, so nothing is unlinked. The second call on iOS finds no
// file and must still resolve.
test('the mark of earlier versions for iOS is removed there only', async () => {
  const mark = '/cache/xcodeversion.txt'
  await VelmoraFileUtils.write(mark, '1')
  await VelmoraFileUtils.clearOldVersionFiles()
  expect(await VelmoraFileUtils.exists(mark)).toBe(true)
  setLaunchSettings({ system: 'ios' })
  await VelmoraFileUtils.clearOldVersionFiles()
  await VelmoraFileUtils.clearOldVersionFiles()
  expect(await VelmoraFileUtils.exists(mark)).toBe(false)
})

test.each([
  ['android', '/cache/debug_files/folivoxvol.zip', true],
  ['ios', '/cache/folivoxvol.zip', false],
] as const)('on %s the stored issues are handed over in %s', async (system, archive, stays) => {
  setLaunchSettings({ system })
  const open = vi.spyOn(links, 'open').mockResolvedValue()
  const contents: string[] = []
  // The archive has to be read while it is being shared: on iOS it is deleted as soon as a
  // "shared" outcome returns.
  const sharing = vi.spyOn(share, 'share').mockImplementation(async ({ file }) => {
    const content = await zip.readEntry(file?.path ?? '', 'smp/20240305/A1/low.jpg')
    contents.push(new TextDecoder().decode(content))
    return 'shared'
  })
  // With no papers stored there is no archive, and the error ends inside the method. The rows have
  // different base folders, so the page written by one can't serve the other.
  await VelmoraFileUtils.zipAndCopyNewspaperBaseDirectory()
  expect(sharing).not.toHaveBeenCalled()

  const page = `${VelmoraFileUtils.getNewspaperBaseDirectory()}smp/20240305/A1/low.jpg`
  // The second round shows that a new archive replaces the one that stays on Android.
  for (const content of ['first', 'second']) {
    await VelmoraFileUtils.write(page, content)
    await VelmoraFileUtils.zipAndCopyNewspaperBaseDirectory()
  }
  expect(contents).toEqual(['first', 'second'])
  expect(await VelmoraFileUtils.exists(archive)).toBe(stays)
  expect(open.mock.calls.length > 0).toBe(!stays)
})
