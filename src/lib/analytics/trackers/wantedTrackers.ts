/** Which trackers the paper has asked for, and the build can serve. What readers allow is another question. */
import { app } from '../../core/AppValues'
import { getActivePSetup, getMainPSetup, getPSetupInView } from '../../core/Services'
import { OptionalPackages } from '../../utils/OptionalPackages'
import type { AnalyticsService } from '../analyticsNames'

/**
 * The type demands an entry for every service, so a new one can't be forgotten. These are
 * functions because the setups are read anew at each call: another paper may be active by then.
 * Whether a service looks at the main paper, the active one or the one in view differs from line
 * to line.
 */
const WANTED: Record<AnalyticsService, () => unknown> = {
  firebaseGoogleAnalytics: () =>
    !getMainPSetup().disableFirebaseAnalytics && OptionalPackages.isFirebaseAnalyticsAvailable(),
  // One paper with projects is enough, as `WebTracker` joins the lists of both.
  firebaseGoogleAnalyticsWeb: () =>
    [getMainPSetup(), getActivePSetup()].some(setup => setup.otherFirebaseProjects.length > 0) &&
    OptionalPackages.isWebAnalyticsAvailable(),
  // The address alone decides; no optional package is asked for.
  remp: () => getActivePSetup().rempAccountURL,
  mather_analytics: () =>
    getActivePSetup().matherAnalyticsEnabled && OptionalPackages.isMatherAnalyticsAvailable(),
  matomo: () =>
    getPSetupInView().matomoEnabled && getPSetupInView().matomoConfig && OptionalPackages.isMatomoAvailable(),
  matomo_mas: () =>
    getPSetupInView().matomoTrackerEnabled &&
    getPSetupInView().matomoTrackerConfig &&
    OptionalPackages.isMatomoTrackerAvailable(),
  adobeAnalytics: () =>
    getActivePSetup().adobeAnalyticsEnabled && OptionalPackages.isAdobeAnalyticsAvailable(),
  facebook: () =>
    getMainPSetup().facebookAnalyticsEnabled &&
    app.facebookAppId &&
    OptionalPackages.isFacebookSDKAvailable(),
  comscore: () =>
    getActivePSetup().comScoreId &&
    getActivePSetup().comScorePublisherSecret &&
    OptionalPackages.isComScoreAvailable(),
  chartbeat: () =>
    getActivePSetup().chartbeatConfig?.accountId &&
    getActivePSetup().chartbeatConfig?.domain &&
    OptionalPackages.isChartBeatAvailable(),
  blueconic: () =>
    getMainPSetup().blueConicEnabled &&
    getMainPSetup().blueConicConfig &&
    OptionalPackages.isBlueConicAvailable(),
}

export function isTrackerWanted(service: AnalyticsService): boolean {
  // The conditions may end in a text or an object, such as an account's address, so the answer is
  // made a plain boolean.
  return Boolean(WANTED[service]())
}

export function isAnyTrackerWanted(): boolean {
  return Object.values(WANTED).some(isWanted => isWanted())
}
