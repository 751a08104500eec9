/** The list of one category. */
import type { ReactNode } from 'react'
import { Image, View } from 'react-native'
import { getAdsConfig } from '../../../../lib/ads/AdsConfig'
import type { Article } from '../../../../lib/news/content/Article'
import { RssContentHelper } from '../../../../lib/news/content/RssContentHelper'
import { RssParser } from '../../../../lib/news/content/RssParser'
import type { DrawerItem } from '../../../../lib/news/index/DrawerItem'
import { Logger } from '../../../../lib/utils/Logger'
import { PlatformUtils } from '../../../../lib/utils/PlatformUtils'
import { Css } from '../../../shared/css/Css'
import { CardDailymotion } from '../../layouts/cards/CardDailymotion'
import type { RssBaseScreenProps } from '../RssBaseScreen'
import { RssNewsScreen, type ShowList } from '../RssNewsScreen'
import { borrowPicture } from './borrowPicture'
import type { NewsUpdate } from './DatabaseHelper'

type RssContentScreenProps = RssBaseScreenProps & {
  /** It is brought up to date by itself, each time that it comes into view. */
  isLive?: boolean
}

type OwnState = {
  /** Stands above the list, in the place of the category's name. */
  liveVideoItem?: Article
}

export const HEADER_HEIGHT = (): number => (PlatformUtils.isTablet() ? 600 : 300)

export class RssContentScreen extends RssNewsScreen<RssContentScreenProps, OwnState> {
  override getTag(): string {
    return `Feedora Category (${this.props.item.drawerItemKey})`
  }

  override forceUpdateCheck(): boolean {
    // For a live category `#show` thus asks the server each time, even when no update is due.
    return super.forceUpdateCheck() || Boolean(this.props.isLive)
  }

  override _manageDatabase(update: NewsUpdate & { forceUpdate?: boolean }): Promise<void> {
    const { isLive, item } = this.props
    // The spread comes last, so a `category` given by the caller wins over this default. A
    // category that isn't live leaves it undefined.
    return super._manageDatabase({ category: isLive ? item.drawerItemKey : undefined, ...update })
  }

  override async _retrieveData(show: ShowList<OwnState> = this.draw): Promise<void> {
    // Noted before the read, since the listener for `CHANGE_ADS_VISIBILITY` compares with it. If
    // the list was read with false and `hideAds` turns true, it is read again; the same event once
    // more finds both equal and does nothing.
    this.userAdDisabled = getAdsConfig().isUserAdDisabled()
    const { item } = this.props
    try {
      const withoutAds = item.disableAds === '1' || this.userAdDisabled
      const content = await readItems(item, this.isFirstScreen(), withoutAds)
      fetchFirstPictures(content.items)
      await show({ ...content, loading: false, error: false })
    } catch (error) {
      Logger.warn('The category can’t be read:', error)
      // Goes to `draw` even if the caller passed another `show`: `#drawUnseen` could hold the
      // error back as a newer list, because no items differ from those on the screen.
      await this.draw({ loading: false, error: true })
    }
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
  // Both conditions must hold, and the first match wins. From a text, live film A and live film B,
  // both highlighted, A goes above the list, while the text and B stay in it.
  const liveVideoItem = stored.find(
    item => item.isHighlightedBox && RssParser.itemHasLiveStreamDailymotionVideo(item),
  )
  const items = stored.filter(item => item !== liveVideoItem)
  // `borrowPicture` changes the items in place, so it has to be done before they are handed on:
  // the prefetch and the tiles then find the borrowed pictures. If one of these reads fails, the
  // whole category counts as unreadable.
  await Promise.all(items.map(borrowPicture))
  return { items, liveVideoItem }
}

/** As many as a reader mostly sees at once. */
const FIRST_PICTURES = 8

/** They are on their way while the list is being drawn. */
function fetchFirstPictures(items: readonly Article[]): void {
  // Items without a picture count too: if two of the first eight have none, six are fetched. A
  // failed prefetch is ignored and doesn't keep the list from being drawn.
  for (const { image } of items.slice(0, FIRST_PICTURES))
    if (image) Image.prefetch(image).catch(() => undefined)
}
