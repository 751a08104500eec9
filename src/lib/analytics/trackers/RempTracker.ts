/** Tells a REMP service what is read, by one request for each article or page. */
import { API } from '../../core/API'
import { getActivePSetup } from '../../core/Services'
import { ANALYTICS_SERVICES } from '../analyticsNames'
import { Tracker } from './Tracker'

export class RempTracker extends Tracker {
  url = ''

  constructor() {
    super(ANALYTICS_SERVICES.REMP)
  }

  override init(): this {
    this.url = getActivePSetup().rempAccountURL
    this.enableIfWanted()
    return this
  }

  /** The server's answer can't be read, and needn't be. */
  override async trackScreen(rParam?: unknown): Promise<void> {
    if (this.isValid() && rParam) await API.remp(this.url, { r: rParam }).catch(() => {})
  }
}
