/*
 * Compares looking up styles through Css with reading the same names from a plain object. Both go
 * through the same loop in fastest, so its cost is in both times and the ratio tells less than the
 * lookups alone would.
 */
import type { ClassStyle } from '../src/lib/style/classTable.ts'
import { darkStyles } from '../src/lib/style/darkStyles.ts'
import { Css } from '../src/views/shared/css/Css.tsx'
import type { Benchmark } from './Benchmark.ts'

const LOOKUPS = 10_000
/** One pass takes less than the clock can tell. */
const PASSES = 200

const names = Object.keys(darkStyles)

export default {
  name: '10,000 style lookups after the first, against as many reads from a plain object',
  limit: 20,
  async run() {
    // Has to come before the first lookup, so that all of them run under the same theme.
    Css.applyCustomStyles({ themes: { darkTheme: { default: 1 } } })
    const styles: Record<string, ClassStyle> = { ...darkStyles }
    const lookUp = (name: string) => Css.getStyleObjByCssClasses(['article', name])
    const read = (name: string) => styles[name]
    const [ours, theirs] = [fastest(lookUp), fastest(read)]
    return { ratio: ours / theirs, details: `${ours.toFixed(3)} ms against ${theirs.toFixed(3)} ms` }
  },
} satisfies Benchmark

/** Milliseconds for all lookups, in the fastest of several rounds. */
function fastest(lookUp: (name: string) => ClassStyle | undefined): number {
  // The first round also pays for whatever a first lookup prepares; taking the minimum of nine
  // leaves that out.
  const rounds = Array.from({ length: 9 }, () => {
    let found = 0
    const start = performance.now()
    for (let pass = 0; pass < PASSES; pass++) {
      for (let index = 0; index < LOOKUPS; index++) {
        // The names repeat from the start when they run out. Counting the hits uses each result
        // and shows that the lookups lead to real styles.
        if (lookUp(names[index % names.length] ?? '')?.color) found++
      }
    }
    // 200 passes in 300 ms make 1.5 ms for 10,000 lookups.
    const time = (performance.now() - start) / PASSES
    if (found === 0) throw new Error('The lookups found nothing')
    return time
  })
  return Math.min(...rounds)
}
