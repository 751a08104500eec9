/**
 * What the reader keeps of one listing: his favourites, the searches that he has saved, the last one, and the one with which
 * each begins. A change is in memory at once, then stored, then told to whoever shows it.
 */
import { EventRegister } from '../core/EventRegister'
import { isRecord, parseJson } from '../utils/json'
import { StorageUtils } from '../utils/StorageUtils'
import { StringUtils } from '../utils/StringUtils'

type VerticalTag = 'JOB' | 'REAL_ESTATE' | 'AUTO' | 'EVENTS'
type ChangeEvent<Kind extends string> = `TOGGLE_${VerticalTag}_${Kind}`

/** Never the digest of a record. */
const LAST_SEARCH = 'uniqueKey'
const DEFAULT_SEARCH = 'defaultKey'

/** Records are handed out as they came in: whether a search is the last or the default one, is asked of this very record. */
export class VerticalConfig<Item extends object = object, Search extends object = object> {
  favorites = new Map<string, Item>()
  searches = new Map<string, Search>()

  constructor(
    readonly tag: VerticalTag,
    readonly favoriteEvent: ChangeEvent<'FAVORITE'>,
    readonly searchEvent: ChangeEvent<'SEARCH'>,
  ) {}

  /** Lists may be open already: they read again. */
  async init(): Promise<void> {
    this.favorites = await this._retrieve<Item>(`FAVORITES_${this.tag}`)
    this.searches = await this._retrieve<Search>(`SEARCHES_${this.tag}`)
    EventRegister.emit(this.favoriteEvent, {})
    EventRegister.emit(this.searchEvent, {})
  }

  async _retrieve<Value extends object>(namespace: string): Promise<Map<string, Value>> {
    const stored = await StorageUtils.multiGet(namespace, parseJson)
    return new Map(Object.entries(stored).filter((entry): entry is [string, Value] => isRecord(entry[1])))
  }

  /** The same for records of the same content, whatever the order of their fields. */
  _getKey(record: object): string {
    return StringUtils.getMd5(JSON.stringify(record, (_, value) => (isRecord(value) ? sorted(value) : value)))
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
    return this.favorites.has(this._getKey(favorite))
  }

  /** The saved ones alone. */
  getSearches(): Search[] {
    return this.#saved().map(([, search]) => search)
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
    StorageUtils.setItem(`SEARCHES_${this.tag}`, key, search)
  }
  _removeSearch(search: Search, key = this.#savedKey(search) ?? this._getKey(search)): void {
    this.searches.delete(key)
    StorageUtils.clear(`SEARCHES_${this.tag}`, key)
  }
  _addFavorite(favorite: Item): void {
    const key = this._getKey(favorite)
    this.favorites.set(key, favorite)
    StorageUtils.setItem(`FAVORITES_${this.tag}`, key, favorite)
  }
  _removeFavorite(favorite: Item): void {
    const key = this._getKey(favorite)
    this.favorites.delete(key)
    StorageUtils.clear(`FAVORITES_${this.tag}`, key)
  }
}

const sorted = (record: Record<string, unknown>) =>
  Object.fromEntries(Object.entries(record).sort(([a], [b]) => (a < b ? -1 : 1)))
