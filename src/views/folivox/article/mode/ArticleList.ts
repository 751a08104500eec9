/** The articles that the reader pages through, and the one that he is on. */
import { SHOW_TYPES_ARTICLE } from '../../../../lib/config/paperSetupConstants'
import { getFolivoxConfig } from '../../../../lib/core/Services'
import { FolivoxUtils } from '../../../../lib/store/FolivoxUtils'
import { getArticleId } from '../../../../lib/store/model/articleIds'
import { type EPaperArticle, EPaperArticleType } from '../../../../lib/store/model/EPaperArticle'
import type { NewspaperIssue } from '../../../../lib/store/NewspaperIssue'
import { JSUtils } from '../../../../lib/utils/JSUtils'

const { EDITORIAL, GRAPHIC, TABLE } = EPaperArticleType

export type ArticleListProps = {
  newspaper: NewspaperIssue
  /** The one that the reader chose last. */
  getCurrentArticle: () => EPaperArticle | undefined
  /** Leaves only what was found. */
  searchText?: string
  accessibilityEnabled: boolean
}

/** Which articles are in the list. */
type Rule = {
  searchText?: string
  /** Without them, all but the parts of a page's layout. */
  types?: readonly string[]
  /** The open article, though it isn't one of these. */
  besides?: number
}

export class ArticleList {
  /** In the order of the pages. */
  items: readonly EPaperArticle[] = []
  #position = 0
  #all: readonly EPaperArticle[] = []
  #rule?: Rule
  #showTypesArticle = getFolivoxConfig().showTypesArticle
  /** On it the reader has chosen which articles he wants: until he opens another one, that counts more than its own type. */
  #chosenOn?: EPaperArticle

  constructor(props: ArticleListProps) {
    this.build(props)
  }

  get current(): EPaperArticle | undefined {
    return this.items[this.#position]
  }
  get currentPosition(): number {
    return this.#position
  }

  /** The reader has turned to the article at this place. */
  turnTo(position: number): void {
    this.#position = position
  }

  /**
   * When nobody knows of a chosen article any more, the reader stays where he is. When the paper has dropped it, he stays on its
   * page.
   */
  build(props: ArticleListProps): void {
    const chosen = props.getCurrentArticle() ?? this.current
    if (!chosen?.equals(this.#chosenOn)) this.#chosenOn = undefined
    const all = FolivoxUtils.getAllArticles(props.newspaper.getEditionModel())
    const rule = this.#ruleFor(chosen, props)
    if (!JSUtils.equals(rule, this.#rule) || !JSUtils.areEqualShallow(all, this.#all)) {
      this.items = all.filter(article => isListed(article, rule))
      this.#all = all
      this.#rule = rule
    }
    const place = this.items.findIndex(article => article.equals(chosen))
    this.#position = place < 0 ? this.#nearest(chosen) : place
  }

  #nearest(gone: EPaperArticle | undefined): number {
    const place = this.items.findIndex(article => article.getPageId() === gone?.getPageId())
    return place < 0 ? Math.max(0, Math.min(this.#position, this.items.length - 1)) : place
  }

  /** Whether the reader has chosen other types of articles. Then the list has to be built anew. */
  followPreferences(): boolean {
    const { showTypesArticle } = getFolivoxConfig()
    if (showTypesArticle === this.#showTypesArticle) return false
    this.#showTypesArticle = showTypesArticle
    this.#chosenOn = this.current
    return true
  }

  /** Who opens an article of a type that he has not chosen pages through all of them. */
  #ruleFor(chosen: EPaperArticle | undefined, { accessibilityEnabled, searchText }: ArticleListProps): Rule {
    if (accessibilityEnabled) return { types: [EDITORIAL] }
    if (searchText) return { searchText }
    for (const types of this.#chosenTypes()) {
      if (!chosen || types.includes(chosen.getType())) return { types }
      if (this.#chosenOn) return { types, besides: getArticleId(chosen) }
    }
    return chosen?.isLayout() ? { besides: getArticleId(chosen) } : {}
  }

  /** Without their sharp pictures only texts are worth reading. */
  #chosenTypes(): string[][] {
    const isTextOnly = this.#showTypesArticle === SHOW_TYPES_ARTICLE.ONLY_TEXT || FolivoxUtils.isModeLow()
    const isTextAndGraph = this.#showTypesArticle === SHOW_TYPES_ARTICLE.TEXT_AND_GRAPH
    return [...(isTextOnly ? [[EDITORIAL]] : []), ...(isTextAndGraph ? [[EDITORIAL, GRAPHIC, TABLE]] : [])]
  }
}

function isListed(article: EPaperArticle, { searchText, types, besides }: Rule): boolean {
  if (searchText) return FolivoxUtils.isSearchTermInArticle(article, searchText)
  const isOfThem = types ? types.includes(article.getType()) : !article.isLayout()
  return isOfThem || getArticleId(article) === besides
}

/** The place of the next page's first article; behind the last one when there is none. */
export function firstOnNextPage(items: readonly EPaperArticle[], position: number): number {
  const pageId = items[position]?.getPageId()
  const place = items.findIndex((article, index) => index > position && article.getPageId() !== pageId)
  return place < 0 ? items.length : place
}

/** The place of the previous page's first article; on the first page, that of its own. */
export function firstOnPreviousPage(items: readonly EPaperArticle[], position: number): number {
  const pages = [items[position]?.getPageId()]
  let place = position
  while (place > 0) {
    const pageId = items[place - 1]?.getPageId()
    if (!pages.includes(pageId)) {
      if (pages.length === 2) break
      pages.push(pageId)
    }
    place -= 1
  }
  return place
}
