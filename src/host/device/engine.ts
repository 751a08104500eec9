/** Which engine the browser has, for what no question about a single feature tells. */

/** The one of all iPhones. No other knows this property. */
export const isWebKit = CSS.supports('-webkit-hyphenate-limit-lines', '1')
