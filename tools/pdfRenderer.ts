/**
 * Ships the PDF renderer as its package has it, under `/pdf/`: bundling would only slow builds and tests down. With it go
 * character maps, stand-ins for fonts that files leave out, colour profiles and picture decoders.
 */
import { readdir, readFile } from 'node:fs/promises'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import sirv from 'sirv'
import type { Plugin } from 'vite'

const PACKAGE = fileURLToPath(new URL('../node_modules/pdfjs-dist', import.meta.url))
/** Without the large stand-in for browsers that lack WebAssembly: the app's databases don't work there either. */
const PARTS = [/^legacy\/build\/pdf(\.worker)?\.min\.mjs$/, /^(cmaps|standard_fonts|iccs|wasm)\/(?!.*nowasm)/]

/** Many web servers don't know that files with the package's own ending are scripts. */
const [OWN_ENDING, ENDING] = ['.min.mjs', '.min.js']

export function pdfRenderer(): Plugin {
  return {
    name: 'pdf-renderer',
    configureServer(server) {
      const files = sirv(PACKAGE, { dev: true })
      server.middlewares.use('/pdf', (request, response, next) => {
        request.url = request.url?.replace(ENDING, OWN_ENDING)
        files(request, response, next)
      })
    },
    async generateBundle() {
      const names = (await readdir(PACKAGE, { recursive: true })).map(name => name.replaceAll('\\', '/'))
      for (const name of names.filter(name => PARTS.some(part => part.test(name)))) {
        const fileName = `pdf/${name.replace(OWN_ENDING, ENDING)}`
        this.emitFile({ type: 'asset', fileName, source: await readFile(join(PACKAGE, name)) })
      }
    },
  }
}
