/*
 * Runs the file operations against the browser's real origin-private file system, inside one
 * folder that is made before each test and deleted after it. Most tests go through `files`, which
 * normalises paths, queues operations and hands the work to a worker. A few start a worker of
 * their own, to give it a changed browser or a full device from its beginning; those calls bypass
 * the queue, so each is awaited. The quota belongs to the whole origin and must be lifted again
 * before a test ends.
 */
import { wrap } from 'comlink'
import { afterEach, beforeEach, describe, expect, test } from 'vitest'
import { cdp } from 'vitest/browser'
import { files } from './Files.ts'
import type { FileWorker } from './fileWorker.ts'

const home = `${files.directories.document}/test`
const at = (name: string) => `${home}/${name}`

beforeEach(() => files.mkdir(home))
// Rejects when the folder is gone, so a test that deletes it has to make it again.
afterEach(() => files.unlink(home))

/** All files under a folder, by their paths from there, with their texts. */
async function texts(folder: string): Promise<Record<string, string>> {
  // Empty folders leave no trace in the result; tests that care about them ask `exists`.
  const found: Record<string, string> = {}
  for (const { name, path, isDirectory } of await files.list(folder)) {
    if (!isDirectory) found[name] = await files.read(path)
    else for (const [inner, text] of Object.entries(await texts(path))) found[`${name}/${inner}`] = text
  }
  return found
}

/**
 * Called without a size, it lifts the limit.
 */
const setQuota = (quotaSize?: number) =>
  cdp().send('Storage.overrideQuotaForOrigin', { origin: location.origin, quotaSize })

/**
 * An empty `folder` means the test's own folder; the "//" that this yields is normalised. The
 * files are written concurrently, which is fine for different paths.
 */
async function write(folder: string, content: Record<string, string>): Promise<void> {
  await Promise.all(Object.entries(content).map(([name, text]) => files.write(`${at(folder)}/${name}`, text)))
}

describe('paths', () => {
  test.each([`${home}//a`, `${home}/./a`, `${home}/a/`, `/.//${home}/a/.`])(
    '%s is the file a',
    async path => {
      await files.write(path, 'text')
      expect(await files.list(`${home}/./`)).toMatchObject([{ name: 'a', path: at('a'), size: 4 }])
    },
  )

  // The first path would still lie within the documents, yet ".." is refused, not resolved.
  test.each([`${home}/../a`, 'documents/a', ''])('"%s" is refused', async path => {
    await expect(files.write(path, 'text')).rejects.toThrow('no path on the device')
  })
})

describe('content', () => {
  // The second content is the bytes ff ef 00, which are no valid UTF-8 and would not survive a
  // detour through text.
  test.each([
    ['text', 'Grüße\n🗞', 'utf8', 'R3LDvMOfZQrwn5ee'],
    ['Base64', '/+8A', 'base64', '/+8A'],
  ] as const)('%s comes back as it was written', async (_, content, encoding, base64) => {
    // Longer than what follows, so that a write which failed to shorten the file would leave a
    // visible rest.
    await files.write(at('a'), 'what was there before, and longer')
    await files.write(at('a'), content, encoding)
    expect(await files.read(at('a'), encoding)).toBe(content)
    expect(await files.read(at('a'), 'base64')).toBe(base64)
  })

  test('a part of a larger buffer is written without the rest', async () => {
    // The view covers two bytes of a buffer of four. Only a copy of the view may go to the worker:
    // transferring the buffer itself would carry all four over and leave the caller's array empty.
    await files.write(at('a'), new Uint8Array([1, 2, 3, 4]).subarray(1, 3))
    expect([...(await files.readBytes(at('a')))]).toEqual([2, 3])
    expect([...(await files.readBytes(at('a'), 1))]).toEqual([2])
  })

  test('appending begins a missing file and lengthens it', async () => {
    await files.append(at('new/log'), 'one ')
    await files.append(at('new/log'), 'two')
    expect(await files.read(at('new/log'))).toBe('one two')
  })

  test('operations take effect in the order of their calls', async () => {
    // Large enough to take a while, so that the small write after it would overtake it if calls
    // weren't queued.
    const large = new Uint8Array(5_000_000)
    const calls = [
      files.write(at('a'), large),
      files.write(at('a'), '1'),
      files.append(at('a'), '2'),
      files.move(at('a'), at('b/c')),
      files.append(at('b/c'), '3'),
      files.copy(at('b'), at('d')),
      files.unlink(at('b')),
    ]
    // Asked before any call has been awaited, so the read must queue too. "1" becomes "12", moves
    // to b/c, becomes "123" there and is copied to d/c before b goes.
    expect(await files.read(at('d/c'))).toBe('123')
    expect(await files.exists(at('b'))).toBe(false)
    await Promise.all(calls)
  })
})

describe('folders', () => {
  test('the fixed ones are there from the start', async () => {
    const found = Object.values(files.directories).map(path => files.exists(path))
    expect(await Promise.all(found)).not.toContain(false)
  })

  test('what is there is told apart from what is not', async () => {
    await write('folder', { file: 'text' })
    expect(await files.stat(at('folder'))).toMatchObject({ name: 'folder', isDirectory: true })
    expect(await files.stat(at('folder/file'))).toMatchObject({ size: 4, isDirectory: false })
    // The last one looks beneath a file, which must count as missing and not reject.
    const known = ['folder', 'folder/file', 'folder/other', 'other/file', 'folder/file/under']
    const found = await Promise.all(known.map(name => files.exists(at(name))))
    expect(found).toEqual([true, true, false, false, false])
  })

  test.each(['copy', 'move'] as const)('%s takes a folder over into one that is there', async operation => {
    await write('from', { 'a/1': 'new', 'a/b/2': 'new' })
    await write('to', { 'a/1': 'old', 'a/3': 'old' })
    await files.mkdir(at('from/empty'))
    await files[operation](at('from'), at('to'))
    expect(await texts(at('to'))).toEqual({ 'a/1': 'new', 'a/b/2': 'new', 'a/3': 'old' })
    expect(await files.exists(at('to/empty'))).toBe(true)
    expect(await files.exists(at('from'))).toBe(operation === 'copy')
  })

  test.each(['copy', 'move'] as const)('%s refuses to put a folder into itself', async operation => {
    // The refusal has to come before anything is changed, hence the look at the source afterwards.
    await write('from', { a: 'text' })
    await expect(files[operation](at('from'), at('from/b'))).rejects.toThrow('lies inside')
    expect(await texts(at('from'))).toEqual({ a: 'text' })
  })

  // Clearing the target first would delete the source along with it.
  test.each(['copy', 'move'] as const)('%s of a file onto itself keeps it', async operation => {
    await write('', { a: 'text' })
    await files[operation](at('a'), at('a'))
    expect(await texts(home)).toEqual({ a: 'text' })
  })
})

// Each change runs twice: first a file stands where the folder `a` is needed, then a folder with
// content stands where the file `a/b` belongs.
test.each([
  ['written', () => files.write(at('a/b'), 'new')],
  ['appended to', () => files.append(at('a/b'), 'new')],
  ['moved', () => files.write(at('c'), 'new').then(() => files.move(at('c'), at('a/b')))],
])('what stands in the way of a file that is %s is cleared away', async (_, change) => {
  await write('', { a: 'a file in the place of a folder' })
  await change()
  await files.unlink(at('a/b'))
  await write('a/b', { inner: 'a folder in the place of a file' })
  await change()
  // Nothing of the old content may remain, nor the source `c` of the move.
  expect(await texts(home)).toEqual({ 'a/b': 'new' })
})

test.each([
  ['unlink', () => files.unlink(at('none')), `Can't delete ${at('none')}: there is no such file or folder`],
  ['read', () => files.read(at('none')), `Can't read ${at('none')}: there is no such file or folder`],
  ['list', () => files.list(at('none')), `Can't list ${at('none')}: there is no such file or folder`],
  [
    'move',
    () => files.move(at('none'), at('b')),
    `Can't move ${at('none')} to ${at('b')}: there is no such file`,
  ],
])('%s says what is missing', async (_, call, message) => {
  await expect(call()).rejects.toMatchObject({
    name: 'NotFoundError',
    message: expect.stringContaining(message),
  })
})

test('files move onto others also in browsers that have no means for it', async () => {
  // Imports are evaluated in their order, so the methods are gone before the worker's own code
  // runs. Its address is made absolute because a script from a blob has no folder to start from.
  const script = `
    import 'data:text/javascript,delete FileSystemFileHandle.prototype.move; delete FileSystemHandle.prototype.move'
    import '${new URL('./fileWorker.ts', import.meta.url)}'`
  const address = URL.createObjectURL(new Blob([script], { type: 'text/javascript' }))
  const browser = new Worker(address, { type: 'module' })
  const worker = wrap<FileWorker>(browser)
  // Longer than "new", so that remains of it would show after the replacement.
  await write('', { a: 'old, and longer' })
  await worker.write(at('a'), new TextEncoder().encode('new'))
  await worker.move(at('a'), at('b'))
  expect(await texts(home)).toEqual({ b: 'new' })
  browser.terminate()
})

test('the free space is a part of the whole', async () => {
  const { free, total } = await files.space()
  expect(free).toBeGreaterThan(0)
  expect(total).toBeGreaterThanOrEqual(free)
})

test('a full device is reported, and what was there stays', async () => {
  await write('', { a: 'old' })
  await setQuota(1_000_000)
  try {
    const tooMuch = new Uint8Array(2_000_000)
    // Both calls are under way before the first is awaited; the append waits for the write, and
    // neither may harm the old text.
    for (const call of [files.write(at('a'), tooMuch), files.append(at('a'), tooMuch)]) {
      await expect(call).rejects.toMatchObject({
        name: 'QuotaExceededError',
        message: expect.stringContaining('is full'),
      })
    }
  } finally {
    // Also after a failure, or every later write of this origin would meet the limit.
    await setQuota()
  }
  expect(await texts(home)).toEqual({ a: 'old' })
})

test('a device that was full at the start takes files as soon as it has room', async () => {
  // A new worker, since the one behind `files` has long started and would not go through its
  // beginning again.
  const thread = new Worker(new URL('./fileWorker.ts', import.meta.url), { type: 'module' })
  const worker = wrap<FileWorker>(thread)
  const write = () => worker.write(at('a'), new TextEncoder().encode('text'))
  await setQuota(1)
  await expect(write())
    .rejects.toMatchObject({ name: 'QuotaExceededError' })
    .finally(() => setQuota())
  // The same worker, not restarted: the earlier failure must not stick.
  await write()
  expect(await texts(home)).toEqual({ a: 'text' })
  thread.terminate()
})

test('what is on a full device can be read, even when its own folders are not all there', async () => {
  await write('', { a: 'text' })
  // With a fixed folder missing and no room to make it, reading must still work.
  await files.unlink(files.directories.temporary)
  const thread = new Worker(new URL('./fileWorker.ts', import.meta.url), { type: 'module' })
  const worker = wrap<FileWorker>(thread)
  await setQuota(1)
  const reading = worker.read(at('a')).finally(() => setQuota())
  expect(new TextDecoder().decode(await reading)).toBe('text')
  // Now that there is room, the missing folder comes back, also for the tests that follow.
  await worker.write(`${files.directories.temporary}/b`, new TextEncoder().encode('text'))
  thread.terminate()
})

describe('whoever holds a file open', () => {
  test.each([
    ['written', () => files.write(at('a'), 'new')],
    ['moved', () => files.move(at('a'), at('b'))],
    ['moved onto', () => files.move(at('other'), at('a'))],
    ['deleted', () => files.unlink(at('a'))],
    ['deleted with its folder', () => files.unlink(home).then(() => files.mkdir(home))],
  ])('can close it before it is %s', async (_, change) => {
    await write('', { a: 'old', other: 'new' })
    const root = await navigator.storage.getDirectory()
    const folder = await (await root.getDirectoryHandle('documents')).getDirectoryHandle('test')
    // Opened past `files`, straight in the browser's file system. The unfinished stream locks the
    // file, and the change is refused as long as nobody listens.
    const open = await (await folder.getFileHandle('a')).createWritable()
    await expect(change()).rejects.toMatchObject({ name: 'NoModificationAllowedError' })

    const end = files.onBeforeReplace(async path => {
      // The path may be the file or a folder above it, such as the test's own folder. Aborting
      // frees the lock and drops the stream; closing would write its content into the file.
      if (at('a').startsWith(path)) await open.abort()
    })
    await change()
    // Otherwise the listener would go on being called in later tests.
    end()
  })
})

// The changes reach `a/b` directly or through its folder `a`, as source and as target. A version
// can be asked for whether or not the file exists.
test('the version rises with each change of a file or of a folder above it', async () => {
  const versions: number[] = []
  const changes = [
    () => files.write(at('a/b'), '1'),
    () => files.append(at('a/b'), '2'),
    () => files.move(at('a'), at('c')),
    () => files.copy(at('c'), at('a')),
    () => files.unlink(at('a')),
  ]
  const other = files.version(at('other'))
  for (const change of changes) {
    versions.push(files.version(at('a/b')))
    await change()
  }
  versions.push(files.version(at('a/b')))
  // The set drops repeated numbers and the sort puts them in order, so only a strictly rising list
  // equals the result: 1, 2, 2 would become 1, 2.
  expect(versions).toEqual([...new Set(versions)].sort((a, b) => a - b))
  expect(files.version(at('other'))).toBe(other)
})
