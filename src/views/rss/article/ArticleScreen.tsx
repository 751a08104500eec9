/** The news' articles, one after the other, each on a page of its own. */
import { StyleSheet, View } from 'react-native'
import { getAdsConfig } from '../../../lib/ads/AdsConfig'
import { AdsHelper } from '../../../lib/ads/AdsHelper'
import { InterstitialsHelper, type NoticeTimer } from '../../../lib/ads/InterstitialsHelper'
import { ARTICLE_READ_ANALYTICS_COOL_DOWN } from '../../../lib/analytics/analyticsNames'
import { EventRegister } from '../../../lib/core/EventRegister'
import { getAudio, getRssIndex } from '../../../lib/core/Services'
import type { Article } from '../../../lib/news/content/Article'
import type { DrawerItem } from '../../../lib/news/index/DrawerItem'
import { parseExtra } from '../../../lib/news/index/drawerRoutes'
import { sendToAnalytics } from '../../../lib/news/sendToAnalytics'
import { DeviceUtils } from '../../../lib/utils/DeviceUtils'
import { PlatformUtils } from '../../../lib/utils/PlatformUtils'
import { Player } from '../../shared/audio/Player'
import { Css } from '../../shared/css/Css'
import { VelmoraKeyboardAvoidingView } from '../../shared/modal/VelmoraKeyboardAvoidingView'
import { ViewPager } from '../../shared/pager/ViewPager'
import {
  getNavigationParams,
  NavigationBaseScreen,
  type ScreenProps,
} from '../../shared/screen/NavigationBaseScreen'
import { FooterBanner } from '../footer/FooterBanner'
import { BannerAutoHide } from '../screens/BannerAutoHide'
import { NativoAds } from './NativoAds'
import type { ArticleContentBase, ArticleContentProps } from './page/ArticleContentBase'
import type { ArticleNavigation } from './page/pageCommands'
import { ArticleContent } from './phone/ArticleContent'
import { ArticleContentTablet } from './tablet/ArticleContentTablet'

/**
 * All of it is optional: without `items` the screen has no pages, and without `settings` it has no
 * advertising unit.
 */
type ArticleParams = {
  items?: readonly Article[]
  /** To begin with. */
  item?: Article
  /** The entry of the menu whose list it is. */
  settings?: Partial<DrawerItem>
  orientation?: string
}

/**
 * The pages receive this object as it is, so here it must be present and offer what
 * `ArticleNavigation` asks for.
 */
type ArticleScreenProps = Omit<ScreenProps<ArticleParams>, 'navigation'> & {
  navigation: NonNullable<ScreenProps['navigation']> & ArticleNavigation
}

/** The menu of the page makes room for the handle of an advertisement that can be folded. */
const LIFTED = 30

/**
 * Pages report to the screen through callbacks and are reached through `articlesRefs`. The pager
 * says which one is in view, and the screen passes that on to the pages, the advertisement, the
 * speech and the report of what is read.
 */
export class ArticleScreen extends NavigationBaseScreen<ArticleScreenProps, { orientation: string }> {
  /**
   * Read once, when the screen is made. A position in this list is also the position in
   * `articlesRefs` and the index that pages and pager use.
   */
  readonly articles = getNavigationParams(this.props).items ?? []
  /**
   * Must come after `articles`, which the search for the start reads.
   */
  currentIndex = this.#getStartIndex()
  /** Of the pages that exist. */
  readonly articlesRefs: (ArticleContentBase | undefined)[] = this.articles.map(() => undefined)
  readonly #settings = getNavigationParams(this.props).settings ?? {}
  /**
   * Gets the very array that the screen fills later. Entries may be changed in it, but another
   * array in its place would leave the advertisement looking at the old one.
   */
  readonly #nativoAds = new NativoAds(this.articlesRefs, this.#settings.adUnitId, this.getTag())
  #readTimer?: ReturnType<typeof setTimeout>
  #noticeTimer?: NoticeTimer
  /** The article that was opened is there: now its neighbours may load. */
  #hasText = false

  /**
   * The fields are not set yet while `super` runs, so the parameters are taken from `props`
   * directly.
   */
  constructor(props: ArticleScreenProps) {
    super(props, { orientation: getNavigationParams(props).orientation ?? '' })
  }

  override getTag(): string {
    return 'Feedora Article'
  }

  /** Each article that is read is told instead. */
  override trackScreen(): void {}

  /**
   * Also runs on the return from a screen above, and then starts the wait for the report again. At
   * the first focus the page may not exist yet, hence the optional calls.
   */
  override didFocus(): void {
    super.didFocus()
    const article = this.articles[this.currentIndex]
    if (article) this.#reportRead(article)
    this.articlesRefs[this.currentIndex]?.takeKeys()
    this.articlesRefs[this.currentIndex]?.showStrip()
  }

  /** What opens above it is seen and heard alone. */
  override willBlur(): void {
    super.willBlur()
    this.articlesRefs[this.currentIndex]?.pauseMedia()
    EventRegister.emit('CUSTOM_WEBVIEW_CONTENT', {})
  }

  override componentWillUnmount(): void {
    super.componentWillUnmount()
    // Otherwise an article that was closed at once would still be reported as read.
    clearTimeout(this.#readTimer)
    getAudio()?.ttsDestroy()
    if (this.#noticeTimer !== undefined) InterstitialsHelper.resetTimer(this.#noticeTimer)
  }

  override orientationListener(orientation: string): void {
    this.setState({ orientation })
  }

  override handleBackButton(): boolean {
    this.props.navigation.pop()
    // True says that the press has been dealt with.
    return true
  }

  #getStartIndex(): number {
    const { item } = getNavigationParams(this.props)
    // Compares by `feedId`, and the first match wins. An article that is not in the list gives -1,
    // which becomes 0, so the screen begins with the first one.
    const index = this.articles.findIndex(({ feedId }) => feedId === item?.feedId)
    return Math.max(0, index)
  }

  /** Who only leafs through has read nothing, nor who closes an article at once. */
  #reportRead(article: Article) {
    // One timer serves all articles. Going from 2 to 3 before the time is up drops the report for
    // 2, and only 3 can still be told.
    clearTimeout(this.#readTimer)
    this.#readTimer = setTimeout(
      () => sendToAnalytics({ ...article, event_action: 'fullscreen', screen_name: this.getTag() }),
      ARTICLE_READ_ANALYTICS_COOL_DOWN,
    )
  }

  readonly #onSwipe = (index: number) => {
    const article = this.articles[index]
    if (article) {
      this.#reportRead(article)
      // The voice would otherwise go on reading the article that has been left.
      getAudio()?.ttsStop()
    }
    InterstitialsHelper.getInterstitial(timer => {
      // Kept so that the timer can be reset when the screen goes.
      this.#noticeTimer = timer
    })
    // Every page is told, not just the new one, so that the one that was left learns of it as
    // well.
    for (const page of this.articlesRefs) page?.updateCurrent(index)
    this.#nativoAds.moveTo(index)
    // Not part of the state, so a swipe by itself does not draw the screen again; the pages hear
    // of it through `updateCurrent`.
    this.currentIndex = index
  }

  // What the pages tell

  readonly #onArticleRef = (page: ArticleContentBase, index: number) => {
    this.articlesRefs[index] = page
    // The first page of the current article can bear the advertisement's name; `moveTo` could find
    // none before it. Later calls change nothing while a page bears it.
    if (index === this.currentIndex) this.#nativoAds.onPage(index)
  }

  readonly #onArticleUnmount = (index: number) => {
    // The entry is emptied and not cut out, since removing it would shift the index of every page
    // behind it.
    this.articlesRefs[index] = undefined
  }

  readonly #onArticleLoadEnd = (index: number) => {
    // Neighbours that finish early release nobody. When opened at 2, pages 1 and 3 wait until 2
    // has loaded.
    if (index !== this.currentIndex) return
    this.#hasText = true
    // Reaches the pages that exist now. Those made later see `#hasText` through `isWaiting` and do
    // not wait at all.
    for (const page of this.articlesRefs) page?.showText()
    this.#nativoAds.onLoaded(index)
  }

  // Drawing

  readonly #renderArticle = (item: Article, index: number) => {
    const { adUnitId, extra } = this.#settings
    const place = { screen: 'article', caller: this.getTag() }
    const props: ArticleContentProps = {
      index,
      item,
      isCurrentPage: index === this.currentIndex,
      isWaiting: index !== this.currentIndex && !this.#hasText,
      navigation: this.props.navigation,
      orientation: this.state.orientation,
      loadUrlInArticle: item.action?.hasPropertyLoadUrlInArticle(),
      renderTopBanner: this.#renderTopBanner,
      nativoAdsMOAP: this.#nativoAds.inside,
      insideAdModels: AdsHelper.getModelsFromConfiguration(adUnitId, { ...place, position: 'inside' }),
      onRef: this.#onArticleRef,
      onLoadEnd: this.#onArticleLoadEnd,
      onUnmount: this.#onArticleUnmount,
    }
    const { usePhoneArticleStyleOnTablet, hasColumnizer } = getRssIndex()
    // A tablet gets its own layout unless the paper wants the phone's. Columns can then still be
    // switched off, by the menu entry for its whole list or by a single article for itself.
    if (PlatformUtils.isTablet() && !usePhoneArticleStyleOnTablet) {
      const isPlain =
        parseExtra(extra, 'disableColumnizer', '') === '1' || item.action?.hasPropertyDisableColumnizer()
      return (
        <ArticleContentTablet
          {...props}
          size={this.articles.length}
          hasColumnizer={hasColumnizer && !isPlain}
        />
      )
    }
    // Only a foldable advertisement has a handle, so the menu is raised by 30 for that one and by
    // 0 for any other, or for none.
    const below = AdsHelper.getModelFromConfiguration(adUnitId, { ...place, position: 'bottom' })
    return <ArticleContent {...props} bottom={below?.collapsable ? LIFTED : 0} />
  }

  readonly #renderTopBanner = () => {
    const { adUnitId } = this.#settings
    // Without a unit there is nothing to show, and an empty coloured strip would remain.
    if (!adUnitId) return null
    return (
      <View style={[styles.banner, { backgroundColor: getAdsConfig().getBackgroundColor() }]}>
        <BannerAutoHide
          data={adUnitId}
          configuration={{ screen: 'article', position: 'top', caller: this.getTag() }}
        />
      </View>
    )
  }

  override render() {
    // Without audio the player is left out and the rest of the screen stays the same.
    const audio = getAudio()
    const pages = (
      <>
        <Css classes={['article-pager']}>
          <View style={styles.full}>
            <ViewPager
              data={this.articles}
              startPage={this.currentIndex}
              hasTurnButtons
              onPageChange={this.#onSwipe}
              renderPage={this.#renderArticle}
            />
          </View>
        </Css>
        <FooterBanner
          item={this.#settings}
          configuration={{ screen: 'article', position: 'bottom', caller: this.getTag() }}
        />
        {audio && <Player {...audio.ttsPlayerProps()} />}
      </>
    )
    // Only iOS gets the wrapper that moves the content away from the keyboard. Its inner container
    // needs `flex: 1` too, or the pager would have no height to fill.
    if (!PlatformUtils.isIOS()) return <View style={styles.full}>{pages}</View>
    return (
      <VelmoraKeyboardAvoidingView
        behavior="position"
        contentContainerStyle={styles.full}
        keyboardVerticalOffset={DeviceUtils.getSafeAreaInsets().top}
      >
        {pages}
      </VelmoraKeyboardAvoidingView>
    )
  }
}

const styles = StyleSheet.create({ full: { flex: 1 }, banner: { alignItems: 'center' } })
