/**
 * Where a story comes from and where it goes on, as links that lead to the page. They come from the page's data: the text
 * of an article says nothing of them.
 */
import { MERGE_ARTICLES_TYPES } from '../../../../../lib/config/paperSetupConstants'
import { strings } from '../../../../../lib/core/Services'
import type { Edition } from '../../../../../lib/store/model/Edition'
import type { EPaperArticle } from '../../../../../lib/store/model/EPaperArticle'
import type { ArticleId, PageJump } from '../../../../../lib/store/model/PageJump'
import { PageUtils } from '../../../../../lib/store/model/PageUtils'
import { callAttribute, shownText } from '../markup/attributes'

/** A page and the article on it. */
type Target = { page: string; id: ArticleId }

const { MERGED, ONLY_FIRST, PAGE_REFS } = MERGE_ARTICLES_TYPES

/**
 * Held without its object, so it must not depend on `this`. It turns `A01` into `A1`.
 */
const withoutZeros = PageUtils.removeZerosFromPageNumber

/** One text for each jump of the first article that has something to show. The others are the rest of its story. */
export function replacePageJumps(
  edition: Edition,
  articles: readonly (EPaperArticle | undefined)[],
  pjType: number,
  pjIndex: number,
): string[] {
  // The others matter only in the merged layout, where a jump with a visible word also lists their
  // pages.
  const [article, ...others] = articles
  const page = edition.getPageByArticle(article)
  if (!article || !page) return []
  const ownPage = page.getPage()

  const block = (content: string) =>
    `<div id="pageJump${pjIndex}" class="pageJump pageJumpMergeArt${pjType}" data-pjindex="${pjIndex}">${content}</div><br/>`

  // `place` is the index among all jumps, counted from 0 before the empty results are dropped, so
  // a jump with nothing to show still uses up a number.
  const write = (jump: PageJump, place: number): string => {
    if (pjType === ONLY_FIRST) return jump.hasFrom() ? plainLinks(jump, place) : ''
    if (pjType !== MERGED && pjType !== PAGE_REFS) return ''
    if (jump.isParent()) {
      const content = parentLink(jump, pjType)
      // An empty link text must stay an empty string: wrapped in a block, it would pass the filter
      // at the end and leave an empty frame.
      return content && block(content)
    }
    if (!jump.isSlug() && !jump.isHiddenSlug()) return ''

    const slug = jump.isSlug() ? jump.getSlug() : ''
    // An origin of 0 or more is used as it is. A negative one, or one that isn't a number, gives
    // way to this article's own id, so a jump without an origin on page A01 of article 1 links to
    // A1 and 1.
    const source = Number(jump.getArticleFrom())
    const from = {
      page: withoutZeros(jump.getFrom() || ownPage),
      id: source >= 0 ? jump.getArticleFrom() : article.getXmlId(),
    }
    // The zeros stay for now, because `furtherPages` compares this page with unchanged page
    // numbers of other jumps.
    const to = { page: jump.getTo() || ownPage, id: jump.getArticleId() }
    if (pjType === PAGE_REFS) {
      const target = { ...to, page: withoutZeros(to.page) }
      const title = slug && `<span class="pageJumpRef pageJumpSlug">${link(target, shownText(slug))}</span> `
      return block(title + way(from, link(target)))
    }
    const title = slug && `<div class="pageJumpRef pageJumpSlug">${shownText(slug)}</div>`
    // A first jump to A02 and a later one to A03 under the same word give "A2, A3". A hidden word
    // leaves `slug` empty, so no other articles are searched.
    const targets = [to, ...(slug ? furtherPages(edition, others, slug, to.page) : [])]
    const links = targets.map(target => link(target)).join(', ')
    return block(`<div class="pageJumpContainer">${title}${way(from, links)}</div>`)
  }
  return article.getPageJumps().map(write).filter(Boolean)
}

const call = ({ page, id }: Target) => callAttribute('scrollpageToContinue', page, id)

/**
 * `shown` is inserted as markup, so callers must escape it first. The default strips zeros from
 * the text only, while the call gets the page as the target holds it.
 */
const link = (target: Target, shown = shownText(withoutZeros(target.page))) =>
  `<a class="pageJumpRef" onclick="${call(target)}">${shown}</a>`

const way = (from: Target, links: string) =>
  `<span class="pjFromPage">${shownText(strings('pj_from_page'))}</span> ${link(from)} ` +
  `<span class="pjToPage">${shownText(strings('pj_to_page'))}</span> ${links}`

/** The other pages on which the story goes on under the same word, each once. */
function furtherPages(
  edition: Edition,
  articles: readonly (EPaperArticle | undefined)[],
  slug: string,
  firstPage: string,
): Target[] {
  // Keyed by page, so a page named by several jumps keeps the article of the first, and the links
  // follow the order of the story.
  const found = new Map<string, Target>()
  for (const article of articles) {
    for (const jump of article?.getPageJumps() ?? []) {
      if (jump.getSlug() !== slug || !(jump.isSlug() || jump.isHiddenSlug())) continue
      // Stands in for a missing target page, unless the jump's origin is 0: such a jump is then
      // skipped.
      const own =
        Number(jump.getArticleFrom()) !== 0 ? edition.getPageByArticle(article)?.getPage() : undefined
      const page = jump.getTo() || own
      // The first page is left out because the caller has already put it at the head of the list.
      if (page && page !== firstPage && !found.has(page)) found.set(page, { page, id: jump.getArticleId() })
    }
  }
  return [...found.values()]
}

/** To what an overview speaks of, or back to the overview. */
function parentLink(jump: PageJump, pjType: number): string {
  if (!jump.hasTo() && !jump.hasFrom()) return ''
  // The way forward wins when a jump has both ends. Each page goes with the id of its own end, so
  // the two must be chosen together.
  const target = jump.hasTo()
    ? { page: withoutZeros(jump.getTo()), id: jump.getArticleId() }
    : { page: withoutZeros(jump.getFrom()), id: jump.getArticleFrom() }
  const words = shownText(strings('pj_continue_to_page_parent'))
  return `<span class="pjFromPage pjFromPageMergeArt${pjType}" onclick="${call(target)}">${words}</span> ${link(target)}`
}

function plainLinks(jump: PageJump, place: number): string {
  // Only the origin is used, which the caller has checked to exist. Both links below share this
  // target and so make the same call.
  const target = { page: withoutZeros(jump.getFrom()), id: jump.getArticleFrom() }
  const words = shownText(strings('pj_from_page'))
  return (
    `<a class="firstindexarticle" style="padding:0;" ontouchstart="this.style.backgroundColor='#8884'" onclick="${call(target)}">` +
    `<b>${place}</b> <b class="pageJumpWords">${words}</b></a> ` +
    `<a class="pageJumpRef" onclick="${call(target)}"><b>${shownText(target.page)}</b></a>`
  )
}
