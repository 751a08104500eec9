/*
 * Replaces the paper's index and checks which colour events and jobs get: the paper's own as a hex
 * text, or a default for each kind where that colour is too light or missing.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { getRssIndexManager } from '../../core/Services'
import { RssIndexConfig } from '../../news/index/RssIndexConfig'
import { colors } from '../../utils/colors'
import { getEventColor, getJobColor } from './services'

afterEach(() => vi.restoreAllMocks())

// 29, 42 and 53 are 1d, 2a and 35 in hex.
test.each([
  ['a dark one', 'rgb(29, 42, 53)', '#1d2a35', '#1d2a35'],
  ['one on which nobody can read white texts', '#ffd54f', colors.md_blue_800, colors.md_purple_800],
  ['none', undefined, colors.md_blue_800, colors.md_purple_800],
])('listings have the paper’s colour: %s', (_, supportColor, events, jobs) => {
  vi.spyOn(getRssIndexManager(), 'getIndex').mockReturnValue(
    Object.assign(new RssIndexConfig(), { supportColor }),
  )
  expect([getEventColor(), getJobColor()]).toEqual([events, jobs])
})
