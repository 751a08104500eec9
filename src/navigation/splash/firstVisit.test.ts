/*
 * Opens the sample paper with one setup and one link per row, calls fetchFirstIssue and compares
 * the issues handed to the download with those the row expects.
 */
import { afterEach, expect, inject, test, vi } from 'vitest'
import { issueDate } from '../../../sample-paper/issueDates'
import { FolivoxAJAX } from '../../lib/core/FolivoxAJAX'
import { setFolivoxStartupParams } from '../../lib/core/StartupParams'
import { openPaper } from '../../lib/core/testPaper'
import { fetchFirstIssue } from './firstVisit'

afterEach(() => {
  // Both outlast a row: a link left behind would keep the next test from fetching ahead.
  vi.restoreAllMocks()
  setFolivoxStartupParams({})
})

test.each<[string, pSetup: string, link: object, asked: string[]]>([
  ['the newest one', 'sample', {}, [issueDate(0)]],
  ['none before a login', 'sample.protectSite=1', {}, []],
  ['none for readers of the news', 'sample.disableRssAtStartup=0', {}, []],
  ['none before the choice of a side', 'sample.choice', {}, []],
  ['none before the choice of a paper', 'sample.publications', {}, []],
  ['none in place of a link’s', 'sample', { issue: issueDate(1) }, []],
])('the issue that a first visit fetches ahead: %s', async (_, pSetup, link, asked) => {
  // Replaced, so that nothing is fetched and its calls can be read directly after fetchFirstIssue,
  // which returns nothing to wait for.
  const download = vi.spyOn(FolivoxAJAX, 'downloadEditionDB').mockResolvedValue({} as never)
  await openPaper(inject('paper'), pSetup)
  setFolivoxStartupParams({ ...link })
  fetchFirstIssue()
  expect(download.mock.calls.map(([, , issue]) => issue)).toEqual(asked)
})
