/*
 * Gives the newsstand a list of saved issues through the host's callback, lets markSavedIssues
 * merge them into parsed editions, and then looks at the outcome: the downloaded issues in one
 * test, the routes built from the editions in the other.
 */
import { expect, test } from 'vitest'
import { EditionsHelper } from '../editions/EditionsHelper'
import { TABS } from '../navigation/TABS'
import { getEditionRoutes } from '../routes/editionRoutes'
import { configure, editionsOf } from '../testNewsstand'
import { markSavedIssues } from './savedIssues'

test('what lies on the device can be reached, though the server no longer lists its day or its edition', async () => {
  // One record is listed by the server, one has a day that Main lacks, and one belongs to an
  // edition missing from the answer.
  const saved = ['Main 20240302', 'Main 20231224', 'Evening 20231224']
  const records = saved.map(name => {
    const [edition = '', issue = ''] = name.split(' ')
    return { edition, issue, pSetup: 'daily', status: 1 }
  })
  configure({}, {}, { getSavedIssues: async () => records })
  const editions = editionsOf({ Main: { days: ['02', '03'] } })
  await markSavedIssues(editions)
  const downloaded = EditionsHelper.getDownloadedIssues(editions)
  // The order counts too: Main's newer issue comes before its older one, and the added edition
  // stands after Main.
  expect(downloaded.map(issue => `${issue.getEdition()} ${issue.getIssue()}`)).toEqual(saved)
})

test('an edition that only the device knows has no tab of its own beside the paper’s', async () => {
  const record = { edition: 'OLYMPICS_2026', issue: '20240302', pSetup: 'daily', status: 1 }
  configure(
    { newsstandTabs: [TABS.OTHER_EDITIONS, TABS.DOWNLOADED_EDITIONS], maxEditionsNotGrouped: -1 },
    {},
    { getSavedIssues: async () => [record] },
  )
  // Neither the record's edition nor its day is in this answer, so its issue can come from the
  // device alone. Books is there to show that a listed edition does get a route.
  const editions = editionsOf({ Main: { days: ['03'] }, Books: { days: ['03'], pSetup: 'books' } })
  await markSavedIssues(editions)
  const routes = getEditionRoutes(editions).map(route => route.getRoute())
  expect(routes).toContain('Books')
  expect(routes).toContain(TABS.DOWNLOADED_EDITIONS)
  expect(routes).not.toContain('OLYMPICS_2026')
})
