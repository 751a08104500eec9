/** Loads the newsstand when it is opened, and anew whenever the reader or the network returns: it can stay open for days. */
import { delay, omit } from 'es-toolkit'
import { Component, createRef } from 'react'
import { StyleSheet, View, type ViewInstance } from 'react-native'
import { holdPictures } from '../../host/images/holdPictures'
import { networkReturn } from '../../host/network/networkReturn'
import { EventRegister } from '../../lib/core/EventRegister'
import type { ConnectionInfo } from '../../lib/utils/NetworkUtils'
import { Css } from '../../views/shared/css/Css'
import type { Issue } from '../editions/Issue'
import { Errors } from '../errors/Errors'
import { CircleSnail } from '../icons/CircleSnail'
import { AspectRatioContext } from '../issues/AspectRatioContext'
import { Content } from '../navigation/Content'
import { MainHeader } from '../navigation/header/MainHeader'
import { LiveConfig } from '../settings/LiveConfig'
import { hasStoredEditions } from '../settings/UserConfig'
import { log } from '../utils/log'
import { Network } from '../utils/Network'
import type { ContainerProps, NewsstandData } from './ContainerProps'
import { receiveFavoriteEdition } from './favoriteEdition'
import { askForSetup, loadConfiguration, prepare } from './loadConfiguration'
import { askForEditions, loadData, loadSpecials, makeRoutes, tellOfFailure } from './loadEditions'
import { pressIssue } from './pressIssue'

type State = { data?: NewsstandData }

/** Milliseconds for which a reader waits for the server. A dead line can count as a network for long. */
const PATIENCE = 1500

const NO_ANSWER = Promise.resolve(undefined)

const isLate = (answers: Promise<unknown>): Promise<boolean> =>
  Promise.race([answers.then(() => false), delay(PATIENCE).then(() => true)])

export class Container extends Component<ContainerProps, State> {
  override state: State = {}
  readonly #area = createRef<ViewInstance>()
  #favoriteEdition = this.props.favoriteEdition
  /** The newest load: those before it end early. */
  #loading = new AbortController()
  #isOnline?: boolean
  /** The reader has been told that he sees an old state. */
  #isOutdated = false
  #isAsking = false
  /** As long as the server owes an answer. */
  #endWait?: () => void
  #endListening = () => {}

  override componentDidMount(): void {
    const returns = EventRegister.on('ON_STATE_CHANGE_GOING_FOREGROUND', this.#load)
    const endReceiving = receiveFavoriteEdition(this.#setFavoriteEdition)
    const endLog = this.props.logCallbacks && log.addListener(this.props.logCallbacks)
    this.#endListening = () => {
      EventRegister.rm(returns)
      endReceiving()
      endLog?.()
      Network.removeConnectionChangeEventListener()
    }
    Network.addConnectionChangeEventListener(this.#followNetwork)
  }

  override componentDidUpdate({ urlParams }: ContainerProps): void {
    if (!this.props.urlParams || urlParams === this.props.urlParams) return
    const { data } = this.state
    if (data) {
      LiveConfig.setInitialProps(this.props)
      this.setState({ data: { ...data, ...makeRoutes(data.editions, this.props.initialRoute) } })
    }
    this.#load()
  }

  override componentWillUnmount(): void {
    this.#loading.abort()
    this.#endWait?.()
    this.#endListening()
  }

  /** The first report begins the load, and each return of the network another one. */
  readonly #followNetwork = (info: ConnectionInfo): void => {
    log.debug('Connection:', info)
    const before = this.#isOnline
    this.#isOnline = Network.isOnline()
    if (before === undefined || (this.#isOnline && !before)) this.#load()
  }

  readonly #setFavoriteEdition = (favoriteEdition?: string): void => {
    if (favoriteEdition === this.#favoriteEdition) return
    this.#favoriteEdition = favoriteEdition
    this.#load()
  }

  /** What is shown stays until the answers have come. */
  readonly #load = async (): Promise<void> => {
    this.#loading.abort()
    this.#loading = new AbortController()
    const { signal } = this.#loading
    prepare(this.props)
    const setup = askForSetup(this.props)
    const asked = askForEditions()
    this.#isAsking = true
    if (!this.state.data && (await isLate(Promise.all([setup, asked]))) && (await this.#hasStored()))
      await this.#show(signal)
    const data = await this.#show(signal, setup, asked)
    if (signal.aborted) return
    this.#isAsking = false
    const hasAnswer = Boolean(await asked)
    const isOutdated = !hasAnswer && Network.isOnline()
    if (isOutdated && !this.#isOutdated) tellOfFailure()
    this.#isOutdated = isOutdated
    this.#tryAgainUnless(hasAnswer)
    this.#loadSpecials(signal, data ?? this.state.data).catch(this.props.onSpecialsError)
  }

  /** A line that falls silent often counts as a network all the while, and nobody reports that it is back. */
  #tryAgainUnless(hasAnswer: boolean): void {
    if (hasAnswer) {
      this.#endWait?.()
      this.#endWait = undefined
    } else {
      this.#endWait ??= networkReturn.wait(() => {
        // The return of the device's own network is reported: the list would come twice.
        if (!this.#isAsking && this.#isOnline) this.#load()
      })
    }
  }

  readonly #hasStored = () => hasStoredEditions(this.props.pSetup, this.props.paperMark)

  /** Without the server's answers the reader has what was stored of them. */
  async #show(
    signal: AbortSignal,
    setup: ReturnType<typeof askForSetup> = NO_ANSWER,
    editions: ReturnType<typeof askForEditions> = NO_ANSWER,
  ): Promise<NewsstandData | undefined> {
    if (signal.aborted) return undefined
    await loadConfiguration(this.props, signal, setup)
    if (signal.aborted) return undefined
    LiveConfig.getSettings().setFavoriteEdition(this.#favoriteEdition)
    const data = await loadData(this.props, signal, editions).catch(error => {
      this.props.onEditionsError(error)
      return undefined
    })
    if (data && !signal.aborted) this.setState({ data })
    return data
  }

  async #loadSpecials(signal: AbortSignal, data?: NewsstandData): Promise<void> {
    if (!data) throw new Error('There are no editions')
    const specials = await loadSpecials(data.editions)
    if (!signal.aborted) this.setState(({ data }) => (data ? { data: { ...data, specials } } : null))
  }

  /** The front pages that are still on their way would hold it up. */
  readonly #pressIssue = async (issue: Issue): Promise<void> => {
    const letCome = this.#area.current ? holdPictures(this.#area.current) : () => {}
    await Promise.resolve(pressIssue(issue, this.props.issueCallbacks)).finally(letCome)
  }

  override render() {
    return (
      <View ref={this.#area} style={styles.area}>
        {this.#drawContent() ?? this.#drawWait()}
        <Errors style={styles.errors} />
      </View>
    )
  }

  /** A server that keeps the reader waiting doesn't keep him here. */
  #drawWait() {
    const { LogoComponent, onLogoPress, hideCloseButton } = this.props
    return (
      <View style={[styles.area, { backgroundColor: Css.getDefaultBackgroundColor() }]}>
        <MainHeader
          LogoComponent={LogoComponent}
          onLogoPress={onLogoPress}
          hideCloseButton={hideCloseButton}
          hideHamburger
        />
        <View style={styles.wait}>
          <CircleSnail />
        </View>
      </View>
    )
  }

  #drawContent() {
    const { data } = this.state
    if (!data) return undefined
    // The app may have set its own language since.
    LiveConfig.getLocale().initI18n(LiveConfig.getPSetup())
    const issueCallbacks = { ...this.props.issueCallbacks, onIssuePress: this.#pressIssue }
    return (
      <AspectRatioContext value={data.aspectRatio}>
        <Content {...omit(this.props, OWN_PROPS)} data={data} issueCallbacks={issueCallbacks} />
      </AspectRatioContext>
    )
  }
}

/** All others go to the screens. */
const OWN_PROPS = [
  'pSetup',
  'server',
  'paperMark',
  'baseTabPath',
  'pSetupOverride',
  'WebViewComponent',
  'initialRoute',
  'getSavedIssues',
  'languagePackOverride',
  'onPSetupError',
  'onLocaleError',
  'onUserSettingsError',
  'onEditionsError',
  'onSpecialsError',
  'issueCallbacks',
  'logCallbacks',
  'urlParams',
  'visit',
  'favoriteEdition',
] as const satisfies (keyof ContainerProps)[]

const styles = StyleSheet.create({
  area: { flex: 1 },
  wait: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  errors: { position: 'absolute', bottom: 0, left: 0, right: 0 },
})
