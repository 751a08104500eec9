/*
 * Checks how a stored status is read as a set of bits, and how the reader's present mode decides
 * which of those bits make an issue complete.
 */
import { expect, test } from 'vitest'
import { getFolivoxConfig } from '../core/Services'
import { DownloadType } from './DownloadType'
import { DBStatus, NewspaperIssue } from './NewspaperIssue'

// Bit 1 stands for the pages, and bits 1 and 4 together for the high resolution. So 12 (8 + 4)
// counts as neither, though it is greater than 5, while 13 (8 + 4 + 1) has both.
test.each([
  [DBStatus.DB_DOWNLOADED, 'database'],
  [DBStatus.LOW_MID_PDF_DOWNLOADED, 'pages'],
  [DBStatus.PAPER_BACKGROUND_DOWNLOAD_STARTED, ''],
  [DBStatus.PAPER_BACKGROUND_DOWNLOADED, 'pages'],
  [DBStatus.HIGH_RES_DOWNLOAD_STARTED, ''],
  [DBStatus.HIGH_RES_DOWNLOADED, 'pages all'],
  [DBStatus.GALLERY_DOWNLOAD_STARTED, ''],
  [DBStatus.GALLERY_DOWNLOADED, 'pages all'],
])('an issue of status %i has been downloaded so far: %s', (status, expected) => {
  const issue = new NewspaperIssue({ db_status: status })
  const parts = {
    database: issue.hasOnlyDatabaseDownloaded(),
    pages: issue.hasMainComponentsDownloaded(),
    all: issue.hasHighResolutionDownloaded(),
  }
  const there = Object.entries(parts).filter(([, isThere]) => isThere)
  expect(there.map(([part]) => part).join(' ')).toBe(expected)
  // The mode is read at each call, so the same issue can change its answer.
  getFolivoxConfig().network = DownloadType.MID_AND_LOW
  expect(issue.isNewspaperCompleteForMode()).toBe(parts.pages)
  getFolivoxConfig().network = DownloadType.FULL
  expect(issue.isNewspaperCompleteForMode()).toBe(parts.all)
})
