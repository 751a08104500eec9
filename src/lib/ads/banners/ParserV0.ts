/** The unit of a network and nothing else, or no text at all: then the paper's own unit serves above and below. */
import { getAdsConfig } from '../AdsConfig'
import type { AdConfiguration, BannerModel } from '../adModels'
import { adPositions, BANNER_SIZE } from './AdKeysAndValues'

type Unit = Pick<BannerModel, 'unitId' | 'targeting'>

export class ParserV0 {
  parse(json: unknown): Unit[] {
    if (json && typeof json === 'string') return [{ unitId: json }]
    const unitId = getAdsConfig().getDefaultAdUnitId()
    return unitId ? [{ unitId, targeting: getAdsConfig().getDefaultAdTargeting() }] : []
  }

  getBannerModelsByConfiguration([unit]: Unit[], { screen, position }: AdConfiguration): BannerModel[] {
    const ads = getAdsConfig()
    const isOn =
      (position === adPositions.top && ads.isDefaultTopAdEnabled()) ||
      (position === adPositions.bottom && ads.isDefaultBottomAdEnabled())
    return unit && isOn ? [{ screen, ...unit, position, ...BANNER_SIZE, isWeb: false }] : []
  }
}
