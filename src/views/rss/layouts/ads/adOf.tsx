/** An advertisement among the news, in each of their layouts. */
import type { ReactNode } from 'react'
import { getAdsConfig } from '../../../../lib/ads/AdsConfig'
import { getAppServer } from '../../../../lib/core/AppValues'
import type { Article, ArticleAdConfig } from '../../../../lib/news/content/Article'
import type { DrawerItem } from '../../../../lib/news/index/DrawerItem'
import { parseExtra } from '../../../../lib/news/index/drawerRoutes'
import type { ChangeContainerStyle } from '../grid/ItemBox'
import { CardNativeAd } from './CardNativeAd'
import { CardWebAd } from './CardWebAd'
import { TileAd } from './TileAd'
import { TileWebView } from './TileWebView'

/**
 * What a list or grid knows about the cell. All but settings goes on to TileAd as it is, so a new
 * field here reaches that component too.
 */
export type AdTilePlace = {
  grid: boolean
  /** Of the cell, in points. */
  realSize: { width: number; height: number }
  itemID: number
  settings?: DrawerItem
  changeContainerStyleCallback: ChangeContainerStyle
}

export type AdCardPlace = {
  index: number
  settings?: DrawerItem
  changeContainerStyleCallback: ChangeContainerStyle
}

/**
 * Returns null for an article without an advertisement, so a caller can ask for each item.
 * settings is taken out first because only the page's base URL needs it.
 */
export function adTile(item: Article, { settings, ...place }: AdTilePlace): ReactNode {
  const ad = item.getAdConfig()
  if (!ad) return null
  const backgroundColor = adBackground(ad)
  // A native one is drawn by the network's package; otherwise item.id holds the HTML of a page.
  // That page gets no callback, so it can't ask for its cell to be folded.
  return ad.isNative ? (
    <TileAd {...place} item={ad} index={item.gridIndex} backgroundColor={backgroundColor} />
  ) : (
    <TileWebView
      item={ad}
      grid={place.grid}
      backgroundColor={backgroundColor}
      baseUrl={adBaseUrl(settings)}
    />
  )
}

/**
 * Cards have no separate itemID: index serves as both, so the callback gets the card's position.
 */
export function adCard(
  item: Article,
  { index, settings, changeContainerStyleCallback }: AdCardPlace,
): ReactNode {
  const ad = item.getAdConfig()
  if (!ad) return null
  const backgroundColor = adBackground(ad)
  return ad.isNative ? (
    <CardNativeAd
      item={ad}
      index={index}
      itemID={index}
      {...{ backgroundColor, changeContainerStyleCallback }}
    />
  ) : (
    <CardWebAd item={ad} backgroundColor={backgroundColor} baseUrl={adBaseUrl(settings)} />
  )
}

/**
 * With || an empty colour also counts as none and gives way to the configured one. The base URL
 * below falls back to the app server in the same way.
 */
const adBackground = ({ backgroundColor }: ArticleAdConfig): string | undefined =>
  backgroundColor || getAdsConfig().getBackgroundColor()

/** Where the page of an advertisement seems to come from. */
const adBaseUrl = (settings?: DrawerItem): string =>
  parseExtra(settings?.extra, 'adWebViewBaseUrl', '') || getAppServer()
