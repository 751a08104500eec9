/** The pictures of an article's text: its gallery, and the one that may stand above the text. */
import { type AnyNode, type Element, isTag } from 'domhandler'
import { DomUtils } from 'htmlparser2'
import { MERGE_ARTICLES_TYPES } from '../../../../../lib/config/paperSetupConstants'
import { StringUtils } from '../../../../../lib/utils/StringUtils'
import type { EPaperArticleImage } from './EPaperArticleImage'

/** In pixels. Smaller pictures are ornaments. */
const MIN_SIDE = 40
const DEFAULT_WIDTH = 200
/** How much of the width the biggest picture has to fill. */
const MIN_PART_OF_WIDTH = 0.9

export const findPicture = (nodes: AnyNode[], src: string): Element | null =>
  DomUtils.findOne(({ attribs }) => attribs.src === src, nodes)

export const hasClass = ({ attribs }: Element, name: string): boolean =>
  (attribs.class ?? '').split(/\s+/).includes(name)

export function getAllImages(html: string, defaultWidth = DEFAULT_WIDTH): EPaperArticleImage[] {
  const elements = DomUtils.getElementsByTagName(
    'img',
    StringUtils.parseFromString(html, 'text/html').children,
  )
  const images = elements
    .map(describe)
    .filter(image => image.qrCode || (isLongSide(image.width) && isLongSide(image.height)))
  const area = ({ width, height }: EPaperArticleImage) => width * height
  const biggest = images
    .filter(({ width }) => width > MIN_PART_OF_WIDTH * defaultWidth)
    .filter(image => !image.childArt && !image.inline)
    .reduce<EPaperArticleImage | undefined>(
      (best, image) => (best && area(best) >= area(image) ? best : image),
      undefined,
    )
  if (biggest) biggest.biggestImage = true
  return images
}

const isLongSide = (length: number) => length > MIN_SIDE

function describe({ attribs, parent }: Element): EPaperArticleImage {
  return {
    url: attribs.src ?? '',
    hrUrl: attribs.hrsrc ?? '',
    width: Number.parseInt(attribs.width ?? '', 10),
    height: Number.parseInt(attribs.height ?? '', 10),
    biggestImage: false,
    caption: '',
    tag: parent ? StringUtils.nodeToMarkup(parent) : '',
    childArt: attribs.isChildArt !== undefined,
    inline: attribs.class?.includes('imgInline') ?? false,
    qrCode: attribs.qrcode !== undefined,
  }
}

export function getBiggestImage(images: readonly EPaperArticleImage[] = []): EPaperArticleImage | undefined {
  return images.find(image => image.biggestImage)
}

/** Takes a picture out that is shown elsewhere, and the line above it when nothing else was below that line. */
export function removeTagBySrc(html: string, src: string, mergeArticles?: number): string {
  const document = StringUtils.parseFromString(html, 'text/html')
  const blocks = DomUtils.findAll(
    element => hasClass(element, 'imgArt') && hasClass(element, 'dontsplit'),
    document.children,
  )
  const picture = findPicture(document.children, src)
  if (picture) {
    const isAlone = mergeArticles === MERGE_ARTICLES_TYPES.NORMAL || !picture.parent || !isTag(picture.parent)
    DomUtils.removeElement(isAlone ? picture : (picture.parent as Element))
    const [block] = blocks
    if (block && blocks.length === 1) removeLineBefore(block)
  }
  return StringUtils.nodeToMarkup(document)
}

function removeLineBefore(block: Element) {
  let node = block.prev
  while (node && StringUtils.nodeToMarkup(node).trim() === '') node = node.prev
  if (node && isTag(node) && node.attribs.class?.includes('hr')) DomUtils.removeElement(node)
}

/** Whether a node of an article's extras is shown elsewhere: a link to another part of the story, or this content. */
export function skipNodeByAttrOrContent(node: AnyNode, content?: string): boolean {
  if (!isTag(node)) return false
  const values = Object.values(node.attribs)
  if (values.length === 0) return false
  if (values.some(value => /pageJump|scrollpageToContinue/.test(value))) return true
  return Boolean(content) && StringUtils.decodeHTML(StringUtils.nodeToMarkup(node)).includes(content ?? '')
}
