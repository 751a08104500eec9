/**
 * Ads of the Google Ad Manager. The app reaches no ad service yet, so each request is answered as one for which there is
 * no ad.
 */
import { useEffect } from 'react'
import type { DfpBannerProps, Packages } from './contracts'

const noAd = (adUnit: string) => new Error(`There is no ad for ${adUnit}`)

function Banner({ adUnitID, onDidFailToReceiveAdWithError }: DfpBannerProps): null {
  // biome-ignore lint/correctness/useExhaustiveDependencies: one answer for each ad unit
  useEffect(() => onDidFailToReceiveAdWithError?.(noAd(adUnitID)), [adUnitID])
  return null
}

export const Dfp: Packages['Dfp'] = {
  Banner,
  Interstitial: {
    async loadAdFromAdUnitId({ adUnitId }) {
      throw noAd(adUnitId)
    },
    showAd: onClose => onClose?.(),
  },
}
