/*
 * Opens the app nine times and sets the quickest start against the quickest decoding of the first
 * page's picture. The details also tell which share of that start each step took.
 */
import { minBy, sum } from 'es-toolkit'
import type { Benchmark, FirstPageTimes } from './Benchmark.ts'

const ROUNDS = 9

export default {
  name: "From opening the app with a stored issue to its first page, against decoding that page's picture alone",
  async run({ firstPage }) {
    const starts: FirstPageTimes[] = []
    for (let round = 0; round < ROUNDS; round++) starts.push(await firstPage())
    const decoding = Math.min(...starts.map(start => start.decoding))
    // The steps come from one single start, so that their shares belong to the same total; the
    // shortest decoding may come from another.
    const { steps } = minBy(starts, totalOf) as FirstPageTimes
    const total = sum(Object.values(steps))
    const shares = Object.entries(steps).map(
      ([step, time]) => `${step} ${Math.round((time / total) * 100)} %`,
    )
    const details = `${total.toFixed()} ms against ${decoding.toFixed(1)} ms: ${shares.join(', ')}`
    return { ratio: total / decoding, details }
  },
} satisfies Benchmark

const totalOf = ({ steps }: FirstPageTimes) => sum(Object.values(steps))
