/*
 * Times the app's download of a whole issue over a slowed connection against plain fetches of the
 * same addresses. The addresses are not written down here: one download runs first, outside the
 * measured rounds, while FileUtils.fetch notes what it is asked for. Then compare lets the app and
 * the plain fetches take turns.
 */
import { limitAsync } from 'es-toolkit'
import { issueDate } from '../sample-paper/issueDates.ts'
import { getActivePSetup } from '../src/lib/core/Services.ts'
import { openPaper } from '../src/lib/core/testPaper.ts'
import { FolivoxToDTO } from '../src/lib/issues/database/FolivoxToDTO.ts'
import { DownloadManager } from '../src/lib/issues/queues/DownloadManager.ts'
import { PageDownloads } from '../src/lib/issues/queues/PageDownloads.ts'
import { Edition } from '../src/lib/store/model/Edition.ts'
import { NewspaperIssue } from '../src/lib/store/NewspaperIssue.ts'
import { FileUtils } from '../src/lib/utils/FileUtils.ts'
import type { Benchmark } from './Benchmark.ts'
import { compare } from './compare.ts'

/** Pages that come in one archive over a slow connection. */
const PAGES_TOGETHER = 4
/** Transfers under way at the same time. */
const CONCURRENCY = 4
/** The network's own time hardly varies. */
const ROUNDS = 3

export default {
  name: "An issue of 16 pages with all its files at a phone's speed, against plain fetches of its addresses",
  limit: 1.3,
  async run({ paper }) {
    // Within one machine the network takes no time, and only the disk would be measured.
    await openPaper(paper, 'sample.slow')
    const issue = issueDate(0)
    const manager = new DownloadManager('smp')
    // Fetched once and outside the measured work; each download parses it anew into an edition of
    // its own.
    const { index } = await manager.downloadIndex(new NewspaperIssue({ db_issue: issue, db_edition: 'Main' }))

    // Makes a new issue, edition and PageDownloads each time, so that none of these carries pages
    // over from the round before. Only the manager stays.
    const download = async () => {
      const { secret = '' } = await manager.downloadEditionDB(getActivePSetup(), issue, 'Main')
      const newspaper = new NewspaperIssue({ db_paper: 'smp', db_issue: issue, db_secret: secret })
      const edition = new Edition(issue)
      edition.setPages(FolivoxToDTO.parseIndex(index))
      newspaper.setEditionModel(edition)
      const pages = new PageDownloads({
        downloadManager: manager,
        downloadMultiZips: true,
        maxZipsToDownloadEachRequest: PAGES_TOGETHER,
        currentDownloadRef: 1,
      })
      // Both are under way before the queue starts, and are awaited only after that.
      const runs = [pages.loadPagesComponents(newspaper), pages.loadPagesHRComponents(newspaper)]
      manager.startStandardPriorityQueue()
      const failures = await Promise.all(runs)
      // An issue with gaps would look like a quick download.
      if (failures.some(count => count > 0)) throw new Error('The issue is not complete')
    }
    // The download waits for the edition's database before it turns to the pages, so the first
    // address noted is the database's.
    const [edition = '', ...files] = await addressesOf(download)
    // Without no-store the browser could answer later rounds from its cache.
    const load = async (url: string) => (await fetch(url, { cache: 'no-store' })).arrayBuffer()
    const fetchPlainly = async () => {
      // Alone and first, as in the app's download; the other files follow together.
      await load(edition)
      await inLanes(files.map(url => () => load(url)))
    }
    return compare(download, fetchPlainly, ROUNDS)
  },
} satisfies Benchmark

async function inLanes(tasks: (() => Promise<unknown>)[]): Promise<void> {
  // With a limit of 4, a fifth fetch waits until one of the first four has ended.
  const run = limitAsync((task: () => Promise<unknown>) => task(), CONCURRENCY)
  await Promise.all(tasks.map(task => run(task)))
}

/** What the work fetches. */
async function addressesOf(work: () => Promise<void>): Promise<string[]> {
  const addresses: string[] = []
  const { fetch } = FileUtils
  // Notes each call, repeated ones too, and passes it on to the function kept above. Nothing else
  // should fetch through FileUtils meanwhile, or its addresses would be noted as well.
  FileUtils.fetch = (url, options) => {
    addresses.push(url)
    return fetch(url, options)
  }
  await work()
  FileUtils.fetch = fetch
  return addresses
}
