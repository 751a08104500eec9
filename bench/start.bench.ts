/*
 * Compares the app's first drawing with that of an empty page, by the median of nine rounds. Both
 * are visited in each round, so that a slow moment of the machine touches both.
 */
import type { Benchmark } from './Benchmark.ts'
import { median } from './median.ts'

const ROUNDS = 9

export default {
  name: 'Start of the app to its first drawing, against an empty page of the same component library',
  limit: 1.5,
  async run({ firstDrawing }) {
    const app: number[] = []
    const empty: number[] = []
    const startScreen: number[] = []
    // The first visit fetches everything; readers start the app each morning.
    for (let round = -1; round < ROUNDS; round++) {
      // Round -1 makes both visits too, but its times are dropped.
      const times = [await firstDrawing('app'), await firstDrawing('empty page')] as const
      if (round < 0) continue
      app.push(times[0].drawing)
      startScreen.push(times[0].started)
      empty.push(times[1].drawing)
    }
    // The median of nine is the fifth in order, so single outliers don't move it.
    const [ours, least] = [median(app), median(empty)]
    const details = `launch screen ${ours.toFixed()} ms, start screen ${median(startScreen).toFixed()} ms, empty page ${least.toFixed()} ms`
    return { ratio: ours / least, details }
  },
} satisfies Benchmark
