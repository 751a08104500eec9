/**
 * What the browser tells about the device: at once from its user agent, in more detail after `loadDeviceFacts`, which
 * the start waits for so that model and version stay the same for the whole run.
 */

export type DeviceFacts = {
  /** Empty when the browser doesn't tell, as on most computers. */
  model: string
  brand: string
  system: string
  /** Empty when the browser doesn't tell. */
  systemVersion: string
  engineVersion: string
}

/** Not in TypeScript's own library yet; missing in browsers of other engines. */
type UserAgentData = {
  getHighEntropyValues(hints: string[]): Promise<{
    model?: string
    platform?: string
    platformVersion?: string
    fullVersionList?: { brand: string; version: string }[]
  }>
}

export const facts: DeviceFacts = readUserAgent(navigator.userAgent)

export async function loadDeviceFacts(): Promise<void> {
  const { userAgentData } = navigator as Navigator & { userAgentData?: UserAgentData }
  const told = await userAgentData
    ?.getHighEntropyValues(['model', 'platform', 'platformVersion', 'fullVersionList'])
    .catch(() => undefined)
  if (!told) return
  const browser = told.fullVersionList?.find(
    ({ brand }) => !/not.*brand/i.test(brand) && brand !== 'Chromium',
  )
  const engine = told.fullVersionList?.find(({ brand }) => brand === 'Chromium')
  facts.model = told.model || facts.model
  facts.brand = browser?.brand || facts.brand
  facts.system = told.platform || facts.system
  facts.systemVersion = told.platformVersion || facts.systemVersion
  facts.engineVersion = engine?.version || facts.engineVersion
}

/** Since browsers reduced their user agents, phones say "Android 10; K" whatever they are: that is no model. */
export function readUserAgent(text: string): DeviceFacts {
  const first = (...patterns: RegExp[]) =>
    patterns.map(pattern => pattern.exec(text)?.[1]).find(found => found !== undefined) ?? ''
  const model = first(
    /Android [\d.]+; (?:[a-z]{2}[-_][A-Za-z]{2}; )?([^;)]+?)(?: Build\/[^)]*)?\)/,
    /\((iPhone|iPad|iPod)/,
  )
  return {
    model: model === 'K' ? '' : model,
    brand: /iPhone|iPad|iPod|Macintosh/.test(text) ? 'Apple' : first(/(Firefox|Edg|Chrome)\//),
    system: /iPhone|iPad|iPod/.test(text) ? 'iOS' : first(/(Android)/, /(Windows|Mac OS X|CrOS|Linux)/),
    systemVersion: first(/Android ([\d.]+)/, /(?:iPhone )?OS ([\d_]+) like/).replaceAll('_', '.'),
    engineVersion: first(/Chrome\/([\d.]+)/, /AppleWebKit\/([\d.]+)/, /rv:([\d.]+)/),
  }
}
