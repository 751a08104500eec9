/*
 * Signs small scripts with a fresh key pair, stores them where a fetched logic would lie and
 * starts them through the stored choice, as the app does. Whether a logic is kept or given up
 * shows in two places: what the start returns, and the choice that is left in the store.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { files } from '../files/Files.ts'
import { bundle, PACKAGED_LOGIC } from './Bundle.ts'
import { startFetchedLogic } from './fetchedLogic.ts'

const path = `${files.directories.document}/bundles/1_0/002/android.bundle`
const STARTS =
  "export function startApp(root, { name }) { root.textContent = name; root.append(document.createElement('p')) }"

let keys: CryptoKeyPair
let root: HTMLElement

beforeEach(async () => {
  keys = (await crypto.subtle.generateKey('Ed25519', true, ['sign', 'verify'])) as CryptoKeyPair
  const publicKey = new Uint8Array(await crypto.subtle.exportKey('raw', keys.publicKey))
  // The key is read from the environment at each call, so a stub set before each test is enough.
  vi.stubEnv('VITE_LOGIC_KEY', btoa(String.fromCharCode(...publicKey)))
  vi.spyOn(console, 'error').mockImplementation(() => {})
  root = document.createElement('div')
  // Has no doubtfulStarts, so each test begins counting at 0.
  await bundle.chooseLogic({ path, appVersion: '1.0' })
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllEnvs()
  vi.restoreAllMocks()
})

async function sign(script: string) {
  const data = new TextEncoder().encode(script)
  await files.write(path, script)
  const signature = new Uint8Array(await crypto.subtle.sign('Ed25519', keys.privateKey, data))
  await files.write(`${path}.sig`, btoa(String.fromCharCode(...signature)), 'base64')
}

const start = async (appVersionName = '1.0') =>
  startFetchedLogic(await bundle.chosenLogic(), root, { appVersionName, name: 'The paper' }, async () => {
    throw new Error('Not needed')
  })

test('signed logic runs with the launch properties', async () => {
  await sign(STARTS)
  expect(await start()).toBe(true)
  expect(root.textContent).toBe('The paper')
})

// Rows without a third value start as version 1.0, for which the logic was chosen. The semicolon
// added after signing leaves a script that would still run: only the signature can refuse it.
test.each([
  ['is for another version of the app', () => sign(STARTS), '1.1'],
  ['has gone', () => files.unlink(path).catch(() => {})],
  ['was changed after it was signed', () => sign(STARTS).then(() => files.write(path, `${STARTS};`))],
  ['has no key to be checked with', () => sign(STARTS).then(() => vi.stubEnv('VITE_LOGIC_KEY', ''))],
  ['is no script', () => sign('<html>')],
  ['is another script', () => sign('export const startApp = 1')],
  ['fails as it starts', () => sign('export async function startApp() { throw new Error("Broken") }')],
])('logic that %s is given up', async (_, prepare, version?: string) => {
  await prepare()
  expect(await start(version)).toBe(false)
  expect(await bundle.chosenLogic()).toEqual(PACKAGED_LOGIC)
})

test('logic that never shows anything is given up after a few starts, but not one that did', async () => {
  // Only setTimeout is replaced, so that the five seconds of PROOF_TIME pass at once while storage
  // and imports go on as usual.
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  await sign('export function startApp() {}')
  const starts = []
  for (let count = 0; count < 4; count++) {
    starts.push(await start())
    vi.runAllTimers()
  }
  // The count is stored before each start as 1, 2 and 3, and nothing on the page ever clears it.
  // The fourth start finds 3 and gives up.
  expect(starts).toEqual([true, true, true, false])

  await sign(STARTS)
  // Giving up has put the packaged logic in the store, so the path must be chosen anew.
  await bundle.chooseLogic({ path, appVersion: '1.0' })
  for (let count = 0; count < 5; count++) {
    expect(await start()).toBe(true)
    vi.runAllTimers()
    // The timer only begins trust(), which then writes to the store. The next start must not read
    // the count before it is gone; five starts, more than the three allowed, show that it is
    // cleared.
    await vi.waitFor(async () => expect(await bundle.chosenLogic()).not.toHaveProperty('doubtfulStarts'))
  }
})
