import { expect, inject, test } from 'vitest'
import { getActivePSetup, getPaperSetupManager } from '../../../lib/core/Services'
import { openPaper } from '../../../lib/core/testPaper'
import { openSpecialSection } from './otherPapers'

test('a linked paper’s special section opens from its own server, and from no other stranger’s', async () => {
  const stranger = inject('paper').replace('127.0.0.1', 'localhost')
  await openPaper(inject('paper'), 'sample')
  await getPaperSetupManager().load('sample.linked', stranger, {}, true)
  const section = { pSetup: 'north', issue: '20240305', edition: 'Main' }
  expect(await openSpecialSection({ ...section, machine: 'https://other.example' })).toBeUndefined()

  expect(await openSpecialSection({ ...section, machine: stranger })).toMatchObject({ issue: '20240305' })
  const { pSetup, originalMachine } = getActivePSetup()
  expect([pSetup, originalMachine]).toEqual(['sample.linked-xp-north', stranger])
})
