/*
 * Scrolls the styled list and the plain one by turns and reports the share of late frames for
 * each. It gives details only, with no ratio or limit.
 */
import { Css } from '../src/views/shared/css/Css.tsx'
import type { Benchmark } from './Benchmark.ts'
import { PlainList, StyledList } from './StyledList.tsx'
import { lateShare, scrollFrames } from './scrollFrames.ts'

const SWIPES = 12
/** Each list in turn, so that what else the machine does slows down both. */
const ROUNDS = 3

export default {
  name: 'Frames later than 20 ms while a finger scrolls 1,000 styled rows, beside the list without the kit',
  async run({ swipeUp }) {
    Css.applyCustomStyles({ themes: { darkTheme: { default: 1 } } })
    const styled: number[] = []
    const plain: number[] = []
    for (let round = 0; round < ROUNDS; round++) {
      // The frames of all rounds are pooled, so each share rests on 36 swipes and longer runs
      // weigh more.
      styled.push(...(await scrollFrames(StyledList, swipeUp, SWIPES)))
      plain.push(...(await scrollFrames(PlainList, swipeUp, SWIPES)))
    }
    return { details: `${lateShare(styled)} against ${lateShare(plain)}` }
  },
} satisfies Benchmark
