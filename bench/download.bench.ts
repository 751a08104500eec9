/*
 * Times the app's transfer into a file against a plain fetch of the same address, in turns.
 */
import { files } from '../src/host/files/Files.ts'
import { transfer } from '../src/host/transfer/Transfer.ts'
import type { Benchmark } from './Benchmark.ts'
import { compare } from './compare.ts'

const SIZE = 50_000_000

export default {
  name: 'A download of 50 MB into a file, against the same bytes fetched into memory',
  limit: 1.3,
  async run({ paper }) {
    const url = `${paper}/test/bytes?length=${SIZE}`
    const target = `${files.directories.temporary}/download`
    // Each round writes to the same target. The yardstick has to read the whole body, or it would
    // end as soon as the headers are there.
    return compare(
      () => transfer.download({ url, target }),
      async () => (await fetch(url)).arrayBuffer(),
    )
  },
} satisfies Benchmark
