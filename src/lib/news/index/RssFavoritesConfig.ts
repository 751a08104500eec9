/** The news that the reader has saved for later. Each paper has a list of its own: items of two papers can have one number. */
import { once } from 'es-toolkit'
import { getRSSActivePSetup } from '../../config/loadedSetups'
import { nameOnDevice } from '../../config/paperCodes'
import { EventRegister } from '../../core/EventRegister'
import { isRecord, parseJson, recordOf } from '../../utils/json'
import { StorageUtils } from '../../utils/StorageUtils'
import { Article } from '../content/Article'
import { formatDate, parsePriority } from '../content/formatArticles'
import { Resource } from '../content/Resource'
import { RssActionManager } from '../content/RssActionManager'
import { IndexHelper } from './IndexHelper'
import { getRssIndex } from './RssIndexManager'

type Saved = Pick<Article, 'feedId'>

const placeOfPaper = () => `favorites_${nameOnDevice(getRSSActivePSetup())}`

const { supported, default: usual } = IndexHelper.SP.values.favoritesIcons

export class RssFavoritesConfig {
  /** A new list with each change. */
  favorites: readonly Article[] = []
  /** The name of a glyph; with "-outline" behind it, that of items that are not saved. */
  icon = ''
  /** Where the list in memory is stored. */
  #place = ''

  async init(): Promise<void> {
    await this.retrieveFavorites()
    const { favoritesIconFromIndex: wanted } = getRssIndex()
    this.icon = supported.find(name => name === wanted) ?? usual
  }

  async retrieveFavorites(): Promise<void> {
    const place = placeOfPaper()
    // Those of the paper before are no longer to be seen, nor changed.
    if (place !== this.#place) this.favorites = []
    this.#place = place
    const stored = Object.values(await StorageUtils.multiGet(place)).map(parseJson)
    if (place === this.#place) this.favorites = stored.filter(isRecord).map(readItem)
  }

  getIcon(): string {
    return this.icon
  }
  /** As old as they are by now. */
  getFavorites(): readonly Article[] {
    for (const item of this.favorites) if (item.date && item.unixDate) item.date = formatDate(item.unixDate)
    return this.favorites
  }
  getCount(): number {
    return this.favorites.length
  }
  isFavorite({ feedId }: Saved): boolean {
    return this.favorites.some(saved => saved.feedId === feedId)
  }

  clearFavorites(): void {
    this.favorites = []
    EventRegister.emit('CLEAR_FAVORITES')
    StorageUtils.clearAll(this.#place || placeOfPaper())
  }

  toggleFavorite(item: Article): void {
    if (this.isFavorite(item)) this.removeFavorite(item)
    else this.addFavorite(item)
    EventRegister.emit('TOGGLE_FAVORITE', { feedId: item.feedId })
  }

  addFavorite(item: Article): void {
    this.favorites = [...this.favorites, item]
    StorageUtils.multiSet(this.#place || placeOfPaper(), { [item.feedId]: item })
  }

  removeFavorite({ feedId }: Saved): void {
    this.favorites = this.favorites.filter(saved => saved.feedId !== feedId)
    StorageUtils.clearAllByKeys(this.#place || placeOfPaper(), [String(feedId)])
  }
}

export const getRssFavoritesConfig = once(() => new RssFavoritesConfig())

/** Among saved items each has the size of one cell. */
function readItem(stored: Record<string, unknown>): Article {
  const { action, resources } = stored
  return Object.assign(new Article(), stored, {
    action: Object.assign(new RssActionManager(), recordOf(action)),
    isHighlightedBox: false,
    priority: parsePriority('1x1'),
    ...(Array.isArray(resources) && {
      resources: resources.map(resource => Object.assign(new Resource(), recordOf(resource))),
    }),
  })
}
