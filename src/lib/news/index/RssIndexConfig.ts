/** The news feed's index of one paper setup: its look, its menu, and where its items come from. */

import { isGenericAppConfigured } from '../../config/loadedSetups'
import { paperCopies } from '../../config/paperCopies'
import { readSettings, type SettingsOf } from '../../config/settings/rules'
import { isYes, listOf, parseJson } from '../../utils/json'
import { NetworkUtils } from '../../utils/NetworkUtils'
import { PlatformUtils } from '../../utils/PlatformUtils'
import { StorageUtils } from '../../utils/StorageUtils'
import { StringUtils } from '../../utils/StringUtils'
import type { DrawerItem } from './DrawerItem'
import * as tree from './drawerTree'
import { IndexHelper } from './IndexHelper'
import { fontSettings, indexSettings, lookSettings } from './indexSettings'

/** By the names that the server uses. */
export type IndexDocument = Record<string, unknown>

type Settings = SettingsOf<typeof indexSettings>
type Look = Partial<SettingsOf<typeof fontSettings> & SettingsOf<typeof lookSettings>>

const { keys, values } = IndexHelper.SP
/** They hold lists. */
const STRUCTURED: readonly string[] = [keys.drawer_content, keys.tutorials]

const { open_brisel, open_real_estate, open_auto_search, open_monster, open_events } = values.drawer.params
const LISTINGS: readonly string[] = [
  open_brisel,
  open_real_estate,
  open_auto_search,
  open_monster,
  open_events,
]

const USUAL_STYLE = '3.0'

const Fields = class {} as new () => Settings & Look

export class RssIndexConfig extends Fields {
  json: IndexDocument = {}

  /** The addresses of the pages that explain the news feed to its readers. */
  tutorials: string[] = []
  drawerItems: DrawerItem[] = []
  /** All of them that this device shows, at any depth. */
  drawerItemsFlat: DrawerItem[] = []
  /** Those that also stand in the header. */
  actionBarItems: DrawerItem[] = []
  /** Only of an index with a footer. */
  footerItems?: DrawerItem[]
  /** The key of the category to begin with. */
  homeCategory = ''
  /** In lists, pictures stand to the right of the text. */
  putImageOnListRightSide = true

  /** By its name on the device. */
  constructor(private readonly paper = '') {
    super()
    Object.assign(
      this,
      readSettings(indexSettings, () => ''),
    )
  }

  mustSkipRTLOnRssList(): boolean {
    return !PlatformUtils.isRTL() || isYes(this.getValue(keys.skip_right_to_left_thumb_align_in_list))
  }

  getHomeCategory(): Promise<string> {
    return tree.getInitialRouteNameForRss(this.drawerItemsFlat, this.homeCategoryName)
  }

  /** False for an index that can't be used. */
  async init(json: IndexDocument = {}): Promise<boolean> {
    this.json = json
    const texts = (key: string) => StorageUtils.formatValue(json[key] ?? '')
    const entries = this.getValue(keys.drawer_content)
    Object.assign(this, readSettings(fontSettings, texts))
    const style = texts(keys.app_template_style) || (listOf(entries).length > 0 ? USUAL_STYLE : '')
    this.style = style
    if (!style) return false
    try {
      this.tutorials = IndexHelper.getTutorials(this.getValue(keys.tutorials))
      Object.assign(this, readSettings(indexSettings, texts), readSettings(lookSettings, texts), { style })
      this.putImageOnListRightSide = this.mustSkipRTLOnRssList()
      await this.#initDrawer(entries)
      return true
    } catch {
      return false
    }
  }

  /** The empty text for a key that the index lacks. Lists can be stored as their texts. */
  getValue(key: string): unknown {
    const value = this.json[key] ?? ''
    return STRUCTURED.includes(key) && typeof value === 'string' ? (parseJson(value) ?? {}) : value
  }

  /** Takes from a newer menu where the news are, and leaves the entries that readers see. */
  followDatabase(json: IndexDocument): void {
    const { dbURL, dbMTime } = readSettings(indexSettings, key => StorageUtils.formatValue(json[key] ?? ''))
    Object.assign(this, { dbURL, dbMTime })
  }

  /** The next start knows it too. */
  setDbMTime(value: number): void {
    this.dbMTime = value
    paperCopies.menu.change(this.paper, { [keys.db_mtime]: value })
  }

  /** Names the version, so that nobody on the way hands out an older one. */
  getFullDbURL(): string {
    const { dbMTime } = this
    const dbURL = NetworkUtils.addDefaultProtocol(this.dbURL)
    return dbMTime ? StringUtils.appendParams(dbURL, { mtime: (dbMTime & ~1).toString(16) }) : dbURL
  }

  /** Whether the drawer or the footer opens listings of events, jobs and the like. */
  drawerContainsVerticals(): boolean {
    return [...this.drawerItemsFlat, ...(this.footerItems ?? [])].some(item =>
      LISTINGS.includes(tree.firstParam(item)),
    )
  }

  is3_0(): boolean {
    return this.style === '3.0'
  }

  /** Readers can choose between several lists. */
  needToShowLayoutButton(): boolean {
    return this.availableLayouts.includes(',')
  }

  /** Readers of an app of several papers always find the way to the others. */
  async #initDrawer(content: unknown): Promise<void> {
    this.drawerItems = await tree.getDrawerItemsForRss(content)
    const items = tree.getFlatDrawerItems(this.drawerItems)
    const { open_publications } = values.drawer.actions
    const isMissing = items.every(({ action }) => action !== open_publications)
    if (isGenericAppConfigured() && isMissing) items.push(tree.getPublicationsButton(items.length))

    this.actionBarItems = tree.getRssActionBarItems(items)
    const split = this.footerEnabled ? tree.getRssFooterButton(items) : undefined
    this.footerItems = split?.footerItems
    this.drawerItemsFlat = split?.drawerItemsFlat ?? items
    this.homeCategory = await this.getHomeCategory()
  }
}
