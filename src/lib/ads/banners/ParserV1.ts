/** What papers wrote before: one advertisement or a list of them, whose types say where they go. */
import { isList, isRecord, listOf } from '../../utils/json'
import type { AdConfiguration, BannerModel } from '../adModels'
import { leadingInteger } from '../notices/leadingInteger'
import { adTypes, BANNER_SIZE, BOX_SIZE, fits, nativeAdsTypes, regExps, webAdsTypes } from './AdKeysAndValues'

const { web, native } = adTypes

/** The types for each place, by screen. */
const PLACES: Partial<Record<string, Partial<Record<string, readonly string[]>>>> = {
  grid: {
    top: [native.default, web.top_banner],
    bottom: [native.default, web.bottom_banner],
    inside: [native.grid, native.list],
  },
  article: {
    top: [native.inarticle, web.top_banner],
    bottom: [native.inarticle, web.bottom_banner],
  },
}
/**
 * Without a size from the paper these get 300 by 250, the others 320 by 50.
 */
const LARGE: readonly string[] = [native.grid, native.list]

export class ParserV1 {
  parse(json: unknown): BannerModel[] {
    return (isList(json) ? listOf(json) : [json]).filter(isRecord).flatMap(toModel)
  }

  /**
   * `position` holds the old type here, because toModel stores it there. So `top_banner` fits the
   * top of both screens, while an article has no list for inside and gets false. The unit and
   * provider that the caller asks for play no part.
   */
  _validityCondition({ position = '' }: BannerModel, wanted: AdConfiguration): boolean {
    return PLACES[wanted.screen]?.[wanted.position]?.includes(position) ?? false
  }

  getBannerModelsByConfiguration(items: BannerModel[], wanted: AdConfiguration): BannerModel[] {
    return items.filter(model => this._validityCondition(model, wanted))
  }
}

/** Nothing for one without a unit of its kind. */
function toModel({ type, url, ad_unit_id, w, h }: Record<string, unknown>): BannerModel[] {
  // The pattern is found anywhere in a text, so this is only a first sieve: the exact lists below
  // decide. A `top_banner` without a url is neither web nor native, and is dropped.
  if (!fits(type, regExps.typeV1)) return []
  const isWeb = url !== undefined && webAdsTypes.includes(type)
  const isNative = !isWeb && nativeAdsTypes.includes(type) && fits(ad_unit_id, regExps.ad_unit_id)
  const unitId = isWeb ? fits(url, regExps.url) && url : isNative && ad_unit_id
  if (!unitId) return []
  const { width, height } = LARGE.includes(type) ? BOX_SIZE : BANNER_SIZE
  // A size falls back only when no integer can be read from it, so a 0 from the paper stays.
  return [
    {
      position: type,
      unitId: unitId as string,
      width: leadingInteger(w) ?? width,
      height: leadingInteger(h) ?? height,
      isWeb,
    },
  ]
}
