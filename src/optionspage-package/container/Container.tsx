/** Loads the newsstand whenever it is opened, and shows a spinner until then. */
import { omit } from 'es-toolkit'
import { Component } from 'react'
import { StyleSheet, View } from 'react-native'
import { Css } from '../../views/shared/css/Css'
import type { Issue } from '../editions/Issue'
import { Errors } from '../errors/Errors'
import { CircleSnail } from '../icons/CircleSnail'
import { AspectRatioContext } from '../issues/AspectRatioContext'
import { Content } from '../navigation/Content'
import { MainHeader } from '../navigation/header/MainHeader'
import { LiveConfig } from '../settings/LiveConfig'
import { log } from '../utils/log'
import { Network } from '../utils/Network'
import type { ContainerProps, NewsstandData } from './ContainerProps'
import { receiveFavoriteEdition } from './favoriteEdition'
import { loadConfiguration } from './loadConfiguration'
import { askForEditions, loadData, loadSpecials, makeRoutes } from './loadEditions'
import { pressIssue } from './pressIssue'

type State = { isLoading: boolean; data?: NewsstandData; favoriteEdition?: string }

export class Container extends Component<ContainerProps, State> {
  override state: State = { isLoading: true, favoriteEdition: this.props.favoriteEdition }
  readonly #closing = new AbortController()
  #loads = 0
  #shownLoad = 0
  #stopLog?: () => void
  #stopReceiving?: () => void

  override componentDidMount(): void {
    this.#stopReceiving = receiveFavoriteEdition(this.#setFavoriteEdition)
    if (this.props.logCallbacks) this.#stopLog = log.addListener(this.props.logCallbacks)
    const isNetworkKnown = Network.addConnectionChangeEventListener(info => log.debug('Connection:', info))
    this.#load(isNetworkKnown)
  }

  override componentDidUpdate({ urlParams }: ContainerProps): void {
    const { data } = this.state
    if (!data || !this.props.urlParams || urlParams === this.props.urlParams) return
    LiveConfig.setUrlParams(this.props.urlParams)
    this.setState({ data: { ...data, ...makeRoutes(data.editions, this.props.initialRoute) } })
  }

  override componentWillUnmount(): void {
    this.#closing.abort()
    this.#stopReceiving?.()
    this.#stopLog?.()
    Network.removeConnectionChangeEventListener()
  }

  readonly #setFavoriteEdition = (favoriteEdition?: string): void => {
    if (favoriteEdition === this.state.favoriteEdition) return
    this.setState({ favoriteEdition })
    LiveConfig.getSettings().setFavoriteEdition(favoriteEdition)
    this.#loadData().catch(error => log.warning('The editions stay as they were:', error))
  }

  async #load(isNetworkKnown: Promise<void>): Promise<void> {
    const { signal } = this.#closing
    await isNetworkKnown
    const isConfigured = loadConfiguration(this.props, signal)
    const editions = askForEditions()
    await isConfigured
    if (signal.aborted) return
    LiveConfig.getSettings().setFavoriteEdition(this.state.favoriteEdition)
    await this.#loadData(editions).catch(this.props.onEditionsError)
    if (signal.aborted) return
    this.setState({ isLoading: false }, () => this.#loadSpecials().catch(this.props.onSpecialsError))
  }

  /** One that comes late doesn't take the place of a newer one. */
  async #loadData(asked?: ReturnType<typeof askForEditions>): Promise<void> {
    const load = ++this.#loads
    const data = await loadData(this.props, this.#closing.signal, asked)
    if (!data || load < this.#shownLoad) return
    this.#shownLoad = load
    this.setState({ data })
  }

  async #loadSpecials(): Promise<void> {
    const { data } = this.state
    if (!data) throw new Error('There are no editions')
    const specials = await loadSpecials(data.editions)
    if (this.#closing.signal.aborted) return
    this.setState(({ data }) => (data ? { data: { ...data, specials } } : null))
  }

  readonly #pressIssue = (issue: Issue): void => pressIssue(issue, this.props.issueCallbacks)

  override render() {
    return (
      <View style={styles.area}>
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
    const { isLoading, data } = this.state
    if (isLoading || !data) return undefined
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
  'favoriteEdition',
] as const satisfies (keyof ContainerProps)[]

const styles = StyleSheet.create({
  area: { flex: 1 },
  wait: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  errors: { position: 'absolute', bottom: 0, left: 0, right: 0 },
})
