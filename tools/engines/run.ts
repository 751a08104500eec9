/**
 * Walks the main road in other engines than the tests': start, issue, article, a start without a network, the news and
 * their menu. With a name behind it (`npm run engines -- WebKit`) only in that one. On Debian it installs them when it is
 * root.
 */
import { spawnSync } from 'node:child_process'
import { existsSync, readFileSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { setTimeout as pause } from 'node:timers/promises'
import { build, type Plugin } from 'vite'
import { startSamplePaper } from '../../sample-paper/server.ts'
import { serveBuiltApp } from '../serveBuiltApp.ts'
import { type EngineBrowser, PHONE } from './EngineBrowser.ts'
import { startFirefox } from './firefox.ts'
import { startWebKit } from './webkit.ts'

const FIREFOX = '/usr/bin/firefox-esr'
const WEBKIT_DRIVER = '/usr/bin/WebKitWebDriver'
const PACKAGES = ['firefox-esr', 'webkit2gtk-driver', 'gir1.2-webkit2-4.1', 'python3-gi', 'xvfb']

const BUILD = '.cache/engines'

/** Seconds for each step: both are slower than on phones, and one of them draws without a graphics card. */
const PATIENCE = 90

/** Milliseconds in which pages that don't stop would have gone on. */
const REST = 3000

const STORY = { title: 'The bridge that would not come down', text: 'Port Ellory has learned to row' }

/** It has a film and, below that, a post, each with a page of its own. */
const PLAYERS = { title: 'Five questions about the bridge', post: 'The ferry has a new bell' }
const NO_STORAGE = 'it has no storage'

/** Over the news, and the page to which it leads. */
const ADVERT = 'Holroyd stoves'
const SHOP = 'Open for business'

/** In the first of two categories that lie side by side. */
const MATCH = 'Ellory reach the final'

const engines: Record<string, () => Promise<EngineBrowser>> = {
  Firefox: () => startFirefox(FIREFOX),
  WebKit: () => startWebKit(WEBKIT_DRIVER),
}

install()
const standIns = textBeside('standIns.js')
const keptFiles = textBeside('keptFiles.js')

/** Into `BUILD`, once for each engine. */
async function buildApp(lacksFiles: boolean): Promise<void> {
  const files = lacksFiles ? keptFiles : ''
  const plugin: Plugin = {
    name: 'stand-ins',
    generateBundle: {
      order: 'post',
      handler(_options, bundle) {
        for (const output of Object.values(bundle)) {
          if (output.type === 'chunk' && output.isEntry) output.code = standIns + files + output.code
          if (output.type === 'asset' && /Worker.*\.js$/.test(output.fileName))
            output.source = files + Buffer.from(output.source).toString()
        }
      },
    },
  }
  await build({ plugins: [plugin], build: { outDir: BUILD, emptyOutDir: true }, logLevel: 'error' })
  const worker = join(BUILD, 'service-worker.js')
  writeFileSync(worker, files + readFileSync(worker, 'utf8'))
}

function textBeside(name: string): string {
  // What follows may begin with a bracket.
  return `${readFileSync(new URL(name, import.meta.url), 'utf8')};\n`
}

let failed = 0
const [, , wanted] = process.argv
for (const [name, start] of Object.entries(engines)) {
  if (wanted && wanted !== name) continue
  await buildApp(name === 'WebKit')
  const browser = await start()
  try {
    await walk(name, browser)
  } catch (error) {
    failed += 1
    const picture = join(tmpdir(), `${name}.png`)
    await browser.saveScreenshot(picture).catch(() => {})
    const logged = await browser.ask('logged.slice(-20).join("\\n")').catch(() => '')
    console.error(`${name}: ${error instanceof Error ? error.message : error} (${picture})\n${logged}`)
  } finally {
    await browser.end()
  }
}
process.exit(failed)

async function walk(name: string, browser: EngineBrowser): Promise<void> {
  const app = serveBuiltApp(BUILD)
  // WebKit trusts the device only by this name.
  const address = () => paper.origin.replace('127.0.0.1', 'localhost')
  let paper = await startSamplePaper({ port: 0, pagesPort: 0, app })
  const changePaper = (switches: string) =>
    fetch(`${paper.origin}/switches/sample`, { method: 'POST', body: switches })
  const isReached = async (step: string, question: () => Promise<unknown>) => {
    const latest = Date.now() + PATIENCE * 1000
    while (!(await question().catch(() => false))) {
      if (Date.now() > latest) throw new Error(`stopped before: ${step}`)
      await pause(500)
    }
    console.log(`${name}: ${step}`)
  }
  const pageIsDrawn = () => browser.ask('document.querySelector("[role=img] img")?.naturalWidth > 0')
  const hasStory = async () => (await browser.framedText()).includes(STORY.text)

  // It still has those of the engine before.
  await changePaper('')
  await browser.open(address())
  await isReached('the first page', pageIsDrawn)
  await browser.tap(PHONE.width / 2, PHONE.height * 0.7)
  const hasArticle = async () => (await browser.framedText()).length > 200
  await isReached('an article of the printed edition', hasArticle)
  const next = `document.querySelector('[aria-label="Next article"]')`
  await isReached('its buttons', () => browser.ask(`Boolean(${next})`))
  const place = () => browser.ask<number>('Number(document.body.innerText.match(/(\\d+) of \\d+/)[1])')
  const first = await place()
  await browser.ask(`${next}.click()`)
  await pause(REST)
  await isReached('the next one, and no further', async () => (await place()) === first + 1)

  await isReached('the app is on the device', () =>
    browser.ask('caches.match("/app-files.json").then(Boolean)'),
  )
  await paper.close()
  await browser.open(address())
  // Where the reader was.
  await isReached('the article without a network', hasArticle)

  const [port, pagesPort] = [paper.origin, paper.pagesOrigin].map(origin => Number(new URL(origin).port)) as [
    number,
    number,
  ]
  paper = await startSamplePaper({ port, pagesPort, app })
  await changePaper('news-only')
  await browser.open(address())
  const tile = `document.querySelector('[role=button][aria-label*="${STORY.title}"]')`
  await isReached('the news', () => browser.ask(`Boolean(${tile})`))
  await browser.ask(`${tile}.click()`)
  await isReached('an article of the news', hasStory)

  await browser.open(address())
  const scrollOn = () =>
    browser.ask(`(() => {
      let view = document.elementFromPoint(${PHONE.width / 2}, ${PHONE.height / 2})
      for (; view; view = view.parentElement)
        if (getComputedStyle(view).overflowY !== 'hidden') view.scrollTop += ${PHONE.height / 2}
    })()`)
  const players = `document.querySelector('[role=button][aria-label*="${PLAYERS.title}"]')`
  await isReached('a story further down', async () => {
    await scrollOn()
    return browser.ask(`Boolean(${players})`)
  })
  await browser.ask(`${players}.click()`)
  await isReached('a post in an article', async () => {
    await scrollOn()
    return (await browser.framedText()).includes(PLAYERS.post)
  })
  await pause(REST)
  await isReached('a film with its storage', async () => !(await browser.framedText()).includes(NO_STORAGE))

  const press = (label: string) =>
    browser.ask(`(document.querySelector('[aria-label="${label}"]').click(), true)`)
  const tapOn = async (element: string) => {
    const place = `(box => [box.x + box.width / 2, box.y + box.height / 2])(${element}.getBoundingClientRect())`
    await browser.tap(...(await browser.ask<[number, number]>(place)))
  }
  const openWithAdverts = async (habit: string) => {
    await changePaper(`news-only ${habit}`)
    await browser.open(address())
    await isReached('an advertisement', async () => (await browser.framedText()).includes(ADVERT))
  }
  await openWithAdverts('late-ads')
  await tapOn(`document.querySelector('iframe[src*="/ads/top.html"]')`)
  await pause(500)
  await tapOn(tile)
  await isReached('the story for which the reader has left it', hasStory)
  await pause(REST)
  await isReached('nothing else', async () => !(await browser.framedText()).includes(SHOP))

  await openWithAdverts('prying-ads')
  await press('Search')
  const field = `document.querySelector('input')`
  await isReached('the search', () => browser.ask(`Boolean(${field})`))
  await pause(REST)
  await tapOn(field)
  await browser.type('bridge')
  await isReached('all that was typed there', () => browser.ask(`${field}.value === 'bridge'`))

  if (browser.swipe) {
    await changePaper('news-only')
    const entry = `document.evaluate('//*[text()="Sport"]', document, null, 9).singleNodeValue`
    const menuIsOpen = () =>
      browser.ask(`!${entry}.closest('[inert]') && ${entry}.getBoundingClientRect().x >= 0`)
    const drawOut = () => browser.swipe?.({ x: 10, y: PHONE.height / 2 }, { x: 250, y: PHONE.height / 2 })
    await browser.open(address())
    await isReached('the news again', () => browser.ask(`Boolean(${tile})`))
    await drawOut()
    await isReached('the menu under a finger', menuIsOpen)
    await browser.tap(100, await browser.ask<number>(`${entry}.getBoundingClientRect().y + 10`))
    const tileBelow = `document.elementFromPoint(20, ${PHONE.height / 2}).closest('[role=button]')`
    await isReached('categories side by side', () =>
      browser.ask(`${tileBelow}.getAttribute('aria-label').includes('${MATCH}')`),
    )
    await drawOut()
    await isReached('the menu beside them', menuIsOpen)
  }
  await paper.close()
}

function install(): void {
  if ([FIREFOX, WEBKIT_DRIVER, '/usr/bin/Xvfb'].every(existsSync)) return
  if (process.getuid?.() !== 0 || !existsSync('/usr/bin/apt-get'))
    throw new Error(`Install these packages of Debian: ${PACKAGES.join(' ')}`)
  spawnSync('apt-get', ['update', '-qq'], { stdio: 'inherit' })
  spawnSync('apt-get', ['install', '-y', '-qq', '--no-install-recommends', ...PACKAGES], { stdio: 'inherit' })
}
