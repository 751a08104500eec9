/** The consent service Osano for one paper. Which laws apply to the reader, the service finds out while the app runs. */
import { keys } from '../config/settings/keys'
import { type SettingsTable, text } from '../config/settings/rules'
import { subConfig } from '../config/subConfig'
import { getAppServer } from '../core/AppValues'
import type { OsanoTcData, OsanoUspData } from '../utils/packages/contracts'

const group = keys.osano

/** Of a reader to whom the rules of the United States don't apply. */
const NO_US_RULES = /^\d---$/

const Settings = subConfig(group, {
  customerId: text(group.customer_id),
  configurationId: text(group.config_id),
  siteDomain: texts => texts(group.site_domain) || getAppServer(),
  /** "YYYYMMDD": older answers don't count. */
  resetConsentDate: texts => texts(group.reset_consent_date) || undefined,
} satisfies SettingsTable)

export class OsanoConfig extends Settings {
  // What the service reports is no setting of the paper: a newer setup has none of it.
  #tcData?: OsanoTcData
  #uspData?: OsanoUspData

  get tcData(): OsanoTcData | undefined {
    return this.#tcData
  }
  setTcData(data?: OsanoTcData): void {
    this.#tcData = data
  }

  get uspData(): OsanoUspData | undefined {
    return this.#uspData
  }
  setUspData(data?: OsanoUspData): void {
    this.#uspData = data
  }

  isGDPR(): boolean {
    return this.#tcData?.gdprApplies === true
  }
  isUS(): boolean {
    return !!this.#uspData?.uspString && !NO_US_RULES.test(this.#uspData.uspString)
  }
  isLGPD(): boolean {
    return false
  }
}
