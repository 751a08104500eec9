/*
 * Runs the bundle against the files that are really packaged and the browser's own storage, so
 * what one test stores or copies is still there for the next. The first test counts on no logic
 * having been chosen before it.
 */
import { expect, test } from 'vitest'
import { files } from '../files/Files.ts'
import { localImages } from '../images/LocalImages.ts'
import { bundle } from './Bundle.ts'

const target = files.directories.document

test('the choice of a fetched logic is kept', async () => {
  expect(await bundle.chosenLogic()).toEqual({ path: '', appVersion: '' })
  const choice = { path: `${target}/bundles/1_0/002/android.bundle`, appVersion: '1.0' }
  await bundle.chooseLogic(choice)
  expect(await bundle.chosenLogic()).toEqual(choice)
})

test('a packaged folder is copied with its name, and a missing one is refused', async () => {
  await bundle.copyPackaged('application', target)
  const icon = await files.readBytes(`${target}/application/code/icons/go.png`)
  expect(icon).toEqual(await bundle.readPackaged('application/code/icons/go.png'))
  // Fonts are packaged too, but only names that begin with "application/" may be copied.
  expect(await files.exists(`${target}/fonts`)).toBe(false)
  // "app" is the beginning of "application", yet no folder: the slash in the comparison tells them
  // apart.
  await expect(bundle.copyPackaged('app', target)).rejects.toThrow('No folder "app"')
  await expect(bundle.readPackaged('none.png')).rejects.toThrow('No file "none.png"')
})

test('the main bundle is filled once a build', async () => {
  await bundle.fillMainBundle()
  const font = `${files.directories.mainBundle}/fonts/Nunito-Light.ttf`
  expect((await files.stat(font)).size).toBeGreaterThan(50_000)

  // A second copy would overwrite this text. It stays because the stored build equals that of the
  // list.
  await files.write(font, 'changed')
  await bundle.fillMainBundle()
  expect(await files.read(font)).toBe('changed')
})

test('documents take packaged files in', async () => {
  const html = await localImages.embed(`<img src="file:///android_asset/application/code/icons/go.png">`)
  expect(html).toContain('data:image/png;base64,')
})
