/** Draws all advertisements for the app's logic. Most of it comes only once a paper has any. */
import type { AdViews, NativeAdProps, WebAdProps } from '../../../lib/ads/adViews'
import { latePart } from '../late/latePart'
import { AdMarker, MarkedAd } from './AdMarker'
import { InterstitialContainer } from './notices/InterstitialContainer'

const WebAd = latePart<WebAdProps>(async () => (await import('./web/AdWebComponent')).default, true)
const NativeAd = latePart<NativeAdProps>(
  async () => (await import('./network/AdNativeComponent')).AdNativeComponent,
  true,
)

export const sharedAdViews = {
  WebAd,
  NativeAd,
  AdMarker,
  MarkedAd,
  showNotice: InterstitialContainer.show,
  getNotice: InterstitialContainer.get,
} satisfies Partial<AdViews>
