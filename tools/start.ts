/**
 * Serves the app together with the sample paper: built for production, or with --live straight from its source,
 * following each change.
 */
import { build, createServer } from 'vite'
import { isLine, Line, lines } from '../sample-paper/line.ts'
import { listingsServices } from '../sample-paper/listings/listingsServices.ts'
import pushKeys from '../sample-paper/push/samplePushKeys.json' with { type: 'json' }
import signingKey from '../sample-paper/sampleSigningKey.json' with { type: 'json' }
import { type SamplePaperOptions, startSamplePaper } from '../sample-paper/server.ts'
import { serveBuiltApp } from './serveBuiltApp.ts'

const PORT = Number(process.env.PORT ?? 8080)
const PAGES_PORT = Number(process.env.PAGES_PORT ?? PORT + 1)
const HOST = process.env.HOST ?? '127.0.0.1'
/** How the paper answers: on this machine it would at once, which no reader has. */
const LINE = process.env.LINE ?? 'near'
if (!isLine(LINE)) throw new Error(`There is no line "${LINE}", only ${Object.keys(lines).join(', ')}`)

/** Not the folder for publishers: this app trusts the sample's key, which everybody has. */
const BUILT_APP = '.cache/sample-app'

// The sample paper signs the logic that it offers, and its messages: the app must know its keys.
process.env.VITE_LOGIC_KEY ??= Buffer.from(signingKey.x, 'base64url').toString('base64')
process.env.VITE_PUSH_KEY ??= pushKeys.publicKey
// Its readers are nobody's real ones.
process.env.VITE_TAG_HOST ??= `http://${HOST}:${PAGES_PORT}/trackers`
process.env.VITE_FIREBASE_HOST ??= process.env.VITE_TAG_HOST
for (const [name, value] of Object.entries(listingsServices)) process.env[name] ??= value

const live = process.argv.includes('--live')
const paper = await startSamplePaper({
  port: PORT,
  pagesPort: PAGES_PORT,
  host: HOST,
  line: new Line(LINE),
  app: live ? await liveApp() : await builtApp(),
}).catch(error => {
  const inUse = error.code === 'EADDRINUSE'
  console.error(inUse ? `Port ${error.port} is in use. Choose another: PORT=9000 npm start` : error)
  process.exit(1)
})

console.log(`The paper is ready: ${paper.origin}`)

async function liveApp(): Promise<SamplePaperOptions['app']> {
  const vite = await createServer({ server: { middlewareMode: true }, appType: 'spa' })
  return vite.middlewares
}

async function builtApp(): Promise<SamplePaperOptions['app']> {
  await build({ logLevel: 'warn', build: { outDir: BUILT_APP, emptyOutDir: true } })
  return serveBuiltApp(BUILT_APP)
}
