/**
 * What the reader keeps of one listing in one paper: his favourites, the searches that he has saved, the last one, and the one
 * with which each begins. A change is in memory at once, then stored, then told to whoever shows it.
 */
import { getRSSActivePSetup } from '../config/loadedSetups'
import { nameOnDevice } from '../config/paperCodes'
import { EventRegister } from '../core/EventRegister'
import { isRecord, parseJson, recordOf, textOf } from '../utils/json'
import { StorageUtils } from '../utils/StorageUtils'
import { StringUtils } from '../utils/StringUtils'

type VerticalTag = 'JOB' | 'REAL_ESTATE' | 'AUTO' | 'EVENTS'
type ChangeEvent<Kind extends string> = `TOGGLE_${VerticalTag}_${Kind}`
/** Names of places on the device. */
type Places = { favorites: string; searches: string }

/** Never the digest of a record. */
const LAST_SEARCH = 'uniqueKey'
const DEFAULT_SEARCH = 'defaultKey'

/** Records are handed out as they came in: whether a search is the last or the default one, is asked of this very record. */
export class VerticalConfig<Item extends object = object, Search extends object = object> {
  favorites = new Map<string, Item>()
  searches = new Map<string, Search>()
  /** Of the paper whose favourites and searches are in memory. */
  #places?: Places

  constructor(
    readonly tag: VerticalTag,
    readonly favoriteEvent: ChangeEvent<'FAVORITE'>,
    readonly searchEvent: ChangeEvent<'SEARCH'>,
    /** By which its service tells one record from the others, however it has changed since. */
    private readonly idKey = '',
  ) {}

  /** Lists may be open already: they read again. */
  async init(): Promise<void> {
    const places = this.#placesOfPaper()
    if (places.favorites !== this.#places?.favorites) {
      this.favorites = new Map()
      this.searches = new Map()
    }
    this.#places = places
    const [favorites, searches] = await Promise.all([
      this._retrieve<Item>(places.favorites),
      this._retrieve<Search>(places.searches),
    ])
    if (places.favorites !== this.#places.favorites) return
    this.searches = searches
    this.favorites = favorites
    EventRegister.emit(this.favoriteEvent, {})
    EventRegister.emit(this.searchEvent, {})
  }

  #placesOfPaper(): Places {
    const paper = nameOnDevice(getRSSActivePSetup())
    return {
      favorites: `FAVORITES_${this.tag}_${paper}`,
      searches: `SEARCHES_${this.tag}_${paper}`,
    }
  }

  #place(kept: keyof Places): string {
    return (this.#places ?? this.#placesOfPaper())[kept]
  }

  async _retrieve<Value extends object>(place: string): Promise<Map<string, Value>> {
    const stored = Object.entries(await StorageUtils.multiGet(place)).map(
      ([key, text]) => [key, parseJson(text)] as const,
    )
    return new Map(stored.filter((entry): entry is [string, Value] => isRecord(entry[1])))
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

  /** What its service sends is newer than what the reader has kept. */
  renewFavorites(items: readonly Item[]): void {
    for (const item of items) {
      const kept = this.favorites.get(this.favoriteKey(item))
      if (!kept || this._getKey(kept) === this._getKey(item)) continue
      this._addFavorite(item)
      EventRegister.emit(this.favoriteEvent, item)
    }
  }

  toggleFavorite(favorite: Item): void {
    if (this.favoriteIsStored(favorite)) this._removeFavorite(favorite)
    else this._addFavorite(favorite)
    EventRegister.emit(this.favoriteEvent, favorite)
  }

  _addSearch(search: Search, key = this._getKey(search)): void {
    this.searches.set(key, search)
    StorageUtils.multiSet(this.#place('searches'), { [key]: search })
  }
  _removeSearch(search: Search, key = this.#savedKey(search) ?? this._getKey(search)): void {
    this.searches.delete(key)
    StorageUtils.clearAllByKeys(this.#place('searches'), [key])
  }
  _addFavorite(favorite: Item): void {
    const key = this.favoriteKey(favorite)
    this.favorites.set(key, favorite)
    StorageUtils.multiSet(this.#place('favorites'), { [key]: favorite })
  }
  _removeFavorite(favorite: Item): void {
    const key = this.favoriteKey(favorite)
    this.favorites.delete(key)
    StorageUtils.clearAllByKeys(this.#place('favorites'), [key])
  }
}

const sorted = (record: Record<string, unknown>) =>
  Object.fromEntries(Object.entries(record).sort(([a], [b]) => (a < b ? -1 : 1)))
