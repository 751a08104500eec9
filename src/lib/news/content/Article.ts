/**
 * One item of the news: a story, an advertisement, a link to an issue or to a category, a film or a programme. Saved items
 * are stored with these field names.
 */
import { type AdProvider, values } from '../../ads/NoticeValues'
import type { GalleryItem } from '../../store/model/GalleryItem'
import { parseRecord, textOf } from '../../utils/json'
import { StringUtils } from '../../utils/StringUtils'
import type { ItemAction } from './itemActions'
import { HAS_PAGE, type Kind, sizeIn } from './kinds'
import type { Resource } from './Resource'
import type { RssActionManager } from './RssActionManager'

/** Columns and rows joined by an "x", halves allowed; a single number means rows. */
export type PriorityEntry = {
  /** On tablets. */
  D?: string
  /** On phones. */
  d?: string
}
/** The sizes of an item in the lists, by their numbers of columns. */
export type Priority = { [columns: `${number}`]: PriorityEntry; isHighlightedBox?: string }

/** The place that a list has given to the item, in cells. */
export type CellSizes = {
  col: number
  row: number
  /** Of an advertisement, in points. */
  minDimensions?: { width: number; height: number }
}

export type ArticleAdConfig = {
  /** The unit of an ad network, or the markup of an advertisement that is a web page. */
  id: string
  width: number
  height: number
  backgroundColor?: string
  targeting: Record<string, unknown>
  provider: AdProvider
  isNative: boolean
}

const AD_SIZE = { width: 300, height: 250 }

export class Article {
  kind: Kind = 'story'
  /** Tells the items apart: saved ones and resources are found by it. */
  feedId = 0
  title = ''
  /** Of an advertisement, what it wants to know of its place, as JSON. */
  summary = ''
  /** Of an advertisement, its width, height and background. */
  byline = ''
  /** The line above the title. */
  kicker = ''
  /** As it is shown. */
  category = ''
  /** As it is shown; empty when it is hidden. Of a text from the printed paper, the page. */
  date = ''
  html = ''
  /** The address of the story on the web. */
  source = ''
  /** Addresses of pictures. */
  thumbnail = ''
  image = ''
  gallery: GalleryItem[] = []

  isHighlightedBox = false
  isPremiumArticle = false
  isBreaking?: boolean
  isHtmlArticle?: boolean

  /** In the order of its category. */
  position?: number
  categoryId?: number
  action?: RssActionManager
  priority?: Priority
  /** Of the last change, in seconds since 1970. */
  unixDate?: number
  insertDate?: number
  read?: number
  /** Its place among the advertisements of its list, from 0. */
  adIndex?: number
  resources?: Resource[]

  // What the list sets that shows it
  hideCategory = false
  sizes?: CellSizes
  gridIndex?: number

  /** A JSON text. */
  setExtraFields(extraFields = '{}'): void {
    try {
      const kicker: unknown = JSON.parse(extraFields)?.kicker
      this.kicker = StringUtils.decodeHTML(textOf(kicker))
    } catch {
      // The item keeps what it has.
    }
  }

  setResources(resources: Resource[]): void {
    this.resources = resources
  }
  getResources(): Resource[] | undefined {
    return this.resources
  }
  getFeedId(): number {
    return this.feedId
  }

  isLiveStream(): boolean {
    return this.action?.hasMainActionLiveStream() ?? false
  }
  isDailymotionLiveStreamVideo(): boolean {
    return this.isLiveStream() && startsWithDailymotion(this.gallery)
  }
  isHtml5Stream(): boolean {
    return this.action?.hasMainActionHtml5Stream() ?? false
  }
  isSchedule(): boolean {
    return this.action?.hasPropertyIsSchedule() ?? false
  }
  /** Whether the article reader has a page for it. */
  isVisibleOnFullscreen(): boolean {
    return HAS_PAGE[this.kind] && !this.action?.hasPropertyNotClickable()
  }

  getDimensionsFromByline(): { width: number; height: number; backgroundColor?: string } {
    const [width = '', height = '', backgroundColor] = this.byline.split(',')
    const isSize = isNumber(width) && isNumber(height)
    const size = isSize ? { width: Math.trunc(Number(width)), height: Math.trunc(Number(height)) } : AD_SIZE
    return { ...size, backgroundColor }
  }

  /** Each text can ask once for the advertisement's place in its list, counted from 0 or from 1. */
  getTargetingFromSummary(): Record<string, unknown> {
    const { adIndex } = this
    const targeting = parseRecord(this.summary)
    if (adIndex === undefined) return targeting
    const fill = (text: string) =>
      text.includes('##index##')
        ? text.replace('##index##', `${adIndex}`)
        : text.replace('##position##', `${adIndex + 1}`)
    return Object.fromEntries(
      Object.entries(targeting).map(([key, value]) => [key, typeof value === 'string' ? fill(value) : value]),
    )
  }

  getPriorityByCols(cols: number): PriorityEntry | undefined {
    return sizeIn(this.priority, cols)
  }

  /** An item without a category shows none in any case. */
  setHideCategory(value: boolean): void {
    this.hideCategory = !this.category || value
  }
  setSizes(sizes: CellSizes): void {
    this.sizes = sizes
  }

  isAdvertisementNative(): boolean {
    return this.action?.hasPropertyLoadNativeAd() ?? false
  }
  getAdvertisementProvider(): AdProvider | undefined {
    return Object.values(values.provider).find(name => this.action?.hasPropertyLoadNativeAdProvider(name))
  }
  /** Only for advertisements. */
  getAdConfig(): ArticleAdConfig | undefined {
    if (this.kind !== 'advertisement') return undefined
    const provider = this.getAdvertisementProvider()
    return {
      id: this.html,
      ...this.getDimensionsFromByline(),
      targeting: this.getTargetingFromSummary(),
      provider: provider ?? values.provider.unset,
      isNative: provider !== undefined || this.isAdvertisementNative(),
    }
  }

  getMainAction(): ItemAction | undefined {
    return this.action?.main
  }
}

/** A film or a list of films of that service. */
export function startsWithDailymotion(gallery: readonly GalleryItem[] = []): boolean {
  return gallery[0]?.action.startsWith('dailymotion') ?? false
}

function isNumber(text: string): boolean {
  return text.trim() !== '' && Number.isFinite(Number(text))
}
