/** Gets the screens and events that are made for it, not those that all trackers get. */
import { getMainPSetup } from '../../core/Services'
import { Logger } from '../../utils/Logger'
import { OptionalPackages } from '../../utils/OptionalPackages'
import type { Packages } from '../../utils/packages/contracts'
import { ANALYTICS_SERVICES } from '../analyticsNames'
import type { Report } from '../customDimensions'
import { FirebaseBaseTracker } from './Tracker'

/**
 * Logs screens and events under the names that the caller passes, together with the app's version,
 * name and system. `init` also routes the events that Crashlytics reports to its callback into
 * `trackEvent`, and names the reader if the main setup asks for it.
 */
type Firebase = ReturnType<Packages['FirebaseAnalytics']['default']>

export class FirebaseTracker extends FirebaseBaseTracker<Firebase> {
  constructor() {
    super(ANALYTICS_SERVICES.FIREBASE_GA)
  }

  override async init(): Promise<this> {
    const firebase = this.enableIfWanted() && this.take(OptionalPackages.getFirebaseAnalytics()?.())
    if (!firebase) return this
    // The tracker is already taken and enabled here, so a failure leaves it at work. The steps
    // after the failed one are skipped.
    try {
      await firebase.setAnalyticsCollectionEnabled(true)
      OptionalPackages.getCrashlytics()?.().setJSCallback((event, params) =>
        this.trackEvent(String(event), params as Report),
      )
      if (getMainPSetup().firebaseAnalyticsSendExternalId) await firebase.setUserId(this.getExtId())
    } catch (error) {
      Logger.debug('Firebase was set up only in part:', error)
    }
    return this
  }

  override trackScreen(screenName: string, params: Report = {}): unknown {
    if (!this.isValid()) return undefined
    // Later entries win: `params` can replace the general values, but not `screen_name`.
    return this.tracker?.logScreenView({ ...this.getCustomParams(), ...params, screen_name: screenName })
  }

  override trackEvent(event: string, params?: Report): unknown {
    // Unlike a screen, an event without `params` isn't logged; an empty object is enough.
    if (!this.isParamsValid(params)) return undefined
    return this.tracker?.logEvent(event, { ...this.getCustomParams(), ...params })
  }
}
