/**
 * Lets the app start without a network: adds its service worker to the build, and the list of files that the worker
 * keeps on the device. The live server and the tests get the same worker with an empty list, so it keeps nothing there.
 */
import { createHash } from 'node:crypto'
import { readdir, readFile, writeFile } from 'node:fs/promises'
import { join, relative, sep } from 'node:path'
import { fileURLToPath } from 'node:url'
import { build, type Plugin } from 'vite'
import { appResolution } from './appResolution.ts'

const WORKER = 'service-worker.js'
const FILE_LIST = 'app-files.json'

/**
 * Hundreds of small files that only PDFs with Asian texts need, and the script for publishers' pages: those are read
 * online. The two others are written after the list, and an earlier build may have left its own.
 */
const LEFT_ON_SERVER = /^\/(pdf\/cmaps\/|bridge\.js|service-worker\.js|app-files\.json)/

/** Publishers put their own in the place of these, so they have no digest to be checked against. */
const SETTINGS = '/reader.config.json'
const OF_PUBLISHERS =
  /^\/(reader\.config\.json|manifest\.webmanifest|icon\.(svg|png)|default_(portrait|landscape)\.svg|closed\.html)$/

const MISSING_SETTINGS = `

  There is no public/reader.config.json: this build doesn't know your paper yet, and new readers can't start it.
  README.md shows what belongs into that file. Put it there and build again, or put it beside index.html on the server.
`

export function offlineApp(): Plugin {
  let warning = ''
  return {
    name: 'offline-app',
    configureServer(server) {
      server.middlewares.use(`/${WORKER}`, (_request, response, next) => {
        bundleWorker(true).then(script => {
          response.setHeader('Content-Type', 'text/javascript')
          response.end(script)
        }, next)
      })
      server.middlewares.use(`/${FILE_LIST}`, (_request, response) => {
        response.setHeader('Content-Type', 'application/json')
        response.end('{}')
      })
    },
    async writeBundle({ dir = '' }) {
      const files = await listFiles(dir)
      warning = SETTINGS in files ? mistakeIn(await readFile(join(dir, SETTINGS), 'utf8')) : MISSING_SETTINGS
      // Publishers may add theirs later.
      await writeFile(join(dir, FILE_LIST), JSON.stringify({ ...files, [SETTINGS]: '' }))
      await writeFile(join(dir, WORKER), await bundleWorker(false))
    },
    /** Behind the long list of files, where it is seen. */
    closeBundle() {
      if (warning) this.info(warning)
    },
  }
}

/** The publisher's own device would go on with the last good one, and show him nothing. */
function mistakeIn(settings: string): string {
  let mistake: unknown = 'It lacks {"properties": {"pSetup": "..."}}, the name of the paper’s setup'
  try {
    if (JSON.parse(settings)?.properties?.pSetup) return ''
  } catch (error) {
    mistake = error
  }
  return `\n\n  New readers can't start this build, for public/reader.config.json has a mistake in it:\n  ${mistake}\n`
}

/** Each file's address with the digest that the browser checks it against. */
async function listFiles(dir: string): Promise<Record<string, string>> {
  const list: Record<string, string> = {}
  for (const entry of await readdir(dir, { recursive: true, withFileTypes: true })) {
    const file = join(entry.parentPath, entry.name)
    const address = addressOf(relative(dir, file))
    if (!entry.isFile() || LEFT_ON_SERVER.test(address)) continue
    const digest = createHash('sha256').update(await readFile(file))
    list[address] = OF_PUBLISHERS.test(address) ? '' : `sha256-${digest.digest('base64')}`
  }
  return list
}

function addressOf(file: string): string {
  return file === 'index.html' ? '/' : `/${encodeURI(file.split(sep).join('/'))}`
}

async function bundleWorker(development: boolean): Promise<string> {
  const result = await build({
    ...appResolution(development),
    configFile: false,
    publicDir: false,
    logLevel: 'warn',
    build: {
      write: false,
      target: 'es2023',
      lib: {
        entry: fileURLToPath(new URL('../src/host/offline/worker.ts', import.meta.url)),
        formats: ['iife'],
        name: 'worker',
      },
    },
  })
  const [output] = Array.isArray(result) ? result : []
  const script = output?.output[0]
  if (script?.type !== 'chunk') throw new Error('The service worker could not be bundled.')
  return script.code
}
