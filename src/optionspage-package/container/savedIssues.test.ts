import { expect, test } from 'vitest'
import { EditionsHelper } from '../editions/EditionsHelper'
import { configure, editionsOf } from '../testNewsstand'
import { markSavedIssues } from './savedIssues'

test('what lies on the device can be reached, though the server no longer lists its day or its edition', async () => {
  const saved = ['Main 20240302', 'Main 20231224', 'Evening 20231224']
  const records = saved.map(name => {
    const [edition = '', issue = ''] = name.split(' ')
    return { edition, issue, pSetup: 'daily', status: 1 }
  })
  configure({}, {}, { getSavedIssues: async () => records })
  const editions = editionsOf({ Main: { days: ['02', '03'] } })
  await markSavedIssues(editions)
  const downloaded = EditionsHelper.getDownloadedIssues(editions)
  expect(downloaded.map(issue => `${issue.getEdition()} ${issue.getIssue()}`)).toEqual(saved)
})
