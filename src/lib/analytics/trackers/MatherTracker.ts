/** Tells Mather of every screen and every event. */
import { app } from '../../core/AppValues'
import { getActivePSetup } from '../../core/Services'
import { OptionalPackages } from '../../utils/OptionalPackages'
import type { Packages } from '../../utils/packages/contracts'
import { ANALYTICS_SERVICES, analyticsScreenTypes } from '../analyticsNames'
import type { Report } from '../customDimensions'
import { OptionalTracker } from './Tracker'

/**
 * Makes one kind of record from each report and sends it as a page view for screens and as an
 * action for events. The package brings a class, of which `init` creates one instance for the
 * customer and site of the active setup. Who is logged in is read anew for each report, so a login
 * or logout counts from the next one.
 */
type Mather = InstanceType<Packages['MatherAnalytics']['MatherAnalytics']>

export class MatherTracker extends OptionalTracker<Mather> {
  constructor() {
    super(ANALYTICS_SERVICES.MATHER)
  }

  override init(): this {
    if (!this.enableIfWanted()) return this
    const { matherAnalyticsCustomerId, matherAnalyticsSiteId } = getActivePSetup()
    const Mather = OptionalPackages.getMatherAnalytics()
    // The `&&` keeps `new` from running on a lacking package. `take` then gets nothing and
    // switches the tracker off.
    this.take(Mather && new Mather(matherAnalyticsCustomerId, matherAnalyticsSiteId))
    return this
  }

  override trackScreen(params?: Report): void {
    if (this.isParamsValid(params)) this.tracker?.trackPageView(this.#getPageView(params))
  }

  override trackEvent(params?: Report): void {
    if (this.isParamsValid(params)) this.tracker?.trackAction(this.#getPageView(params))
  }

  #getPageView({ screen, edition, section, page, action, title, type }: Report): Report {
    const { loginStatus, matherAnalyticsSendEmail } = getActivePSetup()
    // The setting for the email governs the user id as well: if it is off, or nobody is logged in,
    // the record has neither `email` nor `userId`.
    const reader = matherAnalyticsSendEmail && loginStatus?.isLoggedIn() ? loginStatus : undefined
    return {
      appName: app.appName,
      pageUrl: screen,
      publication: edition,
      section,
      pageNumber: page,
      ...(reader && { email: reader.username, userId: { user: reader.extid, loggedIn: true } }),
      pageType: action === analyticsScreenTypes.READ ? 'article' : 'page',
      ...(title ? { pageTitle: title } : {}),
      ...(type ? { articleType: type } : {}),
    }
  }
}
