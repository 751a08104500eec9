/** An issue of the sample paper whose pages are known and whose files are still to be fetched. */
import { inject } from 'vitest'
import { issueDate } from '../../../../sample-paper/issueDates'
import { patience } from '../../core/downloads/line'
import { FolivoxAJAX } from '../../core/FolivoxAJAX'
import { getActivePSetup } from '../../core/Services'
import { openPaper } from '../../core/testPaper'
import { DownloadType } from '../../store/DownloadType'
import { Edition } from '../../store/model/Edition'
import type { Page } from '../../store/model/Page'
import { NewspaperIssue } from '../../store/NewspaperIssue'
import { FolivoxToDTO } from '../database/FolivoxToDTO'

Object.assign(patience, { limit: 2000, firstPause: 10, longestPause: 100 })

/**
 * The paper's switches concern only what follows. Like on the server, every second issue has a secret, beginning with
 * today's.
 */
export async function openIssue(pSetup = 'sample', daysAgo = 0) {
  await openPaper(inject('paper'), 'sample')
  const date = issueDate(daysAgo)
  const pages = FolivoxToDTO.parseIndex(
    (await FolivoxAJAX.downloadPaperIndex(getActivePSetup(), date, 'Main')) as unknown[],
  )
  await openPaper(inject('paper'), pSetup)
  const newspaper = new NewspaperIssue({
    db_paper: 'smp',
    db_issue: date,
    db_edition: 'Main',
    db_secret: daysAgo % 2 ? '' : `headline-${date}|deadline-${date}`,
    db_network: DownloadType.MID_AND_LOW,
  })
  pages.forEach((page, place) => {
    page.setPageId(place + 1)
  })
  const edition = new Edition(date)
  edition.setPages(pages)
  newspaper.setEditionModel(edition)
  const [first, second, third] = pages as [Page, Page, Page]
  return { newspaper, pages, first, second, third }
}
