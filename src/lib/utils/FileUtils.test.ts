/*
 * Runs FileUtils against a test server whose answers are shaped by the query: their length and
 * status, and whether they come in pieces, wait or break off. Downloads land in the temporary
 * directory under hashed names, while files the tests write lie under one folder of their own.
 * Both are cleared after each test, so no later one finds an old download.
 */
import { afterEach, expect, inject, test, vi } from 'vitest'
import { files } from '../../host/files/Files'
import { setLaunchSettings } from '../../host/launch/LaunchSettings'
import { transfer } from '../../host/transfer/Transfer'
import { API } from '../core/API'
import { FileUtils } from './FileUtils'

const bytes = (query: string) => `${inject('paper')}/test/bytes?${query}`
const home = `${FileUtils.documentDirectory}/test`

afterEach(async () => {
  vi.restoreAllMocks()
  setLaunchSettings()
  API.setReadAndNetworkTimeouts(0, 0)
  await FileUtils.clearCache()
  await FileUtils.unlink(home).catch(() => {})
})

test.each([200, 206, 404, 503])('an answer with status %i is a result', async status => {
  const { respInfo, path } = await FileUtils.fetch(bytes(`length=9&status=${status}`))
  expect(respInfo.status).toBe(status)
  expect(respInfo.headers.get('Content-Length')).toBe('9')
  expect((await FileUtils.stat(path())).size).toBe(9)
})

test.each([
  ['announced', 'length=5000'],
  ['announced for pieces', 'length=5000&chunked'],
])('tells the length when it is %s', async (_, query) => {
  const startCallBack = vi.fn()
  const progressCallback = vi.fn()
  await FileUtils.fetch(bytes(query), { startCallBack, progressCallback })
  // An answer in pieces announces no length of its own, so fetch takes it from the header
  // Length-If-Chunked for both callbacks.
  expect(startCallBack.mock.calls).toEqual([[5000]])
  expect(progressCallback).toHaveBeenLastCalledWith(5000, 5000)
})

test('downloads of one address at the same time have files of their own', async () => {
  const responses = await Promise.all([1, 2, 3].map(() => FileUtils.fetch(bytes('length=9'))))
  // Each name is a hash of the address and a fresh id, so the downloads don't write over one
  // another.
  expect(new Set(responses.map(({ path }) => path())).size).toBe(3)
})

test('an earlier download is taken again, but no refusal, error page or torn file', async () => {
  const download = vi.spyOn(transfer, 'download')
  const url = bytes('length=9')
  const first = await FileUtils.fetch(url, { cacheEnabled: true })
  const second = await FileUtils.fetch(url, { cacheEnabled: true })
  expect(download).toHaveBeenCalledOnce()
  expect(second.path()).toBe(first.path())
  // Marks a file found on the disk, under the hash of the address alone.
  expect(second.respInfo.status).toBe(-1)
  expect([...second.respInfo.headers]).toEqual([])

  // Neither status counts as complete, 206 included, so the file isn't moved to the cached name.
  // The second fetch asks the server again and gets the real status, not -1.
  for (const status of [206, 404]) {
    const refused = bytes(`length=9&status=${status}`)
    await FileUtils.fetch(refused, { cacheEnabled: true })
    expect((await FileUtils.fetch(refused, { cacheEnabled: true })).respInfo.status).toBe(status)
  }
  // The transfer fails before the file gets its cached name, so the second try fails too and
  // doesn't find a part of it.
  const torn = bytes('length=300000&breaks')
  await expect(FileUtils.fetch(torn, { cacheEnabled: true })).rejects.toThrow()
  await expect(FileUtils.fetch(torn, { cacheEnabled: true })).rejects.toThrow()
})

test.each(['android', 'ios'] as const)(
  'on %s a server that does not answer in time fails the download',
  async system => {
    setLaunchSettings({ system })
    // Must come before the fetch, which reads its default limits when called. On iOS the read
    // limit is the connection limit, so both systems wait equally long for an answer.
    API.setReadAndNetworkTimeouts(0, 200)
    await expect(FileUtils.fetch(bytes('length=9&wait=5000'))).rejects.toMatchObject({ name: 'TimeoutError' })
  },
)

test('uploads a file as a form’s only field', async () => {
  await FileUtils.write(`${home}/log.txt`, 'a line\n')
  const { status, body } = await FileUtils.post(`${inject('paper')}/test/echo`, {
    name: 'uploadedfile',
    filename: 'run.txt',
    type: 'text/plain',
    data: FileUtils.wrap(`${home}/log.txt`),
  })
  expect(status).toBe(200)
  expect(JSON.parse(body).body).toMatch(
    /name="uploadedfile"; filename="run\.txt"\r\nContent-Type: text\/plain\r\n\r\na line\n\r\n/,
  )
})

test('counts the files at any depth, and nothing where there is no folder', async () => {
  await FileUtils.write(`${home}/issue/page/low.jpg`, '12345')
  await FileUtils.write(`${home}/list.json`, '[]')
  expect(await FileUtils.getFolderSize(home)).toBe(7)
  expect(await FileUtils.getFolderSize(`${home}/missing`)).toBe(0)
})

test('a directory is empty only when it is there', async () => {
  await FileUtils.mkdir(`${home}/folder`)
  // The missing folder gives false because its listing fails, which is not the same as a list of
  // length 0.
  expect(await Promise.all([home, `${home}/folder`, `${home}/missing`].map(FileUtils.empty))).toEqual([
    false,
    true,
    false,
  ])
})

test('deletes downloaded files, whether or not all are still there', async () => {
  await FileUtils.write(`${home}/page.pdf`, '')
  // With the missing one first, the second is deleted only if that failure doesn't stop the loop.
  await FileUtils.clearUnusedDownloadedFiles(`${home}/missing`, `${home}/page.pdf`)
  expect(await FileUtils.getFiles(home)).toEqual([])
})

test.each(['android', 'ios'] as const)('on %s the app goes on after its cache is cleared', async system => {
  setLaunchSettings({ system })
  const { path } = await FileUtils.fetch(bytes('length=9'))
  expect(await FileUtils.getCacheSize()).toBe(9)
  await FileUtils.clearCache()
  expect(await FileUtils.exists(path())).toBe(false)
  // The directory can be listed because clearing makes it anew, and the next download writes
  // there.
  expect(await files.list(FileUtils.temporaryDirectory)).toEqual([])
})
