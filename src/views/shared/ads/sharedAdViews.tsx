/** Draws all advertisements for the app's logic. Most of it comes only once a paper has any. */
import { View } from 'react-native'
import { launchSettings } from '../../../host/launch/LaunchSettings'
import { getAdsConfig, WEB_AD_HEIGHT } from '../../../lib/ads/AdsConfig'
import type { AdViews, NativeAdProps, WebAdProps } from '../../../lib/ads/adViews'
import { latePart } from '../late/latePart'
import { AdMarker, MarkedAd } from './AdMarker'
import { InterstitialContainer } from './notices/InterstitialContainer'

/** What stands around it would else move when it comes: printed pages, and the first news. */
const Room = ({ model }: WebAdProps) => <View style={{ height: Number(model.height) || WEB_AD_HEIGHT }} />

/** The same, unless no network can answer. */
function NetworkRoom({ model }: NativeAdProps) {
  const canCome = launchSettings.adPage && getAdsConfig().useDFP(model.provider)
  return <View style={{ height: canCome ? model.height : 0 }} />
}

const WebAd = latePart<WebAdProps>(async () => (await import('./web/AdWebComponent')).default, true, Room)
const NativeAd = latePart<NativeAdProps>(
  async () => (await import('./network/AdNativeComponent')).AdNativeComponent,
  true,
  NetworkRoom,
)

export const sharedAdViews = {
  WebAd,
  NativeAd,
  AdMarker,
  MarkedAd,
  showNotice: InterstitialContainer.show,
  getNotice: InterstitialContainer.get,
} satisfies Partial<AdViews>
