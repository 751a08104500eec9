/*
 * Times the opening of today's issue, once with 13 others stored beside it and once alone. All 14
 * are opened first, and their entries are read while they are complete; the rounds then delete and
 * insert the others by turns. The fastest opening in each state counts.
 */
import { issueDate } from '../sample-paper/issueDates.ts'
import type { PaperSetupConfig } from '../src/lib/config/PaperSetupConfig.ts'
import { getActivePSetup } from '../src/lib/core/Services.ts'
import { openPaper } from '../src/lib/core/testPaper.ts'
import { NewspaperManager } from '../src/lib/issues/newspaper/NewspaperManager.ts'
import { FolivoxDatabasesManager } from '../src/lib/store/FolivoxDatabasesManager.ts'
import type { Benchmark } from './Benchmark.ts'

/** Half of them with one issue on the device, the others with all: a busy moment of the machine hits both. */
const ROUNDS = 14

/**
 * Index 0 is today, and 1 to 13 are the days before.
 */
const [today, ...others] = Array.from({ length: 14 }, (_, daysAgo) => issueDate(daysAgo))

export default {
  name: 'Opening a stored issue among 14 against opening it alone',
  limit: 1.2,
  async run({ paper }) {
    await openPaper(paper, 'sample')
    await FolivoxDatabasesManager.resetDatabase()
    for (const issue of [today, ...others]) await open(issue)
    // The entries are kept here because the rounds delete them from the database and need their
    // values to insert them again.
    const stored = await FolivoxDatabasesManager.getAllIssues()

    const times = { alone: Number.POSITIVE_INFINITY, among: Number.POSITIVE_INFINITY }
    for (let round = 0; round < ROUNDS; round++) {
      // Even rounds are alone and odd ones among, seven each. Round 0 deletes the 13 others, round
      // 1 puts them back.
      const state = round % 2 ? 'among' : 'alone'
      // Today's entry stays in both states, since it is the one that is measured.
      for (const issue of stored.filter(issue => issue.getIssue() !== today)) {
        const [paper, date, edition] = [issue.getPaper(), issue.getIssue(), issue.getEdition()]
        if (state === 'alone') await FolivoxDatabasesManager.deleteIssue(paper, date, edition)
        else await FolivoxDatabasesManager.insertIssue(issue.dbFilename, paper, date, edition)
      }
      times[state] = Math.min(times[state], await open(today))
    }
    const details = `${Math.round(times.among)} ms against ${Math.round(times.alone)} ms`
    return { ratio: times.among / times.alone, details }
  },
} satisfies Benchmark

/** With nothing in memory, as after a start of the app. */
async function open(issue = ''): Promise<number> {
  const setup = getActivePSetup() as PaperSetupConfig
  // Each call gets a manager of its own. Its init comes before the clock starts and its destroy
  // after the time is taken.
  const manager = new NewspaperManager(setup)
  await manager.init()
  const start = performance.now()
  const { success } = await manager.downloadNewspaper(issue, 'Main')
  const time = performance.now() - start
  // A failed opening may be quick, and would otherwise win as the fastest.
  if (!success) throw new Error(`The issue of ${issue} can't be opened`)
  await manager.destroy()
  return time
}
