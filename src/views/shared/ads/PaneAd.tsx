/** An advertisement above or below what a pane of the printed edition shows. It comes once the reader sees its place. */
import { OnceSeen } from '../../../host/animation/OnceSeen'
import { getAdsConfig } from '../../../lib/ads/AdsConfig'
import type { InStoryAd } from '../../../lib/ads/InStoryAd'

/** An issue can open behind the article in which it was left, and its contents under a notice: then nobody has seen it yet. */
export function PaneAd({ ad, width }: { ad?: InStoryAd; width: number }) {
  if (!ad) return null
  return <OnceSeen unseenStyle={{ height: ad.getHeight() }}>{getAdsConfig().getAdView(ad, width)}</OnceSeen>
}
