/**
 * The screen of the printed edition: has its manager open issues, tells it what the download engine reports, and shows the
 * phase in which the issue is, with the paper's options page over it.
 */
import { createRef } from 'react'
import { StyleSheet, View, type ViewInstance } from 'react-native'
import { setInert } from '../../../host/touch/setInert'
import { InterstitialsHelper, type NoticeTimer } from '../../../lib/ads/InterstitialsHelper'
import { Analytics } from '../../../lib/analytics/Analytics'
import { sendFolivoxClearRecently, sendFolivoxEditionLoad } from '../../../lib/analytics/FolivoxAnalytics'
import { LOGIN_TABS, tabs } from '../../../lib/config/OptionspageUtils'
import type { PaperSetupConfig } from '../../../lib/config/PaperSetupConfig'
import type { AppEvents } from '../../../lib/core/AppEvents'
import { isVmAddon } from '../../../lib/core/AppValues'
import { addDebugOperation } from '../../../lib/core/debugOperations'
import { EventRegister, type ListenerId } from '../../../lib/core/EventRegister'
import { LiveConfig } from '../../../lib/core/LiveConfig'
import { isOpeningPaper, untilPaperIsOpen } from '../../../lib/core/openPaper'
import { getActivePSetup, getFolivoxConfig, getMainPSetup, strings } from '../../../lib/core/Services'
import { Toast } from '../../../lib/core/Toast'
import type { Choice } from '../../../lib/issues/newspaper/Opening'
import { TranslationManager } from '../../../lib/issues/translation/TranslationManager'
import { restartWhenFree } from '../../../lib/navigation/holdRestart'
import { NavigationService } from '../../../lib/navigation/NavigationService'
import { hasStartedOnPrintedEdition, openNews } from '../../../lib/navigation/sides'
import { PushHelper } from '../../../lib/push/PushHelper'
import { FolivoxDatabasesManager } from '../../../lib/store/FolivoxDatabasesManager'
import { FolivoxUtils } from '../../../lib/store/FolivoxUtils'
import { decrementPendingOperations, incrementPendingOperations } from '../../../lib/user/pendingOperations'
import { Logger } from '../../../lib/utils/Logger'
import { NetworkUtils } from '../../../lib/utils/NetworkUtils'
import { OptionPageAccessibility } from '../../optionspage/accessibility/OptionPageAccessibility'
import { SpecialSection } from '../../optionspage/special/SpecialSection'
import { Feedback } from '../../settings/feedback/Feedback'
import { Css } from '../../shared/css/Css'
import { MyBottomSheet } from '../../shared/modal/MyBottomSheet'
import { NavigationBaseScreen, type ScreenProps } from '../../shared/screen/NavigationBaseScreen'
import { FolivoxLayoutManager } from '../layout/FolivoxLayoutManager'
import type { ReaderNavigation } from '../pages-layout-manager/pageTypes'
import { colourBars } from './barColours'
import { FolivoxManager, type FolivoxNavigation } from './FolivoxManager'
import { IssueWait } from './IssueWait'
import { type IssuePhase, NOTHING_OPEN, type PhaseEvent } from './issuePhase'
import { OfflineWarning } from './OfflineWarning'
import { OptionsPageHost } from './OptionsPageHost'
import { isOptionsPageReachable } from './optionsPage'
import { checkSpecialSections, openMainPaper, openSpecialSection } from './otherPapers'
import { showStoredIssues } from './storedIssuesMenu'

type FolivoxScreenProps = Omit<ScreenProps, 'navigation'> & {
  navigation: ScreenProps['navigation'] & FolivoxNavigation & ReaderNavigation
  /** Of the options page, which then opens in place of an issue. */
  tab?: string
}

type State = {
  phase: IssuePhase
  /** Each issue has a reader of its own. */
  reader: number
}

type PageOverReader = 'optionsPage' | 'specialSection'

export class FolivoxScreen extends NavigationBaseScreen<FolivoxScreenProps, State> {
  /** Of a notice that waits to greet the reader, whichever screen asked for it. */
  static INTERSTITIAL_TIMER?: NoticeTimer

  folivoxManager = this.#newManager()
  readonly layoutManagerRef = createRef<FolivoxLayoutManager>()
  readonly folivoxRef = createRef<ViewInstance>()
  /** The options page to begin with. */
  #tab = this.props.tab
  readonly #openedPages = new Set<PageOverReader>()
  #isOptionPageOpenedByBackKey = false
  /** On the options page, or on the site to which it has led: nothing may take its place. */
  #isReaderLoggingIn = false
  readonly #offlineWarning = new OfflineWarning(() =>
    this.folivoxManager.currentNewspaperManager?.getCurrentNewspaper(),
  )
  #listeners: ListenerId[] = []

  constructor(props: FolivoxScreenProps) {
    // Its manager says more once the index of issues is open, which takes long over a slow line.
    super(props, { phase: { ...NOTHING_OPEN, name: 'opening' }, reader: 0 })
    LiveConfig.setEpaperSide()
    Analytics.initMatomo()
    Analytics.initMatomoTracker()
  }

  override componentDidMount(): void {
    super.componentDidMount()
    this.#followPush()
    this.#showPrestitial()
    this.#listeners = this.#listen()
    this.updateStatusBarColor()
    this.#load().catch(error => Logger.error('The printed edition can’t be opened:', error))
  }

  override componentDidUpdate({ tab }: FolivoxScreenProps): void {
    this.updateStatusBarColor()
    if (!this.props.tab || this.props.tab === tab) return
    this.#tab = undefined
    EventRegister.emit('OPEN_OPTIONSPAGE', { tab: this.props.tab })
  }

  override async componentWillUnmount(): Promise<void> {
    super.componentWillUnmount()
    // A notice can lead away from an open menu.
    MyBottomSheet.hide()
    await this.folivoxManager.destroy()
    for (const listener of this.#listeners) EventRegister.rm(listener)
    this.#noteLogin(false)
    this.#forgetPrestitial()
  }

  override getTag(): string {
    return 'ePaper'
  }

  override trackScreen(): void {}

  // Opening

  #newManager(): FolivoxManager {
    const { navigation } = this.props
    return new FolivoxManager(
      navigation,
      (...phases) => this.#followPhase(...phases),
      () => this.#isDriving(),
    )
  }

  #followPhase(phase: IssuePhase, before: IssuePhase): void {
    this.setState({ phase })
    if (phase.name !== 'reading') return
    if (before.inView !== 'issue') {
      addDebugOperation('FolivoxScreen', 'newspaper loaded')
      this.#checkSpecialSections()
    }
    // Behind a page the issue has only been read again.
    if (before.name !== 'reading' && phase.hasNews && !this.#isOptionPageOpened) this.#followNews()
    if (phase.isNew && !before.isNew) this.#askHowToRead()
  }

  async #load(): Promise<void> {
    addDebugOperation('FolivoxScreen', 'load start')
    await FolivoxDatabasesManager.makeNewspaperDirectory()
    await FolivoxDatabasesManager.createDatabasesTable()
    addDebugOperation('FolivoxScreen', 'folder and db setup end')
    TranslationManager.init()

    await this.folivoxManager.init(activeSetup())
    addDebugOperation('FolivoxScreen', 'folivox init end')
    await this.folivoxManager.load(this.#tab)
    this.#tab = undefined
    addDebugOperation('FolivoxScreen', 'load end')
  }

  async #clearStorage({ onFinish, onError }: AppEvents['FOLIVOX_ON_CLEAR_STORAGE']): Promise<void> {
    try {
      const { currentNewspaperManager } = this.folivoxManager
      currentNewspaperManager?.clearQueues()
      await currentNewspaperManager?.status?.reset()
      await this.folivoxManager.deleteCurrentEditionDatabase()
      await this.folivoxManager.destroy()
      this.folivoxManager = this.#newManager()
      this.setState({ phase: this.folivoxManager.phase })
      await this.folivoxManager.init(activeSetup())
      onFinish?.()
    } catch (error) {
      onError?.(error)
    }
  }

  /** Until its paper is there, the reader sees that something loads. */
  #openElsewhere(find: () => Promise<Choice | undefined>): Promise<void> {
    return this.folivoxManager.downloadElsewhere(async opening => {
      const choice = await opening.step(find())
      if (!choice) Toast.show(strings('msg_tts_error'))
      return choice
    })
  }

  readonly displayOfflineIssues = async (): Promise<void> => {
    const { folivoxManager } = this
    // They have come in place of the page that Back has asked for.
    this.#isOptionPageOpenedByBackKey = false
    const cancelable = folivoxManager.hasOpenIssue()
    // What is on its way comes to that by itself, if need be.
    if (!cancelable && folivoxManager.phase.name === 'opening') return
    if (!cancelable) folivoxManager.offerStoredIssues()
    await showStoredIssues({
      current: folivoxManager.currentNewspaperManager?.getCurrentNewspaper(),
      cancelable,
      onChoose: choice => folivoxManager.downloadChosen(choice),
      onRetry: () => folivoxManager.downloadPublication(),
    })
  }

  async #checkSpecialSections(): Promise<void> {
    const hasChanged = await checkSpecialSections(this.folivoxManager.currentNewspaperManager)
    if (hasChanged) this.layoutManagerRef.current?.forceUpdate()
  }

  // Reports of the download engine

  #listen(): ListenerId[] {
    const { on } = EventRegister
    const tell = (event: PhaseEvent) => this.folivoxManager.tell(event)
    return [
      on('FOLIVOX_DOWNLOAD_EDITION', choice => this.folivoxManager.downloadChosen(choice)),
      on('FOLIVOX_DOWNLOAD_LATEST_EDITION', () => this.folivoxManager.downloadLatestPublication()),
      on('FOLIVOX_RELOAD_EDITION', () => {
        if (this.folivoxManager.isIssueOpen()) this.folivoxManager.reloadLastPublication(true)
      }),
      on('FOLIVOX_ON_LOAD_SPECIAL', params => this.#openElsewhere(() => openSpecialSection(params))),
      on('FOLIVOX_ON_LOAD_MAIN_EDITION_FROM_SPECIAL', () => this.#openElsewhere(openMainPaper)),
      on('FOLIVOX_DB_DOWNLOAD_STARTED', ({ opening }) => {
        addDebugOperation('FolivoxScreen', 'download start')
        tell({ type: 'downloadStarted', opening })
      }),
      on('FOLIVOX_DB_DOWNLOAD_FINISHED', ({ opening }) => {
        addDebugOperation('FolivoxScreen', 'download end')
        tell({ type: 'downloadEnded', opening })
      }),
      on('FOLIVOX_NEWSPAPER_LOADING', ({ opening, changed }) => {
        if (!changed) return
        sendFolivoxClearRecently()
        tell({ type: 'madeWay', opening })
        this.setState(({ reader }) => ({ reader: reader + 1 }))
      }),
      on('FOLIVOX_UPDATE_FINISHED', () => this.#endUpdate()),
      on('FOLIVOX_NEWSPAPER_CHANGED', ({ opening, newspaper }) => {
        const edition = newspaper.getEditionModel()
        const firstPage = edition?.getFirstPage()
        if (edition && firstPage) sendFolivoxEditionLoad(edition, firstPage)
        // It is read at once, whatever the server has to say to it, and also when the network has gone meanwhile.
        tell({ type: 'opened', opening })
      }),
      on('FOLIVOX_ON_CLEAR_STORAGE', request => this.#clearStorage(request)),
      on('ON_STATE_CHANGE_GOING_FOREGROUND', () => this.#comeBack()),
      on('FOLIVOX_LOGIN_CHECK_STARTED', ({ login }) => {
        if (this.state.phase.inView === 'issue' || !isVmAddon()) tell({ type: 'loginCheckStarted', login })
      }),
      on('FOLIVOX_LOGIN_CHECK_ENDED', ({ login }) => tell({ type: 'loginCheckEnded', login })),
      on('FOLIVOX_OPEN_OFFLINE_EDITION_MENU', this.displayOfflineIssues),
      on('TRIGGER_FOLIVOX_RESTART', () => this.#followNews(!this.#isOptionPageOpened)),
    ]
  }

  /** There may be a newer issue. Who waits for his own one or logs in is told later, and so is who has a page before him. */
  #followNews(forceMessage = true): void {
    const { folivoxManager } = this
    const { name } = folivoxManager.phase
    const isOptionspageOpen = this.#isOptionPageOpened
    const isAtRest = name === 'reading' || (name === 'empty' && isOptionspageOpen)
    const mustWait = this.#isReaderLoggingIn || !isAtRest
    folivoxManager.tell({ type: 'news', wait: mustWait || isOptionspageOpen })
    if (!mustWait) folivoxManager.restart({ forceMessage, isOptionspageOpen })
  }

  /** He couldn't be told when they came. */
  readonly #followOldNews = (): void => {
    const { name, hasNews } = this.folivoxManager.phase
    if (hasNews && name === 'reading' && !this.#isOptionPageOpened) this.#followNews()
  }

  #isDriving(): boolean {
    return this.layoutManagerRef.current?.layoutFlexManager.isCarModeEnabled() ?? false
  }

  #askHowToRead(): void {
    const manager = this.folivoxManager.currentNewspaperManager
    const mayAsk =
      !getActivePSetup().disableEPaperModeSelectionPage && !getFolivoxConfig().epaperStartModeDontShowAgain
    if (NetworkUtils.isOnline() && mayAsk && FolivoxUtils.canEnableReadMode(manager))
      NavigationService.default.navigate(this.props.navigation, 'EpaperModeSelectionScreen')
  }

  /** The reader goes on reading meanwhile: pages change under his eyes. */
  #endUpdate(): void {
    this.#checkSpecialSections()
    this.layoutManagerRef.current?.forceUpdate()
  }

  /** A restart of the app would take half a password away. */
  #noteLogin(isLoggingIn: boolean): void {
    if (isLoggingIn === this.#isReaderLoggingIn) return
    this.#isReaderLoggingIn = isLoggingIn
    if (isLoggingIn) incrementPendingOperations()
    else decrementPendingOperations()
  }

  // The reader and his device

  async #comeBack(): Promise<void> {
    this.#showPrestitial()
    if (!NetworkUtils.isOnline()) return
    if (getMainPSetup().migrate || getActivePSetup().migrate) {
      restartWhenFree(NavigationService.restart)
      return
    }
    if (!this.#isReaderLoggingIn && !this.#isDriving()) new Feedback().check()
    this.#followNews(false)
  }

  override handleConnectivityChange({ online }: AppEvents['ON_CONNECTIVITY_CHANGE']): void {
    this.#offlineWarning.follow(online)
  }

  override orientationListener(): void {
    this.updateStatusBarColor()
  }

  override handleBackButton(): boolean {
    const canClosePage = this.#isOptionPageOpened && this.folivoxManager.hasOpenIssue()
    if (canClosePage && !this.#isOptionPageOpenedByBackKey) {
      EventRegister.emit('CLOSE_OPTIONSPAGE')
    } else if (!this.#isCheckingLogin() && this.layoutManagerRef.current?.handleBack()) {
      // It has gone back one step.
    } else if (!this.#isOptionPageOpened && isOptionsPageReachable()) {
      this.#isOptionPageOpenedByBackKey = true
      EventRegister.emit('OPEN_OPTIONSPAGE', { tab: tabs.home })
    } else if (hasStartedOnPrintedEdition()) {
      this.closeAlert()
    } else {
      openNews()
    }
    return true
  }

  #followPush(): void {
    if (!PushHelper.isTherePush()) return
    const push = PushHelper.getPush()
    PushHelper.clearPush()
    if (push?.action === 'openUrl')
      NavigationService.default.navigate(this.props.navigation, 'WebScreen', { url: push.value })
  }

  #showPrestitial(): void {
    this.#forgetPrestitial()
    InterstitialsHelper.getPrestitial(timer => {
      FolivoxScreen.INTERSTITIAL_TIMER = timer
    })
  }

  #forgetPrestitial(): void {
    if (FolivoxScreen.INTERSTITIAL_TIMER) InterstitialsHelper.resetTimer(FolivoxScreen.INTERSTITIAL_TIMER)
    FolivoxScreen.INTERSTITIAL_TIMER = undefined
  }

  // The options page over the issue

  readonly #canOptionPageBeClosed = (): boolean => this.folivoxManager.hasOpenIssue()

  readonly onOptionPageOpened = (): void => this.#setOpened('optionsPage', true)

  readonly onOptionPageClosed = (byApp = false): void => {
    this.#isOptionPageOpenedByBackKey = false
    this.#noteLogin(false)
    this.#setOpened('optionsPage', false, byApp)
  }

  readonly #onSpecialSectionOpened = (): void => this.#setOpened('specialSection', true)
  readonly #onSpecialSectionClosed = (byApp = false): void => this.#setOpened('specialSection', false, byApp)

  /** Each page tells again and again how it is: a closed one must not hide that the other one is open. */
  #setOpened(page: PageOverReader, isOpened: boolean, byApp = false): void {
    const wasOpened = this.#isOptionPageOpened
    if (isOpened) this.#openedPages.add(page)
    else this.#openedPages.delete(page)
    // The reader may have been drawn anew under an open page.
    setInert(this.folivoxRef.current, this.#isOptionPageOpened)
    if (this.#isOptionPageOpened === wasOpened) return
    this.updateStatusBarColor()
    if (wasOpened) this.#followClosing(byApp)
  }

  /** The reader gets back to the issue that he had open. The app closes a page on the way to something else. */
  async #followClosing(byApp: boolean): Promise<void> {
    const { folivoxManager } = this
    const { setup } = folivoxManager.currentNewspaperManager ?? {}
    // He has chosen an issue of another paper, and sees that it comes. Or he has only logged in there, and asks for none.
    if (isOpeningPaper() && getActivePSetup().storageKey !== setup?.storageKey)
      await folivoxManager.downloadElsewhere(async () => {
        await untilPaperIsOpen()
        return undefined
      })
    else if (byApp) return
    else await folivoxManager.returnToOpenIssue()
    this.#followOldNews()
  }

  get #isOptionPageOpened(): boolean {
    return this.#openedPages.size > 0
  }

  readonly onOptionPageTabLoaded = (tab = ''): void => {
    if (tab) this.#noteLogin(LOGIN_TABS.includes(tab))
    colourBars(true, tab)
  }

  readonly updateStatusBarColor = (): void => colourBars(this.#isOptionPageOpened)

  override render() {
    return (
      <Css classes={['folivox-screen']}>
        <View style={styles.screen}>
          {this.#renderReader()}
          <OptionPageAccessibility shortcutPriority={100} />
          <OptionsPageHost
            onOpen={this.onOptionPageOpened}
            onClose={this.onOptionPageClosed}
            onTabLoaded={this.onOptionPageTabLoaded}
            handleBackButton={this.onHandleBackButton}
            isNewspaperLoaded={this.#canOptionPageBeClosed}
            folivoxManager={this.folivoxManager}
            shortcutPriority={100}
          />
          {this.state.phase.inView === 'issue' && (
            <SpecialSection
              newspaperManager={this.folivoxManager.currentNewspaperManager}
              onOpen={this.#onSpecialSectionOpened}
              onClose={this.#onSpecialSectionClosed}
            />
          )}
        </View>
      </Css>
    )
  }

  /** Of the paper in view, which nobody sees meanwhile. One to a paper that the reader has left is checked to its end. */
  #isCheckingLogin(): boolean {
    const { login } = this.state.phase
    return login !== undefined && login === getActivePSetup().loginStatus
  }

  #renderReader() {
    const { phase, reader } = this.state
    const isChecking = this.#isCheckingLogin()
    const wait = (
      <IssueWait isChecking={isChecking} isOpening={phase.name === 'opening'} waitsFor={phase.inView} />
    )
    if (phase.inView !== 'issue') return wait
    // What he reads or hears goes on meanwhile.
    return (
      <>
        <View ref={this.folivoxRef} style={[styles.screen, isChecking && styles.unseen]}>
          <FolivoxLayoutManager
            key={reader}
            ref={this.layoutManagerRef}
            navigation={this.props.navigation}
            currentNewspaperManager={this.folivoxManager.currentNewspaperManager}
            onCarModeEnd={this.#followOldNews}
            shortcutPriority={1}
          />
        </View>
        {isChecking && <View style={StyleSheet.absoluteFill}>{wait}</View>}
      </>
    )
  }
}

function activeSetup(): PaperSetupConfig {
  return getActivePSetup() as PaperSetupConfig
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  unseen: { visibility: 'hidden' } as object,
})
