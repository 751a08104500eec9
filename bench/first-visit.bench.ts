/*
 * Makes five first visits and sets the quickest against a plain fetch of as many bytes.
 */
import { minBy } from 'es-toolkit'
import type { Benchmark, FirstVisitTimes } from './Benchmark.ts'

const ROUNDS = 5

export default {
  name: 'First visit on 4G to the first printed page, against the same bytes fetched alone',
  limit: 1.5,
  async run({ firstVisit }) {
    const visits: FirstVisitTimes[] = []
    for (let round = 0; round < ROUNDS; round++) visits.push(await firstVisit())
    // All three figures must come from the same visit, since its plain fetch asked for just the
    // bytes that this visit had carried.
    const { firstPage, alone, bytes } = minBy(visits, visit => visit.firstPage) as FirstVisitTimes
    const details = `${firstPage.toFixed()} ms against ${alone.toFixed()} ms for ${Math.round(bytes / 1000)} kB`
    return { ratio: firstPage / alone, details }
  },
} satisfies Benchmark
