import { beforeEach, expect, inject, test, vi } from 'vitest'
import { files } from '../../host/files/Files'
import { zip } from '../../host/zip/Zip'
import { FileUtils } from '../utils/FileUtils'
import { takeLogs } from '../utils/testLogs'
import { API } from './API'
import { DOWNLOAD_ERROR_CODES, DownloadError } from './DownloadError'
import { DownloadUtils } from './DownloadUtils'

const paper = inject('paper')
const folder = `${files.directories.document}/downloads/`
const bytes = (query: string) => `${paper}/test/bytes?length=4000&${query}`
const text = (content: string, status = 200) =>
  `${paper}/test/text?status=${status}&text=${encodeURIComponent(content)}&TOKEN=secret`
const errorOf = (work: Promise<unknown>) =>
  work.then(
    () => expect.fail('It succeeded'),
    error => error,
  )
const temporaryFiles = async () => (await files.list(files.directories.temporary)).length

beforeEach(async () => {
  API.setReadAndNetworkTimeouts(0, 0)
  await files.mkdir(folder)
  await files.unlink(folder)
  await files.mkdir(files.directories.temporary)
})

test.each([
  ['status=206', { code: DOWNLOAD_ERROR_CODES.NO_GRANTS, message: 'No grants', params: {} }],
  ['status=500', { code: DOWNLOAD_ERROR_CODES.GENERIC_ERROR, message: 'Internal server error' }],
  ['status=502', { code: DOWNLOAD_ERROR_CODES.SERVICE_ERROR, message: 'Server service/gateway error' }],
  ['status=503', { code: DOWNLOAD_ERROR_CODES.SERVICE_ERROR }],
  ['status=504', { code: DOWNLOAD_ERROR_CODES.SERVICE_ERROR }],
  ['breaks', { code: DOWNLOAD_ERROR_CODES.TIMEOUT }],
  ['wait=2000', { code: DOWNLOAD_ERROR_CODES.TIMEOUT }],
])('an answer with %s fails with a code and leaves nothing behind', async (query, expected) => {
  if (query.startsWith('wait')) API.setReadAndNetworkTimeouts(0, 500)
  const error = await errorOf(DownloadUtils.downloadResource(bytes(query)))
  expect(error).toBeInstanceOf(DownloadError)
  expect(error).toMatchObject(expected)
  await vi.waitFor(async () => expect(await temporaryFiles()).toBe(0))
})

test('a plain refusal has no code, and other statuses are no failures', async () => {
  const error = await errorOf(DownloadUtils.downloadResource(bytes('status=403')))
  expect(error).not.toBeInstanceOf(DownloadError)
  expect(error.message).toBe('Forbidden')
  const { resource } = await DownloadUtils.downloadResource(bytes('status=404'))
  expect(await files.stat(resource)).toMatchObject({ size: 4000 })
})

test('the speed counts from the first sign of the answer, and is 0 without a length', async () => {
  const completionCallback = vi.fn()
  await DownloadUtils.downloadResource(bytes('wait=1500&pause=250'), { completionCallback })
  const [{ speed }] = completionCallback.mock.lastCall ?? [{}]
  // 4000 bytes in about a quarter of a second
  expect(speed).toBeGreaterThan((4000 * 8) / 1024 / 1.5)
  expect(speed).toBeLessThan((4000 * 8) / 1024 / 0.1)
  await DownloadUtils.downloadResource(bytes('gzip'), { completionCallback })
  expect(completionCallback.mock.lastCall?.[0].speed).toBeLessThan(Number.POSITIVE_INFINITY)
})

test.each([
  ['page.pdf', '%PDF-1.7', 200, '%PDF-1.7'],
  ['page.pdf', '\n%PDF-1.7', 200, '\n%PDF-1.7'],
  ['archive.zipgraph', 'PK..', 200, 'PK..'],
  // Papers without tiles or text layers
  ['archive.zipgraph', 'Not found', 404, ''],
  ['pagetext.pdf', 'Not found', 404, ''],
  ['low.jpg', 'any', 200, 'any'],
])('%s that begins with %s and has the status %i is kept', async (name, content, status, kept) => {
  const path = await DownloadUtils.downloadResourceInFolder(text(content, status), folder, name)
  expect(path).toBe(folder + name)
  expect(await files.read(path)).toBe(kept)
})

test.each([
  ['page.pdf', 404],
  ['pagetext.pdf', 401],
  ['archive.zipgraph', 200],
])('an error page does not take the place of %s', async (name, status) => {
  await files.write(folder + name, 'before')
  const url = text('<h1>Something went wrong</h1>', status)
  const error = await errorOf(DownloadUtils.downloadResourceInFolder(url, folder, name))
  expect(error.message).toMatch(/^Unable to download http.* and move to /)
  expect(error.message).not.toContain('secret')
  expect(await files.read(folder + name)).toBe('before')
})

test('a folder in the way of a file is replaced', async () => {
  await files.write(`${folder}low.jpg/other`, 'x')
  await DownloadUtils.downloadResourceInFolder(text('picture'), folder, 'low.jpg')
  expect(await files.read(`${folder}low.jpg`)).toBe('picture')
})

test('a scan lists the pictures of a page with their sizes and deletes broken ones', async () => {
  const picture = 'R0lGODlhAgABAIAAAAAAAP///yH5BAAAAAAALAAAAAACAAEAAAICBAoAOw=='
  for (const name of ['text.gif', 'pag_12_3.gif', 'other.gif'])
    await files.write(folder + name, picture, 'base64')
  for (const name of ['low.jpg', 'pagetext.pdf']) await files.write(folder + name, 'no picture')

  const scan = async (patterns?: string[]) =>
    (await DownloadUtils.scanPageFolderForImages(folder, patterns))
      .map(({ name, width, height }) => `${name} ${width}x${height}`)
      .sort()
  expect(await scan(['text.gif', 'pagetext.pdf'])).toEqual(['pagetext.pdf 100x100', 'text.gif 2x1'])
  expect(await files.exists(`${folder}low.jpg`)).toBe(true)
  expect(await scan()).toEqual(['pag_12_3.gif 2x1', 'pagetext.pdf 100x100', 'text.gif 2x1'])
  expect(await files.exists(`${folder}low.jpg`)).toBe(false)
})

test('a database is taken out of its archive', async () => {
  await files.write(`${folder}news.db`, 'rows')
  await zip.zip([`${folder}news.db`], `${folder}news.zip`)
  const url = URL.createObjectURL(new Blob([await files.readBytes(`${folder}news.zip`)]))
  const callbackAfterUnzip = vi.fn().mockRejectedValue(new Error('of no interest'))
  const path = await DownloadUtils.getDatabase(url, `${folder}new/`, { callbackAfterUnzip })
  expect(path).toBe(`${folder}new/news.db`)
  expect(await files.read(path)).toBe('rows')
  expect(callbackAfterUnzip).toHaveBeenCalledExactlyOnceWith(path)
})

test.each([
  ['a broken archive', text('no archive'), 3, /^Failed to download db -> (?!.*secret)/],
  ['a refusal', bytes('status=206'), 1, /^No grants$/],
  ['a transfer that breaks off', bytes('breaks'), 1, /./],
])('after %s a database is fetched as often as that helps', async (_, url, attempts, message) => {
  takeLogs(/Attempt \d to unpack a database has failed/)
  const fetched = vi.spyOn(FileUtils, 'fetch')
  await expect(DownloadUtils.getDatabase(url, folder)).rejects.toThrow(message)
  expect(fetched).toHaveBeenCalledTimes(attempts)
  fetched.mockRestore()
})
