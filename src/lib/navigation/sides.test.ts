/*
 * Opens two sample papers, one with news alone, and checks whether the printed edition leads to
 * its navigator or to an options page.
 */
import { afterEach, expect, inject, test, vi } from 'vitest'
import { EventRegister } from '../core/EventRegister'
import { openPaper } from '../core/testPaper'
import { NavigationService } from './NavigationService'
import { openPrintedEdition } from './sides'

afterEach(() => vi.restoreAllMocks())

test.each([
  ['sample', 1],
  ['sample.news-only', 0],
])('in the paper %s the printed edition opens %i times, and the login always', async (pSetup, times) => {
  const reset = vi.spyOn(NavigationService.main, 'reset').mockReturnValue()
  await openPaper(inject('paper'), pSetup)
  const openPage = vi.fn()
  const listener = EventRegister.on('OPEN_OPTIONSPAGE', openPage)
  openPrintedEdition()
  expect(reset).toHaveBeenCalledTimes(times)
  expect(openPage).not.toHaveBeenCalled()
  openPrintedEdition({ tab: 'login' })
  EventRegister.rm(listener)
  // For the first paper `slice(1)` drops the opening without a tab. One entry must remain, so the
  // login took one way and not both.
  expect([...reset.mock.calls.slice(1), ...openPage.mock.calls]).toMatchObject([
    times ? ['FolivoxNavigator', { tab: 'login' }] : [{ tab: 'login' }],
  ])
})
