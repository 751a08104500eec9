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

export function pdfRenderer(): Plugin {
  return {
    name: 'pdf-renderer',
    configureServer(server) {
      server.middlewares.use('/pdf', sirv(PACKAGE, { dev: true }))
    },
    async generateBundle() {
      const names = (await readdir(PACKAGE, { recursive: true })).map(name => name.replaceAll('\\', '/'))
      for (const name of names.filter(name => PARTS.some(part => part.test(name)))) {
        this.emitFile({ type: 'asset', fileName: `pdf/${name}`, source: await readFile(join(PACKAGE, name)) })
      }
    },
  }
}
