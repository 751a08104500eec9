/** Hands the app's logic the views of advertisements, and has their place over the screens. */
import { adViews, type NativoTemplates } from '../../lib/ads/adViews'
import { OptionalPackages } from '../../lib/utils/OptionalPackages'
import { InterstitialCloseComponent } from '../../views/shared/ads/notices/InterstitialCloseComponent'
import { InterstitialContainer } from '../../views/shared/ads/notices/InterstitialContainer'
import { sharedAdViews } from '../../views/shared/ads/sharedAdViews'
import { latePart } from '../../views/shared/late/latePart'
import { StyleUtils } from '../../views/shared/screen/StyleUtils'

/**
 * Wraps one template of the module as a late component. The import runs only when the given
 * function is called, and the three templates share one loaded module.
 */
const template = (name: keyof NativoTemplates) =>
  latePart<Record<string, unknown>>(
    async () => (await import('../../views/rss/layouts/ads/nativo/nativoTemplates')).nativoTemplates[name],
    true,
  )

// Happens on import, so this module must be loaded before the logic asks for a view. It fills the
// existing object, and what is listed here wins over an entry of the same name in sharedAdViews.
Object.assign(adViews, sharedAdViews, {
  colorStatusBar: StyleUtils.colorStatusBar,
  nativoTemplates: {
    nativeAdTemplate: template('nativeAdTemplate'),
    videoAdTemplate: template('videoAdTemplate'),
    stdDisplayAdTemplate: template('stdDisplayAdTemplate'),
  },
})

export function Notices() {
  // The package is optional: without its container only the app's own interstitials are drawn.
  const { Container: FullScreenAds } = OptionalPackages.getDFP()
  return (
    <>
      <InterstitialContainer />
      {FullScreenAds && <FullScreenAds CloseButton={InterstitialCloseComponent} />}
    </>
  )
}
