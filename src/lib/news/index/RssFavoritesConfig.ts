/** The news that the reader has saved for later. */
import { EventRegister } from '../../core/EventRegister'
import { getRssIndex } from '../../core/Services'
import { isRecord, parseJson, recordOf } from '../../utils/json'
import { StorageUtils } from '../../utils/StorageUtils'
import { Article } from '../content/Article'
import { formatDate, numberOf, parsePriority } from '../content/formatArticles'
import { Resource } from '../content/Resource'
import { RssActionManager } from '../content/RssActionManager'
import { IndexHelper } from './IndexHelper'

type Saved = Pick<Article, 'feedId'>

const STORAGE = 'favorites'
const { supported, default: usual } = IndexHelper.SP.values.favoritesIcons

export class RssFavoritesConfig {
  /** A new list with each change. */
  favorites: readonly Article[] = []
  /** The name of a glyph; with "-outline" behind it, that of items that are not saved. */
  icon = ''

  async init(): Promise<void> {
    await this.retrieveFavorites()
    const { favoritesIconFromIndex: wanted } = getRssIndex()
    this.icon = supported.find(name => name === wanted) ?? usual
  }

  async retrieveFavorites(): Promise<void> {
    const stored = await StorageUtils.multiGet(STORAGE, parseJson)
    this.favorites = Object.values(stored).filter(isRecord).map(readItem)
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
    StorageUtils.clearAll(STORAGE)
  }

  toggleFavorite(item: Article): void {
    if (this.isFavorite(item)) this.removeFavorite(item)
    else this.addFavorite(item)
    EventRegister.emit('TOGGLE_FAVORITE', { feedId: item.feedId })
  }

  addFavorite(item: Article): void {
    this.favorites = [...this.favorites, item]
    StorageUtils.setItem(STORAGE, String(item.feedId), item)
  }

  removeFavorite({ feedId }: Saved): void {
    this.favorites = this.favorites.filter(saved => saved.feedId !== feedId)
    StorageUtils.clear(STORAGE, String(feedId))
  }
}

/** Among saved items each has the size of one cell. */
function readItem(stored: Record<string, unknown>): Article {
  const { action, resources, feedId } = stored
  return Object.assign(new Article(), stored, {
    // Earlier versions of the app kept it as the server had sent it.
    feedId: numberOf(feedId) ?? feedId,
    action: Object.assign(new RssActionManager(), recordOf(action)),
    isHighlightedBox: false,
    priority: parsePriority('1x1'),
    ...(Array.isArray(resources) && {
      resources: resources.map(resource => Object.assign(new Resource(), recordOf(resource))),
    }),
  })
}
