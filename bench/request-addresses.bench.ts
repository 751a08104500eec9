/*
 * Times how long the app takes to build the address of a page image, averaged over many calls.
 * There is no limit or ratio, so the runner prints the time without a verdict.
 */
import { FolivoxAJAX } from '../src/lib/core/FolivoxAJAX.ts'
import { getActivePSetup } from '../src/lib/core/Services.ts'
import { openPaper } from '../src/lib/core/testPaper.ts'
import type { Benchmark } from './Benchmark.ts'

const COUNT = 10_000

export default {
  name: 'Addresses of 10,000 files whose names are encrypted',
  async run({ paper }) {
    await openPaper(paper, 'sample.cdn')
    const start = performance.now()
    for (let page = 0; page < COUNT; page++) {
      FolivoxAJAX.getHrImageUrl(
        getActivePSetup(),
        '20240305',
        true,
        12,
        3,
        `A${page}_0`,
        '1709630280',
        'headline|deadline',
      )
    }
    // Milliseconds for all to microseconds for one: 50 ms for 10,000 make 5 µs.
    const microseconds = ((performance.now() - start) / COUNT) * 1000
    return { details: `${microseconds.toFixed(1)} µs an address` }
  },
} satisfies Benchmark
