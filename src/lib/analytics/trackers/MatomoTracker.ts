/** Tells Matomo of every screen and every event, with the dimensions that the paper has chosen. */
import { LiveConfig } from '../../core/LiveConfig'
import { getPSetupInView } from '../../core/Services'
import { OptionalPackages } from '../../utils/OptionalPackages'
import type { Packages } from '../../utils/packages/contracts'
import { ANALYTICS_SERVICES } from '../analyticsNames'
import { parseCustomDimensionsString, type Report } from '../customDimensions'
import { OptionalTracker } from './Tracker'

export class MatomoTracker extends OptionalTracker<Packages['Matomo']> {
  constructor() {
    super(ANALYTICS_SERVICES.MATOMO)
  }

  /** Anew for each side of the app: it may have a site of its own. Without one, the last site goes on. */
  override async init(): Promise<this> {
    const { matomoConfig } = getPSetupInView()
    if (!this.enableIfWanted() || !matomoConfig) return this
    const { baseURL, dispatchInterval, visitCustomDimensions } = matomoConfig
    const siteId = siteOfSide(matomoConfig)
    if (!baseURL || !siteId) return this
    const matomo = this.take(OptionalPackages.getMatomo())
    if (!matomo) return this

    matomo.initTracker(baseURL, siteId)
    matomo.setDispatchInterval(dispatchInterval)
    await matomo.removeAllDimensions()
    // Records hold names that are numbers in ascending order.
    for (const [index, value] of Object.entries(parseCustomDimensionsString(visitCustomDimensions)))
      matomo.setCustomDimension(Number.parseInt(index, 10), value)
    return this
  }

  override trackScreen(params: Report): void {
    const { matomoConfig } = getPSetupInView()
    if (!this.isValid() || !matomoConfig) return
    const dimensions = parseCustomDimensionsString(matomoConfig.customDimensions, params)
    this.tracker?.trackScreen(String(params.screen), '', dimensions)
  }

  override trackEvent(params?: Report): void {
    if (this.isParamsValid(params)) this.tracker?.trackEvent(params.category, params.action, params.label)
  }

  /** Sends what still waits. */
  dispatch(): void {
    if (this.isValid()) this.tracker?.dispatch()
  }
}

export function siteOfSide({ ePaperSiteId, rssSiteId }: { ePaperSiteId: string; rssSiteId: string }): string {
  return LiveConfig.isRssSide() ? rssSiteId : ePaperSiteId
}
