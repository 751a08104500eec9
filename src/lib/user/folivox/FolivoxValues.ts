/** The printed edition's preferences by their keys, as pages of the paper reach them. Pages keep values of their own here. */
import { getActivePSetup } from '../../config/loadedSetups'
import { FolivoxHelper } from '../FolivoxHelper'
import { preferencesClass } from '../Preferences'
import type { Preference } from '../preferenceRules'
import { secrets } from '../secrets'
import { getUserSettings } from '../UserConfig'
import { keys } from './keys'
import { accessibilityModeKey, folivoxPreferences, preferredEditionKey } from './preferences'

export type TranslationLanguage = { language: string; name: string }

/** A flag is "1" or "0". */
export type PreferenceValue = string | number | object

/** Fields hold the preferences and nothing else: screens copy and compare them. */
export class FolivoxValues extends preferencesClass(
  () => folivoxPreferences,
  () => FolivoxHelper,
) {
  /** Into which the paper's server translates articles. */
  translationsAvailable: TranslationLanguage[] = []
  /** Under keys that name no field. They lie apart, so that none can take the place of an operation. */
  readonly #others = new Map<string, string>()

  protected override store(key: string, value: unknown): Promise<void> {
    this.#others.delete(key)
    return super.store(key, value)
  }

  /** Takes a text for any key. */
  protected put(key: string, text: string): Promise<void> {
    if (isPassword(key)) return secrets.set(FolivoxHelper.SP.name, key, text)

    const preference = new Map<string, Preference<unknown>>(Object.entries(folivoxPreferences)).get(key)
    if (preference?.parse) Object.assign(this, { [key]: chosen(preference, text) })
    else if (key === accessibilityModeKey()) this.accessibilityModeEnabled = text === '1'
    else {
      if (key === preferredEditionKey()) this.prefEdi = text
      this.#others.set(key, text)
    }
    return FolivoxHelper.setItem(key, text)
  }

  /** What is held under a key, or else stored. */
  async getValue(key: string): Promise<PreferenceValue | undefined> {
    if (key === keys.font_size) return getUserSettings().fontSize
    if (isPassword(key)) return secrets.get(FolivoxHelper.SP.name, key)
    return this.#held(key) ?? FolivoxHelper.getItem(key)
  }

  async removeValue(key: string): Promise<void> {
    if (Object.hasOwn(this, key)) this.#forget(key)
    if (key === preferredEditionKey()) this.#forget('prefEdi')
    this.#others.delete(key)
    if (isPassword(key)) await secrets.remove(FolivoxHelper.SP.name, key)
    else await FolivoxHelper.removeItem(key)
  }

  /** Removes all that is held and stored, also what others keep in the same namespace. */
  protected async clear(): Promise<void> {
    for (const field of Object.keys(this)) this.#forget(field)
    this.#others.clear()
    await FolivoxHelper.clearAll()
    await secrets.clear(FolivoxHelper.SP.name)
  }

  /** All that is held, for the options page. */
  toJSON(): Record<string, unknown> {
    return { ...Object.fromEntries(this.#others), ...this }
  }

  #forget(field: string): void {
    Object.assign(this, { [field]: Array.isArray(Reflect.get(this, field)) ? [] : undefined })
  }

  #held(key: string): PreferenceValue | undefined {
    const value: unknown = Object.hasOwn(this, key) ? Reflect.get(this, key) : this.#others.get(key)
    if (typeof value === 'boolean') return String(Number(value))
    return isValue(value) ? value : undefined
  }
}

/** A text that is no number leaves it to the paper again. */
function chosen({ parse, read }: Preference<unknown>, text: string): unknown {
  const value = parse?.(text)
  return Number.isNaN(value) ? read({ stored: () => '', setup: getActivePSetup() }) : value
}

/** The options page keeps readers' passwords under a paper's name and this ending. */
function isPassword(key: string): boolean {
  return key.endsWith('_password')
}

function isValue(value: unknown): value is PreferenceValue {
  return ['string', 'number', 'object'].includes(typeof value) && value !== null
}
