/**
 * An advertisement that the paper's server describes, with the rules for where and when it shows. Times are in seconds, and
 * lists are texts with ";" between their entries.
 */
import { colors } from '../../utils/colors'
import { isYes, recordOf, textOf } from '../../utils/json'
import { StringUtils } from '../../utils/StringUtils'
import { type AdProvider, values } from '../NoticeValues'
import { KEYS } from './keys'

export { KEYS }

export type NoticeJson = Record<string, unknown>

export class Notice {
  /** Of the unit that is asked for next. */
  index = 0
  /** Not a number for a notice whose name has none. */
  readonly id: number
  /** Of its page; empty for an advertisement of a network. */
  uri = ''

  constructor(
    number: string,
    readonly json: NoticeJson = {},
  ) {
    this.id = Number.parseInt(number, 10)
  }

  getId(): number {
    return this.id
  }
  isDisabled(): boolean {
    return this.isOn(KEYS.IS_DISABLED)
  }
  getAdProvider(): AdProvider {
    return (this.getValueByKey(KEYS.AD_PROVIDER) || values.provider.unset) as AdProvider
  }
  getBackgroundColor(): string {
    return this.getValueByKey(KEYS.BACKGROUND_COLOR) || colors.transparent
  }
  getType(): string | undefined {
    return this.#stored(KEYS.TYPE)
  }
  isPrebidShareGeolocation(): boolean {
    return this.isOn(KEYS.PREBID_SHARE_GEOLOCATION)
  }
  getPrebidConfigurationId(): string | undefined {
    return this.#stored(KEYS.PREBID_CONFIGURATION_ID)
  }
  getPrebidAccount(): string | undefined {
    return this.#stored(KEYS.PREBID_ACCOUNT_ID)
  }
  getPrebidHost(): string | undefined {
    return this.#stored(KEYS.PREBID_SERVER_HOST)
  }
  isUseCustomUrl(): boolean {
    return this.isOn(KEYS.USE_CUSTOME_URL)
  }
  getCustomUrl(): string | undefined {
    return this.#stored(KEYS.CUSTOME_URL)
  }

  // Units of ad networks, which take turns

  getAdUnitIds(): string[] {
    const ids = this.getValueByKey(KEYS.UNIT_ID)
    return ids ? ids.split(';') : []
  }

  /** Empty for what isn't there. */
  getValueByKey(key: string): string {
    return textOf(this.json[key])
  }

  getAdUnitId(): string | undefined {
    const ids = this.getAdUnitIds()
    if (this.index >= ids.length) this.index = 0
    return ids[this.index]
  }

  /** What the network is told: each text can ask once for the unit's place, counted from 0 or from 1. */
  getTargeting(): Record<string, string> {
    const targeting = recordOf(this.json[KEYS.TARGETING])
    return Object.fromEntries(
      Object.entries(targeting).map(([name, text]) => [name, this.#fill(textOf(text))]),
    )
  }

  #fill(text: string): string {
    return text.includes('##index##')
      ? text.replace('##index##', `${this.index}`)
      : text.replace('##position##', `${this.index + 1}`)
  }

  incrementIndex(): void {
    this.index = this.index + 1 < this.getAdUnitIds().length ? this.index + 1 : 0
  }

  // Its page

  setUri(uri: string): void {
    this.uri = uri
  }

  /** A new one at each call, so that no old page comes out of a cache. */
  getUri(): string {
    return this.uri && StringUtils.appendParams(this.uri, { n: this.id, t: Date.now() })
  }

  isWeb(): boolean {
    return this.getAdUnitIds().length === 0
  }

  // Where it may show

  /** Notices that don't tell the side and the device exactly have three older flags, and show on both sides. */
  isValid(appSideKey: string, deviceKey: string): boolean {
    if (this.isDisabled()) return false
    const isExact = appSideKey in this.json && deviceKey in this.json
    return isExact ? this.isOn(appSideKey) && this.isOn(deviceKey) : this.isValidOldMethod(deviceKey)
  }

  isValidOldMethod(deviceKey: string): boolean {
    if (deviceKey.includes('Android')) return this.isOn(KEYS.IS_ANDROID)
    return this.isOn(deviceKey.startsWith('is_device_tablet') ? KEYS.IS_IPAD : KEYS.IS_IPHONE)
  }

  /** Whether its own rule says that it is due. */
  validate(_config?: object): boolean {
    return true
  }

  protected isOn(key: string): boolean {
    return isYes(this.json[key])
  }

  #stored(key: string): string | undefined {
    return key in this.json ? textOf(this.json[key]) : undefined
  }
}
