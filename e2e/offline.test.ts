/*
 * Plays a reader's device through starts of the built app, with the server there, gone or replaced
 * by another build. Two further builds are made once, in a temporary folder, and before each test
 * a device visits the app and waits until it is kept. The tests then stop the server or put
 * another app behind it through serve, and look at what the next start shows. They share the
 * device variable, which is set anew for each test, so they must not run at the same time.
 */
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { Page } from 'playwright-core'
import { build, createServer } from 'vite'
import { afterAll, beforeAll, beforeEach, expect, onTestFinished, test } from 'vitest'
import { serveBuiltApp } from '../tools/serveBuiltApp.ts'
import { appIsKept, ReaderDevice } from './ReaderDevice.ts'

const folder = mkdtempSync(join(tmpdir(), 'builds-'))
const NEXT = join(folder, 'next')
const BROKEN = join(folder, 'broken')
/** Publishers put theirs into the finished build. */
const OWN_ICON = '<svg xmlns="http://www.w3.org/2000/svg"><title>My Paper</title></svg>'
let device: ReaderDevice

/** What the browser says of a script. */
type TraceEvent = { name: string; args: { data?: { url: string; consumedCacheSize?: number } } }

// The icon is written after its build has finished, because the build fills the folder itself. The
// page of the second build is replaced by one that has a title but no scripts and no #root, so a
// device that took it over would show it at once.
beforeAll(async () => {
  await buildApp(NEXT, 'Next build')
  writeFileSync(join(NEXT, 'icon.svg'), OWN_ICON)
  await buildApp(BROKEN, 'Broken build')
  // Its scripts are those of the build before, which the device has already.
  writeFileSync(join(BROKEN, 'index.html'), '<title>Broken build</title>')
})

afterAll(() => rmSync(folder, { recursive: true }))

beforeEach(async () => {
  device = await ReaderDevice.start()
  await appIsKept(await device.open())
})

test('after one visit the app starts without a network', async () => {
  await device.closeBrowser()
  await device.stopServer()
  await device.openBrowser()
  const page = await device.open('/?from=home')

  await appIsDrawn(page)
  // With the server stopped, a good answer can come only from what the device has kept.
  expect(await page.evaluate(async () => (await fetch('/pdf/legacy/build/pdf.worker.min.js')).ok)).toBe(true)
  // Answers of the server are not kept: the request has to fail, rather than get some kept page in
  // place of an answer.
  expect(await page.evaluate(() => fetch('/app/endpoint.php?action=message').catch(() => 'no answer'))).toBe(
    'no answer',
  )
  expect(await countFonts(page)).toBeGreaterThan(20)
})

test('the browser keeps the app compiled', async () => {
  // It does so for scripts that are used again.
  for (let visit = 0; visit < 2; visit++) await appIsDrawn(await device.open())
  const page = await device.open()
  const devtools = await page.context().newCDPSession(page)
  // Paths without the origin, each one once, however often a script is compiled.
  const compiled = new Set<string>()
  devtools.on('Tracing.dataCollected', ({ value }) => {
    for (const { name, args } of value as unknown as TraceEvent[])
      if (name === 'v8.compile' && args.data?.consumedCacheSize) compiled.add(new URL(args.data.url).pathname)
  })
  // Tracing begins before the reload, so that the compiling at the start is in it.
  await devtools.send('Tracing.start', { traceConfig: { includedCategories: ['devtools.timeline', 'v8'] } })
  await page.reload()
  await appIsDrawn(page)
  // Listening starts before the end is asked for, or the event could pass unheard. The collected
  // data arrive before it, so the set is complete afterwards.
  const ended = new Promise(resolve => devtools.once('Tracing.tracingComplete', resolve))
  await devtools.send('Tracing.end')
  await ended
  expect([...compiled]).toContainEqual(expect.stringMatching(/^\/assets\/App-/))
})

test('a link into the paper starts the app, with a network and without', async () => {
  await appIsDrawn(await device.open('/load/?issue=20240305'))
  await device.stopServer()
  // This second form has no question mark: the issue stands in the path itself, and the app must
  // start from there, too.
  await appIsDrawn(await device.open('/load/issue=20240305&edition=Main'))
})

test('a new build shows at the next online start and stays without a network', async () => {
  await serve(serveBuiltApp(NEXT))
  // The browser takes each question of a test for a touch, and who has touched the app stays with his build.
  device.line.become('near')
  const page = await device.open('/load/?issue=20240305')
  // While the page is being replaced, asking for its title can fail; that counts as no title yet,
  // and the poll goes on.
  await expect.poll(() => page.title().catch(() => '')).toBe('Next build')
  // What the reader has come for goes along.
  const loaded = await page.evaluate(() => performance.getEntriesByType('navigation')[0]?.name)
  expect(loaded).toContain('/load/?issue=20240305')

  await device.stopServer()
  await page.reload()
  expect(await page.title()).toBe('Next build')
  await appIsDrawn(page)
  // The icon was put in after the build, so this shows that the device keeps the files as they
  // were served.
  expect(await read(page, '/icon.svg')).toBe(OWN_ICON)
  // Without a network the manifest still takes its name from the address: My%20Paper becomes "My
  // Paper".
  expect(JSON.parse(await read(page, '/manifest.webmanifest?name=My%20Paper'))).toMatchObject({
    name: 'My Paper',
    start_url: '/',
  })
})

test('a build that did not arrive whole is not taken over', async () => {
  await serve(serveBuiltApp(BROKEN))
  const page = await device.open()

  expect(await page.title()).toBe('Newspaper')
  await appIsDrawn(page)
})

test('the live server is never hidden by a build that was kept', async () => {
  // In middleware mode Vite opens no port of its own; its handlers are passed to serve like a
  // built app.
  const live = await createServer({
    server: { middlewareMode: true, hmr: false, ws: false },
    appType: 'spa',
    logLevel: 'error',
  })
  onTestFinished(() => live.close())
  await serve(live.middlewares)
  const page = await device.open()

  // A development server names the source file in its page, while a build names bundled files
  // under /assets. This element therefore tells whose page is shown.
  const ownScript = page.locator('script[src="/src/main.tsx"]')
  // A start that takes long ends with the build that was kept, and only the next one with the server's.
  await ownScript.waitFor({ state: 'attached', timeout: 10_000 }).catch(() => page.reload())
  await ownScript.waitFor({ state: 'attached' })
  await appIsDrawn(page)
})

const read = (page: Page, address: string) =>
  page.evaluate(async address => (await fetch(address)).text(), address)

async function buildApp(outDir: string, title: string): Promise<void> {
  const titled = {
    name: 'title',
    // The match runs to the last < on the line: of <title>Newspaper</title> it takes all up to
    // that sign, and /title> stays behind to close the new title.
    transformIndexHtml: (html: string) => html.replace(/<title>.*</, `<title>${title}<`),
  }
  await build({ plugins: [titled], build: { outDir }, logLevel: 'error' })
}

/**
 * The app is exchanged while the server is down, so that no request meets the old one after the
 * call.
 */
async function serve(app: ReaderDevice['app']): Promise<void> {
  await device.stopServer()
  device.app = app
  await device.startServer()
}

/** Fails when one of the app's fonts can't be drawn. */
function countFonts(page: Page): Promise<number> {
  // The list of kept files gives the addresses. Without it the count is 0, and one font that fails
  // to load rejects the whole promise.
  return page.evaluate(async () => {
    const addresses = Object.keys((await (await caches.match('/app-files.json'))?.json()) ?? {})
    const fonts = addresses.filter(address => /^\/(assets|packaged)\/.*\.(ttf|otf)$/.test(address))
    const faces = fonts.map(address => new FontFace('any', `url("${address}")`).load())
    return (await Promise.all(faces)).length
  })
}

async function appIsDrawn(page: Page): Promise<void> {
  // A live server that has never run bundles its packages first.
  await page.waitForFunction(
    () => document.querySelector('#root')?.textContent || document.querySelector('#root [role=img]'),
    undefined,
    { timeout: 50_000 },
  )
}
