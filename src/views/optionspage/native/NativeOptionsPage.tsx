/** Shows the options page that the app's own package draws, and does what the package and the web pages in it ask for. */
import { NavigationContext } from '@react-navigation/native'
import { type ComponentProps, type ReactNode, type Ref, useContext } from 'react'
import { StyleSheet, View } from 'react-native'
import { locals, tabs } from '../../../lib/config/OptionspageUtils'
import { PaperSetupManager } from '../../../lib/config/PaperSetupManager'
import { app } from '../../../lib/core/AppValues'
import { getActivePSetup, getFolivoxConfig, getRssIndex } from '../../../lib/core/Services'
import { colors } from '../../../lib/utils/colors'
import { DeviceUtils } from '../../../lib/utils/DeviceUtils'
import { parseRecord } from '../../../lib/utils/json'
import { OptionalPackages } from '../../../lib/utils/OptionalPackages'
import { PlatformUtils } from '../../../lib/utils/PlatformUtils'
import type {
  PackageIssue,
  PackageLocal,
  PackageMessage,
  PackageRoute,
} from '../../../lib/utils/packages/contracts'
import type { UrlSegments } from '../../../lib/utils/strings/addresses'
import { LogoImage } from '../../../navigation/screens/header/LogoImage'
import { VelmoraPlatformUtils } from '../../shared/links/VelmoraPlatformUtils'
import { VelmoraKeyboardAvoidingView } from '../../shared/modal/VelmoraKeyboardAvoidingView'
import {
  LoadingStatePosition,
  type ProgressHandle,
  ProgressTypes,
  WebViewProgress,
} from '../../shared/progress/WebViewProgress'
import { VelmoraScrollView } from '../../shared/scroll/VelmoraScrollView'
import { AutoHeightWebView } from '../../shared/webview/AutoHeightWebView'
import type { WebViewMessage } from '../../shared/webview/WebViewMessage'
import { type Command, obey } from '../bridge/commands'
import { facebookAnswer, type PageAnswer } from '../bridge/facebookAnswer'
import { callPage, pageFunctions } from '../bridge/pageCalls'
import { loginAnswer, type PageRequest, PageRequests } from '../bridge/pageRequests'
import { mayAsk } from '../bridge/trustedSender'
import { NativeOptionsPageUtils } from './NativeOptionsPageUtils'
import { RouteHost } from './RouteHost'

/** A message with the way back to the page that has sent it. */
type Asked = { request: PageRequest; answer: (script: string) => void; runInPage: (script: string) => void }

export function NativeOptionsPage(props: Omit<ComponentProps<typeof PackageHost>, 'navigation'>) {
  return <PackageHost {...props} navigation={useContext(NavigationContext)} />
}

class PackageHost extends RouteHost {
  #currentRoute?: PackageRoute
  #indicator: ProgressHandle | null = null

  override componentDidMount(): void {
    super.componentDidMount()
    getFolivoxConfig()
      .getFavEdi()
      .then(edition => OptionalPackages.getNativeOptionsPage().Methods?.setFavoriteEdition(edition))
  }

  protected isElsewhere(): boolean {
    const route = this.#currentRoute
    const { Models } = OptionalPackages.getNativeOptionsPage()
    const isEdition = Models !== undefined && route instanceof Models.RouteEdition
    return route !== undefined && !isEdition && route.getRoute() !== this.state.initialRoute
  }

  protected goHome(): void {
    OptionalPackages.getNativeOptionsPage().Methods?.Navigation.navigateToHome()
  }

  /** Commands and posted messages come to the same table. */
  readonly #onLocal = ({ uri, jsInjection }: PackageLocal): void => {
    const { Models } = OptionalPackages.getNativeOptionsPage()
    if (!Models) return
    const message = new Models.Message()
    const [type, protocol, port] = [uri.getDomain(), uri.getProtocol(), uri.getPort()]
    message.setData(JSON.stringify({ type, protocol, port, ...uri.getParams() }))
    this.#onMessage({ message, jsInjection })
  }

  readonly #onMessage = async ({ message, jsInjection }: PackageMessage): Promise<void> => {
    const { local, type: named, asyncKey, ...request } = parseRecord(message.getData())
    const type = String(named || local || '')
    if (!type) return
    const runInPage = (js: string) => {
      if (js) jsInjection({ js })
    }
    let isAnswered = false
    const answer = (script: string) => {
      if (!script || isAnswered) return
      isAnswered = true
      runInPage(script)
    }
    let result: PageAnswer = ['resolve', '']
    if (type.includes(locals.FACEBOOK_LOGIN)) result = await facebookAnswer(request)
    else await obey(this.#commands, type, { request: request as PageRequest, answer, runInPage })
    if (asyncKey) answer(callPage(pageFunctions.answer, String(asyncKey), ...result))
  }

  readonly #commands: readonly Command<Asked>[] = [
    [locals.RETURN_FROM_LOGIN, asked => this.#logIn(asked)],
    [locals.LOGOUT, () => this.#logOut()],
    [
      [locals.INITPAGE_SET_NEWSPAPER_AND_READ, locals.INITPAGE_SET_EXTERNAL_NEWSPAPER],
      ({ request: { machine, pSetup, issue, edition } }) =>
        this.pressIssue({ machine, pSetup, issue, edition }),
    ],
    [
      [locals.OPEN_BROWSER, locals.OPEN_BROWSER_ALT],
      ({ request, answer }) => {
        PageRequests.openBrowser(request)
        answer(callPage(request.callback))
        if (request.close === '1') this.close(true)
      },
    ],
    [locals.ALERT, ({ request }) => PageRequests.showAlert(request)],
    [
      locals.CONFIRM,
      ({ request, runInPage }) =>
        PageRequests.showConfirm(request, result => runInPage(callPage(request.callback, result))),
    ],
    [[locals.CLOSE, locals.CLOSE_WINDOW], () => this.close(true)],
    [locals.GO_BACK, () => this.goHome()],
    [locals.OPEN_RSS, PageRequests.goToRssNavigator],
    [locals.OPEN_TAB_HOME, () => this.goHome()],
    [
      locals.OPEN_TAB_LOGIN,
      () => OptionalPackages.getNativeOptionsPage().Methods?.Navigation.navigateToLogin(),
    ],
    [locals.GET_KEY, async ({ request, answer }) => answer(await PageRequests.getKey(request))],
    [locals.SET_KEY, ({ request, answer }) => answer(PageRequests.setKey(request))],
    [locals.REMOVE_KEY, ({ request }) => PageRequests.removeKey(request)],
    [locals.SET_PREF_EDI, ({ request }) => PageRequests.setPrefEdi(request)],
  ]

  async #logIn({ request, answer }: Asked): Promise<void> {
    this.#indicator?.show()
    try {
      answer(loginAnswer(await PageRequests.returnFromLogin(request)))
    } finally {
      this.#indicator?.hide()
    }
  }

  async #logOut(): Promise<void> {
    this.#indicator?.show()
    try {
      await PageRequests.logout()
      this.setState(this.stateFor(tabs.login))
    } finally {
      this.#indicator?.hide()
    }
  }

  override render(): ReactNode {
    const { OptionsPage } = OptionalPackages.getNativeOptionsPage()
    if (!this.state.visible || !OptionsPage) return null
    const { pSetup, machine, optionsPageTabPath, overrideFoliVoxUserAgent } = getActivePSetup()
    const { initialRoute, urlParams } = this.state
    return (
      <View style={styles.layer}>
        <OptionsPage
          WebViewComponent={PackageWebView}
          getSavedIssues={NativeOptionsPageUtils.getSavedIssues}
          LogoComponent={LogoImage}
          pSetup={pSetup}
          server={machine}
          baseTabPath={optionsPageTabPath}
          initialRoute={initialRoute}
          hideCloseButton={this.shouldHideCloseButton()}
          onLocal={this.#onLocal}
          onMessage={this.#onMessage}
          onClose={this.#onClose}
          apiParams={{
            isDebug: app.isDebug,
            isGenericApp: Number(PaperSetupManager.isGenericAppConfigured()),
          }}
          urlParams={urlParams}
          onRouteChange={this.#followRoute}
          issueCallbacks={{ onIssuePress: this.#pressIssue }}
          externalLinkCallbacks={{ onClick: VelmoraPlatformUtils.openURL }}
          actionCallbacks={{ onClick: this.clickAction }}
          onPSetupError={ignore}
          onEditionsError={ignore}
          onLocaleError={ignore}
          onUserSettingsError={ignore}
          onSpecialsError={ignore}
          logCallbacks={LOG_CALLBACKS}
          supportColor={getRssIndex().supportColor || colors.black}
          customUserAgent={overrideFoliVoxUserAgent || PlatformUtils.getUserAgent()}
          favoriteEdition={getFolivoxConfig().getFavEdiSync()}
          needsCssProvider={false}
        />
        <WebViewProgress progressHidden onLoadingRef={this.#takeIndicator} />
      </View>
    )
  }

  readonly #onClose = (): void => this.close()

  readonly #followRoute = (route?: PackageRoute): void => {
    this.#currentRoute = route
  }

  readonly #pressIssue = (issue: PackageIssue): Promise<void> =>
    this.pressIssue({
      machine: issue.getMachine(),
      pSetup: issue.getPSetup(),
      issue: issue.getIssue(),
      edition: issue.getEdition(),
    })

  readonly #takeIndicator = (indicator: ProgressHandle | null): void => {
    this.#indicator = indicator
  }
}

type PackageWebViewProps = Omit<ComponentProps<typeof AutoHeightWebView>, 'ref'> & {
  ref?: Ref<AutoHeightWebView>
}

/** The package doesn't tell who asks: what its pages may not have done goes no further than here. */
function PackageWebView({ ref, onLocal, onMessage, ...props }: PackageWebViewProps) {
  const takeCommand = (command: UrlSegments, sender: string) => {
    if (mayAsk(command.domain, command.getParams, sender)) onLocal?.(command, sender)
  }
  const takeMessage = (message: WebViewMessage, sender: string) => {
    const asked = String(message.type || message.local || '')
    if (mayAsk(asked, message as PageRequest, sender)) onMessage?.(message, sender)
  }
  return (
    <VelmoraKeyboardAvoidingView>
      <VelmoraScrollView>
        <AutoHeightWebView
          {...props}
          ref={ref}
          onLocal={takeCommand}
          onMessage={takeMessage}
          htmlContentId=""
          startInLoadingState={LoadingStatePosition.top}
          progressType={ProgressTypes.bar}
          defaultHeight={DeviceUtils.getSafeArea().height}
        />
      </VelmoraScrollView>
    </VelmoraKeyboardAvoidingView>
  )
}

const ignore = () => {}

const LOG_CALLBACKS = { onLog: ignore, onDebug: ignore, onWarning: ignore, onError: ignore }

const styles = StyleSheet.create({ layer: StyleSheet.absoluteFill })
