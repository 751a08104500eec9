/** Tells Matomo of pages, articles and sections only, each under the title and address that the paper gives its kind. */
import { isTrackingRefused } from '../../consent/consentState'
import { getPSetupInView } from '../../core/Services'
import { OptionalPackages } from '../../utils/OptionalPackages'
import { PlatformUtils } from '../../utils/PlatformUtils'
import type { Packages } from '../../utils/packages/contracts'
import { ANALYTICS_SERVICES } from '../analyticsNames'
import {
  fillQuery,
  type Replacement,
  type Report,
  replaceCustomDimensionsPlaceholders,
} from '../customDimensions'
import { siteOfSide } from './MatomoTracker'
import { OptionalTracker } from './Tracker'

type Matomo = InstanceType<Packages['MatomoTracker']['default']>

export class MatomoMasTracker extends OptionalTracker<Matomo> {
  constructor() {
    super(ANALYTICS_SERVICES.MATOMO_MAS)
  }

  /** Anew for each side of the app: it may have a site of its own. Without one, the last site goes on. */
  override init(): this {
    const { matomoTrackerConfig } = getPSetupInView()
    if (!this.enableIfWanted() || !matomoTrackerConfig) return this
    const { baseURL } = matomoTrackerConfig
    const siteId = siteOfSide(matomoTrackerConfig)
    if (!baseURL || !siteId) return this
    const Matomo = OptionalPackages.getMatomoTracker()
    this.take(Matomo && new Matomo({ urlBase: baseURL, trackerUrl: baseURL, siteId }))
    return this
  }

  /** Both packages know him by one number. */
  override end(): void {
    super.end()
    if (isTrackingRefused()) OptionalPackages.getMatomo()?.forgetVisitor()
  }

  override trackScreen(params?: Report): void {
    if (!this.isParamsValid(params)) return
    const userInfo = this.#getUserInfo(params)
    if (userInfo.action_name) this.tracker?.trackScreenView({ name: String(userInfo.action_name), userInfo })
  }

  /** Empty for a kind of screen that the paper doesn't name. */
  #getUserInfo(params: Report): Report {
    const { matomoTrackerConfig } = getPSetupInView()
    const kind = String(params.action)
    if (!matomoTrackerConfig || !Object.hasOwn(matomoTrackerConfig.titles, kind)) return {}
    const { titles, customURLs, customDimensions } = matomoTrackerConfig
    const screen = kind as keyof typeof titles
    const fill = (template: string) =>
      replaceCustomDimensionsPlaceholders(template, params, false, replacePlaceHolder)
    return {
      action_name: fill(titles[screen]),
      url: fill(customURLs[screen]),
      ...fillQuery(customDimensions[screen], params, replacePlaceHolder),
      ua: PlatformUtils.getUserAgent(),
    }
  }
}

const replacePlaceHolder: Replacement = (name, value, { edition, articlesource }) => {
  const { actionBaseURL, editionRemapping } = getPSetupInView().matomoTrackerConfig ?? {}
  if (name === 'actionBaseURL') return actionBaseURL
  if (name === 'edition') return editionRemapping?.[String(edition)] || edition
  // The number of a news item stands at the end of its address.
  if (name === 'pageInstance' && articlesource !== undefined) return String(articlesource).split('-').at(-1)
  return value
}
