/** A page of an app of several papers: readers choose there what they read. The app then starts anew on that paper. */
import { createRef, type ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'
import type { NavigationState, WebViewHandle } from '../../host/webview/WebView'
import { locals, OptionspageUtils } from '../../lib/config/OptionspageUtils'
import { CustomAlert } from '../../lib/core/CustomAlert'
import { EventRegister } from '../../lib/core/EventRegister'
import { openPaper } from '../../lib/core/openPaper'
import {
  getActivePSetup,
  getCurrentPublication,
  getMainPSetup,
  getPublicationsManager,
  strings,
} from '../../lib/core/Services'
import { Toast } from '../../lib/core/Toast'
import { NavigationService } from '../../lib/navigation/NavigationService'
import { NetworkUtils } from '../../lib/utils/NetworkUtils'
import { PlatformUtils } from '../../lib/utils/PlatformUtils'
import { scriptLiteral } from '../../lib/utils/scriptLiteral'
import type { QueryMap, UrlSegments } from '../../lib/utils/strings/addresses'
import { mayAsk } from '../../views/optionspage/bridge/trustedSender'
import { FirstWord, SILENCE } from '../../views/optionspage/FirstWord'
import { ProgressCircle } from '../../views/shared/progress/ProgressCircle'
import { NavigationBaseScreen } from '../../views/shared/screen/NavigationBaseScreen'
import { SafeAreaWebView } from '../../views/shared/screen/SafeAreaWebView'

/**
 * The page steers the app by opening local addresses. _onLocal checks who asks, finds the command
 * in the table and runs it; commands on the stored papers are answered by a script call into the
 * page, and the one that reads a paper opens it and restarts the app.
 */
export class PublicationsPageScreen extends NavigationBaseScreen {
  readonly #progress = createRef<ProgressCircle>()
  #webView?: WebViewHandle
  /**
   * Watches for a page that stays silent. #followPage feeds it, a title from the page satisfies
   * it, and an error or unmounting ends it. If it runs out, the reader is asked to retry, with
   * SILENCE as the subject.
   */
  readonly #firstWord = new FirstWord(() => this.#askToRetry(SILENCE))

  /** The first whose name is part of the command's. */
  readonly #commands: [name: string, follow: (params: QueryMap) => unknown][] = [
    [locals.CLOSE_WINDOW, () => this._close()],
    [locals.INITPAGE_SET_NEWSPAPER_AND_READ, params => this.#read(params)],
    [
      locals.GET_PUBLICATIONS_STORED,
      () =>
        this.#answer(
          'xcj_getPublicationStoredResults',
          JSON.stringify(getPublicationsManager().getPublications()),
        ),
    ],
    [
      locals.SET_PUBLICATION,
      ({ external, ...params }) => {
        // Values from an address are text, so external is taken out and compared: "true" gives
        // true, while "false" or nothing gives false. The fixed entries come after the spread, so
        // the page can't set named itself.
        getPublicationsManager().addPublication({ ...params, external: external === 'true', named: true })
        // The answer comes after the change, so a page that then asks for the stored papers gets
        // the new list.
        this.#answer('xcj_setPublication', params.pSetup)
      },
    ],
    [
      locals.DELETE_PUBLICATION,
      ({ pSetup }) => {
        getPublicationsManager().deletePublication(pSetup)
        this.#answer('xcj_deletePublication', pSetup)
      },
    ],
  ]

  override componentWillUnmount(): void {
    super.componentWillUnmount()
    // Otherwise the watch could still raise its alert when the screen is gone.
    this.#firstWord.end()
  }

  override getTag(): string {
    return 'Publications Page'
  }

  override handleBackButton(): boolean {
    super.handleBackButton()
    this.closeApp()
    return false
  }

  readonly _onLocal = ({ domain, getParams }: UrlSegments, sender: string): void => {
    // The page's own address is built by the same method that render uses, so that the sender can
    // be held against it.
    const page = { ownPages: [this.#address()], paper: getMainPSetup() }
    // Comes before the table is searched. A command that is turned down has no effect, and the
    // page gets no answer.
    if (!mayAsk(domain, getParams, sender, page)) return
    // The name need only be contained in the domain, so the order of the table decides when two
    // names fit. An unknown command gives the empty list, follow is undefined, and nothing runs.
    const [, follow] = this.#commands.find(([name]) => domain.includes(name)) ?? []
    follow?.(getParams)
  }

  readonly #takeWebView = (webView: WebViewHandle): void => {
    this.#webView = webView
    this._requestFocus()
  }

  /** Keys and remote controls shall reach the page. */
  _requestFocus(): void {
    if (PlatformUtils.isAndroid()) this.#webView?.requestFocus()
  }

  /**
   * The active paper is added only when it isn't the main one. With main "a" and active "b" the
   * extras are pSetup a and activePSetup b; with "a" for both, just pSetup, as spreading false
   * adds nothing.
   */
  #address(): string {
    const { pSetup, publicationsPageURL } = getMainPSetup()
    const active = getActivePSetup().pSetup
    const extra = { pSetup, ...(active !== pSetup && { activePSetup: active }) }
    return OptionspageUtils.getCustomUrl(publicationsPageURL, extra)
  }

  override render(): ReactNode {
    const uri = this.#address()
    return (
      <View style={styles.page}>
        <SafeAreaWebView
          source={{ uri }}
          onLocal={this._onLocal}
          innerRef={this.#takeWebView}
          onError={this.#onError}
          onHttpError={this.#onError}
          onNavigationStateChange={this.#followPage}
          onTitle={this.#onTitle}
        />
        <View pointerEvents="none" style={styles.progress}>
          <ProgressCircle ref={this.#progress} hidden />
        </View>
      </View>
    )
  }

  /** Nobody can choose on a page that has loaded, and lacks our bridge: it says nothing. */
  readonly #followPage = (state: NavigationState): void => {
    // Only the states of a page under way are passed on. The end of loading isn't a sign of life;
    // the title is.
    if (state.loading) this.#firstWord.follow(state)
  }

  readonly #onTitle = (): void => this.#firstWord.come()

  readonly #onError = (): void => {
    // Ended first, or the silence after a failed load would bring a second alert on top of this
    // one.
    this.#firstWord.end()
    this.#askToRetry()
  }

  /** Who has chosen a paper before can go on with it. */
  #askToRetry(subject?: string): void {
    const retry = { text: strings('retry'), onPress: () => this.#webView?.reload() }
    const cancel = { text: strings('btn_cancel'), onPress: () => this._close() }
    // Cancel leads to _close, which without a chosen paper would close the whole app. So it is
    // offered only to those who have one.
    const buttons = getCurrentPublication() ? [cancel, retry] : [retry]
    CustomAlert.alert('', strings('system_error'), buttons, { cancelable: false, subject })
  }

  /**
   * With a paper the app restarts on it; without one there is nothing to go on to, and this is the
   * same as the back button. force skips the question.
   */
  _close(force = false): void {
    if (force || getCurrentPublication()) NavigationService.restart()
    else this.handleBackButton()
  }

  /** The page may lack what the script calls, or fail in it. */
  _execJavaScript(script: string): void {
    this.#webView?.injectJavaScript(`try { ${script} } catch {}`)
  }

  /**
   * The value goes through scriptLiteral, so it arrives as an argument and isn't read as part of
   * the script.
   */
  #answer(name: string, value = ''): void {
    this._execJavaScript(`${name}(${scriptLiteral(value)})`)
  }

  async #read({ pSetup, machine, paperDomain }: QueryMap): Promise<void> {
    this.#progress.current?.show()
    // An empty paperDomain counts as none, and the machine is used then.
    const server = paperDomain || machine
    const { config, fromServer, isOvertaken } = await openPaper({ pSetup, server, isNamed: true })
    // He has tapped once more: that opens it, or another one.
    if (isOvertaken) return
    if (config) {
      getPublicationsManager().keepChoice()
      // This config didn't come from the server just now, so it may be old. With a network the
      // check for a newer one is set off before the restart.
      if (!fromServer && NetworkUtils.isOnline()) EventRegister.emit('CONFIG_UPDATE_CHECK', { config })
      // Forced, because the choice has just been made here and needs no second look.
      this._close(true)
    } else {
      Toast.show(strings('err_download_psetup'))
    }
    // Not reached by a call that was overtaken: the circle then belongs to the later call, which
    // hides it when it is done.
    this.#progress.current?.hide()
  }
}

const styles = StyleSheet.create({ page: { flex: 1 }, progress: StyleSheet.absoluteFill })
