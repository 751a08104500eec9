/**
 * A story that goes on over several pages is read in one text. The paper chooses how its parts are laid out: as they are
 * stored, as one text, or each with a block of what belongs to it, such as its pictures and the links to the other parts.
 */
import { type ChildNode, cloneNode, type Document, type Element, isTag } from 'domhandler'
import { MERGE_ARTICLES_TYPES } from '../../../../../lib/config/paperSetupConstants'
import type { EPaperArticle } from '../../../../../lib/store/model/EPaperArticle'
import { append, newElement, newNodes, take } from '../markup/nodes'
import { addImageActionUrlOnArticlesChain, type PictureSource } from '../markup/pictureActions'
import { takeParts } from '../markup/story'
import { getChildArts } from './childArticles'
import { calculateMidAdsPosition } from './middleAd'
import { replacePageJumps } from './pageJumps'
import { getTagsFromHTML, type Tags } from './tags'

const { NORMAL, MERGED, ONLY_FIRST, PAGE_REFS } = MERGE_ARTICLES_TYPES

export type MergeOptions = PictureSource & {
  /** A `MERGE_ARTICLES_TYPES` value. Papers can send others, which leave the text as it is. */
  mergeArticles: number
  calculateMidAds?: boolean
}

export function applyMergeArtToHTML(story: Document, article: EPaperArticle, options: MergeOptions): void {
  const { edition, mergeArticles, calculateMidAds } = options
  const chain = edition.getChainOfArticle(article)
  const parts = takeParts(story)
  if (calculateMidAds) parts.forEach(calculateMidAdsPosition)
  const isWhole = parts.length === 1
  const [first] = parts

  switch (mergeArticles) {
    case NORMAL:
      addImageActionUrlOnArticlesChain(chain, article, parts, options)
      break

    case MERGED:
      addImageActionUrlOnArticlesChain(chain, article, parts, options)
      mergeAll(story, parts, article, chain, options)
      return

    case ONLY_FIRST: {
      const [start] = chain
      if (isWhole || start) addImageActionUrlOnArticlesChain(isWhole ? [] : chain, article, [first], options)
      if (isWhole)
        append(first, [extrasBlock('_0', 0, [], getChildArts(article, options).htmlChildArtEditorial)])
      else if (start) moveMediaOnTop(first, 0, start, start, options)
      parts.slice(1).forEach((part, i) => {
        append(part, [extrasBlock(`_${i + 1}`, i + 1)])
      })
      break
    }

    case PAGE_REFS: {
      addImageActionUrlOnArticlesChain(isWhole ? [] : chain, article, parts, options)
      const tags = parts.map((part, i) => {
        const own = isWhole ? article : chain[i]
        // The page on which the story went on may have gone: its text has not.
        return own && moveMediaOnTop(part, i, own, isWhole ? article : chain[i - 1], options)
      })
      append(story, tags.flatMap(tags => tags?.tagsAdsTop ?? []).slice(0, 1))
      // Advertisements for the end of the text stand behind its pictures, too.
      if (isWhole)
        append(
          first,
          (tags[0]?.tagsAdsBottom ?? []).slice(0, 1).map(slot => cloneNode(slot)),
        )
      break
    }
  }
  parts.forEach((part, i) => {
    append(story, [...(i > 0 ? [newElement('hr', {})] : []), ...part.children])
  })
}

/** One part of a story, with a block of all that belongs to it behind it. */
function moveMediaOnTop(
  part: Document,
  index: number,
  article: EPaperArticle,
  /** Whose links to the other parts are shown. */
  pjArticle: EPaperArticle | undefined,
  options: MergeOptions,
): Tags {
  const { edition, mergeArticles } = options
  const tags = getTagsFromHTML(part)
  const childArt = getChildArts(article, options)
  const jumps = replacePageJumps(edition, pjArticle ? [pjArticle] : [], mergeArticles, index)
  const groups = [
    newNodes(jumps.join('')),
    tags.tagsQuote,
    tags.tagsImg,
    childArt.htmlChildArtGraphic,
    childArt.htmlChildArtEditorial,
  ]
  const extras = separated(groups)
  takeLastBreak(part)
  append(part, [...tags.tagsAdsBottom.slice(0, 1), extrasBlock(index, index, extras)])
  return tags
}

/** The whole story as one text, with one block behind it. */
function mergeAll(
  story: Document,
  parts: readonly Document[],
  article: EPaperArticle,
  chain: readonly EPaperArticle[],
  options: MergeOptions,
): void {
  const jumps =
    parts.length > 1 && chain.length > 0 ? replacePageJumps(options.edition, chain, MERGED, 0) : []
  parts.forEach((part, i) => {
    const isFollowed = i < parts.length - 1
    // Lines without a line break before them are the author's.
    const isContinued = isFollowed && takeLastBreak(part)
    append(story, [...part.children, ...(isFollowed && !isContinued ? [newElement('hr', {})] : [])])
  })
  const { tagsAdsTop, tagsAdsBottom, tagsContinue, tagsQuote, tagsImg } = getTagsFromHTML(story)
  const { htmlChildArtGraphic: graphics, htmlChildArtEditorial: editorials } = getChildArts(article, options)
  const pictures =
    graphics.length > 0 && tagsImg.length > 0
      ? [...graphics, newElement('br', {}), ...tagsImg]
      : [...graphics, ...tagsImg]
  const groups = [[...newNodes(jumps.join('')), ...tagsContinue], tagsQuote, pictures, editorials]
  const extras = separated(groups)
  if (jumps.length > 0 && groups.filter(({ length }) => length > 0).length === 1) extras.push(separator())
  const text = [...story.children]
  append(story, [...tagsAdsTop.slice(0, 1), ...text, ...tagsAdsBottom.slice(0, 1)])
  if (extras.length > 0) append(story, [extrasBlock('', 0, extras)])
}

const separator = () => newElement('div', { class: 'hr' })

/** In groups with something in them. */
const separated = (groups: readonly ChildNode[][]): ChildNode[] =>
  groups.filter(({ length }) => length > 0).flatMap((group, i) => (i > 0 ? [separator(), ...group] : group))

/** The end of an article that goes on elsewhere. */
function takeLastBreak({ lastChild }: Document): boolean {
  const isBreak = lastChild !== null && isTag(lastChild) && lastChild.name === 'br'
  if (isBreak) take([lastChild])
  return isBreak
}

function extrasBlock(
  name: string | number,
  index: number,
  content: readonly ChildNode[] = [],
  behind: readonly ChildNode[] = [],
): Element {
  const inner = newElement('div', { id: 'scrollMergeADD', class: `dontsplit attr${index}` }, ...content)
  return newElement('div', { id: `ArtADD${name}` }, inner, ...behind)
}
