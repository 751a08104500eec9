/*
 * Tests the way from a paper to its special section and back, against the sample server injected
 * as `paper`. Each test opens the sample paper first, because the functions under test read the
 * active setup and the shared config. The question for sections is answered by a mock, while the
 * opening of papers goes through the server.
 */
import { expect, inject, test, vi } from 'vitest'
import { issueDate } from '../../../../sample-paper/issueDates'
import { API } from '../../../lib/core/API'
import { getActivePSetup, getFolivoxConfig, getPaperSetupManager } from '../../../lib/core/Services'
import { openPaper } from '../../../lib/core/testPaper'
import type { NewspaperManager } from '../../../lib/issues/newspaper/NewspaperManager'
import { NewspaperStatus } from '../../../lib/issues/purge/NewspaperStatus'
import { newIssue, newPage } from '../pages-layout-manager/testPages'
import { checkSpecialSections, openMainPaper, openSpecialSection } from './otherPapers'

test('each issue asks once for its special sections when it opens and is brought up to date, and again without an answer', async () => {
  await openPaper(inject('paper'), 'sample')
  // An answer that isn't empty, so an issue that gets it changes to having special sections.
  const ask = vi.spyOn(API, 'get').mockResolvedValue({ data: { north: {} } } as never)
  const open = () => {
    // Made once for each manager: answers are kept by the edition object, so a new issue at every
    // call would be asked about anew.
    const issue = newIssue(newPage(1))
    return { getCurrentNewspaper: () => issue, hasSpecialSection: () => 'https://a.example' }
  }
  const check = (manager: object) => checkSpecialSections(manager as NewspaperManager)
  const [today, late] = [open(), open()]
  // The second check finds the question of the first still open, waits for it and reports no
  // change of its own.
  expect(await Promise.all([check(today), check(today)])).toEqual([true, false])
  expect(ask).toHaveBeenCalledTimes(1)
  ask.mockRejectedValueOnce(new Error('No line'))
  expect(await Promise.all([check(late), check(late)])).toEqual([false, true])
  // One for `today`, then two for `late`: the first fails and changes nothing, so the waiting
  // check asks again and brings the change.
  expect(ask).toHaveBeenCalledTimes(3)
  ask.mockRestore()
})

test('a linked paper’s special section opens from its own server, and from no other stranger’s', async () => {
  // The same server under another host name, which makes it another origin.
  const stranger = inject('paper').replace('127.0.0.1', 'localhost')
  await openPaper(inject('paper'), 'sample')
  await getPaperSetupManager().load('sample.linked', stranger, {}, true)
  const section = { pSetup: 'north', issue: '20240305', edition: 'Main' }
  expect(await openSpecialSection({ ...section, machine: 'https://other.example' })).toBeUndefined()

  expect(await openSpecialSection({ ...section, machine: stranger })).toMatchObject({ issue: '20240305' })
  const { pSetup, originalMachine } = getActivePSetup()
  // The name joins the linked paper's own with the section's, and the section stays with the
  // linked server.
  expect([pSetup, originalMachine]).toEqual(['sample.linked-xp-north', stranger])
})

const [today, yesterday, before] = [issueDate(0), issueDate(1), issueDate(2)]

test.each([
  ['yesterday’s, then the newest,', yesterday, today],
  ['an older one', before, before],
])(
  'the way back from a special section to %s leads the next morning to the issue %s',
  async (_, left, issue) => {
    await openPaper(inject('paper'), 'sample')
    const status = new NewspaperStatus()
    await status.init(getActivePSetup())
    await status.setLastMostRecentIssueOnServer(yesterday)
    await openSpecialSection({ pSetup: 'north' })
    // The third field is the issue left, the fourth the paper. Yesterday's equals the mark set
    // above, so today's newer one takes its place; the older one doesn't equal it and stays.
    getFolivoxConfig().editionfromcalling = `Main,,${left},sample`
    expect(await openMainPaper()).toMatchObject({ issue, edition: 'Main', setup: { pSetup: 'sample' } })
  },
)
