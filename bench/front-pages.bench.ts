/*
 * Scrolls the app's list of front pages and a plain list of the same pictures in turns, and tells
 * the share of late frames in each. There is neither a ratio nor a limit, so the figures are only
 * there to be read.
 */
import { API, getEditions } from '../src/optionspage-package/api/API.ts'
import { parseEditions } from '../src/optionspage-package/editions/parseEditions.ts'
import type { Benchmark } from './Benchmark.ts'
import { listOf, picturesOf } from './FrontPages.tsx'
import { lateShare, scrollFrames } from './scrollFrames.ts'

/** To the end of the list. */
const SWIPES = 3
const ROUNDS = 12

export default {
  name: 'Frames later than 20 ms while a finger scrolls the front pages of a fortnight, beside their pictures alone',
  async run({ paper, swipeUp }) {
    // Both have to be set before the editions are asked for.
    API.setServer(paper)
    API.setEntryPoint('/default_native_optionspage.php')
    const [main] = parseEditions(await getEditions({ pSetup: 'sample' }))
    const issues = main?.getIssues() ?? []
    // Made once, before the rounds, so that each round shows the same two components.
    const [List, Pictures] = [listOf(issues), picturesOf(issues)]
    const frames = { list: [] as number[], pictures: [] as number[] }
    for (let round = 0; round < ROUNDS; round++) {
      // Frames of all rounds go into one heap, and the share is taken over them together.
      frames.list.push(...(await scrollFrames(List, swipeUp, SWIPES)))
      frames.pictures.push(...(await scrollFrames(Pictures, swipeUp, SWIPES)))
    }
    return { details: `${lateShare(frames.list)} against ${lateShare(frames.pictures)}` }
  },
} satisfies Benchmark
