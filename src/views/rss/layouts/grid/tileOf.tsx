/** Which tile shows an item, in the grid and in the list. */
import type { ReactNode } from 'react'
import { getAppServer } from '../../../../lib/core/AppValues'
import { getAdsConfig } from '../../../../lib/core/Services'
import type { Article, ArticleAdConfig } from '../../../../lib/news/content/Article'
import type { DrawerItem } from '../../../../lib/news/index/DrawerItem'
import { parseExtra } from '../../../../lib/news/index/drawerRoutes'
import { TileAd } from '../ads/TileAd'
import { TileWebView } from '../ads/TileWebView'
import { TileEpaper } from '../tiles/TileEpaper'
import { TileGridImage } from '../tiles/TileGridImage'
import { TileHalfbox } from '../tiles/TileHalfbox'
import { TileList } from '../tiles/TileList'
import { TileListHalfbox } from '../tiles/TileListHalfbox'
import { TileNoImage } from '../tiles/TileNoImage'
import type { ChangeContainerStyle } from './ItemBox'

type Place = {
  /**
   * False for the list, where most kinds of item have a tile of their own.
   */
  grid: boolean
  /** Of the cell, in points. */
  realSize: { width: number; height: number }
  itemID: number
  /**
   * Read for the base address of a web advertisement; the tiles do not get it.
   */
  settings?: DrawerItem
  changeContainerStyleCallback: ChangeContainerStyle
}

/**
 * The first match wins. An advertisement comes first, since it is drawn from its configuration and
 * not from its texts.
 */
export function tileOf(item: Article, place: Place): ReactNode {
  const { grid } = place
  if (item.isAdvertisement) return adTile(item, place)
  if (item.isHalfBox) return grid ? <TileHalfbox item={item} /> : <TileListHalfbox item={item} />
  // A highlighted edition passes by here and gets the large tile of a highlighted story, with or
  // without a picture.
  if (item.isEdition && !item.isHighlightedBox) return <TileEpaper item={item} grid={grid} />
  // What gets past this line is in the grid or highlighted, so a highlighted item in the list
  // looks like one in the grid.
  if (!grid && !item.isHighlightedBox) return <TileList item={item} />
  return item.image ? <TileGridImage item={item} grid={grid} /> : <TileNoImage item={item} grid={grid} />
}

/**
 * The settings are split off, so that the spread hands a native advertisement just the cell, its
 * id and the callback.
 */
function adTile(item: Article, { settings, ...place }: Place): ReactNode {
  // An advertisement without a configuration leaves its cell empty.
  const ad = item.getAdConfig()
  if (!ad) return null
  const backgroundColor = adBackground(ad)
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
 * An empty text counts as no colour, so the one from the configuration of all advertisements is
 * used then too. The cards call this as well.
 */
export const adBackground = ({ backgroundColor }: ArticleAdConfig): string | undefined =>
  backgroundColor || getAdsConfig().getBackgroundColor()

/** Where the page of an advertisement seems to come from. */
export const adBaseUrl = (settings?: DrawerItem): string =>
  parseExtra(settings?.extra, 'adWebViewBaseUrl', '') || getAppServer()
