/** The pictures of an article's text: its gallery, and the one that may stand above the text. */
import { type AnyNode, type Document, type Element, isTag } from 'domhandler'
import { DomUtils } from 'htmlparser2'
import { StringUtils } from '../../../../../lib/utils/StringUtils'
import { elementsNamed, elementsOfClass, hasClass, neighbour, take } from '../markup/nodes'
import { containerOf, isInline, MIN_SIDE } from '../markup/story'
import type { EPaperArticleImage } from './EPaperArticleImage'

const DEFAULT_WIDTH = 200
/** How much of the width the biggest picture has to fill. */
const MIN_PART_OF_WIDTH = 0.9

/** Where they stand, with them. They come in the order of the story, in which one picture can stand twice. */
export function placesOf(
  story: Document,
  images: readonly EPaperArticleImage[],
): [EPaperArticleImage, Element][] {
  const elements = elementsNamed(story, 'img')
  return images.flatMap(image => {
    const place = elements.findIndex(({ attribs }) => attribs.src === image.url)
    const element = elements.splice(0, place + 1).at(-1)
    return element ? [[image, element]] : []
  })
}

export function getAllImages(
  story: Document,
  defaultWidth = DEFAULT_WIDTH,
  /** The biggest picture is one of these, if any of them is big enough. */
  preferred: ReadonlySet<Element> = new Set(),
): EPaperArticleImage[] {
  const all = elementsNamed(story, 'img')
    .map(element => ({ element, image: describe(element) }))
    .filter(({ image }) => image.qrCode || (image.width > MIN_SIDE && image.height > MIN_SIDE))
  const big = all.filter(
    ({ image }) => image.width > MIN_PART_OF_WIDTH * defaultWidth && !image.childArt && !image.inline,
  )
  const biggest =
    biggestOf(big.filter(({ element }) => preferred.has(element)).map(({ image }) => image)) ??
    biggestOf(big.map(({ image }) => image))
  if (biggest) biggest.biggestImage = true
  return all.map(({ image }) => image)
}

/** The first one of those of a size. */
const biggestOf = (images: readonly EPaperArticleImage[]) =>
  [...images].sort((a, b) => b.width * b.height - a.width * a.height).at(0)

function describe(element: Element): EPaperArticleImage {
  const { attribs, parent } = element
  return {
    url: attribs.src ?? '',
    hrUrl: attribs.hrsrc ?? '',
    width: Number.parseInt(attribs.width ?? '', 10),
    height: Number.parseInt(attribs.height ?? '', 10),
    biggestImage: false,
    caption: '',
    tag: parent && isTag(parent) ? StringUtils.nodeToMarkup(parent) : '',
    childArt: attribs.ischildart !== undefined,
    inline: isInline(element),
    qrCode: attribs.qrcode !== undefined,
  }
}

export function getBiggestImage(images: readonly EPaperArticleImage[] = []): EPaperArticleImage | undefined {
  return images.find(image => image.biggestImage)
}

/** Takes a picture out that is shown elsewhere, and the line above it when nothing else was below that line. */
export function removeTagBySrc(story: Document, src: string): void {
  const picture = elementsNamed(story, 'img').find(({ attribs }) => attribs.src === src)
  if (!picture) return
  take([containerOf(picture)])
  const [block, ...others] = elementsOfClass(story, 'imgArt')
  const line = block && others.length === 0 ? neighbour(block, 'prev') : null
  if (hasClass(line, 'hr')) take([line])
}

/** Whether a node of an article's extras is shown elsewhere: a link to another part of the story, or this picture. */
export function skipNodeByAttrOrContent(node: AnyNode, src?: string): boolean {
  if (!isTag(node)) return false
  const isJump = Object.values(node.attribs).some(value => /pageJump|scrollpageToContinue/.test(value))
  return isJump || (!!src && DomUtils.existsOne(({ attribs }) => attribs.src === src, [node]))
}
