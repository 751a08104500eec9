/** The side of the news: one screen of the root, with screens of its own. While it lives, its lists keep themselves new. */
import type { ComponentProps } from 'react'
import { InterstitialsHelper, type NoticeTimer } from '../../lib/ads/InterstitialsHelper'
import { Analytics } from '../../lib/analytics/Analytics'
import { EventRegister, type ListenerId } from '../../lib/core/EventRegister'
import { LiveConfig } from '../../lib/core/LiveConfig'
import { getActivePSetup, getMainPSetup, getRSSActivePSetup, getRssIndex } from '../../lib/core/Services'
import { restartWhenFree } from '../../lib/navigation/holdRestart'
import { NavigationService } from '../../lib/navigation/NavigationService'
import { openNews } from '../../lib/navigation/sides'
import { newsUpdates } from '../../lib/news/content/newsUpdates'
import { RssContentHelper } from '../../lib/news/content/RssContentHelper'
import { PushHelper } from '../../lib/push/PushHelper'
import { LoginManager } from '../../lib/user/LoginManager'
import { Logger } from '../../lib/utils/Logger'
import { LongTimer } from '../../lib/utils/LongTimer'
import { NetworkUtils } from '../../lib/utils/NetworkUtils'
import { CustomEmbedWebView } from '../../views/rss/article/embed/CustomEmbedWebView'
import { RssOptionspage } from '../../views/rss/screens/RssOptionspage'
import { Feedback } from '../../views/settings/feedback/Feedback'
import { Bars } from '../../views/shared/screen/Bars'
import type { ScreenProps } from '../../views/shared/screen/NavigationBaseScreen'
import { type Edge, VelmoraSafeAreaView } from '../../views/shared/screen/SafeArea'
import { StyleUtils } from '../../views/shared/screen/StyleUtils'
import { BaseWebView } from '../../views/shared/webview/BaseWebView'
import { NavigatorBaseScreen } from '../screens/NavigatorBaseScreen'
import { newsBarColor } from './headers'
import { RssNavigator } from './RssNavigator'

/** Headers and screens keep out of the top themselves. */
const EDGES: readonly Edge[] = ['left', 'right', 'bottom']
const MINUTE = 60_000

type State = {
  /** The stored news can be read. */
  mounted: boolean
  /** The side has been in view. */
  focused: boolean
  /** The side's own. */
  screens?: Screens
}

type Screens = ComponentProps<typeof RssOptionspage>['navigation']

export class RssComponent extends NavigatorBaseScreen<ScreenProps, State> {
  static #refreshTimer?: LongTimer
  static #noticeTimer?: NoticeTimer

  protected override readonly className = 'RssComponent'
  override readonly state: State = { mounted: false, focused: false }
  #listeners: ListenerId[] = []
  #endUpdates?: () => void
  #endExpectation?: () => void

  constructor(props: ScreenProps) {
    super(props)
    LiveConfig.setRssSide()
    // They count on a site of their own for each side.
    Analytics.initMatomo()
    Analytics.initMatomoTracker()
  }

  override async componentDidMount(): Promise<void> {
    super.componentDidMount()
    const { on } = EventRegister
    this.#listeners = [
      on('CONFIG_FORCE_UPDATE', ({ message }) => this.showHint(message, () => this.forceUpdate())),
      on('RSS_MENU_HAS_COME', () => this.forceUpdate()),
      on('ON_STATE_CHANGE_GOING_FOREGROUND', () => this._onGoingForeground()),
      on('ON_STATE_CHANGE_GOING_BACKGROUND', () => this._clearRssDbAutoUpdate()),
    ]
    this.catchUpOnFocus()
    this._scheduleRssDbAutoUpdate()
    // Who is logged in by his place reads meanwhile: the server may take its time.
    orGoOn(LoginManager.checkAllowedIP(getRSSActivePSetup()))
    await orGoOn(RssContentHelper.initDatabase())
    if (!this.isScreenMounted()) return
    this.#endUpdates = newsUpdates.serve()
    this.setState({ mounted: true })
    // From now on the text of an article is there at once.
    this.#endExpectation = BaseWebView.expectTexts()
  }

  override componentDidUpdate(_: ScreenProps, { screens }: State): void {
    StyleUtils.colorStatusBar()
    // The side's own screens come with a drawing of their own.
    if (this.#isDrawn() && screens === this.state.screens) this._showPrestitial()
  }

  override componentWillUnmount(): void {
    super.componentWillUnmount()
    this.#dropNotice()
    this._clearRssDbAutoUpdate()
    this.#listeners.forEach(EventRegister.rm)
    this.#endUpdates?.()
    this.#endExpectation?.()
  }

  override didFocus(): void {
    super.didFocus()
    StyleUtils.colorStatusBar()
    this.setState({ focused: true })
  }

  /** Whether one is due is up to the notices. */
  _showPrestitial(): void {
    this.#dropNotice()
    InterstitialsHelper.getPrestitial(timer => {
      RssComponent.#noticeTimer = timer
    })
  }

  #dropNotice(): void {
    if (RssComponent.#noticeTimer !== undefined) InterstitialsHelper.resetTimer(RssComponent.#noticeTimer)
    RssComponent.#noticeTimer = undefined
  }

  _clearRssDbAutoUpdate(): void {
    RssComponent.#refreshTimer?.stop()
    RssComponent.#refreshTimer = undefined
  }

  /** A timer that runs keeps its time, whatever the index says meanwhile. */
  _scheduleRssDbAutoUpdate(): void {
    const minutes = getRssIndex().appAutoRefreshMinutes
    if (!(minutes > 0) || RssComponent.#refreshTimer) return
    const timer = new LongTimer(minutes * MINUTE, () => {
      timer.start()
      newsUpdates.fallDue()
    })
    RssComponent.#refreshTimer = timer.start()
  }

  _onGoingForeground(): void {
    this._showPrestitial()
    const isOnline = NetworkUtils.isOnline()
    if (isOnline && (getMainPSetup().migrate || getActivePSetup().migrate)) {
      restartWhenFree(NavigationService.restart)
      return
    }
    if (isOnline) new Feedback().check()
    this._scheduleRssDbAutoUpdate()
    // The screen that takes up a notification fetches the news itself.
    if (!PushHelper.isTherePush()) newsUpdates.fallDue()
  }

  readonly restartRssNavigator = (): void => openNews()

  /** Told at each drawing. */
  readonly #takeScreens = (screens: Screens): void => {
    if (screens !== this.state.screens) this.setState({ screens })
  }

  #isDrawn(): boolean {
    return this.state.mounted && this.state.focused
  }

  override render() {
    if (!this.#isDrawn()) return null
    const { screens } = this.state
    const backgroundColor = newsBarColor()
    return (
      <>
        <VelmoraSafeAreaView edges={EDGES} backgroundColor={backgroundColor}>
          <RssNavigator onNavigationRef={this.#takeScreens} />
          <CustomEmbedWebView />
          <RssOptionspage
            backgroundColor={backgroundColor}
            onUserClose={this.restartRssNavigator}
            navigation={screens}
          />
        </VelmoraSafeAreaView>
        <Bars
          edges={EDGES}
          statusBarColor={StyleUtils.getRssStatusBarColor()}
          navigationBarColor={StyleUtils.getRssNavigationBarColor()}
        />
      </>
    )
  }
}

/** Stored news can be read all the same. */
async function orGoOn(step: Promise<unknown>): Promise<void> {
  await step.catch(error => Logger.warn('The news open without it:', error))
}
