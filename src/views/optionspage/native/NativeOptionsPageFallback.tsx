/**
 * The options page as a web page that speaks like the package would. It shows the paper's pages in a frame of its own, and
 * hands on what the app answers them.
 */
import { NavigationContext } from '@react-navigation/native'
import { type ComponentProps, type ReactNode, useContext } from 'react'
import { StyleSheet, View } from 'react-native'
import { locals, tabs } from '../../../lib/config/OptionspageUtils'
import { PaperSetupManager } from '../../../lib/config/PaperSetupManager'
import { app } from '../../../lib/core/AppValues'
import { getActivePSetup, getFolivoxConfig, getRssIndex } from '../../../lib/core/Services'
import { colors } from '../../../lib/utils/colors'
import { isRecord } from '../../../lib/utils/json'
import { PlatformUtils } from '../../../lib/utils/PlatformUtils'
import { StringUtils } from '../../../lib/utils/StringUtils'
import type { UrlSegments } from '../../../lib/utils/strings/addresses'
import { VelmoraPlatformUtils } from '../../shared/links/VelmoraPlatformUtils'
import { BaseWebView } from '../../shared/webview/BaseWebView'
import type { WebViewMessage } from '../../shared/webview/WebViewMessage'
import { type Command, obey } from '../bridge/commands'
import { facebookAnswer } from '../bridge/facebookAnswer'
import { callPage, guarded, pageFunctions } from '../bridge/pageCalls'
import { loginAnswer, type PageRequest, PageRequests } from '../bridge/pageRequests'
import { savedIssues } from '../bridge/readerState'
import { ISSUE_PRESS, mayAsk } from '../bridge/trustedSender'
import { RouteHost, type RouteHostProps } from './RouteHost'

type Props = RouteHostProps & { url: string }

/** A message as the commands get it: its content is a record or a text. */
type Asked = { request: PageRequest; text: string; message: WebViewMessage }

export function NativeOptionsPageFallback(props: Omit<ComponentProps<typeof FallbackHost>, 'navigation'>) {
  return <FallbackHost {...props} navigation={useContext(NavigationContext)} />
}

class FallbackHost extends RouteHost<Props> {
  #webView: BaseWebView | null = null
  /** As the page has last told. */
  #currentRoute?: string
  /** The page stays as it is while what its address tells changes: the reader may be typing there. */
  #opened?: { uri: string; for: unknown[] }

  protected isElsewhere(): boolean {
    return this.#currentRoute !== undefined && this.#currentRoute !== this.state.initialRoute
  }

  protected goHome(): void {
    this.#goTo(tabs.home)
  }

  /** Only another address moves the page. */
  #goTo(tab: string): void {
    this.#currentRoute = undefined
    this.setState(this.stateFor(tab, { r: Math.floor(Math.random() * 1000) }))
  }

  #address(): string {
    const { url } = this.props
    const { initialRoute, urlParams } = this.state
    const asked = [url, initialRoute, urlParams]
    if (!this.#opened || this.#opened.for.some((value, index) => value !== asked[index])) {
      const { pSetup, machine, optionsPageTabPath } = getActivePSetup()
      const uri = StringUtils.appendParams(url, {
        pSetup,
        machine,
        baseTabPath: optionsPageTabPath,
        supportColor: getRssIndex().supportColor,
        initialRoute,
        isDebug: app.isDebug,
        isGenericApp: Number(PaperSetupManager.isGenericAppConfigured()),
        hideCloseButton: this.shouldHideCloseButton(),
        favoriteEdition: getFolivoxConfig().getFavEdiSync(),
        ...urlParams,
      })
      this.#opened = { uri, for: asked }
    }
    return this.#opened.uri
  }

  readonly #onLocal = ({ domain: type, protocol, getParams }: UrlSegments, sender: string): void => {
    this.#onMessage({ type, content: { protocol, ...getParams } }, sender)
  }

  readonly #onMessage = (message: WebViewMessage, sender: string): void => {
    const { type, content } = message
    if (!type) return
    const request: PageRequest = isRecord(content) ? textsOf(content) : {}
    if (!mayAsk(type, request, sender, [this.props.url])) return
    obey(this.#commands, type, { request, text: String(content ?? ''), message })
  }

  readonly #commands: readonly Command<Asked>[] = [
    [locals.GET_SAVED_ISSUES, ({ message }) => this.#tellSavedIssues(message.asyncKey ?? '')],
    [locals.RETURN_FROM_LOGIN, ({ request }) => this.#logIn(request)],
    [locals.LOGOUT, () => this.#logOut()],
    ['ON_CLOSE', () => this.close()],
    ['ON_ERROR', () => {}],
    [
      'ON_ROUTE_CHANGE',
      ({ request }) => {
        this.#currentRoute = request.route
      },
    ],
    ['ON_EXTERNAL_LINK_CLICK', ({ text }) => VelmoraPlatformUtils.openURL(text)],
    ['ON_ACTION_CLICK', ({ text }) => this.clickAction(text)],
    [
      [locals.INITPAGE_SET_NEWSPAPER_AND_READ, ISSUE_PRESS, locals.INITPAGE_SET_EXTERNAL_NEWSPAPER],
      ({ request: { machine, pSetup, issue, edition } }) =>
        this.pressIssue({ machine, pSetup, issue, edition }),
    ],
    [
      [locals.OPEN_BROWSER, locals.OPEN_BROWSER_ALT],
      ({ request }) => {
        PageRequests.openBrowser(request)
        this.#answerFrame(callPage(request.callback))
        if (request.close === '1') this.close(true)
      },
    ],
    [locals.ALERT, ({ request }) => PageRequests.showAlert(request)],
    [
      locals.CONFIRM,
      ({ request }) =>
        PageRequests.showConfirm(request, result => this.#answerFrame(callPage(request.callback, result))),
    ],
    [[locals.CLOSE, locals.CLOSE_WINDOW], () => this.close(true)],
    [locals.GO_BACK, () => this.goHome()],
    [locals.OPEN_RSS, PageRequests.goToRssNavigator],
    [locals.OPEN_TAB_HOME, () => this.goHome()],
    [locals.OPEN_TAB_LOGIN, () => this.#goTo(tabs.login)],
    [locals.GET_KEY, async ({ request }) => this.#answerFrame(await PageRequests.getKey(request))],
    [locals.SET_KEY, ({ request }) => this.#answerFrame(PageRequests.setKey(request))],
    [locals.REMOVE_KEY, ({ request }) => PageRequests.removeKey(request)],
    [locals.SET_PREF_EDI, ({ request }) => PageRequests.setPrefEdi(request)],
    [['LOG_ERR', 'LOG_WARN', 'LOG'], () => {}],
    [
      locals.FACEBOOK_LOGIN,
      async ({ message: { asyncKey, ...fields } }) => {
        const answer = await facebookAnswer(fields)
        if (asyncKey) this.#answerFrame(callPage(pageFunctions.answer, asyncKey, ...answer))
      },
    ],
  ]

  async #tellSavedIssues(key: string): Promise<void> {
    const answer = await savedIssues().then(
      issues => ['resolve', JSON.stringify(issues)] as const,
      error => ['reject', error instanceof Error ? error.message : String(error)] as const,
    )
    this.#run(callPage(`VmOptionsPage.${pageFunctions.answer}`, key, ...answer))
  }

  async #logIn(request: PageRequest): Promise<void> {
    this.#webView?.showLoading()
    try {
      this.#answerFrame(loginAnswer(await PageRequests.returnFromLogin(request)))
    } finally {
      this.#webView?.hideLoading()
    }
  }

  async #logOut(): Promise<void> {
    this.#webView?.showLoading()
    try {
      await PageRequests.logout()
      this.#goTo(tabs.login)
    } finally {
      this.#webView?.hideLoading()
    }
  }

  #run(script: string): void {
    if (script) this.#webView?.injectJavaScript(guarded(script))
  }

  /** A page without a frame takes the answer itself. */
  #answerFrame(script: string): void {
    if (!script) return
    const toFrame = callPage('VmOptionsPage.iframeInjection', encodeURIComponent(script))
    this.#run(`try { ${toFrame} } catch (error) { console.debug(String(error)); ${script} }`)
  }

  override render(): ReactNode {
    if (!this.state.visible) {
      this.#opened = undefined
      return null
    }
    return (
      <View style={styles.page}>
        <BaseWebView
          ref={this.#takeWebView}
          source={{ uri: this.#address() }}
          userAgent={getActivePSetup().overrideFoliVoxUserAgent || PlatformUtils.getUserAgent()}
          onLocal={this.#onLocal}
          onMessage={this.#onMessage}
        />
      </View>
    )
  }

  readonly #takeWebView = (webView: BaseWebView | null): void => {
    this.#webView = webView
  }
}

function textsOf(content: Record<string, unknown>): PageRequest {
  const isThere = ([, value]: [string, unknown]) => value !== undefined && value !== null
  return Object.fromEntries(
    Object.entries(content)
      .filter(isThere)
      .map(([name, value]) => [name, String(value)]),
  )
}

const styles = StyleSheet.create({
  page: { ...StyleSheet.absoluteFill, backgroundColor: colors.white },
})
