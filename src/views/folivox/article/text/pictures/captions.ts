/**
 * Finds the captions of pictures. Papers mark them as such; where one doesn't, a short text right behind a picture is taken
 * for its caption.
 */
import { type Element, isTag } from 'domhandler'
import { DomUtils } from 'htmlparser2'
import { StringUtils } from '../../../../../lib/utils/StringUtils'
import { REGEX_TAGS } from '../markup/patterns'
import { getInBetweenIndex } from '../markup/repair'
import { findPicture, hasClass } from './articlePictures'
import type { EPaperArticleImage } from './EPaperArticleImage'

/** A caption has more and fewer characters than these. */
const TOO_SHORT = 1
const TOO_LONG = 360

const NEXT_ARTICLE = '<br/><hr/>'

/** From the first character to the one behind the last. */
type Range = [start: number, end: number]

type Caption = { words: string; place?: Range }

const NONE: Caption = { words: '' }

/** 0 finds the captions only, 1 also takes that of the biggest picture out of the text, 2 those of all. */
export function addCaptionToImages(
  html = '',
  images: readonly EPaperArticleImage[] = [],
  removeCaption: 0 | 1 | 2 = 0,
): string {
  let text = html
  let parsed = parse(html)
  for (const image of images) {
    const found = findCaption(parsed, image.url)
    image.caption = found ? StringUtils.decodeHTML(found.words).trim() : ''
    if (found && (removeCaption === 2 || (removeCaption === 1 && image.biggestImage))) {
      text = without(parsed.text, found.place)
      parsed = parse(text)
    }
  }
  return text
}

/** A picture without a source has no caption. */
export function getCaptionFromHtml(html = '', src = ''): { newHtml: string; caption: string } {
  const parsed = parse(html)
  const found = findCaption(parsed, src)
  if (!found) return { newHtml: html.replace(REGEX_TAGS.NEW_LINE, ''), caption: '' }
  return { newHtml: without(parsed.text, found.place), caption: StringUtils.decodeHTML(found.words) }
}

/** The nodes know their places in the text. */
function parse(html: string) {
  const text = StringUtils.serializeHtml(html.replace(REGEX_TAGS.NEW_LINE, ''))
  return { text, nodes: StringUtils.parseFromString(text, 'text/html').children }
}

function without(text: string, [start, end]: Range = [0, 0]): string {
  return text.slice(0, start) + text.slice(end)
}

const startOf = ({ startIndex }: Element) => startIndex ?? 0
const endOf = ({ endIndex }: Element) => (endIndex ?? 0) + 1

function findCaption({ text, nodes }: ReturnType<typeof parse>, src: string): Caption | undefined {
  const picture = src && findPicture(nodes, src)
  if (!picture) return undefined
  const container = picture.parent
  if (!container || !isTag(container)) return NONE

  const from = endOf(container)
  const marked = DomUtils.findAll(element => hasClass(element, 'paragraph'), nodes)
  const next = marked.find(element => startOf(element) > startOf(container))
  const reach = marked.length > 0 ? text.slice(from, next ? startOf(next) : from) : text.slice(from)
  const border = getInBetweenIndex(reach)
  if (next && border < 0) return { words: DomUtils.textContent(next), place: [startOf(next), endOf(next)] }
  return textBehind(text, from, border < 0 ? text.length : from + border)
}

/** The text right behind the picture, if it is short. What follows belongs to the article. */
function textBehind(text: string, from: number, border: number): Caption {
  for (const [start, end] of pieces(text, from, endOfTexts(text, from, border))) {
    const { children } = StringUtils.parseFromString(text.slice(start, end), 'text/html')
    const words = DomUtils.textContent(children).trim()
    const isPicture = DomUtils.getElementsByTagName('img', children).length > 0
    if (!words && !isPicture) continue
    const isCaption = !isPicture && words.length > TOO_SHORT && words.length < TOO_LONG
    return isCaption ? { words, place: [start, end] } : NONE
  }
  return NONE
}

/** Where the texts end that may be a caption: with the article, or before the first paragraph that is no plain text. */
function endOfTexts(text: string, from: number, border: number): number {
  const nextArticle = text.indexOf(NEXT_ARTICLE, from)
  const end = nextArticle < 0 ? border : Math.min(nextArticle, border)
  const nodes = StringUtils.parseFromString(text.slice(from, end), 'text/html').children
  const paragraphs = DomUtils.getElementsByTagName('p', nodes)
  const other = paragraphs.findIndex(({ attribs }) => attribs.class !== 'abody')
  const paragraph = paragraphs[other]
  if (paragraphs.length === 0 || other === 0) return from
  return paragraph ? from + startOf(paragraph) : end
}

/** The contents of paragraphs, and what stands between them. */
function* pieces(text: string, from: number, to: number): Generator<Range> {
  let last = from
  for (const { index, 0: match, indices } of text.slice(from, to).matchAll(REGEX_TAGS.P_CONTENT)) {
    const [start = 0, end = 0] = indices?.[1] ?? []
    yield [last, from + index]
    yield [from + start, from + end]
    last = from + index + match.length
  }
  yield [last, to]
}
