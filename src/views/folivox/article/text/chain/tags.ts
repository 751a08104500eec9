/** Takes an article's text apart: what the merged layouts move to other places, and what stays. */
import { getActivePSetup } from '../../../../../lib/core/Services'
import type { Edition } from '../../../../../lib/store/model/Edition'
import type { EPaperArticle } from '../../../../../lib/store/model/EPaperArticle'
import { REGEX_TAGS } from '../markup/patterns'
import { allMatches } from '../markup/repair'
import { type ChildArts, getChildArts } from './childArticles'

const LISTS = {
  tagsImg: REGEX_TAGS.IMAGE,
  tagsMainTitle: REGEX_TAGS.MAINTITLE,
  tagsContinue: REGEX_TAGS.CONTINUE,
  tagsParagraph: REGEX_TAGS.PARAGRAPH,
  tagsAdsTop: REGEX_TAGS.ADS_TOP,
  tagsAdsMiddle: REGEX_TAGS.ADS_MIDDLE,
  tagsPagejump: REGEX_TAGS.PAGEJUMP,
  tagsAdsBottom: REGEX_TAGS.ADS_BOTTOM,
  tagsQuote: REGEX_TAGS.QUOTE,
  tagsByline: REGEX_TAGS.BYLINE,
}

/** The markup of the elements, in their order. */
export type Tags = Record<keyof typeof LISTS, string[]>

export type TagsRecord = {
  /** The text in one line. */
  html: string
  /** A block for each picture. */
  htmlImgAndCaption: string
  tags: Tags
  childArt: ChildArts
}

/** Moved elsewhere by the merged layouts, or of no use in them. */
const MOVED = [
  REGEX_TAGS.IMAGE,
  REGEX_TAGS.CONTINUE,
  REGEX_TAGS.PARAGRAPH,
  REGEX_TAGS.BR_HR,
  REGEX_TAGS.PAGEJUMP,
  REGEX_TAGS.ADS_TOP,
  REGEX_TAGS.ADS_BOTTOM,
  REGEX_TAGS.QUOTE,
]

export function getTagsFromHTML(
  html: string,
  edition: Edition,
  article: EPaperArticle | undefined,
  secret: string | undefined,
  isOnline: boolean,
): TagsRecord {
  const lists = Object.entries(LISTS).map(([name, pattern]) => [name, allMatches(html, pattern)])
  const tags: Tags = Object.fromEntries(lists)
  const line = html.replace(REGEX_TAGS.NEW_LINE, '')
  return {
    html: line,
    htmlImgAndCaption: mergeImgAndCaption(line, tags.tagsImg, tags.tagsParagraph),
    tags,
    childArt: getChildArts(article, { edition, secret, isOnline }),
  }
}

export const getTagsImgFromHTML = (html = ''): string[] => allMatches(html, REGEX_TAGS.IMAGE)

/** The text without what is shown beside it. */
export function clearHtml(html = '', tags: Partial<Tags> = {}): string {
  const text = MOVED.reduce((text, pattern) => text.replace(pattern, ''), html)
  return fixByline(text, tags.tagsByline)
}

/** Puts authors between lines, as a group when several stand together. */
export function fixByline(html = '', tagsByline: readonly string[] = []): string {
  const hasLines = getActivePSetup().enableArticleBylineHRs
  let output = ''
  let rest = html
  let isInGroup = false
  for (const byline of tagsByline) {
    const place = rest.indexOf(byline)
    if (place < 0) continue
    const before = rest.slice(0, place)
    rest = rest.slice(place + byline.length)
    const isLast = rest.search(REGEX_TAGS.BYLINE) !== 0
    output += before
    if (hasLines) {
      if (!isInGroup) output += '<hr class="hrbyline hrbylinetop"/>'
      output += byline
      if (isLast) output += '<hr class="hrbyline hrbylinebottom"/>'
    } else {
      output += isLast ? byline.replace(/<\/p>$/, '<div class="hrByline"></div></p>') : byline
    }
    isInGroup = !isLast
  }
  return output + rest
}

/** A picture's caption stands behind it; that of the first one may also stand before it. */
export function mergeImgAndCaption(
  html = '',
  tagsImg: readonly string[] = [],
  tagsParagraph: readonly string[] = [],
): string {
  let end = 0
  const blocks = tagsImg.map((picture, index) => {
    const start = html.indexOf(picture, end)
    if (start >= 0) end = start + picture.length
    const caption = tagsParagraph.findLast(
      text =>
        start >= 0 && (html.startsWith(text, end) || (index === 0 && html.slice(0, start).endsWith(text))),
    )
    return `${pictureBlock(index)}${picture}${caption ?? ''}</div>`
  })
  return blocks.join('')
}

/** Where the block of a picture begins. */
export const pictureBlock = (index: number): string => `<div id="imgArt${index}" class="imgArt dontsplit">`
