/** What all configurations made from a paper's setup share: the setup's values, and a stored copy of them. */
import { API } from '../core/API'
import { JSUtils } from '../utils/JSUtils'
import { PaperSetupHelper } from './PaperSetupHelper'
import type { SetupTexts } from './settings/rules'

/** The server's texts by their keys. The stored copy holds the value of a key without one. */
export type SetupMap = Record<string, string | null | undefined>

/** Keys by the app's names for them. */
export type KeyGroup = { readonly [name: string]: string | KeyGroup }

export class PaperSetupBaseConfig {
  readonly pSetup: string
  /** The server as it was given, with or without its protocol. */
  readonly originalMachine: string
  /** The namespace of the stored copy. It tells papers apart: two servers can give theirs the same name. */
  readonly storageKey: string
  json: SetupMap = {}

  constructor(pSetup: string, machine: string) {
    this.pSetup = pSetup
    this.originalMachine = machine
    this.storageKey = `${pSetup}-${API.getServer(machine)}`
  }

  /** The keys that the configuration needs; without any it keeps the whole setup. */
  getStorageKeys(): KeyGroup {
    return {}
  }

  getJSONKeys(): string[] {
    return Object.values(JSUtils.flattenObject(this.getStorageKeys())).map(String)
  }

  filterJSON(json: SetupMap, jsonKeys: readonly string[] = []): SetupMap {
    if (jsonKeys.length === 0) return json
    return Object.fromEntries(Object.entries(json).filter(([key]) => jsonKeys.includes(key)))
  }

  /** Whether the configuration can be used. */
  async init(json: SetupMap = {}): Promise<boolean> {
    this.json = this.filterJSON(json, this.getJSONKeys())
    return true
  }

  /** Resolves when the stored copy has it; `json` has it at once. */
  setValue(key: string, value: string): Promise<void> {
    this.json[key] = value
    return PaperSetupHelper.setItem(this.storageKey, key, value)
  }

  async getValue(key: string): Promise<string | undefined> {
    if (!Object.hasOwn(this.json, key)) return ''
    return this.json[key] ?? PaperSetupHelper.getItem(this.storageKey, key)
  }

  /** All values at once, for the reading rules. */
  protected async getTexts(): Promise<SetupTexts> {
    const values = await Promise.all(
      Object.keys(this.json).map(async key => [key, await this.getValue(key)] as const),
    )
    const texts = new Map(values)
    return key => texts.get(key) ?? ''
  }
}
