/*
 * Follows log lines from the call through the insert queue to the session's file, and checks what
 * is kept out of them. Timeouts are faked while the disk is real, so the tests wait for the queue
 * to fill before they move the clock. The logger is one shared object: its switches, queue and
 * file are reset after each test.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { files } from '../../host/files/Files'
import { LOG_BASE_PATH, Logger } from './Logger'
import { PlatformUtils } from './PlatformUtils'

const SECOND = 1000

/** The first line has to wait for the device's disk. */
const DISK = { timeout: 10 * SECOND }

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  vi.spyOn(console, 'error').mockImplementation(() => {})
  Logger.enableLog = true
})

afterEach(async () => {
  vi.restoreAllMocks()
  vi.useRealTimers()
  Logger.enableLog = false
  Logger.enableLogCaller = false
  Logger.insertQueue = []
  await Logger.deleteLogFile()
})

const queued = (count: number) => vi.waitFor(() => expect(Logger.insertQueue).toHaveLength(count), DISK)
const path = () => `${LOG_BASE_PATH}/${Logger.logSessionFileName}`

async function written(): Promise<string[]> {
  // Awaiting the promise right away could hang, since the faked clock has to be moved from here. A
  // mock notes when it resolves, while the clock goes on by the bulk timeout and then a second at
  // a time.
  const stored = vi.fn()
  Logger.areLogsStored().then(stored)
  await vi.advanceTimersByTimeAsync(Logger.BULK_TIMEOUT)
  await vi.waitFor(async () => {
    await vi.advanceTimersByTimeAsync(SECOND)
    expect(stored).toHaveBeenCalled()
  }, DISK)
  // The text ends in a line break, so the list has an empty last entry: three lines give a length
  // of 4.
  return (await files.read(path())).split('\n')
}

test('a burst of lines is written once it is over, in order', async () => {
  const append = vi.spyOn(files, 'append')
  for (let line = 1; line <= 3; line++) {
    Logger.debug('line', line)
    await queued(line)
    // Stops a second short of the timeout, so that the write isn't due yet when the next line
    // comes.
    await vi.advanceTimersByTimeAsync(Logger.BULK_TIMEOUT - SECOND)
  }
  expect(append).not.toHaveBeenCalled()
  expect(await written()).toEqual([
    expect.stringMatching(/ {2}line 1$/),
    expect.stringMatching(/ {2}line 2$/),
    expect.stringMatching(/ {2}line 3$/),
    '',
  ])
  expect(append).toHaveBeenCalledOnce()

  Logger.debug('later')
  await queued(1)
  expect(await written()).toHaveLength(5)
})

test('lines that come at once begin one file, and an earlier run’s file goes', async () => {
  await files.write(`${LOG_BASE_PATH}/old.txt`, 'old')
  Logger.debug('one')
  Logger.debug('two')
  Logger.debug('three')
  await queued(3)
  expect(await written()).toHaveLength(4)
  expect((await files.list(LOG_BASE_PATH)).map(({ name }) => name)).toEqual([Logger.logSessionFileName])
})

test('the file is named after its time and the device', () => {
  // Date.UTC counts months from 0, so 2 is March, the 03 in the name.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.UTC(2024, 2, 5, 7, 8, 9, 45) })
  Logger.initFileName('Tab A 8.0')
  expect(Logger.logSessionFileName).toBe('rn_20240305_070809_045_Tab_A_8_0.txt')
})

test('while the log is off only the console hears of errors; a device without a name has no log', async () => {
  const mkdir = vi.spyOn(files, 'mkdir')
  Logger.enableLog = false
  Logger.error('off')
  Logger.debug('off')
  expect(console.error).toHaveBeenCalledOnce()
  expect(mkdir).not.toHaveBeenCalled()

  vi.spyOn(PlatformUtils, 'model', 'get').mockReturnValue('')
  await Logger.appendLogToFile('nameless')
  expect(Logger.insertQueue).toEqual([])
})

test('values are written as texts, all but those that have none', () => {
  // A list that holds itself can't become JSON; it is left out, and the values around it stay.
  const endless: unknown[] = []
  endless.push(endless)
  expect(Logger.argsToMessage(['count', 3, endless, [1, 2], new TypeError('broken')])).toBe(
    ' count 3 [1,2] TypeError: broken',
  )
})

// Names of secrets count in capitals too, while userid and username stay readable. In JSON the
// value ends at the first quote that isn't escaped, so the quote and the comma inside the token
// are hidden with it. The last two cases carry a secret inside another text, once as escaped JSON
// and once as an encoded address.
test.each([
  [
    'https://p.example/app.php?action=login&password=a%20b(c&TOKEN=tk-1&username=reader',
    'https://p.example/app.php?action=login&password=***&TOKEN=***&username=reader',
  ],
  ['{"userid":"7","token":"t\\"k, 1","VMUID":7}', '{"userid":"7","token":"***","VMUID":***}'],
  [JSON.stringify({ body: '{"apiKey":"k1","x":1}' }), '{"body":"{\\"apiKey\\":\\"***\\",\\"x\\":1}"}'],
  [
    'share?url=https%3A%2F%2Fp.example%3FoneTimeToken%3Donce-1',
    'share?url=https%3A%2F%2Fp.example%3FoneTimeToken%3D***',
  ],
])('no secret reaches the log or the console: %s', async (message, safe) => {
  Logger.warn(message)
  await queued(1)
  // The space in front is the one that argsToMessage puts before each value.
  expect(console.warn).toHaveBeenCalledExactlyOnceWith(` ${safe}`)
  expect(Logger.insertQueue[0]).toContain(safe)
})
