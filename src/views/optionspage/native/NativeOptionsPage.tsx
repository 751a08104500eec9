/** Shows the options page that the app's own package draws, and does what the package and the web pages in it ask for. */
import { NavigationContext } from '@react-navigation/native'
import { type ComponentProps, type ReactNode, type Ref, useContext } from 'react'
import { StyleSheet, View } from 'react-native'
import { isGenericAppConfigured } from '../../../lib/config/loadedSetups'
import { LOGIN_TABS, locals, tabs } from '../../../lib/config/OptionspageUtils'
import { markOf } from '../../../lib/config/paperCodes'
import type { AppEvents } from '../../../lib/core/AppEvents'
import { app } from '../../../lib/core/AppValues'
import { EventRegister } from '../../../lib/core/EventRegister'
import {
  getActivePSetup,
  getFolivoxConfig,
  getLocaleConfig,
  getRssIndex,
  strings,
} from '../../../lib/core/Services'
import { colors } from '../../../lib/utils/colors'
import { DeviceUtils } from '../../../lib/utils/DeviceUtils'
import { parseRecord } from '../../../lib/utils/json'
import { NetworkUtils } from '../../../lib/utils/NetworkUtils'
import { OptionalPackages } from '../../../lib/utils/OptionalPackages'
import { PlatformUtils } from '../../../lib/utils/PlatformUtils'
import { VelmoraPlatformUtils } from '../../../lib/utils/VelmoraPlatformUtils'
import type { PageProps } from '../../../optionspage-package/container/ContainerProps'
import type { Issue } from '../../../optionspage-package/editions/Issue'
import type { Route } from '../../../optionspage-package/routes/Route'
import { hasStoredEditions, isOfPaper } from '../../../optionspage-package/settings/UserConfig'
import { LogoImage } from '../../shared/header/LogoImage'
import { VelmoraKeyboardAvoidingView } from '../../shared/modal/VelmoraKeyboardAvoidingView'
import {
  LoadingStatePosition,
  type ProgressHandle,
  ProgressTypes,
  WebViewProgress,
} from '../../shared/progress/WebViewProgress'
import { VelmoraScrollView } from '../../shared/scroll/VelmoraScrollView'
import { AutoHeightWebView } from '../../shared/webview/AutoHeightWebView'
import { obey } from '../bridge/commands'
import { facebookAnswer, type PageAnswer } from '../bridge/facebookAnswer'
import { callPage, pageFunctions } from '../bridge/pageCalls'
import type { PageRequest } from '../bridge/pageRequests'
import { mayAsk } from '../bridge/trustedSender'
import { OwnStep } from '../OwnStep'
import { NativeOptionsPageUtils } from './NativeOptionsPageUtils'
import { RouteHost, type RouteHostProps, type RouteHostState } from './RouteHost'

/**
 * The host is a class, and this wrapper lets it get the navigation through a hook. `useContext`
 * gives undefined where no navigator surrounds the page, whereas `useNavigation` would throw
 * there; that is why the prop is optional. `clickAction` passes it on.
 */
export function NativeOptionsPage(props: Omit<ComponentProps<typeof PackageHost>, 'navigation'>) {
  return <PackageHost {...props} navigation={useContext(NavigationContext)} />
}

class PackageHost extends RouteHost {
  /**
   * Kept outside the state, so a route change draws nothing anew. Undefined means that the package
   * has told no route since the page opened.
   */
  #currentRoute?: Route
  #indicator: ProgressHandle | null = null

  override componentDidMount(): void {
    super.componentDidMount()
    const config = getFolivoxConfig()
    // The edition is read only after `getFavEdi` has resolved. A page drawn earlier got what
    // `getOwnFavEdi` gave at that time, so the package is told again here, without a render of
    // this host.
    config
      .getFavEdi()
      .then(() => OptionalPackages.getNativeOptionsPage().Methods?.setFavoriteEdition(config.getOwnFavEdi()))
  }

  override componentDidUpdate(props: RouteHostProps, state: RouteHostState): void {
    super.componentDidUpdate(props, state)
    // `state` is the previous one, so only the step from visible to hidden gets past this line.
    // The route must be forgotten then: otherwise the next opening would start with the last one's
    // route, and `isElsewhere` could send the reader home at once.
    if (!state.visible || this.state.visible) return
    this.#currentRoute = undefined
    getLocaleConfig().initLocale()
  }

  override componentWillUnmount(): void {
    super.componentWillUnmount()
    // No update follows an unmount, so a page that goes while open has its locale step done here.
    // One that was closed before has had it in `componentDidUpdate`.
    if (this.state.visible) getLocaleConfig().initLocale()
  }

  protected override async open(request: AppEvents['OPEN_OPTIONSPAGE']): Promise<void> {
    // `needsNetwork` stays false in this host, so the base class lets the page open offline. Only
    // the home tab is checked here; a login tab, for instance, opens without a look at the stored
    // issues.
    const isForIssues = request.tab === tabs.home && !NetworkUtils.isOnline()
    // When the menu takes over, the state isn't touched and the page stays as it was. The wait
    // happens only offline on the home tab; in other cases `super.open` runs within the same call.
    if (isForIssues && !(await hasAllIssues())) EventRegister.emit('FOLIVOX_OPEN_OFFLINE_EDITION_MENU')
    else super.open(request)
  }

  /**
   * Decides what `close` does when no issue lies behind the page: true leads home, false leads
   * out. Opened at `login` and now at `account`, the reader is elsewhere; at `newsstand` he isn't.
   * An edition's route counts as not elsewhere, whatever its name.
   */
  protected isElsewhere(): boolean {
    const route = this.#currentRoute
    const { Models } = OptionalPackages.getNativeOptionsPage()
    const isEdition = Models !== undefined && route instanceof Models.RouteEdition
    return route !== undefined && !isEdition && this.isAwayFromStart(route.getRoute())
  }

  protected goHome(): void {
    OptionalPackages.getNativeOptionsPage().Methods?.Navigation.navigateToHome()
  }

  /** Commands and posted messages come to the same table. */
  readonly #onLocal = ({ uri, ...page }: AppEvents['webview_on_local']): void => {
    const { Models } = OptionalPackages.getNativeOptionsPage()
    if (!Models) return
    const message = new Models.Message()
    const [type, protocol, port] = [uri.getDomain(), uri.getProtocol(), uri.getPort()]
    // Puts the address into the JSON form of a posted message, so that `#onMessage` parses and
    // checks both in one way. The domain becomes the type, and the parameters become fields beside
    // it.
    message.setData(JSON.stringify({ type, protocol, port, ...uri.getParams() }))
    this.#onMessage({ message, ...page })
  }

  readonly #onMessage = async ({
    message,
    sender,
    jsInjection,
  }: AppEvents['webview_on_message']): Promise<void> => {
    // `asyncKey` is taken out here and so never reaches a command as part of its request. An empty
    // `type` falls back to `local`; with neither, the message is dropped.
    const { local, type: named, asyncKey, ...request } = parseRecord(message.getData())
    const type = String(named || local || '')
    const { machine = '' } = getActivePSetup()
    // Until the package tells its first route, the one it was opened with counts. Whether this is
    // a login page goes into the decision of `mayAsk`.
    const route = this.#currentRoute?.getRoute() ?? this.state.initialRoute
    const page = { ownPages: [machine], isForLogin: LOGIN_TABS.includes(route) }
    if (!type || !mayAsk(type, request as PageRequest, sender, page)) return
    const runInPage = (js: string) => jsInjection({ js })
    let isAnswered = false
    // Only the first script that isn't empty gets through. A command that answers by itself thus
    // keeps the general answer at the end from running; `answerLater` goes past this limit.
    const answer = (script: string) => {
      if (!script || isAnswered) return
      isAnswered = true
      runInPage(script)
    }
    // A command that says nothing still counts as done: the page that waits under its key gets an
    // empty `resolve`. Only the outcome `failed` turns this into a `reject`.
    let result: PageAnswer = ['resolve', '']
    if (type.includes(locals.FACEBOOK_LOGIN)) result = await facebookAnswer(request)
    else {
      const asked = { request: request as PageRequest, answer, answerLater: runInPage }
      const outcome = await obey(this.commands, type, asked)
      if (outcome === 'failed') result = ['reject', strings('system_error')]
    }
    // Comes after the command has ended. If that has answered already, `answer` drops this one;
    // without a key no one waits for it.
    if (asyncKey) answer(callPage(pageFunctions.answer, String(asyncKey), ...result))
  }

  protected goToLogin(): void {
    OptionalPackages.getNativeOptionsPage().Methods?.Navigation.navigateToLogin()
  }
  protected resetToLogin(): void {
    // Unlike `goToLogin`, which moves within the running page, this raises `visit`, and the
    // package gets a new start. `visible` isn't part of `stateFor` and stays as it is.
    this.setState(this.stateFor(tabs.login))
  }
  protected showLoading(isShown: boolean): void {
    if (isShown) this.#indicator?.show()
    else this.#indicator?.hide()
  }

  override render(): ReactNode {
    const { OptionsPage } = OptionalPackages.getNativeOptionsPage()
    // Closing takes the package's page out of the tree, so it is mounted afresh at the next
    // opening. Without the package nothing is drawn, even when the state says visible.
    if (!this.state.visible || !OptionsPage) return null
    const {
      pSetup = '',
      machine = '',
      paper = '',
      optionsPageTabPath,
      overrideFoliVoxUserAgent,
    } = getActivePSetup()
    const { initialRoute, urlParams, visit } = this.state
    return (
      <View style={styles.layer}>
        <OwnStep />
        <OptionsPage
          WebViewComponent={PackageWebView}
          getSavedIssues={NativeOptionsPageUtils.getSavedIssues}
          LogoComponent={LogoImage}
          pSetup={pSetup}
          server={machine}
          paperMark={markOf(paper)}
          baseTabPath={optionsPageTabPath}
          initialRoute={initialRoute}
          hideCloseButton={this.shouldHideCloseButton()}
          onLocal={this.#onLocal}
          onMessage={this.#onMessage}
          onClose={this.#onClose}
          apiParams={{
            isDebug: app.isDebug,
            isGenericApp: Number(isGenericAppConfigured()),
          }}
          urlParams={urlParams}
          visit={visit}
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
          favoriteEdition={getFolivoxConfig().getOwnFavEdi()}
          needsCssProvider={false}
        />
        <WebViewProgress progressHidden onLoadingRef={this.#takeIndicator} />
      </View>
    )
  }

  /**
   * The wrapper keeps the package's arguments away from `close`, whose first parameter is `force`.
   */
  readonly #onClose = (): void => this.close()

  readonly #followRoute = (route?: Route): void => {
    this.#currentRoute = route
    this.props.onTabLoaded?.(route?.getRoute())
  }

  /**
   * The package's issue has getters, while `pressIssue` takes plain fields, as the page commands
   * give them. An empty machine is replaced there by that of the active setup.
   */
  readonly #pressIssue = (issue: Issue): Promise<void> =>
    this.pressIssue({
      machine: issue.getMachine(),
      pSetup: issue.getPSetup(),
      issue: issue.getIssue(),
      edition: issue.getEdition(),
    })

  /**
   * React calls this with null when the indicator goes, which also happens when the page closes. A
   * login that ends after that finds nothing to hide.
   */
  readonly #takeIndicator = (indicator: ProgressHandle | null): void => {
    this.#indicator = indicator
  }
}

/** The newsstand decides about links, and tells what its pages say. */
function PackageWebView({ ref, onMessage, onLoadEnd, ...props }: PageProps) {
  // The package's props are spread first, so those set after them win. A load that ends without a
  // state isn't passed on.
  return (
    <VelmoraKeyboardAvoidingView>
      <VelmoraScrollView>
        <AutoHeightWebView
          {...props}
          ref={ref as Ref<AutoHeightWebView>}
          onPostedText={onMessage}
          onLoadEnd={state => state && onLoadEnd?.(state)}
          htmlContentId=""
          startInLoadingState={LoadingStatePosition.top}
          progressType={ProgressTypes.bar}
          defaultHeight={DeviceUtils.getSafeArea().height}
        />
      </VelmoraScrollView>
    </VelmoraKeyboardAvoidingView>
  )
}

/**
 * Without a network. Who has never opened the newsstand with one finds his issues in the reader's own menu, and so does who
 * has some of other papers, which the newsstand of this one doesn't know.
 */
async function hasAllIssues(): Promise<boolean> {
  const { pSetup = '', paper = '' } = getActivePSetup()
  const mark = markOf(paper)
  if (!(await hasStoredEditions(pSetup, mark))) return false
  const saved = await NativeOptionsPageUtils.getSavedIssues()
  // One issue of another paper is enough for false. An empty list gives true, and an index that
  // can't be read arrives here as an empty list.
  return saved.every(issue => isOfPaper(issue, pSetup, mark))
}

/**
 * Shared by all the callbacks that do nothing, so these props stay the same from render to render.
 */
const ignore = () => {}

const LOG_CALLBACKS = { onLog: ignore, onDebug: ignore, onWarning: ignore, onError: ignore }

const styles = StyleSheet.create({ layer: StyleSheet.absoluteFill })
