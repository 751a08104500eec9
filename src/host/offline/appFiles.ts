/**
 * The app's own files, kept on the device. A build is taken over as a whole: the list that says which files are in use
 * changes only when all of them are there, and the browser checks each against its digest.
 */
import { partition } from 'es-toolkit'

/**
 * Addresses with digests. Without a digest stands what a publisher may change on the server at any time: it is asked for
 * at each start. A live server's list is empty: there is nothing to keep.
 */
type FileList = Record<string, string>

const LIST = '/app-files.json'
const CACHE = 'app'

/** The app starts without all others. */
const NEEDED = /^\/($|document\.html|assets\/.*\.(js|css|wasm)$)/

/** The start page of the last visit, as long as no build is kept. */
const LAST_PAGE = '/?last'
/** Milliseconds that a start then gives the server to answer with the newest one. */
const PATIENCE = 1000

/** At a time: the paper has the better part of the line, and some servers count requests. */
const FETCHES = 4
const BUSY = [429, 503]
/** Milliseconds, longer each time. */
const PAUSE = 500
const TRIES = 6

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
      console.warn('The app stays as it is on this device:', error)
      return false
    })
    .finally(() => {
      check = undefined
    })
  return check
}

/** Before all others: without it no article opens, and the network can go as soon as the first page of the issue is there. */
export async function keepTextPage(): Promise<void> {
  if (await isKept()) return
  const cache = await caches.open(CACHE)
  await renew(cache, '/document.html')
  if (!(await cache.match(LAST_PAGE))) await newestPage(cache)
}

/** A build is on the device. */
export async function isKept(): Promise<boolean> {
  return (await caches.open(CACHE)).match(LIST).then(Boolean)
}

/**
 * Of no use to a site that has opened the app: it could hold it up with messages without end. The browser follows a redirection
 * by itself, and refuses a page that was reached by one.
 */
export async function startPage(): Promise<Response> {
  const page = await ((await isKept()) ? appFile(askForPage()) : pageInTime())
  if (!page.ok) return page
  const type = page.headers.get('Content-Type') ?? ''
  const headers = { 'Content-Type': type, 'Cross-Origin-Opener-Policy': 'same-origin-allow-popups' }
  return new Response(page.body, { headers })
}

const askForPage = () => new Request('/', { redirect: 'manual' })

/** Over a silent line, or none, that of the last visit: the browser has its scripts. */
async function pageInTime(): Promise<Response> {
  const cache = await caches.open(CACHE)
  const last = await cache.match(LAST_PAGE)
  const newest = newestPage(cache)
  if (!last) return newest
  const late = new Promise<Response>(resolve => setTimeout(resolve, PATIENCE, last))
  return Promise.race([newest.catch(() => last), late])
}

async function newestPage(cache: Cache): Promise<Response> {
  const page = await fetch(askForPage())
  // On a full device it is shown all the same.
  keepPage(cache, page.clone()).catch(() => {})
  return page
}

/** A server in trouble, or one that asks for a login, can answer with a page of its own as if all were well. */
async function keepPage(cache: Cache, page: Response): Promise<void> {
  const text = await page.text()
  if (page.ok && text.includes(' src="/assets/')) await cache.put(LAST_PAGE, withTypeAlone(page, text))
}

export async function appFile(request: Request): Promise<Response> {
  const cache = await caches.open(CACHE)
  const address = new URL(request.url).pathname
  const digest = isNamedByContent(address) ? '' : (await currentList(cache))[address]
  const file = await cache.match(keyOf(address, digest ?? ''))
  if (!file) return fetch(request)
  return request.destination === 'worker' ? withTypeAlone(file, file.body) : file
}

/** What has come stays when the rest doesn't: the next start goes on from there. */
async function takeOverBuild(): Promise<boolean> {
  const answer = await fetchPatiently(LIST, { cache: 'no-store' })
  if (!answer.ok) throw new Error(`${LIST} answered ${answer.status}`)
  const next: FileList = await answer.json()
  isLive = Object.keys(next).length === 0

  const cache = await caches.open(CACHE)
  const current = await currentList(cache)
  const changeable = Object.keys(next).filter(address => !next[address])
  const renewed = await Promise.all(changeable.map(address => renew(cache, address)))
  if (JSON.stringify(next) === JSON.stringify(current)) return renewed.includes(true)

  const changed = Object.entries(next).filter(([address, digest]) => digest && digest !== current[address])
  const [needed, others] = partition(changed, ([address]) => NEEDED.test(address))
  await keepVisited(cache, needed)
  const missing = await keepAll(cache, needed)
  if (missing.size > 0) throw new Error(`The server has these files in another form: ${told(missing)}`)
  const late = await keepAll(cache, others)
  if (late.size > 0) console.warn(`The app is kept on this device without these files: ${told(late)}`)

  const kept = Object.fromEntries(Object.entries(next).filter(([address]) => !late.has(address)))
  await cache.put(LIST, Response.json(kept))
  const used = new Set([LIST, ...keysOf(kept), ...keysOf(current)])
  for (const { url } of await cache.keys()) {
    if (!used.has(url.slice(location.origin.length))) await cache.delete(url)
  }
  const hadBuild = Object.keys(current).length > 0
  return renewed.includes(true) || (hadBuild && next['/'] !== current['/'])
}

/**
 * What the visit itself has brought lies in the browser's own cache. A start that follows at once over a silent line finds it
 * here, and doesn't wait behind files that don't come.
 */
async function keepVisited(cache: Cache, files: [address: string, digest: string][]): Promise<void> {
  const keepOne = async ([address, digest]: [address: string, digest: string]) => {
    if (await cache.match(keyOf(address, digest))) return
    const answer = await fetch(address, { cache: 'only-if-cached', mode: 'same-origin' })
    await keepIfWhole(cache, address, digest, answer)
  }
  await Promise.allSettled(files.map(keepOne))
}

/** Those that the server doesn't have, and what it answers in their place. */
async function keepAll(
  cache: Cache,
  files: [address: string, digest: string][],
): Promise<Map<string, string>> {
  const refused = new Map<string, string>()
  const waiting = files.values()
  const keepNext = async () => {
    for (const [address, digest] of waiting) {
      const answer = await keep(cache, address, digest)
      if (answer) refused.set(address, answer)
    }
  }
  await Promise.all(Array.from({ length: FETCHES }, keepNext))
  return refused
}

const told = (refused: Map<string, string>) =>
  [...refused].map(([address, answer]) => `\n${address} (${answer})`).join('')

async function keep(cache: Cache, address: string, digest: string): Promise<string | undefined> {
  const key = keyOf(address, digest)
  if (await cache.match(key)) return
  let refusal: string | undefined
  // The browser has most of them from the visit itself. Asked for anew, they would be locked until the server has answered, and
  // a start over a silent line would wait for them.
  // While a build was being uploaded, a cache on the way may have taken a wrong answer, and keeps it for long: also of what
  // another reader's app has asked for in vain. So nobody asks a second time as anyone did before.
  for (const asked of [address, `${address}?${Date.now()}`]) {
    const answer = await fetchPatiently(asked, { priority: 'low' })
    if (await keepIfWhole(cache, address, digest, answer)) return
    refusal = answer.ok ? 'changed on its way' : `status ${answer.status}`
  }
  return refusal
}

async function keepIfWhole(
  cache: Cache,
  address: string,
  digest: string,
  answer: Response,
): Promise<boolean> {
  const body = await answer.clone().arrayBuffer()
  if (digest !== (await digestOf(body))) return false
  const file = obeysHeaders(address, answer) ? withTypeAlone(answer, body) : answer
  await cache.put(keyOf(address, digest), file)
  return true
}

async function fetchPatiently(address: string, options: RequestInit): Promise<Response> {
  for (let attempt = 1; ; attempt++) {
    const answer = await fetch(address, options)
    if (!BUSY.includes(answer.status) || attempt === TRIES) return answer
    await new Promise(resolve => setTimeout(resolve, PAUSE * attempt))
  }
}

async function digestOf(body: ArrayBuffer): Promise<string> {
  const digest = new Uint8Array(await crypto.subtle.digest('SHA-256', body))
  return `sha256-${btoa(String.fromCharCode(...digest))}`
}

/**
 * A wrong header, kept with a file, would stay with the reader after the server has been mended. Scripts of the page obey
 * none, and browsers keep them compiled only when they lie there just as the server has sent them.
 */
function obeysHeaders(address: string, { headers }: Response): boolean {
  // With this one the browser keeps nothing.
  if (headers.get('Vary') === '*') return true
  const isScript = /^\/assets\/.*\.js$/.test(address)
  // Under another type a script may be refused (`nosniff`).
  return !isScript || !headers.get('Content-Type')?.includes('javascript')
}

function withTypeAlone({ headers }: Response, body: BodyInit | null): Response {
  return new Response(body, { headers: { 'Content-Type': headers.get('Content-Type') ?? '' } })
}

/** Tells whether it is another one than before. */
async function renew(cache: Cache, address: string): Promise<boolean> {
  const key = keyOf(address, '')
  const file = await fetchPatiently(address, { cache: 'no-cache' })
  if (file.status === 404) return cache.delete(key)
  const body = await file.arrayBuffer()
  const kept = await cache.match(key)
  if (!file.ok || (kept && (await digestOf(await kept.arrayBuffer())) === (await digestOf(body))))
    return false
  await cache.put(key, withTypeAlone(file, body))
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
