/** The news that the reader has saved for later. Each paper has a list of its own: items of two papers can have one number. */
import { once } from 'es-toolkit'
import { getRSSActivePSetup } from '../../config/loadedSetups'
import { PaperStorage } from '../../config/paperStorage'
import { EventRegister } from '../../core/EventRegister'
import { isRecord, parseJson, recordOf } from '../../utils/json'
import { Article, type Priority } from '../content/Article'
import { formatDate, numberOf, parsePriority } from '../content/formatArticles'
import { HAS_PAGE, type Kind, kindOf } from '../content/kinds'
import { Resource } from '../content/Resource'
import { RssActionManager } from '../content/RssActionManager'
import { SPECIAL_CATEGORIES } from '../content/specialCategories'
import { IndexHelper } from './IndexHelper'
import { getRssIndex } from './RssIndexManager'

type Saved = Pick<Article, 'feedId'>

const storageOfPaper = () => new PaperStorage('favorites', getRSSActivePSetup())

const { supported, default: usual } = IndexHelper.SP.values.favoritesIcons

export class RssFavoritesConfig {
  /** A new list with each change. */
  favorites: readonly Article[] = []
  /** The name of a glyph; with "-outline" behind it, that of items that are not saved. */
  icon = ''
  /** Where the list in memory is stored. */
  #storage?: PaperStorage

  async init(): Promise<void> {
    await this.retrieveFavorites()
    const { favoritesIconFromIndex: wanted } = getRssIndex()
    this.icon = supported.find(name => name === wanted) ?? usual
  }

  async retrieveFavorites(): Promise<void> {
    const storage = storageOfPaper()
    // Those of the paper before are no longer to be seen, nor changed.
    if (storage.name !== this.#storage?.name) this.favorites = []
    this.#storage = storage
    const stored = Object.values(await storage.read()).map(parseJson)
    if (storage.name === this.#storage.name) this.favorites = stored.filter(isRecord).map(readItem)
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
    this.#place().clear()
  }

  toggleFavorite(item: Article): void {
    if (this.isFavorite(item)) this.removeFavorite(item)
    else this.addFavorite(item)
    EventRegister.emit('TOGGLE_FAVORITE', { feedId: item.feedId })
  }

  addFavorite(item: Article): void {
    this.favorites = [...this.favorites, item]
    this.#place().set({ [item.feedId]: item })
  }

  removeFavorite({ feedId }: Saved): void {
    this.favorites = this.favorites.filter(saved => saved.feedId !== feedId)
    this.#place().remove([String(feedId)])
  }

  #place(): PaperStorage {
    return this.#storage ?? storageOfPaper()
  }
}

export const getRssFavoritesConfig = once(() => new RssFavoritesConfig())

/** Among saved items each has the size of one cell. */
function readItem(stored: Record<string, unknown>): Article {
  const { action, resources, feedId } = stored
  const item = Object.assign(new Article(), stored, {
    // Earlier versions of the app kept it as the server had sent it.
    feedId: numberOf(feedId) ?? feedId,
    action: Object.assign(new RssActionManager(), recordOf(action)),
    isHighlightedBox: false,
    priority: parsePriority('1x1'),
    ...(Array.isArray(resources) && {
      resources: resources.map(resource => Object.assign(new Resource(), recordOf(resource))),
    }),
  })
  item.kind = readKind(stored, item)
  return item
}

/** Earlier versions stored marks in its place. */
function readKind(
  { kind, isAdvertisement, isEdition, isLinkToCategory, priority }: Record<string, unknown>,
  item: Article,
): Kind {
  if (typeof kind === 'string' && Object.hasOwn(HAS_PAGE, kind)) return kind as Kind
  const { advertisement, edition, linkToCategory } = SPECIAL_CATEGORIES
  const categoryId =
    (isAdvertisement && advertisement) || (isEdition && edition) || (isLinkToCategory && linkToCategory)
  return kindOf(item, categoryId, [{ name: item.category, priority: priority as Priority | undefined }])
}
