/**
 * What the two hosts have in common that show an options page with routes of its own: when it opens and closes, what is
 * left when no issue lies behind it, and how an issue opens.
 */
import { locals } from '../../../lib/config/OptionspageUtils'
import type { AppEvents } from '../../../lib/core/AppEvents'
import { CustomAlert } from '../../../lib/core/CustomAlert'
import { EventRegister, type ListenerId } from '../../../lib/core/EventRegister'
import { getActivePSetup, strings } from '../../../lib/core/Services'
import { Toast } from '../../../lib/core/Toast'
import { canLeaveWithoutIssue, leaveWithoutIssue, openPublications } from '../../../lib/navigation/sides'
import { NavigationUtils } from '../../../lib/news/index/NavigationUtils'
import { KEY_GROUPS } from '../../../lib/shortcuts/keyGroups'
import type { ShortcutEntry } from '../../../lib/shortcuts/ShortcutManager'
import { Logger } from '../../../lib/utils/Logger'
import { NetworkUtils } from '../../../lib/utils/NetworkUtils'
import { PlatformUtils } from '../../../lib/utils/PlatformUtils'
import type { QueryParams } from '../../../lib/utils/strings/addresses'
import { Shortcut, type ShortcutProps } from '../../shared/shortcuts/Shortcut'
import type { Asked, Command } from '../bridge/commands'
import { openIssue } from '../bridge/openIssue'
import { loginAnswer, PageRequests } from '../bridge/pageRequests'
import { sharedCommands } from '../bridge/sharedCommands'
import { ISSUE_PRESS } from '../bridge/trustedSender'
import type { HostNavigation, OptionspageHostProps } from '../Optionspage'
import { NativeOptionsPageUtils, routes } from './NativeOptionsPageUtils'

export type RouteHostProps = OptionspageHostProps & ShortcutProps & { navigation?: HostNavigation }

export type RouteHostState = {
  visible: boolean
  initialRoute: string
  urlParams: QueryParams
  /** Rises with each request for the page. While it stays, the web page in view does, too. */
  visit: number
}

export type PressedIssue = Partial<Record<'machine' | 'pSetup' | 'issue' | 'edition', string>>

export abstract class RouteHost<Props extends RouteHostProps = RouteHostProps> extends Shortcut<
  Props,
  RouteHostState
> {
  static override defaultProps: ShortcutProps = { ...Shortcut.defaultProps, shortcutEnabled: true }

  override state: RouteHostState = { visible: false, initialRoute: '', urlParams: {}, visit: 0 }
  #listeners: ListenerId[] = []
  #visits = 0
  /** What the page was opened with. */
  #asked?: [tab: string, getParams?: QueryParams]
  protected readonly needsNetwork: boolean = false

  /** The reader has moved on from where the page opened. */
  protected abstract isElsewhere(): boolean
  protected abstract goHome(): void
  protected abstract goToLogin(): void
  /** After a logout the page comes anew. */
  protected abstract resetToLogin(): void
  protected abstract showLoading(isShown: boolean): void

  /** A host can put rows of its own before these. */
  protected readonly commands: readonly Command<Asked>[] = [
    [locals.RETURN_FROM_LOGIN, asked => this.#logIn(asked)],
    [locals.LOGOUT, () => this.#logOut()],
    [
      [locals.INITPAGE_SET_NEWSPAPER_AND_READ, ISSUE_PRESS, locals.INITPAGE_SET_EXTERNAL_NEWSPAPER],
      ({ request: { machine, pSetup, issue, edition } }) =>
        this.pressIssue({ machine, pSetup, issue, edition }),
    ],
    [locals.OPEN_TAB_LOGIN, () => this.goToLogin()],
    ...sharedCommands({
      close: () => this.close(true),
      goBack: () => this.goHome(),
      goHome: () => this.goHome(),
    }),
  ]

  async #logIn({ request, answer }: Asked): Promise<void> {
    this.showLoading(true)
    try {
      answer(loginAnswer(await PageRequests.returnFromLogin(request)))
      this.#tellWhoReads()
    } finally {
      this.showLoading(false)
    }
  }

  /** The pages that are opened from now on: the one in view has its answer. */
  #tellWhoReads(): void {
    if (this.#asked) this.setState({ urlParams: this.#routeFor(...this.#asked).params })
  }

  async #logOut(): Promise<void> {
    this.showLoading(true)
    try {
      await PageRequests.logout()
      this.resetToLogin()
    } finally {
      this.showLoading(false)
    }
  }

  override componentDidMount(): void {
    super.componentDidMount()
    this.#listeners = [
      EventRegister.on('OPEN_OPTIONSPAGE', request => this.open(request)),
      EventRegister.on('CLOSE_OPTIONSPAGE', request => this.close(true, request?.byApp)),
    ]
  }

  override componentDidUpdate(_props: Props, { visit: lastVisit }: RouteHostState): void {
    const { visible, visit, initialRoute } = this.state
    if (!visible) return
    this.props.onOpen?.()
    // Nothing may take the place of a login page, also while the reader looks for his password elsewhere.
    if (visit !== lastVisit) this.props.onTabLoaded?.(initialRoute)
  }

  override componentWillUnmount(): void {
    super.componentWillUnmount()
    for (const listener of this.#listeners) EventRegister.rm(listener)
    // Another host takes its place, closed.
    if (this.state.visible) this.props.onClose?.(true)
  }

  override handleShortcut(): readonly ShortcutEntry[] {
    if (!this.state.visible) return []
    return [
      { keys: KEY_GROUPS.CLOSE, callback: () => this.close(), stopPropagation: true },
      { keys: KEY_GROUPS.ANY, callback: this.noop, stopPropagation: true },
    ]
  }

  protected open({ tab, getParams }: AppEvents['OPEN_OPTIONSPAGE']): void {
    if (this.needsNetwork && !NetworkUtils.isOnline()) {
      CustomAlert.alert('', strings('err_offline'))
      return
    }
    try {
      this.setState({ visible: true, ...this.stateFor(tab, getParams) })
    } catch (error) {
      Logger.warn('The options page opens where it was:', error)
      Toast.show(strings('system_error'))
      this.setState({ visible: true })
    }
  }

  protected stateFor(tab: string, getParams?: QueryParams): Omit<RouteHostState, 'visible'> {
    const { initialRoute, params } = this.#routeFor(tab, getParams)
    this.#asked = [tab, getParams]
    return { initialRoute, urlParams: params, visit: ++this.#visits }
  }

  #routeFor(tab: string, getParams?: QueryParams) {
    return NativeOptionsPageUtils.getStateFromTab(tab, getParams, this.props.folivoxManager)
  }

  /** Without `force` the reader closes it: it stays when there is nothing behind it. */
  readonly close = (force = false, byApp = false): void => {
    if (force || this.props.isNewspaperLoaded()) {
      this.setState({ visible: false }, () => this.props.onClose?.(byApp))
    } else if (this.isElsewhere()) this.goHome()
    else leaveWithoutIssue(this.props.handleBackButton)
  }

  /** Who was sent to the login and has gone home from there has nowhere left to go but out. */
  protected isAwayFromStart(route: string): boolean {
    return route !== this.state.initialRoute && route !== routes.home
  }

  protected shouldHideCloseButton(): boolean {
    return PlatformUtils.isIOS() && !this.props.isNewspaperLoaded() && !canLeaveWithoutIssue()
  }

  readonly pressIssue = async ({ machine, ...issue }: PressedIssue): Promise<void> => {
    const server = machine || getActivePSetup().machine
    const isOpen = await openIssue({ ...issue, server }, { onPaperLoaded: () => this.close(true, true) })
    if (!isOpen) Toast.show(strings('err_download_psetup'))
  }

  readonly clickAction = (action: unknown): void => {
    if (action === 'openOptionPageSettings') NavigationUtils.navigateToEPaperSettings(this.props.navigation)
    if (action === 'openOptionPagePublications') openPublications()
  }
}
