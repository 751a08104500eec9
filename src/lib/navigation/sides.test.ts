import { afterEach, expect, inject, test, vi } from 'vitest'
import { openPaper } from '../core/testPaper'
import { NavigationService } from './NavigationService'
import { openPrintedEdition } from './sides'

afterEach(() => vi.restoreAllMocks())

test.each([
  ['sample', 1],
  ['sample.news-only', 0],
])('in the paper %s the printed edition opens %i times', async (pSetup, times) => {
  const reset = vi.spyOn(NavigationService.main, 'reset').mockReturnValue()
  await openPaper(inject('paper'), pSetup)
  openPrintedEdition()
  expect(reset).toHaveBeenCalledTimes(times)
})
