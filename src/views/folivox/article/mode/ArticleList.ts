/** The articles that the reader pages through, and the one that he is on. */
import { SHOW_TYPES_ARTICLE } from '../../../../lib/config/paperSetupConstants'
import { getFolivoxConfig } from '../../../../lib/core/Services'
import { FolivoxUtils } from '../../../../lib/store/FolivoxUtils'
import { type EPaperArticle, EPaperArticleType } from '../../../../lib/store/model/EPaperArticle'
import type { NewspaperIssue } from '../../../../lib/store/NewspaperIssue'

const { EDITORIAL, GRAPHIC, TABLE } = EPaperArticleType

export type ArticleListProps = {
  newspaper: NewspaperIssue
  /** The one that the reader chose last. */
  getCurrentArticle: () => EPaperArticle | undefined
  /** Leaves only what was found. */
  searchText?: string
  accessibilityEnabled: boolean
}

export class ArticleList {
  /** In the order of the pages. */
  items: readonly EPaperArticle[] = []
  currentPosition = 0
  #showTypesArticle = getFolivoxConfig().showTypesArticle
  /** The reader has just chosen which articles he wants: from now on that counts more than the one he is on. */
  #articleTypeChange = false

  constructor(props: ArticleListProps) {
    this.build(props)
  }

  get current(): EPaperArticle | undefined {
    return this.items[this.currentPosition]
  }

  /** When nobody knows of a chosen article any more, the reader stays where he is. */
  build(props: ArticleListProps): void {
    const chosen = props.getCurrentArticle() ?? this.current
    const all = FolivoxUtils.getAllArticles(props.newspaper.getEditionModel())
    this.items = all.filter(this.#ruleFor(chosen, props))
    this.currentPosition = Math.max(
      0,
      this.items.findIndex(article => article.equals(chosen)),
    )
    this.#articleTypeChange = false
  }

  /** Whether the reader has chosen other types of articles. Then the list has to be built anew. */
  followPreferences(): boolean {
    const { showTypesArticle } = getFolivoxConfig()
    if (showTypesArticle === this.#showTypesArticle) return false
    this.#showTypesArticle = showTypesArticle
    this.#articleTypeChange = true
    return true
  }

  /** Who opens an article of a type that he has not chosen pages through all of them. */
  #ruleFor(chosen: EPaperArticle | undefined, { accessibilityEnabled, searchText }: ArticleListProps) {
    if (accessibilityEnabled) return (article: EPaperArticle) => article.isText()
    if (searchText) return (article: EPaperArticle) => FolivoxUtils.isSearchTermInArticle(article, searchText)
    const isChosen = (article: EPaperArticle) => article.equals(chosen)
    for (const types of this.#chosenTypes()) {
      const isOfThem = (article: EPaperArticle) => types.includes(article.getType())
      if (!chosen || isOfThem(chosen)) return isOfThem
      if (this.#articleTypeChange) return (article: EPaperArticle) => isOfThem(article) || isChosen(article)
    }
    return (article: EPaperArticle) => !article.isLayout() || isChosen(article)
  }

  /** Without their sharp pictures only texts are worth reading. */
  #chosenTypes(): string[][] {
    const isTextOnly = this.#showTypesArticle === SHOW_TYPES_ARTICLE.ONLY_TEXT || FolivoxUtils.isModeLow()
    const isTextAndGraph = this.#showTypesArticle === SHOW_TYPES_ARTICLE.TEXT_AND_GRAPH
    return [...(isTextOnly ? [[EDITORIAL]] : []), ...(isTextAndGraph ? [[EDITORIAL, GRAPHIC, TABLE]] : [])]
  }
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
