/** Both run in turns, so that a busy moment of the machine hits both; the fastest run of each counts. */
const ROUNDS = 7

export async function compare(
  measured: () => Promise<unknown>,
  yardstick: () => Promise<unknown>,
  rounds = ROUNDS,
): Promise<{ ratio: number; details: string }> {
  const times: [number, number] = [Number.POSITIVE_INFINITY, Number.POSITIVE_INFINITY]
  for (let round = 0; round < rounds; round++) {
    for (const [index, work] of [measured, yardstick].entries()) {
      const start = performance.now()
      await work()
      times[index] = Math.min(times[index] as number, performance.now() - start)
    }
  }
  const [ours, theirs] = times
  return { ratio: ours / theirs, details: `${Math.round(ours)} ms against ${Math.round(theirs)} ms` }
}
