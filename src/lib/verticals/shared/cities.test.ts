/*
 * Opens one paper, then loads the setup of another under a different host name, and checks that
 * the request for towns and the logo's address both follow the second.
 */
import { afterEach, expect, inject, test, vi } from 'vitest'
import { http } from '../../../host/http/Http'
import { getPaperSetupManager } from '../../core/Services'
import { openPaper } from '../../core/testPaper'
import { getCities } from './cities'
import { getJobLogo } from './services'

afterEach(() => vi.restoreAllMocks())

test('towns and the jobs’ logo come from the paper that is being read, from its own server', async () => {
  // Another name for the local host gives another origin, so the origin shows whose setup was
  // used.
  const there = inject('paper').replace('127.0.0.1', 'localhost')
  await openPaper(inject('paper'), 'sample')
  await getPaperSetupManager().load('sample.elsewhere', there, {}, true)
  const request = vi.spyOn(http, 'request')
  expect(await getCities({ wording: 'Port' })).toMatchObject([{ city: 'Port Ellory' }])
  for (const address of [request.mock.lastCall?.[0].url ?? '', getJobLogo()]) {
    const { origin, searchParams } = new URL(address)
    expect([origin, searchParams.get('pSetup')]).toEqual([there, 'sample.elsewhere'])
  }
})
