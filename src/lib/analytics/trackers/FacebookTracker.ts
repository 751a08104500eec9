/** Logs every screen and every event as an event of the Facebook app. */
import { omit } from 'es-toolkit'
import { app } from '../../core/AppValues'
import { OptionalPackages } from '../../utils/OptionalPackages'
import { PlatformUtils } from '../../utils/PlatformUtils'
import type { Packages } from '../../utils/packages/contracts'
import { ANALYTICS_SERVICES } from '../analyticsNames'
import type { Report } from '../customDimensions'
import { OptionalTracker } from './Tracker'

/**
 * Sends screens and events down one path: `trackScreen` hands its report to `trackEvent`, and
 * `namedEvent` splits it into a name and the values that go along. `init` needs both the settings
 * and the logger of the SDK, and makes its settings before `initializeSDK`.
 */
type Facebook = Packages['FacebookSDK']

export class FacebookTracker extends OptionalTracker<NonNullable<Facebook['AppEventsLogger']>> {
  config?: Facebook['Settings']

  constructor() {
    super(ANALYTICS_SERVICES.FACEBOOK)
  }

  override init(): this {
    if (!this.enableIfWanted()) return this
    const { Settings, AppEventsLogger } = OptionalPackages.getFacebookSDK()
    // The second check only narrows the type for the lines below: without `Settings` nothing was
    // taken anyway.
    if (!this.take(Settings && AppEventsLogger) || !Settings) return this
    this.config = Settings
    if (app.isDebug) Settings.setAppID(app.facebookAppId ?? '')
    Settings.setAutoLogAppEventsEnabled?.(true)
    // The consent to ads is read here alone, so a later change reaches the SDK only when `init`
    // runs again.
    if (PlatformUtils.isIOS()) Settings.setAdvertiserTrackingEnabled(this.isCmpAdAllowed())
    Settings.initializeSDK()
    return this
  }

  override isValid(): boolean {
    return super.isValid() && this.config !== undefined
  }

  override trackScreen(params?: Report): void {
    this.trackEvent(params)
  }

  override trackEvent(params?: Report): void {
    if (!this.isParamsValid(params)) return
    const [name, values] = namedEvent(params)
    // A report that yields no name is dropped.
    if (name) this.tracker?.logEvent(String(name), values)
  }
}

/** Screens of the printed edition bring their event, those of the news their type, and events their category. */
function namedEvent(params: Report): [name: unknown, values: Report] {
  // `event` goes before `apptype`. `{ event: 'read', page: 'A02', isZoomed: true }` is logged as
  // `read` with `{ page: 'A02' }`, and `{ apptype: 'rss', type: 'list', section: 'Town' }` as
  // `list` with `{ section: 'Town', appMode: 'rss' }`.
  const { event, apptype, type, category } = params
  if (event) return [event, omit(params, ['event', 'isFirstPage', 'isZoomed', 'remp'])]
  if (apptype === 'rss') return [type, { ...omit(params, ['type', 'apptype']), appMode: 'rss' }]
  return [category, omit(params, ['category', 'isFirstPage'])]
}
