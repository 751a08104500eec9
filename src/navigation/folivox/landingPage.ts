/** Whether a page of the paper stands before the printed edition: news about the app, an offer. */
import { getMainPSetup, getUserSettings } from '../../lib/core/Services'
import { UserSettingsHelper } from '../../lib/user/UserSettingsHelper'

/** Remembers that the reader sees it, if so. Versions count from the last start on. */
export function _checkLandingPageRules(): boolean {
  const { landingPageURL, landingPageVersion, showLandingPageOnce } = getMainPSetup()
  const { landingPageVersionSeen, landingPageDontShowAgain } = getUserSettings()
  const isFirstTime = landingPageVersionSeen === -1
  const mayRepeat = !showLandingPageOnce && !landingPageDontShowAgain
  const isNewer = landingPageVersion > landingPageVersionSeen
  if (!landingPageURL || !(isNewer || mayRepeat || isFirstTime)) return false

  const { keys } = UserSettingsHelper.SP
  getUserSettings().setValue(keys.landing_page_version_seen, String(landingPageVersion))
  getUserSettings().setValue(keys.landing_page_dont_show_again, '0')
  return true
}
