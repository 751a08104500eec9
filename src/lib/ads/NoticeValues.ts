/** What notices and the news' own advertisements can be. */

/** What is asked for when one is looked up. */
export const types = {
  prestitial: 'prestitial',
  interstitial: 'interstital',
  adOverPage: 'ad_over_page',
  instoryAd: 'instory_ad',
  bottom: 'bottom',
} as const

export type NoticeType = (typeof types)[keyof typeof types]

export const values = {
  type: {
    /** All that fill the screen. */
    between_pages: 'between_pages',
    bottom: 'bottom',
    article_mode_bottom: 'article_mode_bottom',
  },
  align: { left: 'left', center: 'center', right: 'right' },
  /** Who serves an advertisement. Those who look for one take the first that fits. */
  provider: { unset: 'none', admob: 'admob', dfp: 'dfp', prebid: 'prebid', nativo: 'nativo' },
} as const

export type AdProvider = (typeof values.provider)[keyof typeof values.provider]
