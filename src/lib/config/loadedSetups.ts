/**
 * The paper setups that are loaded. The main one is the app's own; the active one is being read, and may be another paper's,
 * an extra paper's or a special section's. All logic asks for them, also that which brings them: so this module knows nothing
 * of it.
 */
import { getAppPSetup, getForcedPSetup } from '../core/AppValues'
import { LiveConfig } from '../core/LiveConfig'
import { isStrangers, originOf } from '../utils/trustedServer'
import { parseXpSetup } from './extraPapers'
import type { PaperSetupConfig } from './PaperSetupConfig'
import { type PaperSettings, setupWith } from './settings/paperSettings'

/**
 * A paper setup as its readers get it. While it is not loaded it is an empty record: nothing is in it, but to whoever reads a
 * setting it gives the default from the settings' own table.
 */
export type PSetup = PaperSettings & Partial<Omit<PaperSetupConfig, keyof PaperSettings>>

export class LoadedSetups {
  readonly pSetups = new Map<string, PaperSetupConfig>()
  #active = getAppPSetup()

  /** A paper that the reader has forced upon the app comes before all but its own extra papers. */
  get activePSetup(): string {
    const forced = getForcedPSetup()
    if (forced && parseXpSetup(this.#active).mainpSetup !== forced) this.#active = forced
    return this.#active
  }

  getActivePSetup(): string {
    return this.activePSetup
  }

  setActivePSetup(pSetup: string): void {
    this.#active = pSetup
  }

  resetActivePSetup(): void {
    this.#active = getAppPSetup()
  }

  setPSetupConfig(pSetup: string, pSetupConfig: PaperSetupConfig): void {
    this.pSetups.set(pSetup, pSetupConfig)
  }

  /** An empty record for a setup that isn't loaded; its settings are the defaults. */
  getPSetupConfig(pSetup = ''): PSetup {
    return this.pSetups.get(pSetup) ?? setupWith({})
  }

  /** Who leaves a paper and comes back has its setup read anew from the device, while others still hold the former one. */
  inUse(setup: PaperSetupConfig): PaperSetupConfig {
    const registered = this.pSetups.get(setup.pSetup)
    return registered?.storageKey === setup.storageKey ? registered : setup
  }

  /** Unless another server's paper of that name has come in its place. */
  replace(setup: PaperSetupConfig, newer: PaperSetupConfig): void {
    if (this.pSetups.get(setup.pSetup) === setup) this.setPSetupConfig(setup.pSetup, newer)
  }

  getMainPSetupConfig(): PSetup {
    return this.getPSetupConfig(getAppPSetup())
  }

  getActivePSetupConfig(): PSetup {
    return this.getPSetupConfig(this.activePSetup)
  }

  /** The news feed is that of the paper being read, or of the main paper of an extra one. A stranger's gets none lent. */
  getRSSActivePSetupConfig(): PSetup {
    const active = this.getActivePSetupConfig()
    const { mainpSetup } = parseXpSetup(this.activePSetup)
    const config = active.rssIsEnabled ? this.pSetups.get(mainpSetup) : undefined
    if (isVisited(active)) return config && isOfOneServer(config, active) ? config : active
    return config ?? this.getMainPSetupConfig()
  }
}

/** Nothing but a link has led the reader to it. */
export const isVisited = ({ originalMachine = '' }: PSetup): boolean => isStrangers(originalMachine)

export function isOfOneServer(one: PSetup, other: PSetup): boolean {
  return originOf(one.originalMachine ?? '') === originOf(other.originalMachine ?? '')
}

/** None, until somebody needs the `PaperSetupManager`, which brings them. */
let setups = new LoadedSetups()

export function holdSetups<Setups extends LoadedSetups>(loaded: Setups): Setups {
  setups = loaded
  return loaded
}

export const getMainPSetup = (): PSetup => setups.getMainPSetupConfig()
/** The paper setup that is being read. */
export const getActivePSetup = (): PSetup => setups.getActivePSetupConfig()
/** The paper setup that drives the news-feed side. */
export const getRSSActivePSetup = (): PSetup => setups.getRSSActivePSetupConfig()
/** That of the side in view: who has looked into a paper without news reads the main paper's. */
export const getPSetupInView = (): PSetup =>
  LiveConfig.isRssSide() ? getRSSActivePSetup() : getActivePSetup()

/** An empty record for a setup that isn't loaded. */
export const getPSetupConfig = (pSetup: string): PSetup => setups.getPSetupConfig(pSetup)

/** The app is one of several papers, which are chosen on a page. */
export function isGenericAppConfigured(): boolean {
  const { isGenericApp, publicationsPageURL } = getMainPSetup()
  return Boolean(isGenericApp && publicationsPageURL)
}
