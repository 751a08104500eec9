/**
 * Decides which issue the printed edition's side opens, and when it looks for a newer one. What can't be opened leads to
 * the options page, to a question, or to the issues that lie on the device.
 */
import { serialQueue } from '../../../host/storage/serialQueue'
import { NewspaperSessionManager } from '../../../lib/analytics/sessions/NewspaperSessionManager'
import { OptionspageUtils, tabs } from '../../../lib/config/OptionspageUtils'
import type { PaperSetupConfig } from '../../../lib/config/PaperSetupConfig'
import { CustomAlert } from '../../../lib/core/CustomAlert'
import { DOWNLOAD_ERROR_CODES, DownloadError } from '../../../lib/core/DownloadError'
import { isRoomMissing } from '../../../lib/core/downloads/room'
import { EventRegister } from '../../../lib/core/EventRegister'
import { isOpeningPaper, openPaper } from '../../../lib/core/openPaper'
import { getActivePSetup, getFolivoxConfig, getMainPSetup, strings } from '../../../lib/core/Services'
import {
  getFolivoxStartupParams,
  isIssueInFolivoxStartupParams,
  resetFolivoxStartupParams,
} from '../../../lib/core/StartupParams'
import { getEditions, getLatestIssue } from '../../../lib/issues/newspaper/issueLists'
import { NewspaperManager } from '../../../lib/issues/newspaper/NewspaperManager'
import { purgeIssue } from '../../../lib/issues/newspaper/refusals'
import { makeRoom } from '../../../lib/issues/purge/makeRoom'
import { NewspaperStatus } from '../../../lib/issues/purge/NewspaperStatus'
import { FolivoxDatabasesManager } from '../../../lib/store/FolivoxDatabasesManager'
import { FolivoxUtils } from '../../../lib/store/FolivoxUtils'
import { LoginError, PROT_ERROR } from '../../../lib/user/LoginError'
import { LoginManager } from '../../../lib/user/LoginManager'
import { Logger } from '../../../lib/utils/Logger'
import { NetworkUtils } from '../../../lib/utils/NetworkUtils'
import { PlatformUtils } from '../../../lib/utils/PlatformUtils'
import { isTrustedServer } from '../../../lib/utils/trustedServer'
import { LastOpenIssue } from './LastOpenIssue'
import { newIssueTexts } from './newIssueTexts'
import { isOptionsPageReachable } from './optionsPage'

/** The stack of the reader's screens. */
export type FolivoxNavigation = { popToTop(): void }

/** A date such as "20240305" and an edition's name. */
type IssueChoice = { issue?: string; edition?: string }

/** What the reader has asked for, with the ways that were tried to get it. */
type Request = IssueChoice & {
  chosen?: Chosen
  /** The open issue hasn't made way for it yet. */
  isPending?: boolean
  /** On the first page, also when the newest issue is the one that was read. */
  beginsAnew?: boolean
  hasRetriedLogin: boolean
  triedSetups: string[]
}

/** An issue of this paper takes the place of the open one, as soon as it can be shown. */
type Chosen = {
  setup: PaperSetupConfig
  /** The paper's manager is there, and still remembers where the reader was in it. */
  onLeave(): Promise<void>
}

export class FolivoxManager {
  /** Downloads and keeps the issues of the paper that is open. Missing before the first `init` and after the end. */
  currentNewspaperManager?: NewspaperManager
  /** Two managers at once would have one database. */
  readonly #inOrder = serialQueue()
  /** The last request. Missing after the end: then nothing begins any more. */
  #latest?: Partial<Request> = {}
  /** Requests that have no end yet. */
  #opening = 0
  /** How often he has come back, or his login or the paper has changed. */
  #restarts = 0
  #isPaperChosen = false
  /** It stays on the device until another one can be opened. */
  readonly #lastOpen = new LastOpenIssue()

  constructor(readonly navigation?: FolivoxNavigation) {}

  init(setup: PaperSetupConfig): Promise<void> {
    return this.#inOrder(async () => {
      await this.#leavePaper()
      if (!this.#latest) return
      const manager = new NewspaperManager(setup)
      this.currentNewspaperManager = manager
      await manager.init()
    })
  }

  destroy(): Promise<void> {
    this.#latest = undefined
    return this.#inOrder(() => this.#leavePaper())
  }

  async deleteCurrentEditionDatabase(): Promise<boolean> {
    return (await this.currentNewspaperManager?.deleteCurrentEditionDatabase()) ?? false
  }

  // What to open

  /** At the start. With a tab of the options page, that page opens in place of an issue. */
  async load(tab?: string): Promise<void> {
    let { lastIssue: issue, lastEdition: edition } = this.currentNewspaperManager?.status ?? {}
    // The status has taken over the issue that a link names.
    const isForced = isIssueInFolivoxStartupParams()
    if (isForced)
      ({ lastEdition: edition } = FolivoxUtils.getStatusFromStartupParams(getFolivoxStartupParams()))

    const isOvertaken = this.#watchRequests()
    const isLoggedOut = await recheckLogin()
    // After the end they are those of the next start.
    if (this.#latest) resetFolivoxStartupParams()
    if (isOvertaken()) return
    if (isLoggedOut && !issue && !tab) {
      const allowed = await this.handleNotLoggedUser(issue, edition)
      if (!allowed) return
      ;({ lastIssue: issue, lastEdition: edition } = allowed)
    }
    if (tab) return openOptionsPage(tab)
    if (getFolivoxConfig().accessibilityModeEnabled) return openOptionsPage(tabs.accessibility, {}, true)

    const { lastIssue, lastEdition, lastPSetup, optionspageConfig, loginStatus } = getActivePSetup()
    if (lastIssue) this.currentNewspaperManager?.status?.setLastMostRecentIssueOnServer(lastIssue)

    const isStale = !getFolivoxConfig().lastOperationTimestamp || isIdle()
    if (!NetworkUtils.isOnline() || !isStale || isForced) {
      this.downloadPublication(issue, edition)
    } else if (optionspageConfig?.alwaysOpenAtStartup()) {
      openOptionsPage(tabs.home, { pSetup: lastPSetup, edition: lastEdition || edition })
    } else if (!issue && loginStatus?.isLoggedInAsAnonymous()) {
      const allowed = await this.handleNotLoggedUser(issue, edition)
      if (allowed) this.downloadPublication(allowed.lastIssue, allowed.lastEdition)
    } else if (issue && issue === lastIssue) {
      this.downloadPublication(issue, edition)
    } else {
      this.downloadPublication(lastIssue, lastEdition)
    }
  }

  /** What a reader without a login may open. Nothing: the options page asks him to log in. */
  async handleNotLoggedUser(
    lastIssue?: string,
    lastEdition?: string,
  ): Promise<{ lastIssue?: string; lastEdition?: string } | undefined> {
    const { protectSite, onLoginErrorGoTo = tabs.home } = getActivePSetup()
    if (NetworkUtils.isOnline()) {
      if (!protectSite) return { lastIssue, lastEdition }
    } else {
      const [newest] = await FolivoxDatabasesManager.getAllIssues()
      if (newest) return { lastIssue: newest.getIssue(), lastEdition: newest.getEdition() }
    }
    const tab = PlatformUtils.isSystemAccessibilityEnabled() ? tabs.account : onLoginErrorGoTo
    openOptionsPage(tab, { edition: lastEdition })
    return undefined
  }

  /** When the reader comes back, or his login or the paper has changed. */
  async restart({ forceMessage = false, isOptionspageOpen = false } = {}): Promise<void> {
    const { lastIssue, lastEdition, lastPSetup, optionspageConfig, enableSessionCollection } =
      getActivePSetup()
    const { lastOperationTimestamp } = getFolivoxConfig()
    const isStale = !forceMessage && lastOperationTimestamp !== 0 && isIdle()
    this.#restarts += 1
    const restart = this.#restarts
    const isOvertaken = this.#watchRequests()
    await recheckLogin()
    const status = this.currentNewspaperManager?.status
    const isElsewhere = isOvertaken() || this.#latest?.isPending || isOpeningPaper()
    // The latest one knows the newest issue.
    if (!this.currentNewspaperManager || isElsewhere || restart !== this.#restarts) return

    const { lastIssue: read, lastEdition: readEdition, lastMostRecentIssueOnServer: known } = status ?? {}
    if (lastIssue) status?.setLastMostRecentIssueOnServer(lastIssue)
    const isNewOut = isNewer(lastIssue, known)
    const wasOnNewest = read === known
    const reopenOptionsPage = () =>
      openOptionsPage(tabs.home, {
        pSetup: lastPSetup,
        issue: lastIssue || read,
        edition: lastEdition || readEdition,
      })

    if (!isStale) {
      if (!read) return
      if (isNewOut && !isOptionspageOpen) this.showDialog(true)
      else this.reloadLastPublication()
      return
    }
    if (enableSessionCollection) NewspaperSessionManager.flushActiveSession()
    if (isNewOut && wasOnNewest) {
      if (isOptionspageOpen || optionspageConfig?.alwaysOpenAtStartup()) reopenOptionsPage()
      else await this.downloadLatestPublication()
    } else if (!isNewOut && (!known || wasOnNewest)) {
      this.reloadLastPublication()
    } else if (read) {
      if (isNewOut && isOptionspageOpen) reopenOptionsPage()
      if (read === lastIssue) this.reloadLastPublication()
      else if (!isOptionspageOpen) this.showDialog(false)
    }
  }

  /** Asks whether the newest issue shall open in place of the one that is being read. */
  showDialog(newIssueAvailable: boolean): void {
    const { lastIssue, lastEdition } = getActivePSetup()
    const { title, message } = newIssueTexts(newIssueAvailable, this.currentNewspaperManager?.status)
    const open = () => {
      this.navigation?.popToTop()
      this.downloadPublication(lastIssue, lastEdition)
    }
    CustomAlert.alert(title, message, [
      { text: strings('btn_cancel'), onPress: () => this.reloadLastPublication() },
      { text: strings('btn_ok'), onPress: open },
    ])
  }

  downloadLatestPublication(): Promise<void> {
    return this.#open({ beginsAnew: true, hasRetriedLogin: false, triedSetups: [] })
  }

  reloadLastPublication(): void {
    const { lastIssue, lastEdition } = this.currentNewspaperManager?.status ?? {}
    this.downloadPublication(lastIssue, lastEdition)
  }

  // The way to the issue

  /** Of a paper that the reader has chosen: none takes its place. */
  downloadChosen(chosen: Chosen, issue?: string, edition?: string): Promise<void> {
    this.#isPaperChosen = true
    return this.#open({ issue, edition, chosen, hasRetriedLogin: false, triedSetups: [] })
  }

  /** For who has closed the page that told him why he can't have another one. False when another one is on its way. */
  async returnToOpenIssue(): Promise<boolean> {
    if (this.#opening > 0 || isOpeningPaper()) return false
    const isOvertaken = this.#watchRequests()
    await this.#reopenLast(isOvertaken)
    return !isOvertaken()
  }

  /** Also one that has made way for another, which can't be had. */
  hasOpenIssue(): boolean {
    return Boolean(this.currentNewspaperManager?.getCurrentNewspaper() ?? this.#lastOpen.newspaper)
  }

  /** Chooses what isn't given. Never fails: the reader is told. */
  downloadPublication(issue?: string, edition?: string): Promise<void> {
    return this.#open({ issue, edition, hasRetriedLogin: false, triedSetups: [] })
  }

  /** Tells whether the reader has chosen an issue himself since, or has left. */
  #watchRequests(): () => boolean {
    const before = this.#latest
    return () => !this.#latest || this.#latest !== before
  }

  /** He has asked for another issue, or is on his way to its paper. */
  #isLeft(request: Request): boolean {
    return this.#latest !== request || isOpeningPaper()
  }

  async #open(request: Request): Promise<void> {
    if (!this.#latest) return
    this.#latest = request
    this.#opening += 1
    request.isPending = true
    const isOvertaken = () => this.#latest !== request
    try {
      const choice = await this.#choose(request)
      if (isOvertaken()) return
      const setup = request.chosen?.setup ?? this.currentNewspaperManager?.setup
      if (!setup) throw new Error('No paper is open')
      this.#lastOpen.remember(this.currentNewspaperManager)
      if (this.#lastOpen.newspaper && !(await canBeHad(setup, choice))) return this.#stayOffline(request)
      if (request.chosen) await this.#leaveFor(request.chosen)
      if (isOvertaken() || !this.currentNewspaperManager) return
      if (request.beginsAnew) await this.currentNewspaperManager.status?.reset()
      request.isPending = false
      await this.#download(this.currentNewspaperManager, choice, request).catch(error =>
        this.#isLeft(request) ? undefined : this.#recover(error, request),
      )
    } catch (error) {
      Logger.warn('The issue can’t be opened:', error)
      if (this.#isLeft(request)) return
      if (isOptionsPageReachable()) openOptionsPage(tabs.home)
      else EventRegister.emit('FOLIVOX_OPEN_OFFLINE_EDITION_MENU')
    } finally {
      request.isPending = false
      this.#opening -= 1
    }
  }

  async #leaveFor({ setup, onLeave }: Chosen): Promise<void> {
    await this.init(setup)
    await onLeave()
  }

  async #choose({ issue, edition, chosen }: Request): Promise<IssueChoice> {
    if (!issue && !edition) await this.#openFavouritePaper()
    if (NetworkUtils.isOnline()) {
      if (!issue) return this.getFirstIssueAndMainEdition(edition, chosen)
      return edition ? { issue, edition } : this.getEdition(issue, chosen)
    }
    const { lastIssue, lastEdition } = (await this.#statusOf(chosen?.setup)) ?? {}
    return { issue: issue || lastIssue, edition: edition || lastEdition }
  }

  /** Where the reader was in a paper, without leaving the open one. */
  async #statusOf(setup?: PaperSetupConfig): Promise<NewspaperStatus | undefined> {
    const { currentNewspaperManager: open } = this
    if (!setup || setup.storageKey === open?.setup.storageKey) return open?.status
    const status = new NewspaperStatus()
    await status.init(setup)
    return status
  }

  /** In place of the app's own paper, unless the reader has asked for that. */
  async #openFavouritePaper(): Promise<void> {
    const { pSetup } = getActivePSetup()
    if (pSetup !== getMainPSetup().pSetup || this.#isPaperChosen) return
    const favourite = await getFolivoxConfig().getFavEdiPSetup()
    if (favourite && favourite !== pSetup) await this.#openPaper(favourite)
  }

  async #download(manager: NewspaperManager, { issue, edition }: IssueChoice, request: Request) {
    const download = async () =>
      issue && edition ? manager.downloadNewspaper(issue, edition) : { success: false, downloadedDB: false }
    let { success, downloadedDB } = await download()
    // On a full device the oldest issue has to go first.
    if (!success && isRoomMissing() && (await makeRoom(manager, 1, this.#lastOpen.newspaper)))
      ({ success, downloadedDB } = await download())
    if (success) {
      this.#lastOpen.newspaper = undefined
      await makeRoom(manager)
      await manager.loadPages(downloadedDB)
    } else if (this.#isLeft(request)) return
    else if (NetworkUtils.isOnline()) this.#askHowToGoOn(request)
    else if (this.#lastOpen.newspaper) await this.#stayOffline(request)
    else this.#leadToStoredIssues()
  }

  /** The last issue may be one that a link named and that never opened: others lie on the device. */
  #leadToStoredIssues(): void {
    const onPress = () => EventRegister.emit('FOLIVOX_OPEN_OFFLINE_EDITION_MENU')
    CustomAlert.alert('', strings('err_offline'), [{ text: strings('btn_ok'), onPress }], {
      cancelable: false,
    })
  }

  /** Each way is tried once for a request of the reader's: two papers may name each other. */
  async #recover(error: unknown, request: Request): Promise<void> {
    const isRefusal = error instanceof DownloadError
    if (isRefusal && error.code === DOWNLOAD_ERROR_CODES.NO_GRANTS_ALLOWED_IP && !request.hasRetriedLogin) {
      await this.#open({ ...request, chosen: undefined, hasRetriedLogin: true })
    } else if (isRefusal && error.code === DOWNLOAD_ERROR_CODES.NO_ZIP) {
      await this.#followTo(OptionspageUtils.getOptionspageGetParams(error.params), request)
    } else if (!isRefusal || error.code === DOWNLOAD_ERROR_CODES.NO_GRANTS_ALLOWED_IP) {
      Logger.error('The issue can’t be downloaded:', error)
      this.#askHowToGoOn(request)
    } else if (isRefused(error)) await this.#giveBack(request)
  }

  /**
   * Behind the page that tells why he can't have the other one. With an issue of another paper he waits until he closes
   * that page, if there is one: it is the other paper's, and he may log in there.
   */
  async #giveBack(request: Request): Promise<void> {
    const { newspaper } = this.#lastOpen
    const isSamePaper = newspaper?.setup.storageKey === this.currentNewspaperManager?.setup.storageKey
    if (isSamePaper || !isOptionsPageReachable()) await this.#reopenLast(() => this.#latest !== request)
  }

  /** In its paper, which another one may have replaced. Never fails. */
  async #reopenLast(isOvertaken: () => boolean): Promise<void> {
    const newspaper = this.currentNewspaperManager?.getCurrentNewspaper() ?? this.#lastOpen.newspaper
    if (!newspaper || isOvertaken()) return
    const { pSetup, originalMachine: server, external, storageKey } = newspaper.setup
    const isActive = activeSetup().storageKey === storageKey
    const setup = isActive
      ? activeSetup()
      : (await openPaper({ pSetup, server, external, hasFullName: true })).config
    if (!setup || isOvertaken()) return
    if (this.currentNewspaperManager?.setup.storageKey !== setup.storageKey) await this.init(setup)
    const manager = this.currentNewspaperManager
    // Whoever asks the engine for another issue has left his place in the open one.
    if (!manager || (manager.getCurrentNewspaper() && manager.status?.lastIssue)) return
    await this.#lastOpen
      .reopen(manager, () => isOvertaken() || this.currentNewspaperManager !== manager)
      .catch(error => Logger.warn('The issue before can’t be opened again:', error))
  }

  /** The issue that is open stays, in its own paper. */
  async #stayOffline(request: Request): Promise<void> {
    CustomAlert.alert('', strings('err_offline'))
    await this.#reopenLast(() => this.#latest !== request)
  }

  /** The issue may have moved to another paper. */
  async #followTo(params: Record<string, unknown>, request: Request): Promise<void> {
    const target = pSetupOf(params.pSetupChange)
    const { pSetup = '' } = getActivePSetup()
    const isKnown = target === pSetup || request.triedSetups.includes(target ?? '')
    if (target && !isKnown) {
      const isOpen = await this.#openPaper(target, this.currentNewspaperManager?.setup).then(
        () => true,
        () => false,
      )
      const triedSetups = [...request.triedSetups, pSetup, target]
      if (this.#isLeft(request)) return
      if (isOpen) return this.#open({ ...request, chosen: undefined, triedSetups })
    }
    openOptionsPage(tabs.home, params)
    await this.#giveBack(request)
  }

  #askHowToGoOn(request: Request): void {
    const { issue, edition } = request
    const cancel = () => {
      openOptionsPage(tabs.home, { edition })
      this.#giveBack(request)
    }
    const reset = async () => {
      const manager = this.currentNewspaperManager
      if (manager && issue) await purgeIssue(manager, issue, edition)
      EventRegister.emit('FOLIVOX_DOWNLOAD_EDITION', { issue, edition })
    }
    FolivoxUtils.showDownloadDBErrorDialog(
      issue ?? '',
      edition ?? '',
      () => this.downloadPublication(issue, edition),
      cancel,
      reset,
    )
  }

  /** The newest issue that the server has for an edition. */
  async getFirstIssueAndMainEdition(edition?: string, chosen?: Chosen): Promise<IssueChoice> {
    const setup = chosen?.setup ?? this.currentNewspaperManager?.setup
    const latest = setup && (await getLatestIssue(setup, edition))
    if (!latest?.issue) throw new Error('The server names no issue')
    if (latest.pSetup && latest.pSetup !== setup?.pSetup) await this.#openPaper(latest.pSetup, setup, chosen)
    return { issue: latest.issue, edition: latest.mainEdition }
  }

  /** The reader's own edition of an issue, or its first one. */
  async getEdition(issue: string, chosen?: Chosen): Promise<IssueChoice> {
    const setup = chosen?.setup ?? this.currentNewspaperManager?.setup
    const editions = setup ? await getEditions(setup, issue) : []
    const [first] = editions
    if (!first) throw new Error(`The server names no edition of ${issue}`)
    return { issue, edition: editions.find(name => name === getFolivoxConfig().prefEdi) ?? first }
  }

  /** For a chosen issue the open one makes way later. A stranger's server names papers of its own. */
  async #openPaper(pSetup: string, namedBy?: PaperSetupConfig, chosen?: Chosen): Promise<void> {
    const { originalMachine: server = '', external } = namedBy ?? {}
    const isStrangers = server !== '' && !isTrustedServer(server)
    const { config } = await openPaper(isStrangers ? { pSetup, server, external } : { pSetup })
    if (!config) throw new Error(`The paper ${pSetup} can't be had`)
    if (chosen) chosen.setup = config
    else await this.init(config)
  }

  async #leavePaper(): Promise<void> {
    const manager = this.currentNewspaperManager
    this.currentNewspaperManager = undefined
    this.#lastOpen.remember(manager)
    await manager?.destroy()
  }
}

function activeSetup(): PaperSetupConfig {
  return getActivePSetup() as PaperSetupConfig
}

/** Without a network only what lies on the device can. */
async function canBeHad(setup: PaperSetupConfig, { issue, edition }: IssueChoice): Promise<boolean> {
  if (NetworkUtils.isOnline()) return true
  if (!issue || !edition) return false
  return FolivoxDatabasesManager.getIssue(setup.xpaper, issue, edition, setup).then(
    () => true,
    () => false,
  )
}

/** True when the reader is not logged in. */
async function recheckLogin(): Promise<boolean> {
  try {
    await LoginManager.recheckLogin()
    return false
  } catch (error) {
    return LoginError.hasCode(error, PROT_ERROR.NOT_LOGGEDIN)
  }
}

/** The engine has told the reader. */
function isRefused({ code }: DownloadError): boolean {
  return code === DOWNLOAD_ERROR_CODES.NO_GRANTS || code === DOWNLOAD_ERROR_CODES.INVALID_ZIP
}

/** Dates count as numbers. Without a known issue none is new. */
function isNewer(issue?: string, known?: string): boolean {
  return known !== undefined && Number.parseInt(known, 10) < Number.parseInt(issue ?? '', 10)
}

/** A clock that was set back counts like one that was set forward. */
function isIdle(): boolean {
  const { timeLimitCheckEdition } = getActivePSetup()
  return Math.abs(Date.now() - getFolivoxConfig().lastOperationTimestamp) > timeLimitCheckEdition
}

function openOptionsPage(tab: string, getParams?: Record<string, unknown>, hidden?: boolean): void {
  EventRegister.emit('OPEN_OPTIONSPAGE', { tab, getParams, hidden })
}

function pSetupOf(change: unknown): string | undefined {
  const { pSetup } = (typeof change === 'object' ? (change as { pSetup?: unknown } | null) : null) ?? {}
  return pSetup ? String(pSetup) : undefined
}
