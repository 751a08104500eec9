/** Has comScore measure how long the app is looked at. It hears of no screen. */
import { getActivePSetup } from '../../core/Services'
import { OptionalPackages } from '../../utils/OptionalPackages'
import type { Packages } from '../../utils/packages/contracts'
import { ANALYTICS_SERVICES } from '../analyticsNames'
import { OptionalTracker } from './Tracker'

/**
 * Starts comScore with the ids of the active setup, then passes on only that the app enters or
 * leaves the foreground. The package is taken before `startup` is awaited, so the tracker can
 * already be valid while that is running.
 */
export class ComscoreTracker extends OptionalTracker<Packages['Comscore']['default']> {
  constructor() {
    super(ANALYTICS_SERVICES.COMSCORE)
  }

  override async init(): Promise<this> {
    if (!this.enableIfWanted()) return this
    const { comScoreId, comScorePublisherSecret, comScoreAppName } = getActivePSetup()
    const settings = { comScoreId, comScorePublisherSecret, comScoreAppName, persistentLabels: {} }
    // Without the package `take` switches the tracker off and nothing is started.
    await this.take(OptionalPackages.getComscore())?.startup(settings)
    return this
  }

  onEnterForeground(): void {
    if (this.isValid()) this.tracker?.onEnterForeground()
  }

  onExitForeground(): void {
    if (this.isValid()) this.tracker?.onExitForeground()
  }
}
