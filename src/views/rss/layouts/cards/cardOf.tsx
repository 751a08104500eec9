/** Which card shows an item. */
import type { ReactNode } from 'react'
import type { Article } from '../../../../lib/news/content/Article'
import type { DrawerItem } from '../../../../lib/news/index/DrawerItem'
import { CardNativeAd } from '../ads/CardNativeAd'
import { CardWebAd } from '../ads/CardWebAd'
import type { ChangeContainerStyle } from '../grid/ItemBox'
import { adBackground, adBaseUrl } from '../grid/tileOf'
import { Card, type CardProps } from './Card'
import { CardDailymotion } from './CardDailymotion'
import { CardEpaper } from './CardEpaper'
import { CardHalfbox } from './CardHalfbox'
import { CardSchedule } from './CardSchedule'

type Place = {
  index: number
  settings?: DrawerItem
  changeContainerStyleCallback: ChangeContainerStyle
  /**
   * Reaches the cards of stories and not the advertisements: it is split off before the rest of
   * the place goes to adCard.
   */
  onPress: () => void
}

/**
 * The first match wins, so the order is a rule: an advertisement is caught before any other trait
 * is asked for, and a half box that is also an edition becomes a half box. What matches nothing
 * gets the plain card.
 */
export function cardOf(item: Article, { onPress, ...place }: Place): ReactNode {
  if (item.isAdvertisement) return adCard(item, place)
  const props: CardProps = { item, onPress }
  if (item.isHalfBox) return <CardHalfbox {...props} />
  if (item.isEdition) return <CardEpaper {...props} />
  if (item.isSchedule()) return <CardSchedule {...props} />
  if (item.isDailymotionLiveStreamVideo()) return <CardDailymotion {...props} />
  return <Card {...props} />
}

/**
 * A native advertisement gets the callback by which it can change the style of its place. One from
 * the web gets a base address instead.
 */
function adCard(
  item: Article,
  { index, settings, changeContainerStyleCallback }: Omit<Place, 'onPress'>,
): ReactNode {
  // Without a configuration there is nothing to show, and the item's place holds no card.
  const ad = item.getAdConfig()
  if (!ad) return null
  // Worked out by the same function as for the tiles, so an advertisement has the same ground in
  // both layouts.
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
