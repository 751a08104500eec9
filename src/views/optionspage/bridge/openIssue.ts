/** Opens an issue that the reader has chosen on a page outside the reader itself. */
import { Analytics } from '../../../lib/analytics/Analytics'
import { EventRegister } from '../../../lib/core/EventRegister'
import { GlobalConfig } from '../../../lib/core/GlobalConfig'
import { getActivePSetup, loadPSetup } from '../../../lib/core/Services'

export type ChosenIssue = {
  pSetup?: string
  issue?: string
  edition?: string
  /** The paper's server. */
  server?: string
}

type Options = {
  /** The paper is none of the app's own publications. */
  external?: boolean
  /** Called as soon as the paper is there, before anything else changes. */
  onPaperLoaded(): void
}

/** False when the paper can't be had: then nothing has changed. */
export async function openIssue(chosen: ChosenIssue, { external = false, onPaperLoaded }: Options) {
  const { pSetup, issue, edition, server } = chosen
  const before = getActivePSetup().pSetup
  const { config } = await loadPSetup(pSetup, server, {}, external)
  if (!config) return false
  onPaperLoaded()
  if (pSetup !== before) {
    await GlobalConfig.initEpaperLayoutConfig()
    if (external) await GlobalConfig.initCustomFonts(config)
    await Analytics.updateAnalytics()
  }
  EventRegister.emit('FOLIVOX_DOWNLOAD_EDITION', { issue, edition })
  return true
}
