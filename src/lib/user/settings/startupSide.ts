/** On which side the app opens: the reader decides, until the paper changes its own rule. */
import type { PSetup } from '../../core/Services'
import { DateUtils } from '../../utils/DateUtils'
import { PlatformUtils } from '../../utils/PlatformUtils'

/** Times are texts of digits that compare as numbers. */
export type ReaderChoice = { side?: string; time: string }

export function readerDecides({ side, time }: ReaderChoice, { startupModeTimestamp }: PSetup): boolean {
  if (!side) return false
  const ruleTime = Number(startupModeTimestamp)
  if (!startupModeTimestamp || ruleTime > Number(DateUtils.getCurrentDateString())) return true
  return time !== '' && Number(time) > ruleTime
}

/** Of a paper with both sides, `startupMode` decides. */
export function paperStartsInRss({ rssIsEnabled, foliVoxIsEnabled, startupMode }: PSetup): boolean {
  if (!rssIsEnabled || !foliVoxIsEnabled) return rssIsEnabled
  return startupMode === '0' || startupMode === (PlatformUtils.isTablet() ? '3' : '2')
}
