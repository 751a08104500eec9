/** Who opens the app for the first time waits for something to read longer than for all else, so that is asked for first. */
import type { PaperSetupConfig } from '../../lib/config/PaperSetupConfig'
import { getActivePSetup, getUserSettings } from '../../lib/core/Services'
import { shouldForceFolivoxWithStartupParams } from '../../lib/core/StartupParams'
import { fetchAhead } from '../../lib/issues/newspaper/IssueStore'
import { beginsWithNews } from '../../lib/navigation/sides'
import { RssContentHelper } from '../../lib/news/content/RssContentHelper'
import { NetworkUtils } from '../../lib/utils/NetworkUtils'
import { mustChoosePaper } from './startPaper'

/** Only where nothing can come before it, such as a login, a page of the paper's, or the choice of another paper, issue or side. */
export function fetchFirstIssue(): void {
  const setup = getActivePSetup() as PaperSetupConfig
  const { foliVoxIsEnabled, lastIssue, lastEdition, protectSite, optionspageConfig } = setup
  if (!NetworkUtils.isOnline() || !foliVoxIsEnabled || !lastIssue || !lastEdition || protectSite) return
  if (mustChoosePaper() || optionspageConfig?.alwaysOpenAtStartup()) return
  if (shouldForceFolivoxWithStartupParams()) return
  if (getUserSettings().willStartInRss() || getUserSettings().showSelectionScreen()) return
  fetchAhead(setup, lastIssue, lastEdition)
}

/** Their side of the app comes in files of its own, some only after others: so it comes while the menu does. */
export function fetchNewsSide(): void {
  if (beginsWithNews()) import('../rss/RssComponent').catch(() => undefined)
}

/** Their menu has to be there. The lists wait for what is on its way. */
export function fetchFirstNews(): void {
  if (NetworkUtils.isOnline() && beginsWithNews()) RssContentHelper.download()
}
