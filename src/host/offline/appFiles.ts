/**
 * The app's own files, kept on the device. A build is taken over as a whole: the list that says which files are in use
 * changes only when all of them are there, and the browser checks each against its digest.
 */

/**
 * Addresses with digests. Without a digest stands what a publisher may change on the server at any time: it is asked for
 * at each start. A live server's list is empty: there is nothing to keep.
 */
type FileList = Record<string, string>

const LIST = '/app-files.json'
const CACHE = 'app'

let check: Promise<boolean> | undefined
let isLive = false

/** The server has turned out to be a live one: the browser fetches its hundreds of files faster by itself. */
export const keepsNothing = () => isLive

/**
 * Brings the kept files to the server's build; without a network they stay as they are. Tells whether another build was
 * there before.
 */
export function keepApp(): Promise<boolean> {
  check ??= takeOverBuild()
    .catch(error => {
      console.info('The app stays as it is on this device:', error)
      return false
    })
    .finally(() => {
      check = undefined
    })
  return check
}

/** A build is on the device. */
export async function isKept(): Promise<boolean> {
  return (await caches.open(CACHE)).match(LIST).then(Boolean)
}

/** The browser follows a redirection by itself, and refuses a page that was reached by one. */
export const startPage = () => appFile(new Request('/', { redirect: 'manual' }))

export async function appFile(request: Request): Promise<Response> {
  const cache = await caches.open(CACHE)
  const address = new URL(request.url).pathname
  const digest = isNamedByContent(address) ? '' : (await currentList(cache))[address]
  return (await cache.match(keyOf(address, digest ?? ''))) ?? fetch(request)
}

async function takeOverBuild(): Promise<boolean> {
  const answer = await fetch(LIST, { cache: 'no-store' })
  if (!answer.ok) throw new Error(`${LIST} answered ${answer.status}`)
  const next: FileList = await answer.clone().json()
  isLive = Object.keys(next).length === 0

  const cache = await caches.open(CACHE)
  const current = await currentList(cache)
  const changeable = Object.keys(next).filter(address => !next[address])
  const renewed = await Promise.all(changeable.map(address => renew(cache, address)))
  if (JSON.stringify(next) === JSON.stringify(current)) return renewed.includes(true)

  const changed = Object.entries(next).filter(([address, digest]) => digest && digest !== current[address])
  await Promise.all(changed.map(([address, digest]) => keep(cache, address, digest)))
  await cache.put(LIST, answer)

  const used = new Set([LIST, ...keysOf(next), ...keysOf(current)])
  for (const { url } of await cache.keys()) {
    if (!used.has(url.slice(location.origin.length))) await cache.delete(url)
  }
  return Object.keys(current).length > 0
}

async function keep(cache: Cache, address: string, digest: string): Promise<void> {
  const key = keyOf(address, digest)
  if (await cache.match(key)) return
  await cache.put(key, await fetch(address, { integrity: digest, cache: 'no-cache', priority: 'low' }))
}

/** Tells whether it is another one than before. */
async function renew(cache: Cache, address: string): Promise<boolean> {
  const key = keyOf(address, '')
  const file = await fetch(address, { cache: 'no-cache' })
  if (file.status === 404) return cache.delete(key)
  const kept = await cache.match(key)
  if (!file.ok || (kept && (await kept.text()) === (await file.clone().text()))) return false
  await cache.put(key, file)
  return true
}

async function currentList(cache: Cache): Promise<FileList> {
  return (await cache.match(LIST))?.json() ?? {}
}

const keysOf = (list: FileList) => Object.entries(list).map(([address, digest]) => keyOf(address, digest))

/**
 * Scripts keep the address that they run under: only then does the browser keep them compiled, too. Each build names its
 * own, so that a window which still runs the build before finds them.
 */
const keyOf = (address: string, digest: string) =>
  isNamedByContent(address) ? address : `${address}?${encodeURIComponent(digest)}`
const isNamedByContent = (address: string) => address.startsWith('/assets/')
