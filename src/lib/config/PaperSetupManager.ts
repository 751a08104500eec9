/** Brings paper setups, from the device or their servers, and settles which one is being read. */
import { once } from 'es-toolkit'
import { API } from '../core/API'
import { app, getAppPSetup, getAppServer, isVmAddon } from '../core/AppValues'
import { getFolivoxConfig } from '../user/FolivoxConfig'
import { NetworkUtils } from '../utils/NetworkUtils'
import { isTrustedServer, originOf } from '../utils/trustedServer'
import { EXTRA_PAPER, parseXpSetup } from './extraPapers'
import { FontsManager } from './FontsManager'
import { getActivePSetup, holdSetups, isGenericAppConfigured, LoadedSetups } from './loadedSetups'
import { PaperSetupConfig } from './PaperSetupConfig'
import { PaperSetupService } from './PaperSetupService'
import { getPublicationsManager } from './PublicationsManager'
import { paperCopies } from './paperCopies'
import { keys } from './settings/keys'
import { hasNewsFeed, hasPrintedEdition } from './settings/startUp'

type ExtraParams = {
  /** These two come with a link and always ask the server. */
  preview?: string
  oneTimeToken?: string
  /** 1 on the first start after the installation. */
  firstInstall?: number
  /** A stored copy is good enough. */
  fromCache?: boolean
  /** Asked once the setup is there: the reader may have gone on to another one. */
  isWanted?: () => boolean
}

type LoadParams = ExtraParams & { paperName?: string; hasFullName?: boolean; isNamed?: boolean }

type DownloadParams = ExtraParams & { pSetup: string; machine: string }

type Download = { json: Record<string, string>; fromServer: boolean }

type PublicationParams = {
  pSetup?: string
  machine?: string
  paperName?: string
  external: boolean
  named?: boolean
}

export class PaperSetupManager extends LoadedSetups {
  /** Fonts can come inside the setup. */
  async preloadCustomFonts({
    paper,
    customFontsString,
    customFontsFileTime,
  }: PaperSetupConfig): Promise<void> {
    if (customFontsString) await FontsManager.preloadFonts(paper, customFontsString, customFontsFileTime)
  }

  /** A setup asked for by name becomes the active one. When it can't be had, everything stays as it was. */
  async init(
    pSetup?: string,
    machine?: string,
    extraParams: ExtraParams = {},
  ): Promise<{ success: boolean; fromServer: boolean }> {
    const name = pSetup || PaperSetupManager.getMainPSetup()
    const { success, config, fromServer } = await this.read(name, machine, extraParams)
    if (extraParams.isWanted?.() === false) return { success: false, fromServer }
    if (success) {
      config.setExternal(this.pSetups.get(name)?.external ?? false)
      if (extraParams.oneTimeToken) config.loginStatus.setOneTimeToken(extraParams.oneTimeToken)
      this.setPSetupConfig(name, config)
      if (pSetup || !this.activePSetup) this.setActivePSetup(name)
    }
    return { success, fromServer }
  }

  /** The newest version of a setup, which nobody uses yet. */
  async initConfigOnly(
    pSetup = PaperSetupManager.getMainPSetup(),
    machine?: string,
  ): Promise<{ success: boolean; config: PaperSetupConfig; fromServer: boolean }> {
    return this.read(pSetup, machine)
  }

  private async read(pSetup: string, machine?: string, extraParams: ExtraParams = {}) {
    const server = machine || PaperSetupManager.getMachine()
    const config = new PaperSetupConfig(pSetup, server)
    const { json, fromServer } = await PaperSetupManager.download({ ...extraParams, pSetup, machine: server })
    const success = await config.init(json)
    if (success) await this.preloadCustomFonts(config)
    return { success, config, fromServer }
  }

  /** The app will start on this paper again. */
  setCurrentPublication({ pSetup, machine, paperName, ...flags }: PublicationParams): void {
    const { paperName: ownName, paper, xpaper } = this.getActivePSetupConfig()
    getPublicationsManager().setCurrentPublication({
      pSetup,
      machine,
      name: paperName || ownName,
      paper,
      xpaper,
      ...flags,
    })
  }

  /**
   * Switches to a setup. There is no `config` when it can't be had, and the active one stays. With `hasFullName` the name is
   * the one that the setup had when it was open, with `isNamed` the reader's own paper has led to it.
   */
  async load(
    pSetup?: string,
    machine?: string,
    { paperName, hasFullName, isNamed: named, ...extraParams }: LoadParams = {},
    external = false,
  ): Promise<{ config?: PaperSetupConfig; fromServer: boolean }> {
    const main = this.getMainPSetupConfig()
    // A link or a page of any server can name the app's own paper.
    if (pSetup === main.pSetup && machine && !isTrustedServer(machine)) return { fromServer: false }
    const server = machine || this.serverOf(pSetup)
    const publication = {
      pSetup,
      // In an app of several papers the start asks for the choice that isn't stored.
      machine: pSetup === main.pSetup && !main.isGenericApp ? machine : server,
      paperName,
      external: external && pSetup !== main.pSetup,
      named,
    }
    let result = { success: true, fromServer: false }

    if (pSetup && (pSetup !== this.activePSetup || this.isElsewhere(machine))) {
      const isElsewhere = Boolean(server && !isTrustedServer(server))
      const isOwn =
        external || hasFullName || isElsewhere || pSetup === main.pSetup || this.isPaperOfItsOwn(pSetup)
      const name = isOwn ? pSetup : this.nameAsExtraPaper(pSetup)
      result = await this.init(name, server, extraParams)
      if (result.success) {
        this.setCurrentPublication(publication)
        this.pSetups.get(this.activePSetup)?.setExternal(publication.external)
      }
    } else {
      // The copy of the setup lies under the server that it came from, however a page writes that.
      const { originalMachine } = this.getActivePSetupConfig()
      if (named || !getPublicationsManager().getCurrentPublication())
        this.setCurrentPublication({ ...publication, machine: publication.machine && originalMachine })
      if (extraParams.preview || extraParams.oneTimeToken) {
        result = await this.init(pSetup, machine, extraParams)
      }
    }
    const config = result.success ? this.pSetups.get(this.activePSetup) : undefined
    return { config, fromServer: result.fromServer }
  }

  /** The server's texts by their keys, as they lie on the device. Empty when it has none. */
  getStoredSetup(pSetup: string, machine: string): Promise<Record<string, string>> {
    return paperCopies.setup.get(namespaceOf(pSetup, machine))
  }

  static getMainPSetup(): string {
    return getAppPSetup()
  }

  static getMachine(): string {
    return getAppServer()
  }

  static isGenericAppConfigured = isGenericAppConfigured

  static isPSetupASpecialOfActivePSetup(pSetup: string): boolean {
    return isListed(pSetup, getActivePSetup().specials)
  }

  static isPSetupXPaperOfActivePSetup(pSetup: string): boolean {
    return isListed(pSetup, getActivePSetup().xPapers)
  }

  /** The stored copy, or the server's newest version when that is wanted or needed, and the server can be reached. */
  static async download(
    { pSetup, machine, preview, firstInstall, oneTimeToken, fromCache }: DownloadParams = {
      pSetup: PaperSetupManager.getMainPSetup(),
      machine: PaperSetupManager.getMachine(),
    },
  ): Promise<Download> {
    const cached = await paperCopies.setup.get<string>(namespaceOf(pSetup, machine))
    const isGoodEnough = fromCache && !preview && !oneTimeToken && hasSide(cached)
    if (isGoodEnough || !NetworkUtils.isOnline()) return { json: cached, fromServer: false }

    const reader = isTrustedServer(machine) ? await readerParams(cached) : {}
    const answer = await PaperSetupService.getJson({ pSetup, machine, preview, firstInstall, ...reader })
    // Anything else, such as an error page, must not take the place of a copy that works.
    if (!answer[keys.layout_style] || (hasSide(cached) && !hasSide(answer))) {
      return { json: cached, fromServer: false }
    }
    replaceCopy(namespaceOf(pSetup, machine), answer)
    return { json: answer, fromServer: true }
  }

  /**
   * That from which the setup came earlier in this run; in an app of several papers else that of the active one. A stranger's
   * server counts among its own papers only: it can have claimed any name.
   */
  private serverOf(pSetup = ''): string | undefined {
    const { machine, originalMachine = '' } = this.getActivePSetupConfig()
    const known = this.pSetups.get(pSetup)?.originalMachine
    if (known && (isTrustedServer(known) || originOf(known) === originOf(originalMachine))) return known
    return this.getMainPSetupConfig().isGenericApp ? machine : undefined
  }

  /** Another server can have a paper of the same name. Only a trusted one is believed where else its paper lives. */
  private isElsewhere(server?: string): boolean {
    const { machine = '', originalMachine = '' } = this.getActivePSetupConfig()
    const own = isTrustedServer(originalMachine) ? [originalMachine, machine] : [originalMachine]
    return Boolean(server) && !own.map(originOf).includes(originOf(server ?? ''))
  }

  /** In an app of several papers only its own special sections and extra papers are extra papers. */
  private isPaperOfItsOwn(pSetup: string): boolean {
    const belongsToActive =
      PaperSetupManager.isPSetupASpecialOfActivePSetup(pSetup) ||
      PaperSetupManager.isPSetupXPaperOfActivePSetup(pSetup)
    return isVmAddon() || Boolean(this.getMainPSetupConfig().isGenericApp && !belongsToActive)
  }

  /**
   * The main paper is named before its extra paper, and keeps its own name when the reader goes back to it. A stranger's paper
   * has none on the servers of others.
   */
  private nameAsExtraPaper(pSetup: string): string {
    const { originalMachine = '' } = this.getActivePSetupConfig()
    const open = isTrustedServer(originalMachine) ? this.activePSetup : PaperSetupManager.getMainPSetup()
    const { mainpSetup } = parseXpSetup(open)
    const { xpSetup = pSetup } = parseXpSetup(pSetup)
    return xpSetup === mainpSetup ? pSetup : `${mainpSetup}${EXTRA_PAPER}${xpSetup}`
  }
}

export const getPaperSetupManager = once(() => holdSetups(new PaperSetupManager()))

export const initPSetup: PaperSetupManager['init'] = (...request) => getPaperSetupManager().init(...request)

/** Takes the stored copy of the setup unless `extraParams` say otherwise. */
export const loadPSetup: PaperSetupManager['load'] = (pSetup, machine, extraParams, external) =>
  getPaperSetupManager().load(pSetup, machine, { fromCache: true, ...extraParams }, external)

/** Without a side a setup opens nothing. */
function hasSide(setup: Record<string, string>): boolean {
  const mode = setup[keys.mode_enabled] ?? ''
  return Boolean(setup[keys.layout_style]) && (hasNewsFeed(mode) || hasPrintedEdition(mode))
}

export function isListed(pSetup: string, list = ''): boolean {
  return pSetup !== '' && list.split(',').includes(pSetup)
}

const namespaceOf = (pSetup: string, machine: string) => `${pSetup}-${API.getServer(machine)}`

/** What the server wants to know of a reader whose paper is known. */
async function readerParams(cached: Record<string, string>) {
  const isKnown = Object.keys(cached).length > 0
  return {
    ...(isKnown && {
      prefEdi: await getFolivoxConfig().getPrefEdi(cached[keys.udb]),
      favEdi: await getFolivoxConfig().getFavEdi(),
    }),
    apiKey: app.apiKey,
  }
}

/** Nobody waits for it. */
function replaceCopy(namespace: string, answer: Record<string, string>): void {
  // The login keeps this token, in the secure store.
  const { [keys.preview_token]: _, ...copy } = answer
  paperCopies.setup.replace(namespace, copy)
}
