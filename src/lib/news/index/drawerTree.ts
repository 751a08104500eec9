/** Makes the menu of the news feed out of its index, and sorts its entries by where they stand. */
import { strings } from '../../../locale/strings'
import { getRSSActivePSetup } from '../../config/loadedSetups'
import { barIcons } from '../../style/icons/barIcons'
import { getUserSettings } from '../../user/UserConfig'
import { isList, isRecord, isYes, listOf, settingOf, textOf } from '../../utils/json'
import { NetworkUtils } from '../../utils/NetworkUtils'
import { PlatformUtils } from '../../utils/PlatformUtils'
import { StringUtils } from '../../utils/StringUtils'
import type { AdsPattern, DrawerItem } from './DrawerItem'
import { IndexHelper } from './IndexHelper'

const { type, actions } = IndexHelper.SP.values.drawer
const TABS = 'tab'
const ADS_PATTERN: AdsPattern = { max: 10, after: 4, offset: 3, first: 1 }

/** Empty when it can't be read. */
export async function getDrawerItemsForRss(content: unknown): Promise<DrawerItem[]> {
  return parseDrawerContent(content).catch(() => [])
}

/** One level of the menu, with all below it. `routeIndex` is the parent's place. */
export async function parseDrawerContent(
  content: unknown,
  parent = '',
  routeIndex = '',
  depth = 0,
  navigationLevel = 0,
): Promise<DrawerItem[]> {
  const items: DrawerItem[] = []
  for (const [place, entry] of listOf(content).entries()) {
    const fields = fieldsOf(entry)
    if (!fields) continue
    const index = `${routeIndex || 0}${place}`
    const item = readItem({ parent, depth, navigationLevel, ...fields }, index)
    items.push(item)
    if (!hasChildren(item)) continue
    item.collapse = await isFolded(item)
    const level = navigationLevel + Number(isTabSection(item))
    item.items = await parseDrawerContent(fields.elements, item.drawerItemKey, index, depth + 1, level).catch(
      () => [],
    )
  }
  return items
}

/** In indexes that are property lists an entry is a list of names and values. */
function fieldsOf(entry: unknown): Record<string, unknown> | undefined {
  if (!isRecord(entry) && !Array.isArray(entry)) return undefined
  const fields: [string, unknown][] = Array.isArray(entry) ? entry : Object.entries(entry)
  return Object.fromEntries(
    fields
      .filter(([, value]) => value !== null)
      .map(([name, value]) => [name, TEXTS.includes(name) ? value : settingOf(value)]),
  )
}

/** What readers see, and names: "true" is a word there. */
const TEXTS = ['displayName', 'params', 'category']

function readItem(fields: Record<string, unknown>, index: string): DrawerItem {
  const displayName = textOf(fields.displayName)
  const params = isList(fields.params) ? listOf(fields.params).map(textOf) : textOf(fields.params)
  const category = typeof params === 'string' ? params : params[0]
  const drawerItemKey = (fields.action === actions.show_articles && textOf(category)) || displayName
  return {
    ...fields,
    ...('params' in fields && { params }),
    image: addressOf(fields.image),
    drawerItemKey,
    routeKey: `${drawerItemKey}_${index}`,
    neverShowInDrawer: isHiddenCategory(drawerItemKey),
    displayName: StringUtils.removeTilde(displayName),
  }
}

/** Paths lie on the paper's server. */
function addressOf(image: unknown): string {
  const address = textOf(image)
  const server = () => NetworkUtils.addDefaultProtocol(getRSSActivePSetup().machine ?? '')
  return address.startsWith('/') ? server() + address : address
}

/** As the reader has left it, else as the index wants it. */
async function isFolded(item: DrawerItem): Promise<boolean> {
  const state = await getUserSettings()
    .getValue(getCollapsedStateKeyForDrawerItem(item))
    .catch(() => undefined)
  return state ? state === '1' : isYes(item.autocollapse)
}

/** The preference that holds whether the entries below it are folded away: "1" or "0". */
export function getCollapsedStateKeyForDrawerItem({ drawerItemKey }: DrawerItem): string {
  return `drawer_item_${drawerItemKey.replace(' ', '_').toLowerCase()}_collapsed`
}

export function hasChildren(item: DrawerItem): boolean {
  return 'elements' in item && item.elements !== ''
}

export function isTabSection(item: DrawerItem): boolean {
  return item.layout === TABS && item.type === type.section
}

/** The drawer doesn't show it. */
export function isHiddenCategory(key: string): boolean {
  return key.startsWith(StringUtils.TILDE)
}

/** Whether it is meant for this system. */
export function isItemEnabled({ visibleOnAndroid = '1', visibleOnIOS = '1' }: DrawerItem): boolean {
  return (PlatformUtils.isIOS() ? visibleOnIOS : visibleOnAndroid) === '1'
}

/** An entry that isn't meant for this system still gives what is below it. */
export function getFlatDrawerItems(items: readonly DrawerItem[]): DrawerItem[] {
  return items.flatMap(item => [
    ...(isItemEnabled(item) ? [item] : []),
    ...getFlatDrawerItems(item.items ?? []),
  ])
}

/** By its key, or by its key and its place in the list. */
export function getDrawerItem(items: readonly DrawerItem[], key: string): DrawerItem | undefined {
  return items.find(
    ({ drawerItemKey }, place) => drawerItemKey === key || `${drawerItemKey}_${place}` === key,
  )
}

export function getRssFooterButton(items: readonly DrawerItem[]): {
  footerItems: DrawerItem[]
  drawerItemsFlat: DrawerItem[]
} {
  return {
    footerItems: items.filter(({ position }) => !['', '0'].includes(textOf(position))),
    drawerItemsFlat: items.filter(({ position }) => position !== '1'),
  }
}

export function getRssActionBarItems(items: readonly DrawerItem[]): DrawerItem[] {
  return items.filter(({ showInActionBar }) => showInActionBar === '1')
}

/** The key of the category to begin with. A menu without any category fails. */
export async function getInitialRouteNameForRss(
  items: readonly DrawerItem[],
  homeCategoryName?: string,
): Promise<string> {
  if (items.length === 0) return ''
  if (homeCategoryName && items.some(({ drawerItemKey }) => drawerItemKey === homeCategoryName))
    return homeCategoryName
  const first = items.find(item => item.type === type.feed)
  if (!first) throw new Error('The news feed has no category')
  return first.drawerItemKey
}

export function getAdsPatter({ adsPattern }: DrawerItem): AdsPattern {
  const pattern = listOf(adsPattern)
  if (pattern.length !== 4) return ADS_PATTERN
  const [max, wishedAfter, wishedOffset, wishedFirst] = pattern.map(Number) as [
    number,
    number,
    number,
    number,
  ]
  const after = wishedAfter > 0 ? wishedAfter : ADS_PATTERN.after
  const offset = wishedOffset > 0 ? Math.min(wishedOffset, after / 2) : after
  return { max, after, offset, first: wishedFirst > 0 ? wishedFirst : ADS_PATTERN.first }
}

/** The app's own entry, which leads to its other papers. */
export function getPublicationsButton(index: number): DrawerItem {
  const label = strings('btn_publications')
  return {
    action: actions.open_publications,
    depth: 0,
    // The paper's own texts may come after its menu.
    get displayName() {
      return strings('btn_publications')
    },
    drawerItemKey: label,
    routeKey: `${label}_${index}`,
    extra: [],
    image: barIcons.store,
    neverShowInDrawer: false,
    parent: '',
    textAlign: 'left',
    type: 'button',
    visibleOnAndroid: '1',
    visibleOnIOS: '1',
    cssKey: 'publications',
  }
}

/** What its action opens first. */
export function firstParam({ params = '' }: DrawerItem): string {
  return typeof params === 'string' ? params : (params[0] ?? '')
}
