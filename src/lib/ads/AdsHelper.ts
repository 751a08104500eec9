/** Finds the advertisements that a paper has set up for a place among its news. There are three ways to write them. */
import type { ReactNode } from 'react'
import { parseJson } from '../utils/json'
import { getAdsConfig } from './AdsConfig'
import type { AdConfiguration, AdLook, AdModel, BannerModel } from './adModels'
import { ParserV0 } from './banners/ParserV0'
import { ParserV1 } from './banners/ParserV1'
import { ParserV2 } from './banners/ParserV2'

export type { AdConfiguration, BannerModel } from './adModels'

type Parser = {
  parse(json: unknown): Partial<BannerModel>[]
  getBannerModelsByConfiguration(items: Partial<BannerModel>[], wanted: AdConfiguration): BannerModel[]
}

type NativeAd = Pick<
  AdModel,
  'key' | 'provider' | 'index' | 'unitId' | 'width' | 'height' | 'targeting' | 'fallback'
> &
  Pick<AdLook, 'grid' | 'card' | 'headerText' | 'caller' | 'onAdLoaded' | 'onAdFailed'>

export const AdsHelper = {
  PARSERS: [new ParserV2(), new ParserV1(), new ParserV0()] as Parser[],

  getConfig: getAdsConfig,

  getModelFromConfiguration(data: string | undefined, place: AdConfiguration): BannerModel | undefined {
    return AdsHelper.getModelsFromConfiguration(data, place)[0]
  },

  /** Where one way of writing has nothing for the place, the next one may: in the end, the paper's own unit. */
  getModelsFromConfiguration(data: string | undefined, place: AdConfiguration): BannerModel[] {
    const json = parseJson(data) ?? data
    for (const parser of AdsHelper.PARSERS) {
      const models = parser.getBannerModelsByConfiguration(parser.parse(json), place)
      if (models.length > 0) return models
    }
    return []
  },

  /** One that stands among the items of a list, or in a text. */
  getNativeAdComponent(ad: NativeAd): ReactNode {
    const { key, index, provider, unitId, width, height, targeting, ...look } = ad
    const ads = AdsHelper.getConfig()
    return ads.getAdComponent(
      { isWeb: false, key, index, provider, unitId, width, height, targeting },
      {
        caller: look.caller,
        grid: look.grid,
        card: look.card,
        fallback: look.fallback || ads.getDefaultAdFallback(),
        headerText: look.headerText,
        onAdLoaded: look.onAdLoaded,
        onAdFailed: look.onAdFailed,
      },
    )
  },
}
