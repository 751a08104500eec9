/**
 * The options page of the printed edition. It tells the page which issue is open, opens the one that the reader chooses
 * there, and closes only where there is something to read behind it.
 */
import { NavigationContext } from '@react-navigation/native'
import { type ComponentProps, useContext } from 'react'
import type { NavigationState } from '../../host/webview/WebView'
import { closeTypes, locals, OptionspageUtils, tabs } from '../../lib/config/OptionspageUtils'
import { keys } from '../../lib/config/settings/keys'
import { EventRegister } from '../../lib/core/EventRegister'
import { getActivePSetup, getFolivoxConfig, strings } from '../../lib/core/Services'
import { Toast } from '../../lib/core/Toast'
import { NavigationService } from '../../lib/navigation/NavigationService'
import { canLeaveWithoutIssue, hasNews, leaveWithoutIssue, openNews } from '../../lib/navigation/sides'
import { NavigationUtils } from '../../lib/news/index/NavigationUtils'
import { Logger } from '../../lib/utils/Logger'
import { NetworkUtils } from '../../lib/utils/NetworkUtils'
import { PlatformUtils } from '../../lib/utils/PlatformUtils'
import { StringUtils } from '../../lib/utils/StringUtils'
import type { QueryParams, UrlSegments } from '../../lib/utils/strings/addresses'
import { WebUtils } from '../../lib/utils/WebUtils'
import type { FolivoxManager } from '../folivox/screen/FolivoxManager'
import { hasOptionsPage } from '../folivox/screen/optionsPage'
import { BaseOptionspage, type BaseOptionspageProps, type OpenRequest } from './BaseOptionspage'
import { type Asked, type Command, obey } from './bridge/commands'
import { openIssue } from './bridge/openIssue'
import { callPage, pageFunctions } from './bridge/pageCalls'
import { type PageRequest, PageRequests } from './bridge/pageRequests'
import { appendOthersParams, savedIssues } from './bridge/readerState'
import { optionspageDeleteProcess } from './deleteData'
import { restoreDefaults } from './restoreDefaults'

/** What the e-paper screen gives whichever host it shows. */
export type OptionspageHostProps = Pick<BaseOptionspageProps, 'onOpen' | 'onClose' | 'onTabLoaded'> & {
  handleBackButton?: () => void
  /** Whether there is something behind the page to go back to. */
  isNewspaperLoaded: () => boolean
  folivoxManager: FolivoxManager
  shortcutPriority?: number
}

/** A page that opens the paper doesn't come: the issue on the device takes its place. */
export async function canReadBehindPage({ isNewspaperLoaded, folivoxManager }: OptionspageHostProps) {
  return !isNewspaperLoaded() && (await folivoxManager.hasStoredPlace())
}

/** Of the screen that holds the page. */
export type HostNavigation = Parameters<typeof NavigationUtils.navigateToEPaperSettings>[0]

type Props = OptionspageHostProps & BaseOptionspageProps & { navigation?: HostNavigation }

export function Optionspage(props: Omit<ComponentProps<typeof EpaperOptionspage>, 'navigation'>) {
  return <EpaperOptionspage {...props} navigation={useContext(NavigationContext)} />
}

class EpaperOptionspage extends BaseOptionspage<Props> {
  /** The last one that was closed for the first page. */
  #leftPage = ''

  override onLoading({ domain }: UrlSegments): void {
    if (!StringUtils.isVelmoraDomain(domain)) this.setCloseType(closeTypes.back)
    else if (this.state.closeType !== closeTypes.none)
      this.setCloseType(this.#hasWayOut() ? closeTypes.close : closeTypes.none)
  }

  #hasWayOut(): boolean {
    return this.props.isNewspaperLoaded() || canLeaveWithoutIssue()
  }

  override openTab(request: OpenRequest): void {
    // A refusal only leads to the login, and can come when the reader is typing there.
    if (request.tab === tabs.validation && this.isShown(tabs.login)) return
    if (request.tab !== tabs.specialsections || !NetworkUtils.isOnline()) {
      if (request.url || hasOptionsPage()) super.openTab(request)
      else this.#doWithoutPage(request)
      return
    }
    const manager = this.props.folivoxManager.currentNewspaperManager
    if (manager) this.setState({ uri: manager.getSpecialSectionPage(true) })
  }

  /** There are still the issues on the device. */
  #doWithoutPage({ tab }: OpenRequest): void {
    Logger.warn(`There is no page for "${tab}": the paper’s setup names none ("${keys.option_page_url}")`)
    EventRegister.emit('FOLIVOX_OPEN_OFFLINE_EDITION_MENU')
  }

  /** The page comes anew, even if it is there already. */
  override _goBack(): void {
    const r = Math.floor(Math.random() * 1000)
    this.openTab({ tab: tabs.home, getParams: { ...this.props.getParams, r } })
  }

  override _appendOthersParams(getParams?: QueryParams): QueryParams {
    return appendOthersParams(this.props.folivoxManager, getParams)
  }

  override cancel(): void {
    const { currentUrl } = this
    const isHome = OptionspageUtils.getTabByURL(currentUrl) === tabs.home
    if (currentUrl && (!this.props.isNewspaperLoaded() || isHome)) this.#showStoredIssues()
    else this.close(true)
  }

  protected override doWithoutHidden(): void {
    super.doWithoutHidden()
    if (!this.props.isNewspaperLoaded()) this.props.folivoxManager.reloadLastPublication()
  }

  protected override async onSilence(): Promise<void> {
    if (await canReadBehindPage(this.props)) this.close(true)
    else super.onSilence()
  }

  #showStoredIssues(): void {
    this.close(true)
    EventRegister.emit('FOLIVOX_OPEN_OFFLINE_EDITION_MENU')
  }

  override close(force = false, byApp = false): void {
    const config = getFolivoxConfig()
    if (!force && config.accessibilityModeEnabled) config.setAccessibilityMode(false)
    config.setArchiveMode(false)
    if (force || this.props.isNewspaperLoaded()) super.close(force, byApp)
    else this.#leaveEmptyReader()
  }

  /**
   * Nothing lies behind the page: the reader goes back step by step, and then out of the printed edition. Without a network
   * there is no page to go back to.
   */
  #leaveEmptyReader(): void {
    if (!NetworkUtils.isOnline()) {
      if (hasNews()) openNews()
      else this.#showStoredIssues()
      return
    }
    const home = OptionspageUtils.getHomeTabUrl(this._appendOthersParams(this.props.getParams))
    const isHome = (url: string) => OptionspageUtils.isSamePage(url, home)
    if (!isHome(this.state.uri)) this._goBack()
    else if (this.currentUrl && !isHome(this.currentUrl) && !this.#isBackFromHome()) this._resetToHome()
    else leaveWithoutIssue(this.props.handleBackButton)
  }

  /** Papers for subscribers lead from their first page to the login again: whoever closes that a second time wants out. */
  #isBackFromHome(): boolean {
    const isBack = OptionspageUtils.isSamePage(this.currentUrl, this.#leftPage)
    this.#leftPage = this.currentUrl
    return isBack
  }

  override onLoadEnd(state?: NavigationState): void {
    const config = getFolivoxConfig()
    const tab = OptionspageUtils.getTabByURL(this.currentUrl)
    if (config.archiveModeEnabled && tab !== tabs.login && tab !== tabs.archive) config.setArchiveMode(false)
    const { domain } = StringUtils.segmentUrl(this.currentUrl)
    if (PlatformUtils.isAndroid() && domain && !StringUtils.isVelmoraDomain(domain))
      this._execJavaScript(WebUtils.getTargetBlankPatch())
    super.onLoadEnd(state)
  }

  // What the page asks for

  override async handleLocals(command: UrlSegments, answer = this.answerAsker()): Promise<void> {
    const outcome = await obey(this.#commands, command.domain, { request: command.getParams, answer })
    if (outcome === 'unknown') await super.handleLocals(command, answer)
  }

  readonly #commands: readonly Command<Asked>[] = [
    [locals.CLEAR_STORAGE, () => this.#clearStorage()],
    [locals.RESTORE_DEFAULT_SETTINGS, restoreDefaults],
    [locals.GET_SAVED_ISSUES, ({ answer }) => this.#tellSavedIssues(answer)],
    [[locals.DELETE_ISSUE, locals.LOAD_LATEST_PUBLICATION], () => {}],
    [locals.INITPAGE_SET_NEWSPAPER_AND_READ, ({ request }) => this.#read(request)],
    [locals.INITPAGE_SET_EXTERNAL_NEWSPAPER, ({ request }) => this.#loadPublication(request, true)],
    [locals.OPEN_ACCESSIBILITY_MODE, asked => this.#openAccessibilityMode(asked)],
    [
      locals.OPEN_NATIVE_SETTINGS_SCREEN,
      () => NavigationUtils.navigateToEPaperSettings(this.props.navigation),
    ],
    [locals.LOGOUT, PageRequests.logout],
  ]

  async #tellSavedIssues(answer: Asked['answer']): Promise<void> {
    answer(callPage(pageFunctions.savedIssues, JSON.stringify(await savedIssues())))
  }

  async #clearStorage(): Promise<void> {
    const wantsLatest = await optionspageDeleteProcess().catch(() => undefined)
    if (wantsLatest) {
      EventRegister.emit('FOLIVOX_DOWNLOAD_LATEST_EDITION')
      this.close(true, true)
    } else if (wantsLatest === false) this._resetToHome()
  }

  /** The reader had to log in first, on his way to another page than an issue. */
  async #read(request: PageRequest): Promise<void> {
    const config = getFolivoxConfig()
    if (config.accessibilityModeEnabled) {
      this.openTab({ tab: tabs.accessibility, hidden: true })
    } else if (config.archiveModeEnabled) {
      config.setArchiveMode(false)
      this.openTab({ tab: tabs.archive, hidden: true, getParams: { hideTabs: 1 } })
    } else await this.#loadPublication(request)
  }

  async #loadPublication(request: PageRequest, external = false): Promise<void> {
    const { pSetup, issue, edition, machine, paperDomain } = request
    const chosen = { pSetup, issue, edition, server: paperDomain || machine, orNewest: this.isForLogin }
    const isOpen = await openIssue(chosen, { external, onPaperLoaded: () => this.close(true, true) })
    if (!isOpen) Toast.show(strings('err_download_psetup'))
  }

  #openAccessibilityMode({ request: { url, callback }, answer }: Asked): void {
    const config = getFolivoxConfig()
    config.setAccessibilityMode(true)
    const { protectSite, loginStatus } = getActivePSetup()
    if (protectSite && !loginStatus?.isLoggedIn()) {
      this.openTab({ tab: tabs.login, getParams: { hideTabs: 1, isRss: 1 } })
      return
    }
    NavigationService.main.navigate('WebScreen', {
      url,
      screenTitle: strings('btn_accessibility'),
      backAccessibilityLabel: strings('label_exit_accessibility_mode'),
      isAccessibilityMode: true,
      onClose: () => {
        PlatformUtils.colorBars()
        config.setAccessibilityMode(false)
        this.props.folivoxManager.load()
      },
    })
    answer(callPage(callback))
    this.close(true, true)
  }
}
