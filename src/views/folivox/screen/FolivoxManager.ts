/**
 * Decides which issue the printed edition's side opens, and when it looks for a newer one. Each opening ends the one before.
 * What can't be opened leads to a question, to the options page or to the issues that lie on the device, and the issue that
 * was open comes back.
 */
import { once } from 'es-toolkit'
import { serialQueue } from '../../../host/storage/serialQueue'
import { lastSignOfReader } from '../../../host/webview/ReaderTouch'
import { NewspaperSessionManager } from '../../../lib/analytics/sessions/NewspaperSessionManager'
import { tabs } from '../../../lib/config/OptionspageUtils'
import type { PaperSetupConfig } from '../../../lib/config/PaperSetupConfig'
import type { AppEvents } from '../../../lib/core/AppEvents'
import { CustomAlert } from '../../../lib/core/CustomAlert'
import { isRefusal, reasonOf } from '../../../lib/core/DownloadError'
import { hasLineBrokenOff } from '../../../lib/core/downloads/line'
import { expectRoom, isRoomMissing } from '../../../lib/core/downloads/room'
import { Errand } from '../../../lib/core/Errand'
import { EventRegister } from '../../../lib/core/EventRegister'
import { isOpeningPaper, type Opened, openPaper } from '../../../lib/core/openPaper'
import { getActivePSetup, getFolivoxConfig, getMainPSetup, strings } from '../../../lib/core/Services'
import {
  getFolivoxStartupParams,
  isIssueInFolivoxStartupParams,
  resetFolivoxStartupParams,
  setFolivoxStartupParams,
} from '../../../lib/core/StartupParams'
import { attemptLater } from '../../../lib/core/server/laterAttempt'
import { untilChecked } from '../../../lib/core/setupCheck'
import type { OpeningResult } from '../../../lib/issues/newspaper/IssueOpening'
import { getEditions, getLatestIssue, isWithdrawn } from '../../../lib/issues/newspaper/issueLists'
import { NewspaperManager } from '../../../lib/issues/newspaper/NewspaperManager'
import { type Choice, Opening } from '../../../lib/issues/newspaper/Opening'
import { pageAbout, purgeIssue } from '../../../lib/issues/newspaper/refusals'
import { makeRoom, makeWay, noteRoom } from '../../../lib/issues/purge/makeRoom'
import { NewspaperStatus } from '../../../lib/issues/purge/NewspaperStatus'
import { NavigationService } from '../../../lib/navigation/NavigationService'
import { openPrintedEdition } from '../../../lib/navigation/sides'
import { FolivoxDatabasesManager } from '../../../lib/store/FolivoxDatabasesManager'
import { FolivoxUtils } from '../../../lib/store/FolivoxUtils'
import type { NewspaperIssue } from '../../../lib/store/NewspaperIssue'
import { LoginError, PROT_ERROR } from '../../../lib/user/LoginError'
import { LoginManager } from '../../../lib/user/LoginManager'
import { DateUtils } from '../../../lib/utils/DateUtils'
import { isRecord, textOf } from '../../../lib/utils/json'
import { Logger } from '../../../lib/utils/Logger'
import { NetworkUtils } from '../../../lib/utils/NetworkUtils'
import { PlatformUtils } from '../../../lib/utils/PlatformUtils'
import { PromiseTimeout } from '../../../lib/utils/PromiseTimeout'
import { isTrustedServer } from '../../../lib/utils/trustedServer'
import {
  type IssuePhase,
  isOnItsWay,
  NOTHING_OPEN,
  nextPhase,
  type PhaseEvent,
  questionAbout,
  withdrawQuestion,
} from './issuePhase'
import { newIssueTexts } from './newIssueTexts'
import { hasAccessiblePage, isOptionsPageReachable } from './optionsPage'
import { isOnDevice, type NamedIssue, placeIn, storedEditions } from './storedPlace'

/** The stack of the reader's screens. */
export type FolivoxNavigation = { popToTop(): void }

/** Finds out what to open. Nothing: the reader stays with what he has. */
type Search = (opening: Opening) => Promise<Choice | undefined>

/** Milliseconds that a start gives the server to name today's issue. */
const PATIENCE = 2000
/** Who has done nothing for so long after his arrival reads what he sees. */
const ARRIVAL = 60_000
/** After so many reports of a silent line the reader is asked how to go on. */
const SILENCES = 3
/** Milliseconds after which a download's pace is known, and the longest rest of it that he waits for with nothing to read. */
const PACE = 3000
const LONGEST_REST = 7000

export class FolivoxManager {
  /** Downloads and keeps the issues of the paper that is open. Missing before the first `init` and after the end. */
  currentNewspaperManager?: NewspaperManager
  phase = NOTHING_OPEN
  #opening?: Opening
  /** For a newer issue, when the reader has come back. */
  #look?: Errand
  #isPaperChosen = false
  /** When the reader has come after a pause, or has last begun to wait for the newest issue. */
  #arrival = Number.NEGATIVE_INFINITY
  /** Two managers at once would have one database. */
  readonly #inOrder = serialQueue()

  constructor(
    readonly navigation?: FolivoxNavigation,
    private readonly onPhase = (_phase: IssuePhase, _before: IssuePhase): void => {},
    /** A question would lie over all that a driver can reach: the large buttons and the spoken commands. */
    private readonly isDriving = (): boolean => false,
  ) {}

  init(setup: PaperSetupConfig): Promise<void> {
    return this.#inOrder(async () => {
      await this.#leavePaper()
      if (this.phase.name === 'left') return
      const manager = new NewspaperManager(setup)
      this.currentNewspaperManager = manager
      await manager.init()
      // Who is new to a paper has missed none of its issues.
      if (!manager.status?.lastMostRecentIssueOnServer) noteNewest(manager)
    })
  }

  destroy(): Promise<void> {
    this.tell({ type: 'left' })
    this.#look?.end()
    this.#opening?.end()
    return this.#inOrder(() => this.#leavePaper())
  }

  async #leavePaper(): Promise<void> {
    const manager = this.currentNewspaperManager
    if (this.isIssueOpen()) this.tell({ type: 'madeWay' })
    this.currentNewspaperManager = undefined
    await manager?.destroy()
  }

  tell(event: PhaseEvent): void {
    const before = this.phase
    this.phase = nextPhase(before, event)
    if (this.phase.name !== before.name) withdrawQuestion(before)
    if (this.phase !== before) this.onPhase(this.phase, before)
  }

  isIssueOpen(): boolean {
    return this.currentNewspaperManager?.getCurrentNewspaper() !== undefined
  }
  /** Also one that has made way for another, which can't be had. */
  hasOpenIssue(): boolean {
    return this.isIssueOpen() || this.#opening?.before !== undefined
  }

  /** Whether the issue that the reader has read last lies on his device. */
  async hasStoredPlace(): Promise<boolean> {
    const { setup, status } = this.currentNewspaperManager ?? {}
    const { lastIssue: issue, lastEdition: edition } = status ?? {}
    return setup !== undefined && (await isOnDevice(setup, { issue, edition }))
  }

  async deleteCurrentEditionDatabase(): Promise<boolean> {
    return (await this.currentNewspaperManager?.deleteCurrentEditionDatabase()) ?? false
  }

  // What to open

  /** At the start. With a tab of the options page, that page opens in place of an issue. */
  load(tab?: string): Promise<void> {
    return this.#open({}, opening => this.#chooseAtStart(opening, tab))
  }

  async #chooseAtStart(opening: Opening, tab?: string): Promise<Choice | undefined> {
    let { lastIssue: issue, lastEdition: edition } = this.currentNewspaperManager?.status ?? {}
    // The status has taken over the issue that a link names.
    const isForced = isIssueInFolivoxStartupParams()
    if (isForced)
      ({ lastEdition: edition } = FolivoxUtils.getStatusFromStartupParams(getFolivoxStartupParams()))

    const begin = Date.now()
    const isLoggedOut = await opening.step(
      // After the end they are those of the next start.
      recheckLogin().finally(() => this.phase.name === 'left' || resetFolivoxStartupParams()),
    )
    // Over a slow line he can still be let in, and has nothing to read meanwhile.
    const isLetIn = () => opening.step(LoginManager.hasLoggedInSince(getActivePSetup(), begin))
    if (isLoggedOut && !issue && !tab && !(await isLetIn())) {
      const allowed = await opening.step(this.#handleNotLoggedUser({ issue, edition }, opening))
      if (!allowed) return undefined
      ;({ issue, edition } = allowed)
    }
    const { accessibilityModeEnabled } = getFolivoxConfig()
    if (tab) leadTo(opening, { tab })
    else if (accessibilityModeEnabled && hasAccessiblePage())
      leadTo(opening, { tab: tabs.accessibility, getParams: {}, hidden: true })
    // Without a network the page has only said so: there must be something to read behind that.
    if (opening.hasPage) return undefined

    const { lastPSetup, optionspageConfig, loginStatus } = getActivePSetup()
    const isStale = !getFolivoxConfig().lastOperationTimestamp || isIdle()
    const isOnline = NetworkUtils.isOnline()
    if (!isOnline || isForced) return { issue, edition }
    if (!isStale) {
      // It has come out since he was here a moment ago: as soon as he sees his own one, he is asked.
      const { lastMostRecentIssueOnServer: known } = this.currentNewspaperManager?.status ?? {}
      const { lastIssue } = getActivePSetup()
      if (issue !== lastIssue && isNewer(lastIssue, known)) this.tell({ type: 'news', wait: true })
      return placeIn(activeSetup(), { issue, edition })
    }
    this.#arrival = performance.now()
    await opening.step(untilNewestIsKnown())
    const { lastIssue, lastEdition } = getActivePSetup()
    if (optionspageConfig?.alwaysOpenAtStartup()) {
      leadTo(opening, { tab: tabs.home, getParams: { pSetup: lastPSetup, edition: lastEdition || edition } })
      return undefined
    }
    if (!issue && loginStatus?.isLoggedInAsAnonymous())
      return this.#handleNotLoggedUser({ issue, edition }, opening)
    return issue && issue === lastIssue ? { issue, edition } : { issue: lastIssue, edition: lastEdition }
  }

  /** What a reader without a login may open. Nothing: the options page asks him to log in. */
  async #handleNotLoggedUser(wanted: NamedIssue, opening: Opening): Promise<NamedIssue | undefined> {
    const { protectSite, loginStatus, onLoginErrorGoTo = tabs.home } = getActivePSetup()
    if (NetworkUtils.isOnline()) {
      // Whoever comes by a link can have a token for once.
      if (!protectSite || loginStatus?.oneTimeToken) return wanted
    } else {
      const [newest] = await FolivoxDatabasesManager.getAllIssues()
      if (newest) return { issue: newest.getIssue(), edition: newest.getEdition() }
    }
    const tab = PlatformUtils.isSystemAccessibilityEnabled() ? tabs.account : onLoginErrorGoTo
    if (isOptionsPageReachable()) leadTo(opening, { tab, getParams: { edition: wanted.edition } })
    return undefined
  }

  /**
   * When the reader comes back, or his login or the paper has changed. Until an issue is there, he isn't asked about a newer
   * one.
   */
  async restart({ forceMessage = false, isOptionspageOpen = false } = {}): Promise<void> {
    if (isOnItsWay(this.phase) || isOpeningPaper()) return
    const { lastOperationTimestamp } = getFolivoxConfig()
    const hasComeBack = !forceMessage && lastOperationTimestamp !== 0 && isIdle()
    if (hasComeBack) this.#arrival = performance.now()
    const isLate = !hasComeBack && this.#hasOnlyArrived()
    this.#look?.end()
    const look = new Errand()
    this.#look = look
    await look.run(async () => {
      await look.step(recheckLogin())
      await this.#lookForNewer({ isStale: hasComeBack || isLate, isLate, isOptionspageOpen })
    })
  }

  /** What the server tells him now counts as if he had known it then. */
  #hasOnlyArrived(): boolean {
    return lastSignOfReader() < this.#arrival && performance.now() - this.#arrival < ARRIVAL
  }

  /** `isLate`: the server has told of it after the reader's arrival, and he has done nothing yet. */
  async #lookForNewer({ isStale = false, isLate = false, isOptionspageOpen = false }): Promise<void> {
    const { status } = this.currentNewspaperManager ?? {}
    if (!status) return
    const { lastIssue, lastEdition, lastPSetup, optionspageConfig, enableSessionCollection } =
      getActivePSetup()
    const { lastIssue: read, lastEdition: readEdition, lastMostRecentIssueOnServer: known } = status
    const isOnNewest = read === lastIssue
    const isNewOut = isNewer(lastIssue, known) && !isOnNewest
    const wasOnNewest = read === known
    // All else could end in a question. It is decided once he can answer.
    const opensByItself = isStale && isNewOut && wasOnNewest
    if (this.isDriving() && !opensByItself) return this.tell({ type: 'news', wait: true })
    // Behind an open options page he hears nothing of it: he is asked when he has closed that.
    const isUntold = isNewOut && isOptionspageOpen && !isStale
    if (lastIssue && !isUntold) status.setLastMostRecentIssueOnServer(lastIssue)
    const reopenOptionsPage = () =>
      EventRegister.emit('OPEN_OPTIONSPAGE', {
        tab: tabs.home,
        getParams: { pSetup: lastPSetup, issue: lastIssue || read, edition: lastEdition || readEdition },
      })

    if (!isStale) {
      if (!read) return
      if (isNewOut && !isOptionspageOpen) this.showDialog(true)
      else this.reloadLastPublication()
      return
    }
    if (enableSessionCollection && !isLate) NewspaperSessionManager.flushActiveSession()
    if (opensByItself) {
      if (isOptionspageOpen || optionspageConfig?.alwaysOpenAtStartup()) reopenOptionsPage()
      else if (isLate) await this.downloadPublication(lastIssue, lastEdition)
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
    const { storageKey } = getActivePSetup()
    const open = () => {
      const { lastIssue, lastEdition } = getActivePSetup()
      // A notice can have led him away from the issue, and not from the question.
      if (this.phase.name === 'left') {
        if (NavigationService.main.isStarting() || getActivePSetup().storageKey !== storageKey) return
        setFolivoxStartupParams({ issue: lastIssue, edition: lastEdition })
        return openPrintedEdition()
      }
      this.navigation?.popToTop()
      // He has chosen it: over a silent line the one before doesn't come back.
      this.#open({ issue: lastIssue, edition: lastEdition, setup: activeSetup() })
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

  reloadLastPublication(beginsAnew = false): Promise<void> {
    const { lastIssue, lastEdition } = this.currentNewspaperManager?.status ?? {}
    return this.#open({ issue: lastIssue, edition: lastEdition, beginsAnew })
  }

  /** Chooses what isn't given. Never fails: the reader is told. */
  downloadPublication(issue?: string, edition?: string): Promise<void> {
    return this.#open({ issue, edition })
  }

  /** By the reader himself. One tap can ask twice. */
  async downloadChosen({ setup = activeSetup(), ...choice }: Choice): Promise<void> {
    // Who has just logged in reads on.
    const chosen = { ...choice, setup, beginsAnew: !choice.orNewest }
    const isOnItsWayOrOpen = this.phase.name === 'opening' || this.phase.name === 'reading'
    if (!(isOnItsWayOrOpen && this.#opening?.isFor(chosen))) await this.#open(chosen)
  }

  /** Of another paper. Until that is there the reader sees that something loads. */
  downloadElsewhere(search: Search): Promise<void> {
    return this.#open({}, search, true)
  }

  /**
   * For who has closed the page that told him why he can't have another one. A page can also close itself with nothing behind it,
   * when he has logged in or paid there.
   */
  async returnToOpenIssue(): Promise<void> {
    // He may have lost his right to the issue while he read it.
    const hasLostIssue = this.phase.name === 'reading' && !this.isIssueOpen()
    if (this.phase.name !== 'empty' && !hasLostIssue) return
    if (this.hasOpenIssue()) return this.#open({}, async () => undefined)
    // Who is refused again and again has what lies on the device, unless he has logged in meanwhile.
    const way = `behind the page, user ${activeSetup().loginStatus?.VMUID}`
    if (this.#opening?.tried.has(way)) {
      EventRegister.emit('FOLIVOX_OPEN_OFFLINE_EDITION_MENU')
      return
    }
    const { lastIssue: issue, lastEdition: edition } = this.currentNewspaperManager?.status ?? {}
    const opening = this.#begin({ issue, edition })
    opening.tried.add(way)
    await this.#bring(opening, () => placeIn(activeSetup(), { issue, edition }))
  }

  /** Whoever has nothing but those gets his issue as soon as there is a network, whatever he has answered. */
  offerStoredIssues(): void {
    const opening = (isOnItsWay(this.phase) && this.#opening) || this.#begin({})
    this.tell({ type: 'storedIssues' })
    if (opening.failures === 0 && !NetworkUtils.isOnline()) this.#attemptLater(opening)
  }

  // The way to the issue

  /** From now on nothing more is done for the one before. */
  #begin(choice: Choice, isElsewhere?: boolean): Opening {
    const open = this.currentNewspaperManager?.getCurrentNewspaper()
    const opening = new Opening(choice, open ?? this.#opening?.before)
    this.#look?.end()
    this.#opening?.end()
    this.#opening = opening
    this.tell({ type: 'asked', opening: opening.number, isElsewhere })
    return opening
  }

  async #open(choice: Choice, search?: Search, isElsewhere?: boolean): Promise<void> {
    if (this.phase.name !== 'left') await this.#bring(this.#begin(choice, isElsewhere), search)
  }

  /** Never fails. In the end the reader has something before him: an issue, a page, a question or the stored issues. */
  #bring(opening: Opening, search?: Search): Promise<void> {
    const find = async () => {
      const found = search ? await opening.step(search(opening)) : opening.choice
      if (!found) return this.#goBack(opening)
      opening.choice = found
      // From now on no other paper takes the place of this one.
      this.#isPaperChosen ||= found.setup !== undefined
      await this.#attempt(opening)
    }
    return opening.run(find, async error => {
      Logger.warn('The issue can’t be opened:', error)
      if (isOptionsPageReachable()) leadTo(opening, { tab: tabs.home })
      await this.#goBack(opening)
    })
  }

  async #attempt(opening: Opening): Promise<void> {
    const { issue = '', edition = '' } = await opening.step(this.#choose(opening))
    const manager = await this.#managerFor(opening)
    const fetch = () => manager.downloadNewspaper(issue, edition, opening)
    const fetchWithRoom = async () => {
      const result = await fetch()
      // On a full device the oldest issue has to go first.
      const hasRoom = !result.success && isRoomMissing() && (await makeWay(manager, issue, opening.before))
      return hasRoom ? fetch() : result
    }
    const isNewest = issue === manager.setup.lastIssue
    // Whatever has come out meanwhile, he gets the newest.
    if (isNewest) this.tell({ type: 'news', wait: false })
    // The download goes on for some time.
    const begin = performance.now()
    let silences = 0
    const readMeanwhile = once(() => this.#readMeanwhile(manager, opening, { issue, edition }))
    const listeners = [
      EventRegister.on('FOLIVOX_DB_DOWNLOAD_STALLED', () => {
        silences += 1
        readMeanwhile()
        if (silences === SILENCES) this.#ask(opening)
      }),
      EventRegister.on('FOLIVOX_DB_DOWNLOAD_PROGRESS', ({ progress }) => {
        const time = performance.now() - begin
        if (time > PACE && time / progress - time > LONGEST_REST) readMeanwhile()
      }),
    ]
    const failed = { success: false, downloadedDB: false }
    const { success, downloadedDB, error } = await opening
      .step<OpeningResult & { error?: unknown }>(fetchWithRoom().catch(error => ({ ...failed, error })))
      .finally(() => listeners.forEach(EventRegister.rm))
    if (!success) return this.#recover(error, opening)
    opening.before = undefined
    // A newer one can have come out during the download.
    if (isNewest || issue === manager.setup.lastIssue) manager.status?.setLastMostRecentIssueOnServer(issue)
    this.tell({ type: 'opened', opening: opening.number, isNew: downloadedDB })
    await opening.step(makeRoom(manager))
    await manager.loadPages(downloadedDB)
  }

  /**
   * Over a silent or slow line the reader has what lies on his device, unless he has chosen the issue himself. Once that
   * has come, he gets it like any that has just come out.
   */
  #readMeanwhile(manager: NewspaperManager, opening: Opening, awaited: NamedIssue): Promise<void> {
    return opening.run(async () => {
      const { lastIssue, lastEdition } = manager.status ?? {}
      const read = { issue: lastIssue, edition: lastEdition }
      const isOwnChoice = opening.choice.setup !== undefined
      if (isOwnChoice || awaited.issue !== manager.setup.lastIssue || awaited.issue === lastIssue) return
      if (!(await opening.step(isOnDevice(manager.setup, read))) || this.phase.name !== 'opening') return
      if (lastIssue) manager.status?.setLastMostRecentIssueOnServer(lastIssue)
      this.#arrival = performance.now()
      this.tell({ type: 'news', wait: false })
      const reading = this.#begin(read)
      this.#bring(reading)
      await reading.run(async () => {
        if (!(await fetchUnseen(manager, awaited, reading))) return
        // Refused: he is asked whether he wants it. If it opened by itself, he would only wait as long again.
        if (!(await reading.step(isOnDevice(manager.setup, awaited))))
          this.#arrival = Number.NEGATIVE_INFINITY
        EventRegister.emit('TRIGGER_FOLIVOX_RESTART')
      })
    })
  }

  // What to open, of what isn't named

  async #choose(opening: Opening): Promise<NamedIssue> {
    const { issue, edition } = opening.choice
    if (!issue && !edition) await this.#openFavouritePaper(opening)
    if (NetworkUtils.isOnline()) {
      if (!issue) return this.#getFirstIssueAndMainEdition(edition, opening)
      return edition ? { issue, edition } : this.#getEdition(issue, opening)
    }
    const setup = this.#setupFor(opening)
    const { setup: openSetup, status: ofOpen } = this.currentNewspaperManager ?? {}
    const read = setup.storageKey === openSetup?.storageKey ? ofOpen : await statusOf(setup)
    // Who has read none yet has the newest one, if any: a first visit asks for it at once.
    const last = read?.lastIssue ? read : setup
    return { issue: issue || last.lastIssue, edition: edition || last.lastEdition }
  }

  /** In place of the app's own paper, unless the reader has asked for that. */
  async #openFavouritePaper(opening: Opening): Promise<void> {
    const { pSetup: own = '' } = getMainPSetup()
    if (getActivePSetup().pSetup !== own || this.#isPaperChosen) return
    const favourite = await opening.step(getFolivoxConfig().getFavEdiPSetup())
    if (!favourite || favourite === own) return
    const { config, fromServer } = await this.#openPaper(favourite, opening)
    // What the device has of it outlives the paper.
    const isOld = config && !fromServer && NetworkUtils.isOnline()
    if (isOld && (await opening.step(isWithdrawn(config)))) await this.#openPaper(own, opening)
  }

  /** The newest issue that the server has for an edition. */
  async #getFirstIssueAndMainEdition(wanted: string | undefined, opening: Opening): Promise<NamedIssue> {
    const setup = this.#setupFor(opening)
    const latest = await opening.step(getLatestIssue(setup, wanted))
    if (!latest?.issue) throw new Error('The server names no issue')
    const { issue, mainEdition: edition, pSetup } = latest
    if (pSetup && pSetup !== setup.pSetup && !(await this.#openPaper(pSetup, opening)).config)
      throw new Error(`The paper ${pSetup} can't be had`)
    return edition ? { issue, edition } : this.#getEdition(issue, opening)
  }

  /** The reader's own edition of an issue, or its first one. What lies on the device needs no question to the server. */
  async #getEdition(issue: string, opening: Opening): Promise<NamedIssue> {
    const setup = this.#setupFor(opening)
    const { prefEdi } = getFolivoxConfig()
    const stored = await storedEditions(setup, issue)
    if (stored.length > 0 && (!prefEdi || stored.includes(prefEdi)))
      return { issue, edition: prefEdi || stored[0] }
    const editions = await getEditions(setup, issue)
    const [first = stored[0]] = editions
    if (!first) throw new Error(`The server names no edition of ${issue}`)
    return { issue, edition: editions.find(name => name === prefEdi) ?? first }
  }

  // Its paper

  #setupFor({ choice }: Opening): PaperSetupConfig {
    const setup = choice.setup ?? this.currentNewspaperManager?.setup
    if (!setup) throw new Error('No paper is open')
    return setup
  }

  /** The paper that is open makes way only for an issue that is known. */
  async #managerFor(opening: Opening): Promise<NewspaperManager> {
    const setup = this.#setupFor(opening)
    if (this.currentNewspaperManager?.setup !== setup) await opening.step(this.init(setup))
    const { currentNewspaperManager: manager } = this
    if (!manager) throw new Error('No paper is open')
    return manager
  }

  /** For the issue. A stranger's server names papers of its own. */
  async #openPaper(pSetup: string, opening: Opening): Promise<Opened> {
    const { originalMachine: server = '', external } = this.#setupFor(opening)
    const isStrangers = server !== '' && !isTrustedServer(server)
    const opened = await opening.step(openPaper(isStrangers ? { pSetup, server, external } : { pSetup }))
    if (opened.config) opening.choice = { ...opening.choice, setup: opened.config }
    return opened
  }

  /** The issue may have moved there. Two papers can name each other. */
  async #openNamedPaper(change: unknown, opening: Opening): Promise<boolean> {
    const { pSetup: open = '' } = getActivePSetup()
    const target = isRecord(change) && textOf(change.pSetup)
    if (!target || target === open || opening.tried.has(target)) return false
    opening.tried.add(open).add(target)
    const { config } = await this.#openPaper(target, opening)
    return config !== undefined
  }

  // When it doesn't come

  /** What follows is in the table of reasons. Without one, something has gone wrong on the way. */
  async #recover(error: unknown, opening: Opening): Promise<void> {
    const { follows } = reasonOf(error) ?? {}
    if (follows === 'anotherAttempt' && !opening.tried.has(follows)) {
      opening.tried.add(follows)
      return this.#attempt(opening)
    }
    if (isRefusal(error)) {
      // All other pages have been opened.
      if (follows === 'otherPaper') {
        const page = await opening.step(pageAbout(error, this.#setupFor(opening)))
        if (await this.#openNamedPaper(page.getParams?.pSetupChange, opening)) return this.#attempt(opening)
        if (opening.choice.orNewest) {
          opening.choice = { setup: opening.choice.setup, beginsAnew: true }
          return this.#attempt(opening)
        }
        EventRegister.emit('OPEN_OPTIONSPAGE', page)
      }
      opening.hasPage = isOptionsPageReachable()
      return this.#goBack(opening)
    }
    if (error) Logger.error('The issue can’t be downloaded:', error)
    if (this.phase.name === 'opening' && opening.before && !NetworkUtils.isOnline()) {
      CustomAlert.alert('', strings('err_offline'))
      return this.#goBack(opening)
    }
    this.#ask(opening, true)
    this.#attemptLater(opening)
  }

  /** The reader decides how to go on. He is asked once, however often the issue doesn't come. */
  #ask(opening: Opening, hasFailed = false): void {
    if (this.phase.name !== 'opening') return
    this.tell({ type: 'asking' })
    const subject = questionAbout(opening.number)
    if (hasFailed && !NetworkUtils.isOnline()) {
      // The last issue may be one that a link named and that never opened: others lie on the device.
      const onPress = () => EventRegister.emit('FOLIVOX_OPEN_OFFLINE_EDITION_MENU')
      const buttons = [{ text: strings('btn_ok'), onPress }]
      CustomAlert.alert('', strings('err_offline'), buttons, { cancelable: false, subject })
      return
    }
    const { choice } = opening
    const { issue = '', edition = '' } = choice
    const retry = () => {
      noteRoom()
      return this.#open(choice)
    }
    const reset = async () => {
      const manager = this.currentNewspaperManager
      if (manager && issue) await purgeIssue(manager, issue, choice.edition)
      await retry()
    }
    const giveUp = () => this.#giveUp(choice)
    const ifFailed = hasFailed ? reset : undefined
    FolivoxUtils.showDownloadDBErrorDialog(issue, edition, retry, giveUp, ifFailed, subject)
  }

  /** In a tunnel the page with other issues wouldn't come either. */
  #giveUp({ edition }: Choice): Promise<void> {
    return this.#open({}, async opening => {
      if (isOptionsPageReachable() && !hasLineBrokenOff())
        leadTo(opening, { tab: tabs.home, getParams: { edition } })
      return undefined
    })
  }

  /** While the reader is asked: who has left his device on the table finds his paper there. */
  #attemptLater(opening: Opening): void {
    // A full device would only fetch the same again.
    if (isRoomMissing()) return
    opening.failures += 1
    const wasNewest = opening.choice.issue === getActivePSetup().lastIssue
    const callOff = attemptLater(opening.failures, () => {
      const { lastIssue: issue, lastEdition: edition } = getActivePSetup()
      if (wasNewest) opening.choice = { ...opening.choice, issue, edition }
      this.#bring(opening)
    })
    opening.onEnd(callOff)
  }

  /**
   * However an opening has failed, what lay open before comes back, in its own paper. Only while a page of another paper lies
   * over it, where the reader may log in, that waits until he closes the page.
   */
  async #goBack(opening: Opening): Promise<void> {
    const { before, hasPage } = opening
    const mustWait = hasPage && before?.setup.storageKey !== activeSetup().storageKey
    const reopen = async () => before !== undefined && !mustWait && this.#reopen(before, opening)
    const isBack = await opening.step(reopen().catch(() => false))
    if (!mustWait) opening.before = undefined
    this.tell(isBack ? { type: 'opened', opening: opening.number } : { type: 'ended' })
    if (!isBack && !hasPage) EventRegister.emit('FOLIVOX_OPEN_OFFLINE_EDITION_MENU')
  }

  /** From the device, at the reader's place. The server isn't asked for changes: he may just be about to log in. */
  async #reopen(before: NewspaperIssue, opening: Opening): Promise<boolean> {
    const { pSetup, originalMachine: server, external, storageKey } = before.setup
    const isActive = activeSetup().storageKey === storageKey
    const { config: setup } = isActive
      ? { config: activeSetup() }
      : await opening.step(openPaper({ pSetup, server, external, hasFullName: true }))
    if (!setup) return false
    const [issue, edition] = [before.getIssue(), before.getEdition()]
    opening.choice = { issue, edition, setup }
    if (!this.currentNewspaperManager?.getCurrentNewspaper()?.equals(before)) {
      const manager = await this.#managerFor(opening)
      const stored = await opening.step(manager.getNewspaper(issue, edition))
      if (!stored?.equals(before)) return false
      await manager.downloadNewspaper(issue, edition, opening)
    }
    if (NetworkUtils.isOnline()) this.currentNewspaperManager?.pageLoading.goOn()
    return true
  }
}

function activeSetup(): PaperSetupConfig {
  return getActivePSetup() as PaperSetupConfig
}

/** From now on only a newer one is news. */
function noteNewest({ setup: { lastIssue }, status }: NewspaperManager): void {
  if (lastIssue) status?.setLastMostRecentIssueOnServer(lastIssue)
}

/** Where the reader was in a paper that isn't open. */
async function statusOf(setup: PaperSetupConfig): Promise<NewspaperStatus> {
  const status = new NewspaperStatus()
  await status.init(setup)
  return status
}

/** True when the reader is not logged in. */
async function recheckLogin(): Promise<boolean> {
  try {
    await LoginManager.recheckLogin(getActivePSetup())
    return false
  } catch (error) {
    return LoginError.hasCode(error, PROT_ERROR.NOT_LOGGEDIN)
  }
}

/** Dates count as numbers. Without a known issue none is new. */
function isNewer(issue?: string, known?: string): boolean {
  return known !== undefined && Number.parseInt(known, 10) < Number.parseInt(issue ?? '', 10)
}

/** As long as it takes, and the reader stays with what he reads. Whether there is something to tell him: not on a full device. */
async function fetchUnseen(
  manager: NewspaperManager,
  wanted: NamedIssue,
  reading: Opening,
): Promise<boolean> {
  const { setup, issueStore } = manager
  const { issue = '', edition = '' } = wanted
  for (let failures = 0; !(await reading.step(isOnDevice(setup, wanted))); failures++) {
    if (failures > 0 && isRoomMissing()) {
      // As for an issue that he waits for. Where that doesn't help, the same would only come again.
      if (!(await reading.step(makeWay(manager, issue)))) return false
      expectRoom()
    } else if (failures > 0)
      await reading.step(new Promise<void>(resolve => reading.onEnd(attemptLater(failures, resolve))))
    const download = issueStore.findDownload(issue, edition) ?? issueStore.fetch(issue, edition)
    // He is told why as soon as he wants to read it.
    if (await reading.step(download.then(() => false, isRefusal))) return true
  }
  return true
}

/** When the day's issue isn't known yet, the app may just be asking for it. */
async function untilNewestIsKnown(): Promise<void> {
  const { lastIssue } = getActivePSetup()
  if (lastIssue >= DateUtils.getTodayString('YYYYMMDD')) return
  await PromiseTimeout(untilChecked(getActivePSetup()), PATIENCE).catch(() => {})
}

/** A clock that was set back counts like one that was set forward. */
function isIdle(): boolean {
  const { timeLimitCheckEdition } = getActivePSetup()
  return Math.abs(Date.now() - getFolivoxConfig().lastOperationTimestamp) > timeLimitCheckEdition
}

/** A page of the paper comes in place of the issue. Without a network it only says that it can't. */
function leadTo(opening: Opening, page: AppEvents['OPEN_OPTIONSPAGE']): void {
  EventRegister.emit('OPEN_OPTIONSPAGE', page)
  opening.hasPage = isOptionsPageReachable()
}
