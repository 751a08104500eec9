/**
 * The paper's own pages about issues, account and settings, in a web view over whatever screen lies below. It opens on the
 * event `OPEN_OPTIONSPAGE` or with its properties, carries out what the page asks for, and tells the screen below whether
 * it is open. An empty address means closed.
 */
import type { ReactNode } from 'react'
import type { StyleProp, ViewStyle } from 'react-native'
import type { NavigationState } from '../../host/webview/WebView'
import { sendFolivoxOptionspage } from '../../lib/analytics/FolivoxAnalytics'
import {
  type CloseType,
  closeTypes,
  LOGIN_TABS,
  locals,
  OptionspageUtils,
  tabs,
} from '../../lib/config/OptionspageUtils'
import type { AppEvents } from '../../lib/core/AppEvents'
import { app } from '../../lib/core/AppValues'
import { getContentManager } from '../../lib/core/ContentManager'
import { CustomAlert } from '../../lib/core/CustomAlert'
import { EventRegister, type ListenerId } from '../../lib/core/EventRegister'
import { getActivePSetup, getFolivoxConfig, strings } from '../../lib/core/Services'
import { Toast } from '../../lib/core/Toast'
import { KEY_GROUPS } from '../../lib/shortcuts/keyGroups'
import type { ShortcutEntry } from '../../lib/shortcuts/ShortcutManager'
import { FolivoxUtils } from '../../lib/store/FolivoxUtils'
import type { FolivoxPreferences } from '../../lib/user/folivox/preferences'
import { LoginManager } from '../../lib/user/LoginManager'
import { JSUtils } from '../../lib/utils/JSUtils'
import { Logger } from '../../lib/utils/Logger'
import { NetworkUtils } from '../../lib/utils/NetworkUtils'
import { PlatformUtils } from '../../lib/utils/PlatformUtils'
import { StringUtils } from '../../lib/utils/StringUtils'
import type { QueryParams, UrlSegments } from '../../lib/utils/strings/addresses'
import { SettingDebug } from '../settings/SettingDebug'
import { VelmoraKeyboardAvoidingView } from '../shared/modal/VelmoraKeyboardAvoidingView'
import { LoadingStatePosition } from '../shared/progress/WebViewProgress'
import { tellScreen } from '../shared/screen/tellScreen'
import { Shortcut, type ShortcutProps } from '../shared/shortcuts/Shortcut'
import { BaseWebView } from '../shared/webview/BaseWebView'
import type { WebViewMessage } from '../shared/webview/WebViewMessage'
import { type Asked, type Command, obey } from './bridge/commands'
import { facebookAnswer, type PageAnswer } from './bridge/facebookAnswer'
import { callPage, guarded, pageFunctions } from './bridge/pageCalls'
import { asNumber, loginAnswer, type PageRequest, PageRequests } from './bridge/pageRequests'
import { sharedCommands } from './bridge/sharedCommands'
import { readLogin, storeLogin } from './bridge/storedLogins'
import { isOwnPage, mayAsk } from './bridge/trustedSender'
import { CornerButton } from './CornerButton'
import { FirstWord, SILENCE } from './FirstWord'
import { PageFrame } from './PageFrame'

export type OpenRequest = AppEvents['OPEN_OPTIONSPAGE']

export type BaseOptionspageProps = ShortcutProps & {
  /** Goes before `url`. */
  tab?: string
  url?: string
  /** Added to the query of the first address. */
  getParams?: QueryParams
  closeType?: CloseType
  /** Also where the paper wants a window of its own for the page. */
  forceFullscreen?: boolean
  /** These two tell how things are, and can come several times in a row. */
  onOpen?: () => void
  onClose?: (byApp?: boolean) => void
  onMessage?: (message: WebViewMessage) => void
  onTabLoaded?: (tab?: string) => void
  /** Around a window. */
  backgroundColor?: string
  style?: StyleProp<ViewStyle>
}

type State = {
  uri: string
  closeType: CloseType
  forceFullscreen: boolean
  /** The page is loaded without being shown. */
  hidden: boolean
}

/** The reader types there: nothing may load them anew. */
const TYPING_TABS: readonly string[] = [...LOGIN_TABS, tabs.contact]

/** Degrees, as the page knows them. */
const ANGLES: Partial<Record<string, number>> = {
  [PlatformUtils.LANDSCAPE]: 90,
  [PlatformUtils.PORTRAIT_UP_SIDE_DOWN]: 180,
}

const ASK_FOR_TITLE = `ReactNativeWebView.postMessage(JSON.stringify(
  { type: 'TAB_TITLE', title: $('#myNavbar li.active a').html() }));`

export class BaseOptionspage<Props extends BaseOptionspageProps = BaseOptionspageProps> extends Shortcut<
  Props,
  State
> {
  static override defaultProps: ShortcutProps = { ...Shortcut.defaultProps, shortcutEnabled: true }

  override state: State = {
    uri: this.#firstAddress(),
    closeType: this.props.closeType ?? closeTypes.close,
    forceFullscreen: this.props.forceFullscreen ?? false,
    hidden: false,
  }
  /** Where the reader has come to in the page. */
  currentUrl = ''
  #webView: BaseWebView | null = null
  #debugPanel: SettingDebug | null = null
  /** The last page of the paper's own was one on which readers log in. Other sites can follow it, but not name it. */
  protected isForLogin = false
  #isLoading = false
  /** The last load has failed, and is tried once more. */
  #isRetrying = false
  /** As they were when the page opened. */
  #previousConfig?: Partial<FolivoxPreferences>
  #isShown = false
  /** On the way to something else, and not by the reader. */
  #isClosedByApp = false
  readonly #firstWord = new FirstWord(() => this.onSilence())
  #listeners: ListenerId[] = []

  constructor(props: Props) {
    super(props)
    this.openTab = this.openTab.bind(this)
    this.close = this.close.bind(this)
    this.cancel = this.cancel.bind(this)
    this.onLoading = this.onLoading.bind(this)
    this.onLoadEnd = this.onLoadEnd.bind(this)
    this.onMessage = this.onMessage.bind(this)
  }

  override componentDidMount(): void {
    super.componentDidMount()
    const { on } = EventRegister
    this.#listeners = [
      on('OPEN_OPTIONSPAGE', request => this.openTab(request)),
      on('CLOSE_OPTIONSPAGE', request => this.close(true, request?.byApp)),
      on('ON_STATE_CHANGE_GOING_FOREGROUND', () => this.#comeBack()),
      on('ON_ORIENTATION_CHANGE', ({ orientation }) => this.#turn(orientation)),
    ]
    this.#tellState()
  }

  override componentDidUpdate(): void {
    this.#tellState()
  }

  override componentWillUnmount(): void {
    super.componentWillUnmount()
    for (const listener of this.#listeners) EventRegister.rm(listener)
    // Another host takes its place, closed.
    if (this.#isShown) this.props.onClose?.(true)
  }

  getTag(): string {
    return 'Options Page'
  }

  override handleShortcut(): readonly ShortcutEntry[] {
    if (!this.state.uri || this.state.hidden) return []
    return [
      { keys: KEY_GROUPS.CLOSE, callback: () => this.close(), stopPropagation: true },
      { keys: KEY_GROUPS.ANY, callback: this.noop, stopPropagation: true },
    ]
  }

  // Opening and closing

  openTab({ tab, getParams, url, closeType, forceFullscreen, hidden }: OpenRequest): void {
    if (!NetworkUtils.isOnline()) {
      CustomAlert.alert('', strings('err_offline'))
      return
    }
    try {
      const uri = url
        ? OptionspageUtils.getCustomUrl(url, getParams)
        : OptionspageUtils.getTabUrl(tab, this._appendOthersParams(getParams))
      this.setState({
        uri,
        closeType: closeType ?? closeTypes.close,
        forceFullscreen: forceFullscreen ?? false,
        hidden: hidden ?? false,
      })
    } catch (error) {
      Logger.warn('The options page can’t be opened:', error)
      Toast.show(strings('system_error'))
    }
  }

  protected isShown(tab: string): boolean {
    const { uri, hidden } = this.state
    return uri !== '' && !hidden && OptionspageUtils.getTabByURL(this.currentUrl) === tab
  }

  /** `force`: also with nothing behind it. */
  close(_force = false, byApp = false): void {
    this.#isClosedByApp = byApp
    this.setState({ uri: '' })
  }

  /** After a load that has failed. */
  cancel(): void {
    this.close(true)
  }

  /** The page was to lead the reader on, unseen, and can't. */
  protected doWithoutHidden(): void {
    this.#isRetrying = false
    Toast.show(strings('system_error'))
    this.close(true)
  }

  readonly reload = (): void => {
    this.#firstWord.end()
    this.#webView?.reload()
  }

  _goBack(): void {
    this.setState({ uri: '' })
  }

  /** Where going back leads to the home tab, that tab comes anew. */
  _resetToHome(): void {
    this.#isClosedByApp = true
    this.setState({ uri: '' }, () => this._goBack())
  }

  /** What subclasses tell the page besides. */
  _appendOthersParams(getParams: QueryParams = {}): QueryParams {
    return getParams
  }

  _getCustomStyle(): StyleProp<ViewStyle> {
    return this.props.style
  }

  #firstAddress(): string {
    const { tab, url, getParams } = this.props
    if (!tab && !url) return ''
    const params = this._appendOthersParams(getParams)
    return tab ? OptionspageUtils.getTabUrl(tab, params) : OptionspageUtils.getCustomUrl(url ?? '', params)
  }

  /** Only after drawing: those who are told draw themselves anew. */
  #tellState(): void {
    const { uri, hidden } = this.state
    const wasShown = this.#isShown
    this.#isShown = uri !== '' && !hidden
    if (uri) {
      this.#previousConfig ??= { ...getFolivoxConfig() }
      if (!hidden) this.props.onOpen?.()
      // The screen below can be used again. The hidden page leads on.
      else if (wasShown) this.props.onClose?.(true)
      return
    }
    const previousConfig = this.#previousConfig
    this.#previousConfig = undefined
    this.props.onClose?.(this.#isClosedByApp)
    if (!previousConfig || JSUtils.equals(previousConfig, { ...getFolivoxConfig() })) return
    EventRegister.emit('FOLIVOX_CONFIG_CHANGE', { previousConfig })
  }

  #comeBack(): void {
    const tab = OptionspageUtils.getTabByURL(this.currentUrl)
    if (NetworkUtils.isOnline() && this.state.uri && tab && !TYPING_TABS.includes(tab)) this.reload()
  }

  /** A window has its own place for each orientation. */
  #turn(orientation: string): void {
    this.forceUpdate()
    this._execJavaScript(callPage(pageFunctions.rotateWindow, ANGLES[orientation] ?? 0))
  }

  // The page as it loads

  /** A foreign site is left, the paper's pages are closed. */
  onLoading({ domain }: UrlSegments): void {
    const { closeType } = this.state
    if (!StringUtils.isVelmoraDomain(domain)) this.setCloseType(closeTypes.back)
    else if (closeType === closeTypes.back) this.setCloseType(closeTypes.close)
  }

  protected setCloseType(closeType: CloseType): void {
    if (closeType !== this.state.closeType) this.setState({ closeType })
  }

  onLoadEnd(state?: NavigationState): void {
    if (!state) return
    if (state.error === undefined) this.#isRetrying = false
    const tab = OptionspageUtils.getTabByURL(this.currentUrl)
    if (tab) this._execJavaScript(ASK_FOR_TITLE)
    this.props.onTabLoaded?.(tab)
  }

  readonly onError = (): void => {
    // What fails once it has loaded would do so again and again.
    if (this.#isLoading && !this.#isRetrying) {
      this.#isRetrying = true
      this.reload()
      return
    }
    this.#askToRetry()
  }

  /** Neither the page nor an error has come. */
  protected onSilence(): void {
    this.#askToRetry(SILENCE)
  }

  #askToRetry(subject?: string): void {
    this.#isRetrying = false
    const buttons = [
      { text: strings('btn_cancel'), onPress: this.cancel },
      { text: strings('retry'), onPress: this.reload },
    ]
    CustomAlert.alert('', strings('system_error'), buttons, { cancelable: false, subject })
  }

  // What the page says and asks

  async onMessage(message: WebViewMessage): Promise<void> {
    const { type, asyncKey, ...fields } = message
    const reply = this.answerAsker()
    if (type?.includes('TAB_TITLE') && fields.title) {
      const tab = OptionspageUtils.getTabByURL(this.currentUrl)
      if (tab) sendFolivoxOptionspage(tab, String(fields.title))
    } else if (type) {
      const answer = type.includes(locals.FACEBOOK_LOGIN) ? await facebookAnswer(fields) : NOTHING_TO_SAY
      if (asyncKey) reply(callPage(pageFunctions.answer, asyncKey, ...answer))
    }
    this.props.onMessage?.(message)
  }

  async handleLocals({ domain, getParams }: UrlSegments, answer = this.answerAsker()): Promise<void> {
    await obey(this.#commands, domain, { request: getParams, answer })
  }

  /** Answers can hold what the reader has stored. The page may have led on to a strange one meanwhile. */
  protected answerAsker(): Asked['answer'] {
    const isStillThere = this.#webView?.watchDocument()
    return script => {
      if (isStillThere?.()) this._execJavaScript(script)
    }
  }

  readonly #onLocal = (command: UrlSegments, sender: string): void => {
    const page = { ownPages: this.#ownPages(), isForLogin: this.isForLogin }
    if (mayAsk(command.domain, command.getParams, sender, page)) this.handleLocals(command)
  }

  _execJavaScript(script: string): void {
    if (script) this.#webView?.injectJavaScript(guarded(script))
  }

  readonly #commands: readonly Command<Asked>[] = [
    [locals.GET_USED_SPACE, asked => this.#tellUsedSpace(asked)],
    [
      locals.GET_CONFIG_DUMP,
      ({ answer }) => answer(callPage(pageFunctions.configDump, JSON.stringify(getFolivoxConfig()))),
    ],
    [locals.RETURN_FROM_LOGIN, asked => this.#logIn(asked)],
    [locals.LOGOUT, () => LoginManager.logout()],
    [locals.STORE_USER_INFO, asked => this.#storeLogin(asked)],
    [locals.GET_USER_INFO, asked => this.#tellLogin(asked)],
    [locals.SHOW_DEBUG_INFO, () => this.#debugPanel?._expand()],
    [locals.DISPLAY_LOADER, ({ request: { show } }) => this.#showLoading(show === '1')],
    ...sharedCommands({
      close: () => this.close(true),
      goBack: () => this._goBack(),
      goHome: () => this._resetToHome(),
    }),
  ]

  #storeLogin({ request: { paperName = '', ...login }, answer }: Asked): void {
    storeLogin(paperName, login)
    answer(callPage(pageFunctions.userInfoStored))
  }

  async #tellLogin({ request: { paperName = '' }, answer }: Asked): Promise<void> {
    const { username, password, extra } = await readLogin(paperName)
    answer(callPage(pageFunctions.userInfo, username, password, extra))
  }

  async #logIn({ request, answer }: Asked): Promise<void> {
    this.#showLoading(true)
    try {
      const result = await PageRequests.returnFromLogin(request)
      const isOfDevice = !result.data && request.username === app.machineId && this.#isHome()
      answer(isOfDevice ? deviceAnswer(request) : loginAnswer(result))
    } finally {
      this.#showLoading(false)
    }
  }

  #isHome(): boolean {
    const home = OptionspageUtils.getHomeTabUrl(this._appendOthersParams(this.props.getParams))
    return OptionspageUtils.isSamePage(this.currentUrl, home)
  }

  async #tellUsedSpace({ answer }: Asked): Promise<void> {
    await getContentManager().analyze()
    const { usedSpace, numberOfPapersDirs, numberOfIssuesDirs, numberOfPagesDirs } =
      getContentManager().getUsedSpace()
    const totals = [usedSpace, numberOfPapersDirs, numberOfIssuesDirs, numberOfPagesDirs]
    answer(callPage(pageFunctions.usedSpace, ...totals))
  }

  #showLoading(isShown: boolean): void {
    if (this.state.hidden) return
    if (isShown) this.#webView?.showLoading()
    else this.#webView?.hideLoading()
  }

  // Drawing

  override render(): ReactNode {
    const { uri, hidden, forceFullscreen } = this.state
    if (!uri) return null
    const { backgroundColor } = this.props
    const place = { hidden, forceFullscreen, backgroundColor, style: this._getCustomStyle() }
    return (
      <PageFrame {...place}>
        <VelmoraKeyboardAvoidingView>
          {this.#renderWebView()}
          {this.#renderCornerButton()}
          <SettingDebug ref={this.#takeDebugPanel} hidden numberOfTapToDebug={1} />
        </VelmoraKeyboardAvoidingView>
      </PageFrame>
    )
  }

  #renderWebView() {
    const { uri, hidden } = this.state
    return (
      <BaseWebView
        ref={this.#takeWebView}
        browser
        kind="paperPage"
        isForPaper={() => this.isForLogin}
        source={{ uri }}
        userAgent={getActivePSetup().overrideFoliVoxUserAgent || PlatformUtils.getUserAgent()}
        enableKeyboardResize={PlatformUtils.isAndroid()}
        startInLoadingState={hidden ? LoadingStatePosition.none : LoadingStatePosition.center}
        progressColor={FolivoxUtils.getSpinnerColor()}
        progressHidden={hidden}
        onLocal={this.#onLocal}
        onMessage={this.onMessage}
        onLoading={this.onLoading}
        onLoadEnd={this.onLoadEnd}
        onError={this.onError}
        onHttpError={this.onError}
        onMissing={hidden ? () => this.doWithoutHidden() : undefined}
        onNavigationStateChange={this.#followPage}
        onTitle={hidden ? undefined : this.#onTitle}
      />
    )
  }

  #renderCornerButton() {
    const { closeType, hidden } = this.state
    if (hidden || closeType === closeTypes.none) return null
    const isBack = closeType === closeTypes.back
    return <CornerButton isBack={isBack} onPress={() => (isBack ? this._goBack() : this.close())} />
  }

  readonly #onTitle = (title: string): void => {
    this.#firstWord.come()
    tellScreen(title)
  }

  readonly #followPage = (state: NavigationState): void => {
    const { url, loading } = state
    if (!this.state.hidden) this.#firstWord.follow(state, this.state.uri)
    this.currentUrl = url
    this.#isLoading = loading
    // A load begins with the address that was asked for: its server may lead on to another site at once.
    if (isOwnPage(url, this.#ownPages()))
      this.isForLogin = LOGIN_TABS.includes(OptionspageUtils.getTabByURL(url) ?? '')
  }

  #ownPages(): string[] {
    const { url } = this.props
    return url ? [url] : []
  }

  readonly #takeWebView = (webView: BaseWebView | null): void => {
    this.#webView = webView
    if (!webView) this.#firstWord.end()
  }

  readonly #takeDebugPanel = (panel: SettingDebug | null): void => {
    this.#debugPanel = panel
  }
}

const NOTHING_TO_SAY: PageAnswer = ['resolve', '']

/** The device logs in by itself on the home tab. Without an answer from the server the page goes on all the same. */
function deviceAnswer({ VMUID, pSetup }: PageRequest): string {
  return callPage(pageFunctions.loginResults, asNumber(VMUID), JSON.stringify({ protError: 0, pSetup }))
}
