/**
 * Packs the fonts that the build ships: WOFF2 takes a third of the room, on the wire and on the device. Each keeps its
 * file name, by which the app and papers know it; browsers tell the format by the content.
 */
import { createHash } from 'node:crypto'
import { once } from 'node:events'
import { mkdir, readFile, rename, writeFile } from 'node:fs/promises'
import { fileURLToPath } from 'node:url'
import { Worker } from 'node:worker_threads'
import type { Plugin } from 'vite'

/** The PDF renderer reads its own fonts by itself, and only as they are. */
const FONT = /^(?!pdf\/).*\.(ttf|otf)$/

/** Packing takes seconds, so what is packed is kept for the next build. */
const CACHE = fileURLToPath(new URL('../.cache/fonts/', import.meta.url))

export const compactFonts: Plugin = {
  name: 'compact-fonts',
  // The bundler would complain about the time that this takes once.
  config: () => ({ build: { rolldownOptions: { checks: { pluginTimings: false } } } }),
  generateBundle: {
    order: 'post',
    async handler(_options, bundle) {
      await mkdir(CACHE, { recursive: true })
      const fonts = Object.values(bundle).filter(file => FONT.test(file.fileName))
      await Promise.all(
        fonts.map(async file => {
          if (file.type === 'asset') file.source = await pack(file.source)
        }),
      )
    },
  },
}

async function pack(font: string | Uint8Array): Promise<Uint8Array> {
  const file = CACHE + createHash('sha256').update(font).digest('hex')
  try {
    return await readFile(file)
  } catch {
    const packer = new Worker(new URL('./packFont.mjs', import.meta.url), { workerData: font })
    const [packed] = await once(packer, 'message')
    // Written aside: another build may be reading.
    await writeFile(`${file}.${process.pid}`, packed)
    await rename(`${file}.${process.pid}`, file)
    return packed
  }
}
