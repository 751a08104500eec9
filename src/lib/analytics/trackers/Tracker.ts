/**
 * What all trackers share. Each stands for one outside service. `TrackersManager` calls it only while the reader allows that;
 * the setup counts as it is when `init` runs.
 */
import { isAdTrackingAllowed, isAnalyticsTrackingAllowed } from '../../consent/consentState'
import { app } from '../../core/AppValues'
import { getActivePSetup } from '../../core/Services'
import { DeviceUtils } from '../../utils/DeviceUtils'
import type { AnalyticsService } from '../analyticsNames'
import { type Report, systemText } from '../customDimensions'
import { isTrackerWanted } from './wantedTrackers'

export class Tracker {
  enabled = false

  constructor(readonly service: AnalyticsService) {}

  init(): this | Promise<this> {
    return this
  }
  /** The reader has said no. */
  end(): void {
    this.enabled = false
  }
  trackScreen(..._report: never[]): unknown {
    return undefined
  }
  trackEvent(..._report: never[]): unknown {
    return undefined
  }

  /** A refusal counts at once. */
  isValid(): boolean {
    return this.enabled && this.isProduction() && this.isCmpAllowed()
  }
  isParamsValid(params: Report | undefined): params is Report {
    return this.isValid() && params !== undefined && params !== null
  }
  isCmpAllowed(): boolean {
    return isAnalyticsTrackingAllowed(this.service)
  }

  protected isCmpAdAllowed(): boolean {
    return isAdTrackingAllowed()
  }
  /** Developers are no readers. */
  protected isProduction(): boolean {
    return !app.isDevelopmentBuild
  }
  protected enableIfWanted(): boolean {
    this.enabled = isTrackerWanted(this.service) && this.isCmpAllowed()
    return this.enabled
  }
}

/** For a service that comes as a package, which the build can lack. */
export class OptionalTracker<Package> extends Tracker {
  tracker: Package | null = null

  isTrackerAvailable(): boolean {
    return this.tracker !== null && this.tracker !== undefined
  }
  override isValid(): boolean {
    return super.isValid() && this.isTrackerAvailable()
  }

  /** Of a tracker that is wanted. Without its package it is switched off. */
  protected take(found: Package | undefined): Package | undefined {
    this.tracker = found ?? null
    this.enabled = this.isTrackerAvailable()
    return found
  }
}

export class FirebaseBaseTracker<Package> extends OptionalTracker<Package> {
  /** Goes with everything. */
  protected getCustomParams(): Report {
    return {
      vm_app_version: DeviceUtils.getAppVersion(),
      vm_app_name: app.appName,
      vm_operating_system: systemText(),
    }
  }

  protected getExtId(): string | undefined {
    return getActivePSetup().loginStatus?.extid
  }
}
