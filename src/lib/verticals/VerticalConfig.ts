/**
 * What the reader keeps of one listing in one paper: his favourites, the searches that he has saved, the last one, and the one
 * with which each begins. A change is in memory at once, then stored, then told to whoever shows it.
 */
import { nameOnDevice } from '../config/paperCodes'
import { isOwnPaper, takeOver } from '../config/paperStorage'
import { EventRegister } from '../core/EventRegister'
import { getRSSActivePSetup, type PSetup } from '../core/Services'
import { isRecord, parseJson, recordOf, textOf } from '../utils/json'
import { StorageUtils } from '../utils/StorageUtils'
import { StringUtils } from '../utils/StringUtils'

type VerticalTag = 'JOB' | 'REAL_ESTATE' | 'AUTO' | 'EVENTS'
type ChangeEvent<Kind extends string> = `TOGGLE_${VerticalTag}_${Kind}`
type Kept = 'FAVORITES' | 'SEARCHES'

/** Never the digest of a record. */
const LAST_SEARCH = 'uniqueKey'
const DEFAULT_SEARCH = 'defaultKey'

/** Records are handed out as they came in: whether a search is the last or the default one, is asked of this very record. */
export class VerticalConfig<Item extends object = object, Search extends object = object> {
  favorites = new Map<string, Item>()
  searches = new Map<string, Search>()
  /** Whose favourites and searches are in memory. */
  #paper?: string

  constructor(
    readonly tag: VerticalTag,
    readonly favoriteEvent: ChangeEvent<'FAVORITE'>,
    readonly searchEvent: ChangeEvent<'SEARCH'>,
    /** By which its service tells one record from the others, however it has changed since. */
    private readonly idKey = '',
  ) {}

  /** Lists may be open already: they read again. */
  async init(): Promise<void> {
    const paper = getRSSActivePSetup()
    const name = nameOnDevice(paper)
    if (name !== this.#paper) {
      this.favorites = new Map()
      this.searches = new Map()
    }
    this.#paper = name
    const [favorites, searches] = await Promise.all([
      this.#read<Item>('FAVORITES', paper),
      this.#read<Search>('SEARCHES', paper),
    ])
    if (name !== this.#paper) return
    this.favorites = new Map([...favorites.values()].map(item => [this.favoriteKey(item), item]))
    this.searches = searches
    const former = [...favorites.keys()].filter(key => !this.favorites.has(key))
    if (former.length > 0) await this.#storeByIds(former)
    EventRegister.emit(this.favoriteEvent, {})
    EventRegister.emit(this.searchEvent, {})
  }

  #namespace(kept: Kept, paper = this.#paper ?? nameOnDevice(getRSSActivePSetup())): string {
    return `${kept}_${this.tag}_${paper}`
  }

  async #read<Value extends object>(kept: Kept, paper: PSetup): Promise<Map<string, Value>> {
    const namespace = this.#namespace(kept, nameOnDevice(paper))
    if (isOwnPaper(paper)) await takeOver(`${kept}_${this.tag}`, namespace)
    return this._retrieve<Value>(namespace)
  }

  /** Earlier versions knew favourites by a digest of all their fields. Nothing is deleted that hasn't its new place. */
  async #storeByIds(former: readonly string[]): Promise<void> {
    const namespace = this.#namespace('FAVORITES')
    const favorites = Object.fromEntries(this.favorites)
    await StorageUtils.multiSet(namespace, favorites)
    const arrived = await StorageUtils.multiGet(namespace)
    if (Object.keys(favorites).every(key => key in arrived))
      await StorageUtils.clearAllByKeys(namespace, former)
  }

  async _retrieve<Value extends object>(namespace: string): Promise<Map<string, Value>> {
    const stored = await StorageUtils.multiGet(namespace, parseJson)
    return new Map(Object.entries(stored).filter((entry): entry is [string, Value] => isRecord(entry[1])))
  }

  /** The same for records of the same content, whatever the order of their fields. */
  _getKey(record: object): string {
    return StringUtils.getMd5(JSON.stringify(record, (_, value) => (isRecord(value) ? sorted(value) : value)))
  }

  favoriteKey(item: Item): string {
    return textOf(recordOf(item)[this.idKey]) || this._getKey(item)
  }

  searchIsStored(search: Search, overrideKey?: string): boolean {
    if (overrideKey) return this.searches.get(overrideKey) === search
    return this.#savedKey(search) !== undefined
  }

  /** Whether readers would take them for one. */
  protected isSameSearch(one: Search, other: Search): boolean {
    return this._getKey(one) === this._getKey(other)
  }

  #savedKey(search: Search): string | undefined {
    return this.#saved().find(([, saved]) => this.isSameSearch(saved, search))?.[0]
  }

  #saved(): [key: string, Search][] {
    return [...this.searches].filter(([key]) => key !== LAST_SEARCH && key !== DEFAULT_SEARCH)
  }

  searchIsDefault(search: Search): boolean {
    return this.searchIsStored(search, DEFAULT_SEARCH)
  }
  searchIsLastSearch(search: Search): boolean {
    return this.searchIsStored(search, LAST_SEARCH)
  }
  getDefaultSearch(): Search | undefined {
    return this.searches.get(DEFAULT_SEARCH)
  }
  getLastSearch(): Search | undefined {
    return this.searches.get(LAST_SEARCH)
  }
  favoriteIsStored(favorite: Item): boolean {
    return this.favorites.has(this.favoriteKey(favorite))
  }

  /** The saved ones alone. */
  getSearches(): Search[] {
    return this.#saved().map(([, search]) => search)
  }
  getFavorite(id: string | number): Item | undefined {
    return this.favorites.get(String(id))
  }
  getFavorites(): Item[] {
    return [...this.favorites.values()]
  }

  /** Always stores it. */
  toggleLastSearch(search: Search): void {
    this._addSearch(search, LAST_SEARCH)
    EventRegister.emit(this.searchEvent, search)
  }

  /** Without `forceAdd` there is none any more, whatever the search. */
  toggleDefaultSearch(search: Search, forceAdd = false): void {
    if (forceAdd) this._addSearch(search, DEFAULT_SEARCH)
    else this._removeSearch(search, DEFAULT_SEARCH)
    EventRegister.emit(this.searchEvent, search)
  }

  toggleSearch(search: Search, overrideKey?: string): void {
    if (this.searchIsStored(search, overrideKey)) this._removeSearch(search, overrideKey)
    else this._addSearch(search, overrideKey)
    EventRegister.emit(this.searchEvent, search)
  }

  toggleFavorite(favorite: Item): void {
    if (this.favoriteIsStored(favorite)) this._removeFavorite(favorite)
    else this._addFavorite(favorite)
    EventRegister.emit(this.favoriteEvent, favorite)
  }

  _addSearch(search: Search, key = this._getKey(search)): void {
    this.searches.set(key, search)
    StorageUtils.setItem(this.#namespace('SEARCHES'), key, search)
  }
  _removeSearch(search: Search, key = this.#savedKey(search) ?? this._getKey(search)): void {
    this.searches.delete(key)
    StorageUtils.clear(this.#namespace('SEARCHES'), key)
  }
  _addFavorite(favorite: Item): void {
    const key = this.favoriteKey(favorite)
    this.favorites.set(key, favorite)
    StorageUtils.setItem(this.#namespace('FAVORITES'), key, favorite)
  }
  _removeFavorite(favorite: Item): void {
    const key = this.favoriteKey(favorite)
    this.favorites.delete(key)
    StorageUtils.clear(this.#namespace('FAVORITES'), key)
  }
}

const sorted = (record: Record<string, unknown>) =>
  Object.fromEntries(Object.entries(record).sort(([a], [b]) => (a < b ? -1 : 1)))
