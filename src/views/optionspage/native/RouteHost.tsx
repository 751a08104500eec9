/**
 * What the two hosts have in common that show an options page with routes of its own: when it opens and closes, what is
 * left when no issue lies behind it, and how an issue opens.
 */
import { PaperSetupManager } from '../../../lib/config/PaperSetupManager'
import type { AppEvents } from '../../../lib/core/AppEvents'
import { EventRegister, type ListenerId } from '../../../lib/core/EventRegister'
import { getActivePSetup, getRSSActivePSetup, strings } from '../../../lib/core/Services'
import { Toast } from '../../../lib/core/Toast'
import { NavigationUtils } from '../../../lib/news/index/drawerActions'
import { Logger } from '../../../lib/utils/Logger'
import { PlatformUtils } from '../../../lib/utils/PlatformUtils'
import type { QueryParams } from '../../../lib/utils/strings/addresses'
import { NavigationService } from '../../../navigation/NavigationService'
import { KEY_GROUPS } from '../../shared/shortcuts/keyGroups'
import { Shortcut, type ShortcutProps } from '../../shared/shortcuts/Shortcut'
import type { ShortcutEntry } from '../../shared/shortcuts/ShortcutManager'
import { openIssue } from '../bridge/openIssue'
import { PageRequests } from '../bridge/pageRequests'
import type { HostNavigation, OptionspageHostProps } from '../Optionspage'
import { NativeOptionsPageUtils } from './NativeOptionsPageUtils'

export type RouteHostProps = OptionspageHostProps & ShortcutProps & { navigation?: HostNavigation }

export type RouteHostState = { visible: boolean; initialRoute: string; urlParams: QueryParams }

export type PressedIssue = Partial<Record<'machine' | 'pSetup' | 'issue' | 'edition', string>>

export abstract class RouteHost<Props extends RouteHostProps = RouteHostProps> extends Shortcut<
  Props,
  RouteHostState
> {
  static override defaultProps: ShortcutProps = { ...Shortcut.defaultProps, shortcutEnabled: true }

  override state: RouteHostState = { visible: false, initialRoute: '', urlParams: {} }
  #listeners: ListenerId[] = []

  /** The reader has moved on from where the page opened. */
  protected abstract isElsewhere(): boolean
  protected abstract goHome(): void

  override componentDidMount(): void {
    super.componentDidMount()
    this.#listeners = [
      EventRegister.on('OPEN_OPTIONSPAGE', request => this.#open(request)),
      EventRegister.on('CLOSE_OPTIONSPAGE', () => this.close(true)),
    ]
  }

  override componentDidUpdate(): void {
    if (this.state.visible) this.props.onOpen?.()
  }

  override componentWillUnmount(): void {
    super.componentWillUnmount()
    for (const listener of this.#listeners) EventRegister.rm(listener)
  }

  override handleShortcut(): readonly ShortcutEntry[] {
    if (!this.state.visible) return []
    return [
      { keys: KEY_GROUPS.CLOSE, callback: () => this.close(), stopPropagation: true },
      { keys: KEY_GROUPS.ANY, callback: this.noop, stopPropagation: true },
    ]
  }

  #open({ tab, getParams }: AppEvents['OPEN_OPTIONSPAGE']): void {
    try {
      this.setState({ visible: true, ...this.stateFor(tab, getParams) })
    } catch (error) {
      Logger.warn('The options page opens where it was:', error)
      Toast.show(strings('system_error'))
      this.setState({ visible: true })
    }
  }

  protected stateFor(tab: string, getParams?: QueryParams): Omit<RouteHostState, 'visible'> {
    const { initialRoute, params } = NativeOptionsPageUtils.getStateFromTab(
      tab,
      getParams,
      this.props.folivoxManager,
    )
    return { initialRoute, urlParams: params }
  }

  /** Without `force` the reader closes it: it stays when there is nothing behind it. */
  readonly close = (force = false): void => {
    if (force || this.props.isNewspaperLoaded()) {
      this.setState({ visible: false }, this.props.onClose)
    } else if (this.isElsewhere()) this.goHome()
    else if (getRSSActivePSetup().rssIsEnabled) PageRequests.goToRssNavigator()
    else if (PaperSetupManager.isGenericAppConfigured()) openPublications()
    else this.props.handleBackButton?.()
  }

  protected shouldHideCloseButton(): boolean {
    return (
      PlatformUtils.isIOS() &&
      !this.props.isNewspaperLoaded() &&
      !getRSSActivePSetup().rssIsEnabled &&
      !PaperSetupManager.isGenericAppConfigured()
    )
  }

  readonly pressIssue = async ({ machine, ...issue }: PressedIssue): Promise<void> => {
    const server = machine || getActivePSetup().machine
    const isOpen = await openIssue({ ...issue, server }, { onPaperLoaded: () => this.close(true) })
    if (!isOpen) Toast.show(strings('err_download_psetup'))
  }

  readonly clickAction = (action: unknown): void => {
    if (action === 'openOptionPageSettings') NavigationUtils.navigateToEPaperSettings(this.props.navigation)
    if (action === 'openOptionPagePublications') openPublications()
  }
}

function openPublications(): void {
  NavigationService.main.navigate('PublicationsPageScreen')
}
