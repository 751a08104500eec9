/*
 * Packs 500 made-up files into an archive once, then compares unpacking it with writing the same
 * contents one by one. Both sides write below the same temporary folder.
 */
import { zipSync } from 'fflate'
import { files } from '../src/host/files/Files.ts'
import { zip } from '../src/host/zip/Zip.ts'
import type { Benchmark } from './Benchmark.ts'
import { compare } from './compare.ts'

const COUNT = 500
const SIZE = 20_000

export default {
  name: 'Unpacking an archive of 500 files, against writing them',
  limit: 1.5,
  async run() {
    const folder = `${files.directories.temporary}/unzip`
    // Spread over 20 folders: file 21 is page1/21.jpg.
    const contents = Array.from(
      { length: COUNT },
      (_, index) => [`page${index % 20}/${index}.jpg`, picture(index)] as const,
    )
    await files.write(`${folder}.zip`, zipSync(Object.fromEntries(contents)))
    // Both sides count it up, so each run writes into a new folder and none overwrites files.
    let round = 0
    return compare(
      () => zip.unzip(`${folder}.zip`, `${folder}/${++round}`),
      () => {
        round++
        return Promise.all(
          contents.map(([name, content]) => files.write(`${folder}/${round}/${name}`, content)),
        )
      },
    )
  },
} satisfies Benchmark

/** Half of it can be packed, half can't. */
function picture(seed: number): Uint8Array {
  const bytes = new Uint8Array(SIZE)
  crypto.getRandomValues(bytes.subarray(0, SIZE / 2))
  // A byte holds the seed modulo 256, so file 300 is filled with 44.
  return bytes.fill(seed, SIZE / 2)
}
