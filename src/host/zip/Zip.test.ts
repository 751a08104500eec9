import { strFromU8, strToU8, type Zippable, zipSync } from 'fflate'
import { afterEach, beforeEach, expect, test } from 'vitest'
import { cdp } from 'vitest/browser'
import { files } from '../files/Files.ts'
import { zip } from './Zip.ts'

const home = `${files.directories.temporary}/test`
const archive = `${home}/archive.zip`
const target = `${home}/target`

beforeEach(() => files.write(`${target}/page/low.jpg`, 'old'))
afterEach(() => files.unlink(home))

/** All files under a folder with their texts, and its folders, by their paths from there. */
async function tree(folder: string): Promise<Record<string, string>> {
  const found: Record<string, string> = {}
  for (const { name, path, isDirectory } of await files.list(folder)) {
    if (!isDirectory) found[name] = await files.read(path)
    else
      for (const [inner, text] of Object.entries({ '': '', ...(await tree(path)) }))
        found[`${name}/${inner}`] = text
  }
  return found
}

const long = 'A line that comes again and again.\n'.repeat(50_000)

test('an archive unpacks into the folder and gives its names in order', async () => {
  const content: Zippable = {
    'page/': [new Uint8Array(), { level: 0 }],
    'secret.pdf': strToU8('secret'),
    'page/low.jpg': [strToU8('new'), { level: 0 }],
    './page/übersicht/große.txt': strToU8(long),
    'page/empty': new Uint8Array(),
  }
  await files.write(archive, zipSync(content))
  await files.write(`${target}/page/graph.jpg`, 'old')
  expect(await zip.unzip(archive, target)).toEqual(Object.keys(content))
  expect(await tree(target)).toEqual({
    'secret.pdf': 'secret',
    'page/': '',
    'page/low.jpg': 'new',
    'page/graph.jpg': 'old',
    'page/übersicht/': '',
    'page/übersicht/große.txt': long,
    'page/empty': '',
  })
})

test.each([
  [
    'a folder',
    home,
    { 'target/page/low.jpg': 'old', 'target/page/': '', 'target/': '', 'empty/': '', 'ü.txt': long },
  ],
  ['listed files', [`${home}/ü.txt`, `${target}/page/low.jpg`], { 'ü.txt': long, 'low.jpg': 'old' }],
])('%s comes out of an archive as it went in', async (_, source, content) => {
  await files.write(`${home}/ü.txt`, long)
  await files.mkdir(`${home}/empty`)
  const elsewhere = `${files.directories.document}/test`
  await zip.zip(source, `${elsewhere}/packed.zip`)
  expect((await files.stat(`${elsewhere}/packed.zip`)).size).toBeLessThan(long.length / 10)
  await zip.unzip(`${elsewhere}/packed.zip`, `${elsewhere}/unpacked`)
  expect(await tree(`${elsewhere}/unpacked`)).toEqual(content)
  await files.unlink(elsewhere)
})

const good = zipSync({ 'a.txt': strToU8(long), 'page/low.jpg': [strToU8('new picture'), { level: 0 }] })

/** Where the directory, at the archive's end, tells of the last entry. */
const LISTED = -22 - 46 - 'page/low.jpg'.length

const unusable: [string, Uint8Array, string][] = [
  ['climbs out', zipSync({ a: strToU8('a'), 'b/../../x': strToU8('x') }), 'would leave the folder'],
  ['starts at the root', zipSync({ a: strToU8('a'), '/x': strToU8('x') }), 'would leave the folder'],
  ['has backslashes', zipSync({ a: strToU8('a'), '..\\x': strToU8('x') }), 'would leave the folder'],
  ['has a file as a folder', zipSync({ a: strToU8('a'), 'a/x': strToU8('x') }), 'both a file and a folder'],
  ['is cut short', good.subarray(0, -30), 'cut short'],
  ['lacks its beginning', good.subarray(100), 'cut short'],
  ['is a web page', strToU8('<h1>Not found</h1>'), 'no zip archive'],
  ['is empty', new Uint8Array(), 'no zip archive'],
  ['has a damaged packed file', good.with(60, 0xff).with(61, 0xff), 'a.txt is damaged'],
  [
    'has a damaged stored file',
    good.with(strFromU8(good, true).indexOf('new picture'), 0),
    'page/low.jpg is damaged',
  ],
  ['holds more than it says', good.with(LISTED + 24, 3), 'page/low.jpg is damaged'],
  ['is encrypted', good.with(LISTED + 8, 1), 'page/low.jpg is encrypted'],
  ['is packed in an unknown way', good.with(LISTED + 10, 9), 'unknown way'],
]

test.each(unusable)('an archive that %s changes nothing', async (_, content, message) => {
  await files.write(archive, content)
  await expect(zip.unzip(archive, target)).rejects.toThrow(message)
  await expectNothingChanged()
})

test('an archive that takes more than it may changes nothing', async () => {
  await files.write(archive, zipSync({ 'page/low.jpg': strToU8('new'), large: new Uint8Array(5_000_000) }))
  await expect(zip.unzip(archive, target, undefined, 4_000_000)).rejects.toThrow('it would take 5 MB')
  await expectNothingChanged()
})

test('an archive of nothing, made to fill the device, changes nothing', async () => {
  await files.write(archive, zipSync({ 'page/low.jpg': strToU8('new'), large: new Uint8Array(20_000_000) }))
  await expect(zip.unzip(archive, target)).rejects.toThrow('it would take 19 MB')
  await expectNothingChanged()
})

test('an archive too large for the device changes nothing', async () => {
  await files.write(archive, zipSync({ 'page/low.jpg': strToU8('new'), large: new Uint8Array(5_000_000) }))
  const setQuota = (quotaSize?: number) =>
    cdp().send('Storage.overrideQuotaForOrigin', { origin: location.origin, quotaSize })
  await setQuota(1_000_000)
  const unpacking = zip.unzip(archive, target)
  await expect(unpacking)
    .rejects.toMatchObject({ name: 'QuotaExceededError' })
    .finally(() => setQuota())
  await expectNothingChanged()
})

async function expectNothingChanged() {
  expect(await tree(target)).toEqual({ 'page/': '', 'page/low.jpg': 'old' })
  for (const { path } of await files.list('/.aside')) expect(await files.list(path)).toEqual([])
}

test('one entry is read even if another is damaged', async () => {
  await files.write(archive, good.with(60, 0xff))
  const content = await zip.readEntry(archive, 'page/low.jpg')
  expect(new TextDecoder().decode(content)).toBe('new picture')
  expect(await zip.readEntry(archive, 'page/none')).toBeUndefined()
  await expect(zip.readEntry(archive, 'a.txt')).rejects.toThrow('a.txt is damaged')
})
