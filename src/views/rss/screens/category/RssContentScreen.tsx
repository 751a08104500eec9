/** The list of one category: what is stored shows at once, what is new comes after. */
import type { ReactNode } from 'react'
import { View } from 'react-native'
import { EventRegister, type ListenerId } from '../../../../lib/core/EventRegister'
import { LiveConfig } from '../../../../lib/core/LiveConfig'
import { getAdsConfig, strings } from '../../../../lib/core/Services'
import type { Article } from '../../../../lib/news/content/Article'
import { RssContentHelper } from '../../../../lib/news/content/RssContentHelper'
import { RssParser } from '../../../../lib/news/content/RssParser'
import type { DrawerItem } from '../../../../lib/news/index/DrawerItem'
import { DeviceUtils } from '../../../../lib/utils/DeviceUtils'
import { Logger } from '../../../../lib/utils/Logger'
import { NetworkUtils } from '../../../../lib/utils/NetworkUtils'
import { PlatformUtils } from '../../../../lib/utils/PlatformUtils'
import { Css } from '../../../shared/css/Css'
import { CardDailymotion } from '../../layouts/cards/CardDailymotion'
import { type HideRefresh, RssBaseScreen, type RssBaseScreenProps } from '../RssBaseScreen'
import { borrowPicture } from './borrowPicture'
import { DatabaseHelper, type NewsUpdate } from './DatabaseHelper'
import { handlePush } from './handlePush'

type RssContentScreenProps = RssBaseScreenProps & {
  /** It is brought up to date by itself, each time that it comes into view. */
  isLive?: boolean
}

type OwnState = {
  /** The list was read for a reader without advertisements. */
  userAdDisabled: boolean
  orientation?: string
  /** Stands above the list, in the place of the category's name. */
  liveVideoItem?: Article
}

type Update = Omit<NewsUpdate, 'category'> & { forceUpdate?: boolean }

export const HEADER_HEIGHT = (): number => (PlatformUtils.isTablet() ? 600 : 300)

export class RssContentScreen extends RssBaseScreen<RssContentScreenProps, OwnState> {
  #adsListener?: ListenerId

  constructor(props: RssContentScreenProps) {
    super(props, { userAdDisabled: getAdsConfig().isUserAdDisabled() })
  }

  override getTag(): string {
    return `Feedora Category (${this.props.item.drawerItemKey})`
  }

  override componentDidMount(): void {
    super.componentDidMount()
    if (this.props.item.disableAds === '1') return
    this.#adsListener = EventRegister.on('CHANGE_ADS_VISIBILITY', ({ hideAds }) => {
      if (Boolean(hideAds) !== this.state.userAdDisabled) this._manageDatabase({ forceUpdate: false })
    })
  }

  override componentWillUnmount(): void {
    super.componentWillUnmount()
    EventRegister.rm(this.#adsListener)
  }

  forceUpdateCheck(): boolean {
    return LiveConfig.isRssStartingUp() || LiveConfig.isRssDbDeleted() || Boolean(this.props.isLive)
  }

  override didFocus(): void {
    super.didFocus()
    const { navigation } = this.props
    // The reader has cleared the news: the first screen fetches them again.
    if (LiveConfig.isRssDbDeleted() && !this.isFirstScreen() && navigation.canGoBack()) navigation.goBack()
    else this.#show().catch(error => Logger.warn('The category can’t be shown:', error))
  }

  async #show(): Promise<void> {
    if (!(await this._handlePush())) {
      const forceUpdate = this.forceUpdateCheck()
      if (this.isFirstScreen() && (await DatabaseHelper.rssContentDatabaseExists())) {
        LiveConfig.setRssStartingUp(false)
        if (forceUpdate) await this._retrieveData()
      }
      await this._manageDatabase({ forceUpdate })
    }
    LiveConfig.setRssDbDeleted(false)
  }

  override onRefresh(toastPriority: number, hideRefresh?: HideRefresh): Promise<void> {
    return this._manageDatabase({ forceUpdate: true, toastPriority, hideRefresh })
  }

  _handlePush(): Promise<boolean> {
    return handlePush({
      navigation: this.props.navigation,
      openItem: this.onListItemClick,
      update: () => this._manageDatabase({ forceUpdate: this.forceUpdateCheck() }),
      updateFor: onStored => this._manageDatabase({ forceUpdate: true, onStored }),
    })
  }

  async _manageDatabase({ forceUpdate = false, ...update }: Update): Promise<void> {
    if (!NetworkUtils.isOnline()) {
      this._displayToast(strings('err_internet_connection'))
      update.onStored?.()
      update.hideRefresh?.()
    } else if (forceUpdate) {
      if (!this.state.loading && LiveConfig.isRssStartingUp()) this.setState({ loading: true })
      const { isLive, item } = this.props
      const category = isLive ? item.drawerItemKey : ''
      this._displayToast(await DatabaseHelper.update({ category, ...update }))
    } else update.onStored?.()

    if (await DatabaseHelper.rssContentDatabaseExists()) await this._retrieveData()
    else this._handleForceExit()
  }

  /** Resolves once the list is drawn. */
  async _retrieveData(): Promise<void> {
    const userAdDisabled = getAdsConfig().isUserAdDisabled()
    const orientation = DeviceUtils.getCurrentOrientation()
    const read = { userAdDisabled, orientation, loading: false }
    const { item } = this.props
    try {
      const content = await readItems(item, this.isFirstScreen(), item.disableAds === '1' || userAdDisabled)
      await this.#apply({ ...read, ...content, error: false })
    } catch (error) {
      Logger.warn('The category can’t be read:', error)
      await this.#apply({ ...read, error: true })
    }
  }

  #apply(state: Partial<RssContentScreen['state']>): Promise<void> {
    return new Promise(resolve => {
      if (!this.isScreenMounted()) resolve()
      else this.setState(state as RssContentScreen['state'], resolve)
    })
  }

  override _getCategoryHeader(): ReactNode {
    const { liveVideoItem } = this.state
    if (!liveVideoItem) return super._getCategoryHeader()
    return (
      <Css classes={['rss-screen-category-header-dailymotion']}>
        <View>
          <CardDailymotion item={liveVideoItem} style={{ width: '100%', height: HEADER_HEIGHT() }} />
        </View>
      </Css>
    )
  }

  protected override _render(): ReactNode {
    return (
      <Css classes={['rss-content']}>
        <View style={{ flex: 1 }}>
          <View style={{ flex: 1 }}>{this._getComponent()}</View>
        </View>
      </Css>
    )
  }
}

type Content = { items: Article[]; liveVideoItem: Article | undefined }

/** The first live film that the paper highlights leaves the list, to stand above it. */
async function readItems(category: DrawerItem, isHome: boolean, withoutAds: boolean): Promise<Content> {
  const read = isHome ? RssContentHelper.getArticlesInHomeCategory : RssContentHelper.getArticlesByCategory
  const stored = await read(category.drawerItemKey, withoutAds)
  const liveVideoItem = stored.find(
    item => item.isHighlightedBox && RssParser.itemHasLiveStreamDailymotionVideo(item),
  )
  const items = stored.filter(item => item !== liveVideoItem)
  await Promise.all(items.map(borrowPicture))
  return { items, liveVideoItem }
}
