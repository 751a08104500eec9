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
import { isOpeningPaper, openPaper, untilPaperIsOpen } from '../../../lib/core/openPaper'
import { getActivePSetup, getFolivoxConfig, getMainPSetup, strings } from '../../../lib/core/Services'
import {
  getFolivoxStartupParams,
  isIssueInFolivoxStartupParams,
  resetFolivoxStartupParams,
} from '../../../lib/core/StartupParams'
import { attemptLater } from '../../../lib/core/server/laterAttempt'
import type { OpeningResult } from '../../../lib/issues/newspaper/IssueOpening'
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
import { type IssuePhase, isOnItsWay, NOTHING_OPEN, nextPhase, type PhaseEvent } from './issuePhase'
import { LastOpenIssue } from './LastOpenIssue'
import { newIssueTexts } from './newIssueTexts'
import { isOptionsPageReachable } from './optionsPage'

/** The stack of the reader's screens. */
export type FolivoxNavigation = { popToTop(): void }

/** A date such as "20240305" and an edition's name. */
type IssueChoice = { issue?: string; edition?: string }

/** What the reader has asked for, with the ways that were tried to get it. */
type Wish = IssueChoice & {
  chosen?: Chosen
  /** On the first page, also when the newest issue is the one that was read. */
  beginsAnew?: boolean
  hasRetriedLogin?: boolean
  triedSetups?: readonly string[]
  /** The issue couldn't be had so often, and the reader is still asked how to go on. */
  missed?: { times: number; subject: string }
}
type Request = Wish & { number: number }

/** An issue of this paper takes the place of the open one, as soon as it can be shown. */
type Chosen = {
  setup: PaperSetupConfig
  /** The paper's manager is there, and still remembers where the reader was in it. */
  onLeave(): Promise<void>
}

export class FolivoxManager {
  /** Downloads and keeps the issues of the paper that is open. Missing before the first `init` and after the end. */
  currentNewspaperManager?: NewspaperManager
  phase = NOTHING_OPEN
  /** Two managers at once would have one database. */
  readonly #inOrder = serialQueue()
  /** How often he has come back, or his login or the paper has changed. */
  #restarts = 0
  #isPaperChosen = false
  /** It stays on the device until another one can be opened. */
  readonly #lastOpen = new LastOpenIssue()
  #callOffAttempt?: () => void

  constructor(
    readonly navigation?: FolivoxNavigation,
    private readonly onPhase = (_phase: IssuePhase, _before: IssuePhase): void => {},
  ) {}

  init(setup: PaperSetupConfig): Promise<void> {
    return this.#inOrder(async () => {
      await this.#leavePaper()
      if (this.phase.name === 'left') return
      const manager = new NewspaperManager(setup)
      this.currentNewspaperManager = manager
      await manager.init()
      // Whoever opens a paper knows which issue is its newest.
      if (setup.lastIssue) manager.status?.setLastMostRecentIssueOnServer(setup.lastIssue)
    })
  }

  destroy(): Promise<void> {
    this.tell({ type: 'left' })
    return this.#inOrder(() => this.#leavePaper())
  }

  tell(event: PhaseEvent): void {
    const before = this.phase
    this.phase = nextPhase(before, event)
    if (this.phase.request !== before.request) {
      this.#callOffAttempt?.()
      this.#callOffAttempt = undefined
    }
    if (this.phase !== before) this.onPhase(this.phase, before)
  }

  /** Nothing else was asked for since, and the reader isn't on his way to another paper. */
  #counts(request: number): boolean {
    return this.phase.request === request && !isOpeningPaper()
  }

  /** Nothing more is done for the request: what is open shows again. */
  settle(request: number): void {
    this.tell({ type: 'ended', request, isOpen: this.isIssueOpen() })
  }

  isIssueOpen(): boolean {
    return this.currentNewspaperManager?.getCurrentNewspaper() !== undefined
  }

  async deleteCurrentEditionDatabase(): Promise<boolean> {
    return (await this.currentNewspaperManager?.deleteCurrentEditionDatabase()) ?? false
  }

  // What to open

  /** At the start. With a tab of the options page, that page opens in place of an issue. */
  async load(tab?: string): Promise<void> {
    const request = this.#ask()
    await this.#load(request, tab)
    this.settle(request)
  }

  async #load(request: number, tab?: string): Promise<void> {
    let { lastIssue: issue, lastEdition: edition } = this.currentNewspaperManager?.status ?? {}
    // The status has taken over the issue that a link names.
    const isForced = isIssueInFolivoxStartupParams()
    if (isForced)
      ({ lastEdition: edition } = FolivoxUtils.getStatusFromStartupParams(getFolivoxStartupParams()))

    const isLoggedOut = await recheckLogin()
    // After the end they are those of the next start.
    if (this.phase.name !== 'left') resetFolivoxStartupParams()
    await untilPaperIsOpen()
    if (!this.#counts(request)) return
    if (isLoggedOut && !issue && !tab) {
      const allowed = await this.handleNotLoggedUser(issue, edition)
      if (!allowed) return
      ;({ lastIssue: issue, lastEdition: edition } = allowed)
    }
    const { accessibilityModeEnabled } = getFolivoxConfig()
    if (tab) openOptionsPage(tab)
    else if (accessibilityModeEnabled) openOptionsPage(tabs.accessibility, {}, true)
    // Without a network the page has only said so: there must be something to read behind that.
    if ((tab || accessibilityModeEnabled) && isOptionsPageReachable()) return

    const { lastIssue, lastEdition, lastPSetup, optionspageConfig, loginStatus } = getActivePSetup()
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
    leadOn(tab, { edition: lastEdition })
    return undefined
  }

  /**
   * When the reader comes back, or his login or the paper has changed. Until an issue is there, he isn't asked about a newer
   * one.
   */
  async restart({ forceMessage = false, isOptionspageOpen = false } = {}): Promise<void> {
    const { lastOperationTimestamp } = getFolivoxConfig()
    const isStale = !forceMessage && lastOperationTimestamp !== 0 && isIdle()
    this.#restarts += 1
    const restart = this.#restarts
    const { request } = this.phase
    await recheckLogin()
    const { status } = this.currentNewspaperManager ?? {}
    if (!status || !this.#counts(request) || isOnItsWay(this.phase) || restart !== this.#restarts) return

    const { lastIssue, lastEdition, lastPSetup, optionspageConfig, enableSessionCollection } =
      getActivePSetup()
    const { lastIssue: read, lastEdition: readEdition, lastMostRecentIssueOnServer: known } = status
    const isOnNewest = read === lastIssue
    const isNewOut = isNewer(lastIssue, known) && !isOnNewest
    const wasOnNewest = read === known
    // Behind an open options page he hears nothing of it: he is asked when he has closed that.
    const isUntold = isNewOut && isOptionspageOpen && !isStale
    if (lastIssue && !isUntold) status.setLastMostRecentIssueOnServer(lastIssue)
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
    } else if (isOnNewest || (!isNewOut && (!known || wasOnNewest))) {
      this.reloadLastPublication()
    } else if (read) {
      if (!isOptionspageOpen) this.showDialog(false)
      else if (isNewOut) reopenOptionsPage()
    }
  }

  /** Asks whether the newest issue shall open in place of the one that is being read. It is the one that is newest when he answers. */
  showDialog(newIssueAvailable: boolean): void {
    const { title, message } = newIssueTexts(newIssueAvailable, this.currentNewspaperManager?.status)
    const open = () => {
      const { lastIssue, lastEdition } = getActivePSetup()
      this.navigation?.popToTop()
      this.downloadPublication(lastIssue, lastEdition)
    }
    const buttons = [
      { text: strings('btn_cancel'), onPress: () => this.reloadLastPublication() },
      { text: strings('btn_ok'), onPress: open },
    ]
    CustomAlert.alert(title, message, buttons, { subject: 'newest issue' })
  }

  downloadLatestPublication(): Promise<void> {
    return this.#open({ beginsAnew: true })
  }

  reloadLastPublication(): void {
    const { lastIssue, lastEdition } = this.currentNewspaperManager?.status ?? {}
    this.downloadPublication(lastIssue, lastEdition)
  }

  // The way to the issue

  /** Of a paper that the reader has chosen: none takes its place. */
  downloadChosen(chosen: Chosen, issue?: string, edition?: string): Promise<void> {
    this.#isPaperChosen = true
    return this.#open({ issue, edition, chosen })
  }

  /** For who has closed the page that told him why he can't have another one, unless that is on its way. */
  async returnToOpenIssue(): Promise<void> {
    const { request } = this.phase
    if (isOnItsWay(this.phase) || isOpeningPaper()) return
    await this.#reopenLast(request)
    this.settle(request)
  }

  /** Also one that has made way for another, which can't be had. */
  hasOpenIssue(): boolean {
    return this.isIssueOpen() || this.#lastOpen.newspaper !== undefined
  }

  /** Chooses what isn't given. Never fails: the reader is told. */
  downloadPublication(issue?: string, edition?: string): Promise<void> {
    return this.#open({ issue, edition })
  }

  /** From now on work for an earlier request doesn't count. Gives the number of the new one. */
  #ask(): number {
    this.tell({ type: 'asked' })
    return this.phase.request
  }

  async #open(wish: Wish): Promise<void> {
    if (this.phase.name === 'left') return
    const number = this.#ask()
    const request = { ...wish, number }
    try {
      const choice = await this.#choose(request)
      if (!this.#counts(number)) return
      const setup = request.chosen?.setup ?? this.currentNewspaperManager?.setup
      if (!setup) throw new Error('No paper is open')
      this.#lastOpen.remember(this.currentNewspaperManager)
      if (this.#lastOpen.newspaper && !(await canBeHad(setup, choice)))
        return await this.#stayOffline(request)
      if (request.chosen) await this.#leaveFor(request.chosen)
      if (!this.#counts(number) || !this.currentNewspaperManager) return
      if (request.beginsAnew) await this.currentNewspaperManager.status?.reset()
      this.tell({ type: 'handedToEngine', request: number })
      await this.#download(this.currentNewspaperManager, choice, request).catch(error =>
        this.#counts(number) ? this.#recover(error, request) : undefined,
      )
    } catch (error) {
      Logger.warn('The issue can’t be opened:', error)
      if (!this.#counts(number)) return
      leadOn()
    } finally {
      this.settle(number)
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
    const read = await this.#statusOf(chosen?.setup)
    // Who has read none yet has the newest one, if any: a first visit asks for it at once.
    const last = read?.lastIssue ? read : (chosen?.setup ?? this.currentNewspaperManager?.setup)
    return { issue: issue || last?.lastIssue, edition: edition || last?.lastEdition }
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
    const { success, downloadedDB, isAsked } = await this.#leavable(request, async () => {
      if (!issue || !edition) return { success: false, downloadedDB: false }
      const result = await manager.downloadNewspaper(issue, edition)
      if (result.success || !isRoomMissing()) return result
      // On a full device the oldest issue has to go first.
      const hasRoom = await makeRoom(manager, 1, this.#lastOpen.newspaper)
      return hasRoom ? manager.downloadNewspaper(issue, edition) : result
    })
    if (success) {
      this.#lastOpen.newspaper = undefined
      this.tell({ type: 'opened', isNew: downloadedDB })
      await makeRoom(manager)
      await manager.loadPages(downloadedDB)
    } else if (!this.#counts(request.number)) return
    else if (isAsked) this.#attemptLater(request)
    else if (NetworkUtils.isOnline()) this.#askHowToGoOn(request)
    else if (this.#lastOpen.newspaper) await this.#stayOffline(request)
    else this.#leadToStoredIssues(request)
  }

  /** The last issue may be one that a link named and that never opened: others lie on the device. */
  #leadToStoredIssues(request: Request): void {
    const onPress = () => EventRegister.emit('FOLIVOX_OPEN_OFFLINE_EDITION_MENU')
    CustomAlert.alert('', strings('err_offline'), [{ text: strings('btn_ok'), onPress }], {
      cancelable: false,
      subject: questionAbout(request),
    })
    this.#attemptLater(request)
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
    if (isSamePaper || !isOptionsPageReachable()) await this.#reopenLast(request.number)
  }

  /** In its paper, which another one may have replaced. Never fails. */
  async #reopenLast(request: number): Promise<void> {
    this.#lastOpen.remember(this.currentNewspaperManager)
    const { newspaper } = this.#lastOpen
    if (!newspaper || !this.#counts(request)) return
    const { pSetup, originalMachine: server, external, storageKey } = newspaper.setup
    const isActive = activeSetup().storageKey === storageKey
    const setup = isActive
      ? activeSetup()
      : (await openPaper({ pSetup, server, external, hasFullName: true })).config
    if (!setup || !this.#counts(request)) return
    if (this.currentNewspaperManager?.setup.storageKey !== setup.storageKey) await this.init(setup)
    const manager = this.currentNewspaperManager
    // Whoever asks the engine for another issue has left his place in the open one.
    if (!manager || (manager.getCurrentNewspaper() && manager.status?.lastIssue)) return
    await this.#lastOpen
      .reopen(manager, () => !this.#counts(request) || this.currentNewspaperManager !== manager)
      .catch(error => Logger.warn('The issue before can’t be opened again:', error))
  }

  /** The issue that is open stays, in its own paper. */
  async #stayOffline(request: Request): Promise<void> {
    CustomAlert.alert('', strings('err_offline'))
    await this.#reopenLast(request.number)
  }

  /** The issue may have moved to another paper. */
  async #followTo(params: Record<string, unknown>, request: Request): Promise<void> {
    const target = pSetupOf(params.pSetupChange)
    const { pSetup = '' } = getActivePSetup()
    const { triedSetups = [] } = request
    const isKnown = target === pSetup || triedSetups.includes(target ?? '')
    if (target && !isKnown) {
      const isOpen = await this.#openPaper(target, this.currentNewspaperManager?.setup).then(
        () => true,
        () => false,
      )
      if (!this.#counts(request.number)) return
      if (isOpen)
        return this.#open({ ...request, chosen: undefined, triedSetups: [...triedSetups, pSetup, target] })
    }
    openOptionsPage(tabs.home, params)
    await this.#giveBack(request)
  }

  /** Over a line that keeps breaking off the download goes on for some time. Meanwhile the reader can leave it. */
  async #leavable(
    request: Request,
    download: () => Promise<OpeningResult>,
  ): Promise<OpeningResult & { isAsked: boolean }> {
    const { number } = request
    let isAsked = false
    let result: OpeningResult | undefined
    const listener = EventRegister.on('FOLIVOX_DB_DOWNLOAD_STALLED', () => {
      if (isAsked || !this.#counts(number)) return
      isAsked = true
      this.#offerWays(request)
    })
    try {
      result = await download()
      return { ...result, isAsked }
    } finally {
      EventRegister.rm(listener)
      const isStillOpen = result?.success === false && this.#counts(number)
      if (!isStillOpen) EventRegister.emit('WITHDRAW_ALERT', { subject: questionAbout(request) })
    }
  }

  /** What is still done for the request doesn't count any more. */
  async #leave(request: Request): Promise<void> {
    const number = this.#ask()
    const open = this.hasOpenIssue() ? openOptionsPage : leadOn
    open(tabs.home, { edition: request.edition })
    await this.#giveBack({ ...request, number })
    this.settle(number)
  }

  #askHowToGoOn(request: Request): void {
    const { issue, edition } = request
    const reset = async () => {
      const manager = this.currentNewspaperManager
      if (manager && issue) await purgeIssue(manager, issue, edition)
      EventRegister.emit('FOLIVOX_DOWNLOAD_EDITION', { issue, edition })
    }
    this.#offerWays(request, reset)
    this.#attemptLater(request)
  }

  #offerWays(request: Request, reset?: () => void): void {
    const { issue, edition } = request
    const retry = () => this.downloadPublication(issue, edition)
    const leave = () => this.#leave(request)
    const subject = questionAbout(request)
    FolivoxUtils.showDownloadDBErrorDialog(issue ?? '', edition ?? '', retry, leave, reset, subject)
  }

  /** Whoever has nothing to read gets his issue as soon as there is a network, whatever he has answered. */
  awaitNetwork(): void {
    if (!this.#callOffAttempt) this.#attemptLater({ number: this.phase.request })
  }

  /** While the reader is asked: who has left his device on the table finds his paper there. */
  #attemptLater(request: Request): void {
    // A full device would only fetch the same again.
    if (isRoomMissing()) return
    const times = (request.missed?.times ?? 0) + 1
    const missed = { times, subject: questionAbout(request) }
    const wasNewest = request.issue === getActivePSetup().lastIssue
    this.#callOffAttempt = attemptLater(times, () => {
      const { lastIssue, lastEdition } = getActivePSetup()
      const { issue, edition } = wasNewest ? { issue: lastIssue, edition: lastEdition } : request
      if (this.#counts(request.number)) this.#open({ issue, edition, missed })
    })
  }

  /** The newest issue that the server has for an edition. */
  async getFirstIssueAndMainEdition(edition?: string, chosen?: Chosen): Promise<IssueChoice> {
    const setup = chosen?.setup ?? this.currentNewspaperManager?.setup
    const latest = setup && (await getLatestIssue(setup, edition))
    if (!latest?.issue) throw new Error('The server names no issue')
    if (latest.pSetup && latest.pSetup !== setup?.pSetup) await this.#openPaper(latest.pSetup, setup, chosen)
    return { issue: latest.issue, edition: latest.mainEdition }
  }

  /** The reader's own edition of an issue, or its first one. What lies on the device needs no question to the server. */
  async getEdition(issue: string, chosen?: Chosen): Promise<IssueChoice> {
    const setup = chosen?.setup ?? this.currentNewspaperManager?.setup
    if (!setup) throw new Error('No paper is open')
    const { prefEdi } = getFolivoxConfig()
    const stored = await storedEditions(setup, issue)
    if (stored.length > 0 && (!prefEdi || stored.includes(prefEdi)))
      return { issue, edition: prefEdi || stored[0] }
    const editions = await getEditions(setup, issue)
    const [first = stored[0]] = editions
    if (!first) throw new Error(`The server names no edition of ${issue}`)
    return { issue, edition: editions.find(name => name === prefEdi) ?? first }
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
    if (this.isIssueOpen()) this.tell({ type: 'madeWay' })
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

async function storedEditions({ xpaper, pSetup }: PaperSetupConfig, issue: string): Promise<string[]> {
  const issues = await FolivoxDatabasesManager.getIssuesByDates([issue]).catch(() => [])
  return issues
    .filter(stored => stored.getPaper() === xpaper && stored.getPSetup() === pSetup)
    .map(stored => stored.getEdition())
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

const questionAbout = ({ number, missed }: Request): string => missed?.subject ?? `download ${number}`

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

/** For who has nothing to read: without a network the paper's pages can't help him. */
function leadOn(tab: string = tabs.home, getParams?: Record<string, unknown>): void {
  if (isOptionsPageReachable()) openOptionsPage(tab, getParams)
  else EventRegister.emit('FOLIVOX_OPEN_OFFLINE_EDITION_MENU')
}

function pSetupOf(change: unknown): string | undefined {
  const { pSetup } = (typeof change === 'object' ? (change as { pSetup?: unknown } | null) : null) ?? {}
  return pSetup ? String(pSetup) : undefined
}
