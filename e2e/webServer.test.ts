/** Publishers' web servers, and the caches before them, as they are on a bad day. */
import type { IncomingMessage, ServerResponse } from 'node:http'
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { serveBuiltApp } from '../tools/serveBuiltApp.ts'
import { appIsKept, ReaderDevice, readerIsOpen } from './ReaderDevice.ts'

/**
 * True means that the request has been dealt with. False hands it on, together with any headers
 * already set on the response.
 */
type Interference = (request: IncomingMessage, response: ServerResponse) => boolean

const files = serveBuiltApp('dist')

/** The server does what `interfere` tells, and answers as it should where that says false. */
async function startBehind(interfere: Interference): Promise<ReaderDevice> {
  const device = await ReaderDevice.start()
  await serve(device, (request, response) => interfere(request, response) || files?.(request, response))
  return device
}

/**
 * The same device goes on with another server behind it, so what it stored from the first one is
 * still there.
 */
async function serve(device: ReaderDevice, app: ReaderDevice['app']): Promise<void> {
  await device.stopServer()
  device.app = app
  await device.startServer()
}

test('a wrong header goes from the device with the server’s mistake', async () => {
  const device = await startBehind((_request, response) => {
    response.setHeader('X-Frame-Options', 'DENY')
    response.setHeader('Cross-Origin-Embedder-Policy', 'require-corp')
    return false
  })
  await appIsKept(await device.open())
  await serve(device, files)
  const page = await device.open()
  const headersOfText = () => page.evaluate(async () => [...(await fetch('/document.html')).headers.keys()])
  expect(await headersOfText()).toEqual(['content-type'])
})

test('who comes while a new build is being uploaded is told, and gets in past a cache with a wrong answer', async () => {
  const device = await startBehind(({ url = '' }, response) => {
    // The pattern allows no question mark: "/assets/index-a1.js" gets the wrong page, while
    // "/assets/index-a1.js?x" is another address and reaches the real file.
    const isKeptWrong = /^\/assets\/index-[^?]*\.js$/.test(url)
    if (isKeptWrong) response.setHeader('Content-Type', 'text/html').end('<!doctype html>')
    return isKeptWrong
  })
  const page = await device.open()
  await page.getByText('Downloading latest app data...').waitFor()
  await readerIsOpen(page)
  await appIsKept(page)
})

test('storing the app takes nothing from the line that the first visit has brought', async () => {
  const asked: string[] = []
  const device = await startBehind(({ url = '' }) => {
    if (url.startsWith('/assets/')) asked.push(url)
    return false
  })
  const page = await device.open()
  await readerIsOpen(page)
  await appIsKept(page)
  // Keeps each address that was asked for earlier in the list: "a, b, a" would leave "a". An empty
  // result means that no asset was fetched twice.
  expect(asked.filter((url, place) => asked.indexOf(url) !== place)).toEqual([])
})

test('what a reader’s app has missed during an upload, and a cache keeps as missing, comes to the next reader', {
  timeout: 120_000,
}, async () => {
  let isUploaded = false
  const missed = new Set<string>()
  const cache: Interference = ({ url = '' }, response) => {
    // Addresses are added only before the upload ends, but stay missing afterwards. Both devices
    // share this set, so the second meets the same 404s unless it asks under another address.
    if (!isUploaded && url.startsWith('/assets/GalleryScreen')) missed.add(url)
    if (missed.has(url)) response.writeHead(404).end()
    return missed.has(url)
  }
  await readerIsOpen(await (await startBehind(cache)).open())
  // At least two different addresses must have failed before the upload ends, or the second device
  // would have too little to get past.
  await expect.poll(() => missed.size, { timeout: 30_000 }).toBeGreaterThan(1)
  isUploaded = true
  await appIsKept(await (await startBehind(cache)).open())
})

test('articles open with the server’s build where no build can be kept', async () => {
  let build = 'old'
  const device = await startBehind(({ url }, response) => {
    if (url === '/document.html') response.end(build)
    else if (url === '/app-files.json') response.writeHead(404).end()
    // Ending the response in either branch makes this true; any other address leaves it false and
    // goes to the built files.
    return response.writableEnded
  })
  const textPage = (page: Page) => page.evaluate(async () => (await fetch('/document.html')).text())
  // The bare question mark belongs to the address, so an entry stored under "/document.html" alone
  // would not match.
  const isKept = () => caches.match('/document.html?').then(Boolean)
  const first = await device.open()
  // The old build must be in the cache before the server changes, or the last check would prove
  // nothing.
  await expect.poll(() => first.evaluate(isKept)).toBe(true)
  build = 'new'
  const page = await device.open()
  await expect.poll(() => textPage(page)).toBe('new')
})

test('the app is kept without a font that is missing, and on a server that counts requests', async () => {
  const times: number[] = []
  const device = await startBehind(({ url = '' }, response) => {
    times.push(Date.now())
    // The present request is counted too, and so are refused ones: 20 within a second pass, the
    // 21st gets a 503, even if it is for the missing font.
    const isTooMany = times.filter(time => time > Date.now() - 1000).length > 20
    if (!isTooMany && !url.startsWith('/packaged/fonts/Nunito-Light')) return false
    response.writeHead(isTooMany ? 503 : 404).end()
    return true
  })
  const page = await device.open()
  await readerIsOpen(page)
  await appIsKept(page)
  // With no server left, the second opening can only live on what the device has kept.
  await device.stopServer()
  await readerIsOpen(await device.open())
})
