/*
 * Checks what is left of a reader's place in a paper when the app starts again, with or without a
 * link. Each start makes a new NewspaperStatus with nothing in memory, so it has to read the
 * store, and a further start without a link proves that a change was saved.
 */
import { beforeEach, expect, test } from 'vitest'
import { setupWith } from '../../config/settings/paperSettings'
import type { StartupParams } from '../../core/StartupParams'
import { FolivoxHelper } from '../../user/FolivoxHelper'
import { NewspaperStatus } from './NewspaperStatus'

const SETUP = setupWith({ pSetup: 'sample', udb: 'readers' })

async function start(params?: StartupParams, setup = SETUP): Promise<NewspaperStatus> {
  const status = new NewspaperStatus()
  await status.init(setup, params)
  return status
}

const positionOf = (status: NewspaperStatus) =>
  [status.lastIssue, status.lastEdition, status.lastPageNumber, status.lastArticleId].map(
    value => value ?? '-',
  )

beforeEach(async () => {
  await FolivoxHelper.clearAll()
  const status = await start()
  status.setLastIssue('20240305')
  status.setLastEdition('Main')
  status.setLastPageNumber('A03')
  status.setLastArticleId(3012)
})

// A differing edition drops the issue too: with only North named, 20240305 goes, and page and
// article with it. A page without an article drops the article, while an article alone keeps page
// A03. For the same issue, selDate counts before date and issue; it equals the stored 20240305, so
// nothing is dropped.
test.each<[string, StartupParams, string]>([
  ['nothing', { issue: '', goTo: '' }, '20240305 Main A03 3012'],
  ['another issue', { date: '20240304', editionStart: 'Main' }, '20240304 Main - -'],
  ['another edition', { edition: 'North' }, '- North - -'],
  [
    'another edition and a page',
    { issue: '20240304', edition: 'North', goTo: 'N01' },
    '20240304 North N01 -',
  ],
  ['a page', { goTo: 'A05' }, '20240305 Main A05 -'],
  ['an article', { artid: '12' }, '20240305 Main A03 12'],
  ['a page and an article', { goTo: 'A05', artid: 12 }, '20240305 Main A05 12'],
  ['the same issue', { selDate: '20240305', date: '20240304', issue: '20240303' }, '20240305 Main A03 3012'],
  ['an issue that is no date', { issue: '../20240305' }, '20240305 Main A03 3012'],
])('a link with %s leaves of the position what belongs to it', async (_, params, position) => {
  expect(positionOf(await start(params)).join(' ')).toBe(position)
  expect(positionOf(await start()).join(' ')).toBe(position)
})

test('each paper has its own position, and shares the preferred edition with those for the same readers', async () => {
  // The key begins with udb, not with the paper, so both papers find this entry, while udb
  // "others" looks for "others_prefEdi".
  await FolivoxHelper.setItem('readers_prefEdi', 'North')
  const other = await start({}, setupWith({ pSetup: 'other', udb: 'readers' }))
  expect(positionOf(other)).toEqual(['-', '-', '-', '-'])
  expect([other.prefEdi, (await start()).prefEdi]).toEqual(['North', 'North'])
  expect((await start({}, setupWith({ pSetup: 'sample', udb: 'others' }))).prefEdi).toBeUndefined()
})

test('a position that is given up is gone from the store too', async () => {
  const status = await start()
  await status.setLastMostRecentIssueOnServer('20240306')
  await status.updateValue('lastEdition', 'North')
  await status.updateValue('lastArticleId', '')
  expect(positionOf(await start())).toEqual(['20240305', 'North', 'A03', '-'])
  // Awaited only later: removeValue empties its field before it waits for the store, so the
  // position must be gone as soon as reset has returned its promise.
  const isGone = status.reset()
  // Another issue may open just now.
  expect(positionOf(status)).toEqual(['-', '-', '-', '-'])
  await isGone
  // With an empty field getValue asks the store, so this looks at the entry itself.
  expect(await status.getValue('lastIssue')).toBeUndefined()
  expect(positionOf(await start())).toEqual(['-', '-', '-', '-'])
  expect((await start()).lastMostRecentIssueOnServer).toBe('20240306')
  await status.clear()
  expect((await start()).lastMostRecentIssueOnServer).toBeUndefined()
})
