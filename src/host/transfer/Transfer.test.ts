import { afterEach, beforeEach, expect, inject, onTestFinished, test } from 'vitest'
import { cdp } from 'vitest/browser'
import { files } from '../files/Files.ts'
import { type DownloadRequest, transfer } from './Transfer.ts'

const home = `${files.directories.temporary}/test`
const target = `${home}/file`
const bytes = (query: string) => `${inject('paper')}/test/bytes?${query}`

beforeEach(() => files.mkdir(home))
afterEach(() => files.unlink(home))

test('a download lands in its file and tells how far it is', async () => {
  const length = 3_000_000
  const starts: number[] = []
  const progress: [number, number][] = []
  const result = await transfer.download({
    url: bytes(`length=${length}&pause=300`),
    target,
    onStart: announced => starts.push(announced),
    onProgress: (received, announced) => progress.push([received, announced]),
  })
  expect(result.status).toBe(200)
  expect(result.headers.get('content-length')).toBe(String(length))
  const content = await files.readBytes(target)
  expect(content.length).toBe(length)
  expect(content.findIndex((byte, position) => byte !== (position & 0xff))).toBe(-1)
  expect(starts).toEqual([length])
  expect(progress.at(-1)).toEqual([length, length])
  expect(progress.length).toBeGreaterThan(1)
  expect(progress.length).toBeLessThan(20)
})

test.each([
  ['an error page', 'length=10&status=500', { status: 500, size: 10, announced: 10 }],
  ['a refusal', 'length=10&status=206', { status: 206, size: 10, announced: 10 }],
  ['an empty answer', 'length=0', { status: 200, size: 0, announced: 0 }],
  ['an answer without a length', 'length=5000&chunked', { status: 200, size: 5000, announced: -1 }],
  [
    'more than was announced, since it came packed',
    'length=5000&gzip',
    { status: 200, size: 5000, announced: -1 },
  ],
])('%s is kept like any other', async (_, query, expected) => {
  let last: number | undefined
  const { status } = await transfer.download({
    url: bytes(query),
    target,
    onProgress: (_received, announced) => {
      last = announced
    },
  })
  expect({ status, size: (await files.stat(target)).size, announced: last }).toEqual(expected)
})

test('request headers are sent', async () => {
  await transfer.download({ url: `${inject('paper')}/test/echo`, target, headers: { 'X-Paper': 'sample' } })
  expect(JSON.parse(await files.read(target)).headers).toMatchObject({ 'x-paper': 'sample' })
})

const abortSoon = () => {
  const controller = new AbortController()
  setTimeout(() => controller.abort(), 200)
  return controller.signal
}

test.each<[string, string, string, () => Partial<DownloadRequest>]>([
  ['breaks off', 'TypeError', 'length=3000000&breaks', () => ({})],
  ['breaks off without a length', 'TypeError', 'length=3000000&breaks&chunked', () => ({})],
  ['is aborted', 'AbortError', 'length=3000000&pause=5000', () => ({ signal: abortSoon() })],
  ['is aborted before the answer', 'AbortError', 'length=9&wait=5000', () => ({ signal: abortSoon() })],
  ['was aborted before it began', 'AbortError', 'length=9', () => ({ signal: AbortSignal.abort() })],
  ['gets no answer in time', 'TimeoutError', 'length=9&wait=5000', () => ({ connectTimeout: 200 })],
  ['stands still too long', 'TimeoutError', 'length=3000000&pause=5000', () => ({ readTimeout: 200 })],
  ['unpacks to more than it may have', 'RangeError', 'length=3000000&gzip', () => ({ most: 1_000_000 })],
])('a download that %s leaves the old file and nothing else', async (_, name, query, options) => {
  const missing = `${home}/missing`
  await files.write(target, 'old')
  for (const path of [target, missing]) {
    const download = transfer.download({ url: bytes(query), target: path, ...options() })
    await expect(download).rejects.toMatchObject({ name })
  }
  expect(await files.read(target)).toBe('old')
  expect(await files.exists(missing)).toBe(false)
  expect(await waitingAside()).toEqual([])
})

test('a download that is too large for the device leaves the old file and nothing else', async () => {
  await files.write(target, 'old')
  const setQuota = async (quotaSize?: number) => {
    await cdp().send('Storage.overrideQuotaForOrigin', { origin: location.origin, quotaSize })
  }
  onTestFinished(() => setQuota())
  await setQuota(1_000_000)
  await expect(transfer.download({ url: bytes('length=3000000'), target })).rejects.toMatchObject({
    name: 'QuotaExceededError',
    message: expect.stringContaining('is full'),
  })
  expect(await files.read(target)).toBe('old')
  expect(await waitingAside()).toEqual([])
})

/** New content that has neither come to its place nor been thrown away. */
async function waitingAside() {
  const folders = await files.list('/.aside')
  return (await Promise.all(folders.map(({ path }) => files.list(path)))).flat()
}

test('a time-out counts the silence, not the whole download', async () => {
  const url = bytes('length=3000000&wait=2000&pause=2000')
  const { status } = await transfer.download({ url, target, connectTimeout: 3500, readTimeout: 3500 })
  expect(status).toBe(200)
})

test('errors name the address without its query', async () => {
  const download = transfer.download({ url: 'http://reader:secret@127.0.0.1:1/file?password=secret', target })
  await expect(download).rejects.toThrow(/^Can't download http:\/\/127\.0\.0\.1:1\/file to (?!.*secret)/)
})

test('an upload sends the file as one part of a form', async () => {
  await files.write(target, 'Grüße')
  const part = { name: 'log', filename: 'run.txt', type: 'text/plain', path: target }
  const { status, body } = await transfer.upload({ url: `${inject('paper')}/test/echo`, part })
  const received = JSON.parse(body)
  expect(status).toBe(200)
  expect(received.headers['content-type']).toMatch(/^multipart\/form-data/)
  expect(received.body).toMatch(
    /name="log"; filename="run.txt"\r\nContent-Type: text\/plain\r\n\r\nGrüße\r\n/,
  )
})
