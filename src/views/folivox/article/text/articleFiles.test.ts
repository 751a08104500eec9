/*
 * Writes pictures and style sheets to the device's storage and reads them back, to check that
 * names lead only to files inside the intended folder and that missing ones do no harm.
 */
import { expect, test } from 'vitest'
import { FolivoxDatabasesManager } from '../../../../lib/store/FolivoxDatabasesManager'
import { VelmoraFileUtils } from '../../../../lib/store/VelmoraFileUtils'
import { readCustomCss, retrieveArticleImage, storeArticleImage } from './articleFiles'

const PICTURE = btoa('a picture')

test('a picture is kept in the folder of its page, and nowhere else', async () => {
  const issue = FolivoxDatabasesManager.getNewspaperIssueDirectory('smp', '20240305')
  await VelmoraFileUtils.mkdir(`${issue}A01_0.pdf.0`)
  await storeArticleImage(PICTURE, 'smp', '20240305', 'A01_0.pdf.0', 'picture_1.jpg')
  expect(await retrieveArticleImage('smp', '20240305', 'A01_0.pdf.0', 'picture_1.jpg')).toBe(PICTURE)

  // The first three would land outside the page's folder. The last has a proper name, but its page
  // was never stored, so no folder exists for it.
  for (const [page, name] of [
    ['A01_0.pdf.0', '../escaped.jpg'],
    ['..', 'escaped.jpg'],
    ['.', 'escaped.jpg'],
    ['A02_0.pdf.0', 'picture_1.jpg'],
  ] as const) {
    await storeArticleImage(PICTURE, 'smp', '20240305', page, name)
    expect(await retrieveArticleImage('smp', '20240305', page, name)).toBeUndefined()
  }
  // Reading refuses the same names as writing, so only a look at the disk shows that nothing was
  // written.
  expect(await VelmoraFileUtils.exists(`${issue}escaped.jpg`)).toBe(false)
})

test("a paper's styles are read in their order, without those that are missing", async () => {
  const folder = `${VelmoraFileUtils.getApplicationBaseDirectory()}hybrid/css`
  await VelmoraFileUtils.mkdir(folder)
  await VelmoraFileUtils.write(`${folder}/one.css`, 'a{}')
  await VelmoraFileUtils.write(`${folder}/two.css`, 'b{}')
  // This file does exist one folder up, so its absence from the result comes from its name, not
  // from a missing file.
  await VelmoraFileUtils.write(`${VelmoraFileUtils.getApplicationBaseDirectory()}hybrid/secret.css`, 'c{}')
  expect(await readCustomCss('two,missing,../secret,one')).toBe('b{}a{}')
})
