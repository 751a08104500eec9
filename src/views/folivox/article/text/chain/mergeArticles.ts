/**
 * A story that goes on over several pages is read in one text. The paper chooses how its parts are laid out: as they are
 * stored, as one text, or each with a block of what belongs to it, such as its pictures and the links to the other parts.
 */
import { MERGE_ARTICLES_TYPES } from '../../../../../lib/config/paperSetupConstants'
import type { Edition } from '../../../../../lib/store/model/Edition'
import type { EPaperArticle } from '../../../../../lib/store/model/EPaperArticle'
import { REGEX_TAGS } from '../markup/patterns'
import { addImageActionUrlOnArticlesChain } from '../markup/pictureActions'
import { firstMatch, fixHtml } from '../markup/repair'
import { calculateMidAdsPosition } from './middleAd'
import { replacePageJumps } from './pageJumps'
import { clearHtml, getTagsFromHTML, pictureBlock, type TagsRecord } from './tags'

const { NORMAL, MERGED, ONLY_FIRST, PAGE_REFS } = MERGE_ARTICLES_TYPES

const SEPARATOR = '<div class="hr"></div>'
const LAST_LINE_BREAK = /<br[\s/]*>$/

export function applyMergeArtToHTML(
  strHtml: string,
  mergeArticles: number,
  enableColumnizer: boolean,
  calculateMidAds: boolean,
  isOnline: boolean,
  edition: Edition,
  article: EPaperArticle,
  secret?: string,
): string {
  const repaired = fixHtml(strHtml)
  const html = (calculateMidAds ? calculateMidAdsPosition(repaired) : repaired).replace(
    REGEX_TAGS.NEW_LINE,
    '',
  )
  const chain = edition.getChainOfArticle(article)
  const withActions = (text: string, articles: readonly EPaperArticle[]) =>
    addImageActionUrlOnArticlesChain(articles, article, text, { edition, secret, isOnline })
  const withMediaOnTop = (text: string, index: number, part: EPaperArticle, before?: EPaperArticle) =>
    moveMediaOnTop(text, index, edition, part, before, secret, mergeArticles, enableColumnizer, isOnline)
  const parts = html.split(REGEX_TAGS.HR)
  const [first] = chain

  switch (mergeArticles) {
    case NORMAL:
      return withActions(html, chain)

    case MERGED: {
      const jumps = parts.length > 1 && first ? replacePageJumps(edition, chain, MERGED, 0).join('') : ''
      return withActions(mergeAll(getTagsFromHTML(html, edition, article, secret, isOnline), jumps), chain)
    }

    case ONLY_FIRST: {
      if (parts.length === 1) {
        const { htmlChildArtEditorial } = getTagsFromHTML(html, edition, article, secret, isOnline).childArt
        return withActions(html, [article]) + extrasBlock('_0', 0, '', htmlChildArtEditorial)
      }
      const [start = '', ...others] = parts
      const begin = first ? withActions(withMediaOnTop(start, 0, first, first), [first]) : start
      return [begin, ...others.map((part, i) => part + extrasBlock(`_${i + 1}`, i + 1))].join('<hr>')
    }

    case PAGE_REFS: {
      const top = firstMatch(html, REGEX_TAGS.ADS_TOP)
      if (parts.length === 1) {
        const text = withActions(withMediaOnTop(html, 0, article, article), [article])
        return top + text + firstMatch(html, REGEX_TAGS.ADS_BOTTOM)
      }
      const texts = parts.map((part, i) => {
        const own = chain[i]
        // The page on which the story went on may have gone: its text has not.
        return own
          ? withActions(withMediaOnTop(part, i, own, chain[i - 1]), [own])
          : withActions(part, [article])
      })
      return top + texts.join('<hr>')
    }

    default:
      return html
  }
}

/** One part of a story, with a block of all that belongs to it behind it. */
export function moveMediaOnTop(
  htmlToManage: string,
  index: number,
  edition: Edition,
  article: EPaperArticle,
  /** Whose links to the other parts are shown. */
  pjArticle: EPaperArticle | undefined,
  secret: string | undefined,
  mergeArticles: number,
  enableColumnizer: boolean,
  isOnline: boolean,
): string {
  const record = getTagsFromHTML(htmlToManage, edition, article, secret, isOnline)
  const { html, tags, childArt } = record
  const extras = new Extras()
  extras.add(replacePageJumps(edition, pjArticle ? [pjArticle] : [], mergeArticles, index).join(''))
  extras.add(tags.tagsQuote.join(''))
  extras.add(picturesBesideQuotes(record))
  extras.add(childArt.htmlChildArtGraphic)
  extras.add(childArt.htmlChildArtEditorial)
  if (extras.content && enableColumnizer) extras.close()
  const text = clearHtml(html.replace(LAST_LINE_BREAK, ''), tags)
  return text + (tags.tagsAdsBottom[0] ?? '') + extrasBlock(index, index, extras.content)
}

/** The whole story as one text, with one block behind it. */
function mergeAll(record: TagsRecord, jumps: string): string {
  const { html, tags, childArt } = record
  const text = (tags.tagsAdsTop[0] ?? '') + clearHtml(html, tags) + (tags.tagsAdsBottom[0] ?? '')
  const { htmlChildArtGraphic: graphics, htmlChildArtEditorial: editorials } = childArt
  const { tagsImg, tagsContinue, tagsQuote } = tags
  const hasExtras = [graphics, jumps, ...tagsImg, ...tagsContinue, ...tagsQuote].some(Boolean)
  if (!hasExtras) return text

  const extras = new Extras(jumps + tagsContinue.join(''))
  extras.add(tagsQuote.join(''))
  const pictures = picturesBesideQuotes(record)
  extras.add([graphics, pictures].filter(Boolean).join('<br/>'))
  extras.add(editorials)
  if (jumps && !extras.hasSeparator) extras.close()
  return text + extrasBlock('', 0, extras.content)
}

/** What belongs to a text, in groups. */
class Extras {
  hasSeparator = false

  constructor(public content = '') {}

  add(group: string): void {
    if (!group) return
    if (this.content) this.close()
    this.content += group
  }

  close(): void {
    this.content += SEPARATOR
    this.hasSeparator = true
  }
}

function extrasBlock(name: string | number, index: number, content = '', behind = ''): string {
  const inner = `<div id="scrollMergeADD" class="dontsplit attr${index}">${content}</div>`
  return `<div id="ArtADD${name}">${inner}${behind}</div>`
}

/** A picture in a quote moves with the quote. */
function picturesBesideQuotes({ html, htmlImgAndCaption, tags }: TagsRecord): string {
  if (tags.tagsQuote.length === 0) return htmlImgAndCaption
  const quotes = Array.from(html.matchAll(REGEX_TAGS.QUOTE), ({ index, 0: quote }) => [
    index,
    index + quote.length,
  ])
  return Array.from(html.matchAll(REGEX_TAGS.IMAGE)).reduce((blocks, { index: place, 0: picture }, index) => {
    const isQuoted = quotes.some(([start = 0, end = 0]) => start <= place && place < end)
    if (!isQuoted) return blocks
    const start = pictureBlock(index)
    return blocks.replace(`${start}${picture}</div>`, '').replace(start + picture, () => start)
  }, htmlImgAndCaption)
}
