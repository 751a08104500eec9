/**
 * The options page as a web page that speaks like the package would. It shows the paper's pages in a frame of its own, and
 * hands on what the app answers them.
 */
import { NavigationContext } from '@react-navigation/native'
import { type ComponentProps, type ReactNode, useContext } from 'react'
import { StyleSheet, View } from 'react-native'
import { isGenericAppConfigured } from '../../../lib/config/loadedSetups'
import { locals, tabs } from '../../../lib/config/OptionspageUtils'
import { app } from '../../../lib/core/AppValues'
import { CustomAlert } from '../../../lib/core/CustomAlert'
import { EventRegister } from '../../../lib/core/EventRegister'
import { getActivePSetup, getFolivoxConfig, getRssIndex, strings } from '../../../lib/core/Services'
import { colors } from '../../../lib/utils/colors'
import { isRecord } from '../../../lib/utils/json'
import { messageOf } from '../../../lib/utils/messageOf'
import { PlatformUtils } from '../../../lib/utils/PlatformUtils'
import { StringUtils } from '../../../lib/utils/StringUtils'
import type { UrlSegments } from '../../../lib/utils/strings/addresses'
import { VelmoraPlatformUtils } from '../../../lib/utils/VelmoraPlatformUtils'
import { tellScreen } from '../../shared/screen/tellScreen'
import { BaseWebView } from '../../shared/webview/BaseWebView'
import type { WebViewMessage } from '../../shared/webview/WebViewMessage'
import { type Asked, type Command, obey } from '../bridge/commands'
import { facebookAnswer } from '../bridge/facebookAnswer'
import { callPage, guarded, pageFunctions } from '../bridge/pageCalls'
import type { PageRequest } from '../bridge/pageRequests'
import { savedIssues } from '../bridge/readerState'
import { mayAsk } from '../bridge/trustedSender'
import { FirstWord, SILENCE } from '../FirstWord'
import { canReadBehindPage } from '../Optionspage'
import { OwnStep } from '../OwnStep'
import { RouteHost, type RouteHostProps } from './RouteHost'

type Props = RouteHostProps & { url: string }

/** A message as the commands get it: its content is a record or a text. */
type PageMessage = Asked & {
  /**
   * The content as one string, for commands that take plain text such as an address. For a record
   * it holds nothing useful; its fields are in `request`.
   */
  text: string
  message: WebViewMessage
  /** Runs a script in the document that has asked, and in no later one. An answer goes to the frame in it. */
  run(script: string): void
}

export function NativeOptionsPageFallback(props: Omit<ComponentProps<typeof FallbackHost>, 'navigation'>) {
  return <FallbackHost {...props} navigation={useContext(NavigationContext)} />
}

class FallbackHost extends RouteHost<Props> {
  /**
   * Makes `RouteHost.open` stop with a notice while offline, before it changes any state.
   */
  protected override readonly needsNetwork = true
  #webView: BaseWebView | null = null
  readonly #firstWord = new FirstWord(() => this.#onSilence())
  /** As the page has last told. */
  #currentRoute?: string
  /** The page stays as it is while what its address tells changes: the reader may be typing there. */
  #opened?: { uri: string; url: string; visit: number }

  protected isElsewhere(): boolean {
    return this.#currentRoute !== undefined && this.isAwayFromStart(this.#currentRoute)
  }

  protected goHome(): void {
    this.#goTo(tabs.home)
  }

  /** Only another address moves the page. */
  #goTo(tab: string): void {
    // The old route no longer holds, and the new document has yet to tell its own. Until then
    // `isElsewhere` is false.
    this.#currentRoute = undefined
    // `stateFor` raises `visit`, which makes `#address` build anew. `r`, from 0 to 999, is for a
    // move to the same tab, whose address would otherwise be the same text.
    this.setState(this.stateFor(tab, { r: Math.floor(Math.random() * 1000) }))
  }

  #address(): string {
    const { url } = this.props
    const { initialRoute, urlParams, visit } = this.state
    // Built again only for another `url` or `visit`. After a login at visit 3 the parameters
    // change but the visit stays 3, so the old address is returned and the page isn't loaded
    // again.
    if (this.#opened?.url !== url || this.#opened.visit !== visit) {
      const { pSetup, machine, optionsPageTabPath } = getActivePSetup()
      // Read at the moment of building; later changes of the setup or the favorite edition wait
      // for the next visit. `urlParams` comes last and wins where names meet.
      const uri = StringUtils.appendParams(url, {
        pSetup,
        machine,
        baseTabPath: optionsPageTabPath,
        supportColor: getRssIndex().supportColor || colors.black,
        initialRoute,
        isDebug: app.isDebug,
        isGenericApp: Number(isGenericAppConfigured()),
        hideCloseButton: this.shouldHideCloseButton(),
        favoriteEdition: getFolivoxConfig().getOwnFavEdi(),
        ...urlParams,
      })
      this.#opened = { uri, url, visit }
    }
    return this.#opened.uri
  }

  readonly #onLocal = ({ domain: type, protocol, getParams }: UrlSegments, sender: string): void => {
    this.#onMessage({ type, content: { protocol, ...getParams } }, sender)
  }

  readonly #onMessage = (message: WebViewMessage, sender: string): void => {
    const { type, content } = message
    if (!type) return
    // Text content gives an empty request, so `mayAsk` judges such a message by type and sender.
    const request: PageRequest = isRecord(content) ? textsOf(content) : {}
    if (!mayAsk(type, request, sender, { ownPages: [this.props.url] })) return
    // Taken before the command starts, because a command can outlast the document that asked. Once
    // another has loaded, `run` does nothing; the same goes when there is no web view.
    const isStillThere = this.#webView?.watchDocument()
    const run = (script: string) => {
      if (script && isStillThere?.()) this.#webView?.injectJavaScript(guarded(script))
    }
    const answer = (script: string) => answerFrame(run, script)
    obey(this.#commands, type, { request, text: String(content ?? ''), message, run, answer })
  }

  /**
   * The base class sets its fields first, so `this.commands` is filled when it is spread here.
   * `ON_CLOSE` closes without force, as a reader does: with no issue behind the page it may lead
   * home instead.
   */
  readonly #commands: readonly Command<PageMessage>[] = [
    [locals.GET_SAVED_ISSUES, asked => this.#tellSavedIssues(asked)],
    ['ON_CLOSE', () => this.close()],
    [
      'ON_ROUTE_CHANGE',
      ({ request }) => {
        this.#currentRoute = request.route
        this.props.onTabLoaded?.(request.route)
      },
    ],
    ['ON_EXTERNAL_LINK_CLICK', ({ text }) => VelmoraPlatformUtils.openURL(text)],
    ['ON_ACTION_CLICK', ({ text }) => this.clickAction(text)],
    [['ON_ERROR', 'LOG_ERR', 'LOG_WARN', 'LOG'], () => {}],
    [
      locals.FACEBOOK_LOGIN,
      async ({ message: { asyncKey, ...fields }, answer }) => {
        // The login runs with or without a key; only the answer needs one.
        const result = await facebookAnswer(fields)
        if (asyncKey) answer(callPage(pageFunctions.answer, asyncKey, ...result))
      },
    ],
    ...this.commands,
  ]

  /**
   * Answers with `run` and the `VmOptionsPage.` prefix, since the outer page itself asks here and
   * not the frame in it. A failure reaches it as a `reject` with its message, while the package's
   * host turns the same failure into an empty list.
   */
  async #tellSavedIssues({ message: { asyncKey = '' }, run }: PageMessage): Promise<void> {
    const answer = await savedIssues().then(
      issues => ['resolve', JSON.stringify(issues)] as const,
      error => ['reject', messageOf(error)] as const,
    )
    run(callPage(`VmOptionsPage.${pageFunctions.answer}`, asyncKey, ...answer))
  }

  protected goToLogin(): void {
    this.#goTo(tabs.login)
  }
  protected resetToLogin(): void {
    this.#goTo(tabs.login)
  }
  protected showLoading(isShown: boolean): void {
    if (isShown) this.#webView?.showLoading()
    else this.#webView?.hideLoading()
  }

  override render(): ReactNode {
    if (!this.state.visible) {
      // Forgotten on closing, so that the next opening builds an address even when `open` fails to
      // work out a route and sets only `visible`, with `visit` unchanged.
      this.#opened = undefined
      this.#currentRoute = undefined
      return null
    }
    return (
      <View style={styles.page}>
        <OwnStep />
        <BaseWebView
          ref={this.#takeWebView}
          kind="paperPage"
          source={{ uri: this.#address() }}
          userAgent={getActivePSetup().overrideFoliVoxUserAgent || PlatformUtils.getUserAgent()}
          onLocal={this.#onLocal}
          onMessage={this.#onMessage}
          onError={this.#onError}
          onNavigationStateChange={state => this.#firstWord.follow(state, this.#opened?.uri)}
          onTitle={this.#onTitle}
        />
      </View>
    )
  }

  readonly #onTitle = (title: string): void => {
    // A title is taken as the sign that the page is alive, and only then passed on to the screen.
    this.#firstWord.come()
    tellScreen(title)
  }

  async #onSilence(): Promise<void> {
    // Whoever has something to read behind the page gets it without a question. Others are asked,
    // with `SILENCE` as the subject, which sets this case apart from a load error.
    if (await canReadBehindPage(this.props)) this.close(true)
    else this.#askToRetry(SILENCE)
  }

  readonly #onError = (): void => this.#askToRetry()

  /** The way to close it is part of the page. */
  #askToRetry(subject?: string): void {
    // The web view is looked up when the button is pressed, so a reload reaches the one in view by
    // then.
    const buttons = [
      { text: strings('btn_cancel'), onPress: this.#giveUp },
      { text: strings('retry'), onPress: () => this.#webView?.reload() },
    ]
    CustomAlert.alert('', strings('system_error'), buttons, { cancelable: false, subject })
  }

  readonly #giveUp = (): void => {
    // Force is needed: without an issue behind it, a plain `close` would go home in the page that
    // has just failed. The offline menu then fills the gap.
    this.close(true)
    if (!this.props.isNewspaperLoaded()) EventRegister.emit('FOLIVOX_OPEN_OFFLINE_EDITION_MENU')
  }

  readonly #takeWebView = (webView: BaseWebView | null): void => {
    this.#webView = webView
    // The web view goes on closing as well as on unmounting, and the watch for its first word ends
    // with it.
    if (!webView) this.#firstWord.end()
  }
}

/** A page without a frame takes the answer itself. */
function answerFrame(run: PageMessage['run'], script: string): void {
  if (!script) return
  // Encoded, so that quotes and line breaks can't break the call around it: `say("a b")` travels
  // as `say(%22a%20b%22)`. If the call throws, as when `VmOptionsPage` isn't there, the `catch`
  // runs the plain script in the page.
  const toFrame = callPage('VmOptionsPage.iframeInjection', encodeURIComponent(script))
  run(`try { ${toFrame} } catch (error) { console.debug(String(error)); ${script} }`)
}

/**
 * Drops only null and undefined: `{ id: 5, name: null, on: false }` becomes `{ id: '5', on:
 * 'false' }`. Zero, false and empty texts stay, as strings.
 */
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
