/**
 * What all lists of the news have in common: the layout that the reader chose, the title and the banner above it, what
 * stands in its place while it loads or when there is nothing, and what a press on an item opens. Subclasses bring the items.
 */
import type { ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'
import { keepKeyFocus } from '../../../host/keys/keepKeyFocus'
import { getAdsConfig } from '../../../lib/ads/AdsConfig'
import { AdsHelper } from '../../../lib/ads/AdsHelper'
import type { AppEvents } from '../../../lib/core/AppEvents'
import { EventRegister, type ListenerId } from '../../../lib/core/EventRegister'
import { LiveConfig } from '../../../lib/core/LiveConfig'
import { getRSSActivePSetup, getRssIndex, getUserSettings, strings } from '../../../lib/core/Services'
import type { Navigator } from '../../../lib/navigation/NavigationService'
import { openPrintedEdition, SIDES } from '../../../lib/navigation/sides'
import type { Article } from '../../../lib/news/content/Article'
import { DbDownloadPriority } from '../../../lib/news/content/downloadResults'
import { newsUpdates } from '../../../lib/news/content/newsUpdates'
import type { DrawerItem } from '../../../lib/news/index/DrawerItem'
import { parseExtra } from '../../../lib/news/index/drawerRoutes'
import { NavigationUtils } from '../../../lib/news/index/NavigationUtils'
import { sendToAnalytics } from '../../../lib/news/sendToAnalytics'
import { PushHelper } from '../../../lib/push/PushHelper'
import type { ListLayout } from '../../../lib/user/settings/listLayouts'
import { ColorUtils } from '../../../lib/utils/ColorUtils'
import { DeviceUtils } from '../../../lib/utils/DeviceUtils'
import { StringUtils } from '../../../lib/utils/StringUtils'
import { getAccentColor } from '../../shared/css/accentColor'
import { Css } from '../../shared/css/Css'
import { FontText } from '../../shared/css/FontText'
import { EmptyComponent } from '../../shared/input/EmptyComponent'
import { ProgressCircle } from '../../shared/progress/ProgressCircle'
import { NavigationBaseScreen, type ScreenProps } from '../../shared/screen/NavigationBaseScreen'
import { ScreenHeading } from '../../shared/screen/ScreenHeading'
import { tellScreen } from '../../shared/screen/tellScreen'
import { Toast } from '../../shared/toast/Toast'
import { FooterContext } from '../footer/FooterContext'
import { wayFrom } from '../items/wayFrom'
import { RSS_HEADER_HEIGHT } from '../layouts/rssBaseStyle'
import { BannerAutoHide } from './BannerAutoHide'
import { handlePush } from './handlePush'
import { LAYOUTS } from './layouts'
import { RssVideoCardComponent } from './video/RssVideoCardComponent'

/**
 * The part of the navigator that lists rely on. getState shows which route is active, which
 * decides in _toggleClearViews whether a list may be cleared.
 */
export type ListNavigation = NonNullable<ScreenProps['navigation']> &
  Navigator & {
    navigate(route: string, params?: object): void
    goBack(): void
    canGoBack(): boolean
    isFocused(): boolean
    setParams(params: object): void
    getState(): { index: number; routes: readonly { name: string }[]; routeNames?: readonly string[] }
  }

export type RssBaseScreenProps = Omit<ScreenProps, 'navigation' | 'route'> & {
  /** The entry of the menu whose list it is. */
  item: DrawerItem
  navigation: ListNavigation
  route: { name: string; params?: object }
  /**
   * Called when a pressed item leads to a category, not for each press.
   */
  onItemPress: (navigation: ListNavigation, item: DrawerItem) => void
  /** The category's name stands above the list. */
  showHeader?: boolean
  /** No header above keeps the top free. */
  considerSafeAreaTop?: boolean
  /** Whoever goes back from here leaves the side. */
  isHome?: boolean
  width: number
  numberOfColumns: number
}

export type ListState = {
  layout?: ListLayout
  loading: boolean
  error: boolean
  /** The reader has pulled the list down. */
  refreshing: boolean
  /** Out of sight: nothing is drawn, so that lists don't pile up in memory. */
  clearViews: boolean
  /**
   * Missing until a subclass sets them; the list is then drawn with an empty array.
   */
  items?: readonly Article[]
}

export type HideRefresh = () => void

/**
 * A screen starts cleared. didFocus draws it and starts its listeners, willBlur ends them and
 * clears it again unless something merely lies above it. Subclasses implement onRefresh and
 * _render, and can use _getComponent for the list with its loading and error states. Own is what
 * they add to the state.
 */
export abstract class RssBaseScreen<
  Props extends RssBaseScreenProps = RssBaseScreenProps,
  Own extends object = object,
> extends NavigationBaseScreen<Props, ListState & Own> {
  /**
   * Filled on focus and emptied on blur, so a list out of sight doesn't refresh itself.
   */
  #listeners: ListenerId[] = []
  /**
   * Set when an item is pressed and used once, at the next focus.
   */
  #giveFocusBack?: () => void
  /**
   * The paper at the time of construction; the active one can change while this screen still
   * exists.
   */
  readonly #paper = getRSSActivePSetup().storageKey

  /**
   * The common fields follow the subclass's state and override it, so a subclass decides about the
   * first loading by startLoading and not by a loading of its own.
   */
  constructor(props: Props, state = {} as Own, startLoading = true) {
    const { layout } = getUserSettings()
    super(props, {
      ...state,
      layout,
      loading: startLoading,
      error: false,
      refreshing: false,
      clearViews: true,
    })
  }

  /** Fetches what is new and reads the list again. Messages up to that priority are shown. */
  abstract onRefresh(priority: number, hideRefresh?: HideRefresh): Promise<void>

  override componentDidMount(): void {
    super.componentDidMount()
    const { item, navigation } = this.props
    navigation.setParams({ item })
  }

  /**
   * Repeated here for a screen that goes without a blur. After a blur there is nothing left to
   * remove.
   */
  override componentWillUnmount(): void {
    super.componentWillUnmount()
    this.#endListening()
  }

  /** An event that knows more takes its place. */
  override trackScreen(): void {}

  /**
   * The order counts. Updates are made due before the list comes into view, and what was on screen
   * is read before comeIntoView changes it.
   */
  override didFocus(): void {
    // What a pressed notice leads to may be newer than the list.
    if (PushHelper.isTherePush()) newsUpdates.fallDue()
    // A list that stayed drawn beneath an article has clearViews false, so its name isn't
    // announced again. On a first visit, or after another category, it is true and the name is
    // told.
    const isReturn = !this.state.clearViews
    this.comeIntoView()
    super.didFocus()
    // The field of a search has the focus.
    if (!isReturn && this.isPlace()) tellScreen(this.#name)
    this.#giveFocusBack?.()
    this.#giveFocusBack = undefined
    const { layout } = getUserSettings()
    const { item } = this.props
    // The entry is spread last, so its fields win over those above that share a name. The layout
    // reported is the one on screen, before the next step brings it up to date.
    sendToAnalytics({
      event_action: 'drawer',
      screen_name: this.getTag(),
      layout: this.state.layout?.id,
      ...item,
    })
    // TOGGLE_LAYOUT isn't heard out of sight, so a layout chosen in the meantime is caught up with
    // here.
    if (layout?.id !== this.state.layout?.id) this.setBase({ layout })
    this.#handlePush()
    // The assignment forgets earlier ids without removing their listeners. It counts on willBlur
    // having run since the last focus.
    this.#listeners = [
      EventRegister.on('TOGGLE_LAYOUT', () => this.setBase({ layout: getUserSettings().layout })),
      EventRegister.on('TRIGGER_RSS_DB_UPDATE', () => {
        this.onRefresh(DbDownloadPriority.MEDIUM)
        // Doesn't wait for the refresh, which runs on by itself.
        this.#handlePush()
      }),
    ]
    EventRegister.emit('FOOTER_ITEM_CLICK', { screen: item.drawerItemKey })
  }

  override willBlur(): void {
    this._toggleClearViews(true)
    super.willBlur()
    this.#endListening()
    EventRegister.emit('ON_RSS_BASE_SCREEN_BLUR')
  }

  #handlePush(): void {
    handlePush({
      navigation: this.props.navigation,
      openItem: this.onListItemClick,
      // A function, so that the answer is that of the moment it is asked and not of this call.
      isInView: () => this.hasScreenFocus(),
    })
  }

  #endListening(): void {
    // splice empties the array as it hands the ids over, so a second call finds none.
    for (const listener of this.#listeners.splice(0)) EventRegister.rm(listener)
  }

  /**
   * Subclasses can override it to do more when the list appears; didFocus calls it before the
   * focus handling of the base class.
   */
  protected comeIntoView(): void {
    this._toggleClearViews(false)
  }

  /** A list stays as it is when an article opens above it, and goes when another category takes its place. */
  _toggleClearViews(clear: boolean): void {
    const { navigation, route } = this.props
    // Covered means that the active route is still this one though the screen has no focus. An
    // article above the list gives clear && !true, which is false, and the list stays drawn. When
    // another category is active, isCovered is false and the list is cleared. A call with false
    // draws it in either case.
    const isCovered =
      route.name === NavigationUtils.getActiveRouteFromState(navigation.getState()) && !navigation.isFocused()
    const clearViews = clear && !isCovered
    if (clearViews !== this.state.clearViews) this.forceState({ clearViews } as ListState & Own)
  }

  /** Those of the state that all lists have. */
  protected setBase(state: Partial<ListState>, callback?: () => void): void {
    // The cast is needed because TypeScript can't tell that a part of ListState fits a state
    // extended by the unknown Own.
    this.setState(state as Pick<ListState & Own, keyof ListState>, callback)
  }

  // Back

  isFirstScreen(): boolean {
    return this.props.isHome ?? false
  }

  /** Whoever was here last finds himself here again when the news open anew. */
  protected isPlace(): boolean {
    // A subclass that returns false has its name neither announced nor set as a heading, and isn't
    // remembered as the last category.
    return true
  }

  /**
   * On a list that isn't home, back goes one step in the history, or home if there is none. On the
   * home list it calls closeAlert when the app starts with the news, and otherwise opens the
   * printed edition. Returning true in each case marks the press as handled.
   */
  override handleBackButton(): boolean {
    super.handleBackButton()
    const { navigation } = this.props
    if (!this.isFirstScreen()) {
      // There is no way back from the list on which the news have opened.
      if (navigation.canGoBack()) navigation.goBack()
      else NavigationUtils.navigateToHome(navigation)
    } else if (LiveConfig.getStartUpNavigator() === SIDES.news) this.closeAlert()
    else openPrintedEdition()
    return true
  }

  // Refreshing

  readonly onListRefresh = (): void => {
    // onRefresh can call it early, and it runs again when the promise settles, on success or
    // failure. The second call sets the same false, so the spinner can't stay.
    const hideRefresh = () => this.setBase({ refreshing: false })
    // The work starts in the callback, once the spinner is in the state.
    this.setBase({ refreshing: true }, () => {
      this.onRefresh(DbDownloadPriority.LOW, hideRefresh).then(hideRefresh, hideRefresh)
    })
  }

  readonly onErrorViewClick = (): void => {
    // An error stays in the state meanwhile, but _getComponent looks at loading first, so the
    // circle replaces the message.
    this.setBase({ loading: true }, async () => {
      // A failure is swallowed so that loading ends in either case; otherwise the circle would
      // turn on.
      await this.onRefresh(DbDownloadPriority.LOW).catch(() => undefined)
      this.setBase({ loading: false })
    })
  }

  /** About something that the reader sees. */
  _displayToast(text: string | undefined): void {
    if (text && this.hasScreenFocus()) Toast.show(text, { position: 'top' })
  }

  // Items

  readonly onListItemClick = (items: readonly Article[], item: Article): void => {
    // Two things are called item: the prop, renamed to settings here, is the entry of the menu,
    // and the parameter is the pressed article.
    const { navigation, item: settings, onItemPress } = this.props
    // Taken before anything opens, since a new screen can move the focus.
    this.#giveFocusBack = keepKeyFocus()
    // An item for which wayFrom has no way does nothing when pressed.
    wayFrom(item)?.({
      items,
      settings,
      navigation,
      openCategory: category => onItemPress(navigation, category),
    })
  }

  /**
   * Empty here, for subclasses that want to know of scrolling; it runs before the event is sent.
   */
  protected onReaderScroll(): void {}

  readonly onUserScroll = (status: AppEvents['LIST_VERTICAL_SCROLLING']): void => {
    this.onReaderScroll()
    EventRegister.emit('LIST_VERTICAL_SCROLLING', status)
  }

  // Drawing

  get #name(): string {
    return StringUtils.removeTilde(this.props.item.displayName)
  }

  protected abstract _render(): ReactNode

  /**
   * The name is a heading in one of two places: ScreenHeading here, or the coloured bar that
   * getHeader puts above the list when showHeader is set. A cleared screen keeps the first and
   * drops everything from _render.
   */
  override render() {
    const { considerSafeAreaTop, showHeader } = this.props
    const marginTop = considerSafeAreaTop ? DeviceUtils.getSafeAreaInsets().top : 0
    return (
      <Css classes={['rss-content-parent']}>
        <View style={styles.full}>
          {!showHeader && this.isPlace() && <ScreenHeading name={this.#name} />}
          {!this.state.clearViews && <View style={[styles.full, { marginTop }]}>{this._render()}</View>}
        </View>
      </Css>
    )
  }

  _getComponent(): ReactNode {
    const { loading, error, items = [], refreshing, layout } = this.state
    const { item, width, numberOfColumns } = this.props
    // Loading goes before error, and both before the items, so old items in the state don't show
    // through either.
    if (loading) return <ProgressCircle />
    if (error) return this.getError()
    // While the reader goes to another paper, this one's list can still be drawn.
    const isOpen = this.#paper === getRSSActivePSetup().storageKey
    // Remembered while drawing, so just when a list is really shown and not while it loads or has
    // failed.
    if (this.isPlace() && isOpen) LiveConfig.setLastRssCategory(item.drawerItemKey)
    const isVideoStream = parseExtra(item.extra, 'isHtml5VideoStreamList', '0') === '1'
    // An entry marked as a video stream overrides the chosen layout. Without a chosen one the grid
    // is used.
    const List = isVideoStream ? RssVideoCardComponent : LAYOUTS[layout?.id ?? 'grid']
    return (
      <List
        items={items}
        settings={item}
        width={width}
        numberOfColumns={numberOfColumns}
        orientation={DeviceUtils.getCurrentOrientation()}
        nativeID={this._getNativoAdsSection() ? 'publisherNativoAdContainer' : 'rssListContainer'}
        refreshing={refreshing}
        onRefresh={this.onListRefresh}
        renderHeader={this.getHeader}
        renderEmpty={this.getEmpty}
        renderError={this.getError}
        onItemClick={this.onListItemClick}
        onUserScroll={this.onUserScroll}
      />
    )
  }

  /** The unit under which that network finds the list. */
  _getNativoAdsSection(): string | undefined {
    const { adUnitId } = this.props.item
    if (!adUnitId) return undefined
    // The configuration of the entry may name several kinds of advertisement; one that yields
    // another provider counts as none, and the list then gets its usual nativeID.
    const model = AdsHelper.getModelFromConfiguration(adUnitId, {
      screen: 'grid',
      position: 'inside',
      type: 'native',
      provider: 'nativo',
      caller: this.getTag(),
    })
    return model?.provider === 'nativo' ? model.unitId : undefined
  }

  /**
   * An arrow held by the instance: the list gets the same function at each drawing, and it keeps
   * its this.
   */
  readonly getHeader = (): ReactNode => {
    const { item, width } = this.props
    return (
      <View style={{ width }}>
        {this._getCategoryHeader()}
        <View style={[styles.banner, { backgroundColor: getAdsConfig().getBackgroundColor() }]}>
          <BannerAutoHide
            data={item.adUnitId}
            configuration={{ screen: 'grid', position: 'top', caller: this.getTag() }}
          />
        </View>
      </View>
    )
  }

  _getCategoryHeader(): ReactNode {
    if (!this.props.showHeader) return null
    const { supportColor } = getRssIndex()
    // Chosen against the paper's colour behind it, so the name stays legible whatever colour the
    // paper sets.
    const color = ColorUtils.determineTextColor(supportColor)
    return (
      <Css classes={['rss-screen-category-header']}>
        <View style={[styles.header, { backgroundColor: supportColor }]}>
          <FontText role="heading" numberOfLines={1} style={[styles.category, { color }]}>
            {this.#name}
          </FontText>
        </View>
      </Css>
    )
  }

  /**
   * These two pass on to methods, so that subclasses can override _getErrorView and _getEmpty; an
   * arrow held by the instance can't be reached through super.
   */
  readonly getError = (): ReactNode => this._getErrorView()
  readonly getEmpty = (): ReactNode => this._getEmpty()

  _getErrorView(): ReactNode {
    return this._getIconView('frown', strings('msg_error_category', this.#category()))
  }

  _getEmpty(): ReactNode {
    return this._getIconView('surprise', strings('msg_empty_category', this.#category()))
  }

  #category(): { category: string } {
    return { category: this.props.item.displayName }
  }

  /**
   * Unless told otherwise a press loads again, for an empty list as well as for a failed one. The
   * padding equals the height of the footer, so the message is centred in the room above it.
   */
  _getIconView(iconName: string, message: string, onPress = this.onErrorViewClick): ReactNode {
    return (
      <FooterContext.Consumer>
        {({ height }) => (
          <View style={[styles.full, { paddingBottom: height }]}>
            <EmptyComponent
              iconName={iconName}
              message={message}
              color={getAccentColor()}
              onPress={onPress}
            />
          </View>
        )}
      </FooterContext.Consumer>
    )
  }
}

const styles = StyleSheet.create({
  full: { flex: 1 },
  banner: { width: '100%', flexDirection: 'row', justifyContent: 'center', alignItems: 'center' },
  header: { height: RSS_HEADER_HEIGHT, paddingHorizontal: 45, justifyContent: 'center' },
  category: { fontSize: 18, textAlign: 'center' },
})
