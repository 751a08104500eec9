/**
 * Walks the roads of readers in other engines than the tests'. Names behind it choose some: `npm run engines -- WebKit news`.
 * On Debian it installs the browsers when it is root.
 */
import { spawnSync } from 'node:child_process'
import { existsSync, readFileSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { build, type Plugin } from 'vite'
import { serveBuiltApp } from '../serveBuiltApp.ts'
import type { EngineBrowser } from './EngineBrowser.ts'
import { startFirefox } from './firefox.ts'
import { roads, Trip } from './roads.ts'
import { startWebKit } from './webkit.ts'

const FIREFOX = '/usr/bin/firefox-esr'
const WEBKIT_DRIVER = '/usr/bin/WebKitWebDriver'
const PACKAGES = ['firefox-esr', 'webkit2gtk-driver', 'gir1.2-webkit2-4.1', 'python3-gi', 'xvfb']

/**
 * One folder for all engines, each build emptying it, so the engines have to take turns.
 */
const BUILD = '.cache/engines'

const engines: Record<string, () => Promise<EngineBrowser>> = {
  Firefox: () => startFirefox(FIREFOX),
  WebKit: () => startWebKit(WEBKIT_DRIVER),
}

install()
const standIns = textBeside('standIns.js')
const keptFiles = textBeside('keptFiles.js')

/**
 * The same names choose engines and roads: "WebKit news" walks one road in one engine, while
 * "news" alone walks it in each.
 */
const names = process.argv.slice(2)
let failed = 0
for (const [name, start] of chosen(engines)) {
  await buildApp(name === 'WebKit')
  for (const [road, walk] of chosen(roads)) {
    // On a new device.
    const browser = await start()
    const trip = new Trip(name, browser, serveBuiltApp(BUILD))
    await trip.startServer()
    // A road that fails is counted and the next one still gets its turn. The picture and the last
    // 20 logged lines are taken here, while the browser still runs; if it can't give them, the
    // road's own error is reported all the same.
    await walk(trip).catch(async error => {
      failed += 1
      const picture = join(tmpdir(), `${name}-${road}.png`)
      await browser.saveScreenshot(picture).catch(() => {})
      const logged = await browser.ask('logged.slice(-20).join("\\n")').catch(() => '')
      console.error(`${name}: ${error instanceof Error ? error.message : error} (${picture})\n${logged}`)
    })
    await browser.end()
    await trip.paper.close()
  }
}
// The number of failed roads, so zero means success. Leaving this way doesn't wait for anything
// still open.
process.exit(failed)

/** All, unless some were named. */
function chosen<Value>(table: Record<string, Value>): [string, Value][] {
  // A name that fits nothing in this table has no effect on it, which lets engine names pass by
  // the roads and the other way round.
  const named = Object.entries(table).filter(([name]) => names.includes(name))
  return named.length > 0 ? named : Object.entries(table)
}

/** Into `BUILD`, once for each engine. */
async function buildApp(lacksFiles: boolean): Promise<void> {
  // `keptFiles` goes before the page's script, the workers and the service worker alike, since
  // each has a `navigator` of its own.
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
  // Done to the written file, and so only after the build has ended.
  writeFileSync(worker, files + readFileSync(worker, 'utf8'))
}

function textBeside(name: string): string {
  // What follows may begin with a bracket.
  return `${readFileSync(new URL(name, import.meta.url), 'utf8')};\n`
}

function install(): void {
  // Nothing is installed when all three programs are there. Otherwise it takes root and `apt-get`;
  // on systems without `getuid` the comparison fails too, and the error names the packages.
  if ([FIREFOX, WEBKIT_DRIVER, '/usr/bin/Xvfb'].every(existsSync)) return
  if (process.getuid?.() !== 0 || !existsSync('/usr/bin/apt-get'))
    throw new Error(`Install these packages of Debian: ${PACKAGES.join(' ')}`)
  spawnSync('apt-get', ['update', '-qq'], { stdio: 'inherit' })
  spawnSync('apt-get', ['install', '-y', '-qq', '--no-install-recommends', ...PACKAGES], { stdio: 'inherit' })
}
