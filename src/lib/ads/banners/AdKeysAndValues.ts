/** The words in which a paper tells what advertisements a category of its news has. */

/** A text fits when the pattern is found anywhere in it. */
export const regExps = {
  ad_unit_id: /^\/.+|ca-app-.+\/.+$/,
  url: /(https?:\/\/)?[.a-z0-9]{2,}.*/i,
  width_height: /[0-9]+/,
  typeV1: /native|native_inarticle|grid_native|list_native|top_banner|bottom_banner/,
  screen: /grid|article/,
  position: /top|bottom|inside|extra/,
}

export const adScreens = { article: 'article', grid: 'grid' } as const
export const adPositions = { top: 'top', bottom: 'bottom', inside: 'inside', extra: 'extra' } as const

export const adTypes = {
  web: { default: 'web', top_banner: 'top_banner', bottom_banner: 'bottom_banner' },
  native: {
    default: 'native',
    inarticle: 'native_inarticle',
    grid: 'grid_native',
    list: 'list_native',
  },
} as const

export const webAdsTypes: readonly string[] = [adTypes.web.top_banner, adTypes.web.bottom_banner]
export const nativeAdsTypes: readonly string[] = Object.values(adTypes.native)

export const BANNER_SIZE = { width: 320, height: 50 }
export const BOX_SIZE = { width: 300, height: 250 }

export function fits(value: unknown, pattern: RegExp): value is string {
  return typeof value === 'string' && pattern.test(value)
}
