/** Whose advertisements a paper has, which decides what its readers must be asked. */
import type { DrawerItem } from '../news/index/DrawerItem'
import { isNo, isRecord, listOf, parseRecord, textOf } from '../utils/json'
import { type AdProvider, values } from './NoticeValues'
import { KEYS } from './notices/keys'

/** What readers must be asked for because of each. */
const ASKS: Record<AdProvider, { identifier?: true; google?: true }> = {
  none: {},
  admob: { identifier: true, google: true },
  dfp: { identifier: true, google: true },
  prebid: { identifier: true },
  nativo: {},
}

/** Those because of which readers are asked whether they may be known again, or Google's own questions. */
export const providersThatAsk = (what: 'identifier' | 'google') =>
  Object.values(values.provider).filter(provider => ASKS[provider][what])

type Sources = {
  adProvider?: string
  drawerItems?: readonly DrawerItem[]
  /** The paper's own list, by name. */
  notices?: unknown
}

export function hasAdsOf(
  providers: readonly AdProvider[],
  { adProvider, drawerItems = [], notices }: Sources,
): boolean {
  const isWanted = (provider: unknown) => providers.includes(provider as AdProvider)
  /** One without a network of its own is the ad manager's. */
  const isServed = (provider: unknown) =>
    isWanted(provider) || (provider === values.provider.unset && isWanted(values.provider.dfp))

  const isInMenu = ({ adUnitId }: DrawerItem) => {
    const { version, items } = parseRecord(adUnitId)
    return (
      textOf(version) === '2' &&
      listOf(items)
        .filter(isRecord)
        .some(({ type, provider }) => isWanted(provider) || (type === 'native' && isServed(provider)))
    )
  }
  const isNotice = (notice: Record<string, unknown>) =>
    isNo(notice[KEYS.IS_DISABLED]) && !!notice[KEYS.UNIT_ID] && isServed(notice[KEYS.AD_PROVIDER])

  return (
    isWanted(adProvider) ||
    drawerItems.some(isInMenu) ||
    // Other forms of the same: whoever is named at all counts.
    names(providers, drawerItems, provider => `\\"provider\\":\\"${provider}\\"}`) ||
    (isRecord(notices) &&
      (Object.values(notices).filter(isRecord).some(isNotice) ||
        names(providers, notices, provider => `"${KEYS.AD_PROVIDER}":"${provider}"`)))
  )
}

function names(
  providers: readonly AdProvider[],
  setup: unknown,
  formOf: (provider: AdProvider) => string,
): boolean {
  const text = JSON.stringify(setup, (name, value) => (name === 'image' ? undefined : value)) ?? ''
  return providers.some(provider => text.includes(formOf(provider)))
}
