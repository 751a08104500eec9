/**
 * Articles that belong to another one on the same page: tables and drawings, which are cut from the printed page, and short
 * texts. They are shown among the article's pictures.
 */
import type { ChildNode, Document } from 'domhandler'
import { FolivoxAJAX } from '../../../../../lib/core/FolivoxAJAX'
import { getActivePSetup } from '../../../../../lib/core/Services'
import { FolivoxUtils } from '../../../../../lib/store/FolivoxUtils'
import type { EPaperArticle } from '../../../../../lib/store/model/EPaperArticle'
import type { Page } from '../../../../../lib/store/model/Page'
import { scriptLiteral } from '../../../../../lib/utils/scriptLiteral'
import { keptPictureSource } from '../articleFiles'
import { attributeText, callAttribute } from '../markup/attributes'
import { elementsNamed, newElement, newNodes, take } from '../markup/nodes'
import { type PictureSource, replaceImageUrlWithAction } from '../markup/pictureActions'
import { readStory } from '../markup/story'

/**
 * The groups stay apart because the layouts place them differently: the merged one puts graphics
 * in front of the article's own pictures and texts in a group behind them.
 */
export type ChildArts = { htmlChildArtGraphic: ChildNode[]; htmlChildArtEditorial: ChildNode[] }

const CENTERED = 'style="text-align: center;"'

/**
 * Looked up with the whole class attribute, so an element with a second class is left as it is.
 * Body text keeps `abody` beside its new class.
 */
const CHILD_CLASSES: Record<string, string> = {
  maintitle: 'maintitleChild',
  abody: 'abody abodyChild',
  subtitle: 'subtitleChild',
}

export function getChildArts(article: EPaperArticle | undefined, source: PictureSource): ChildArts {
  const { page, articles } = source.edition.getChildArts(article)
  // Without a page the result is empty for both kinds. Otherwise the children keep the order in
  // which the edition gives them.
  const write = (areTexts: boolean, nodesOf: (page: Page, child: EPaperArticle) => ChildNode[]) =>
    page ? articles.filter(child => child.isText() === areTexts).flatMap(child => nodesOf(page, child)) : []
  return {
    htmlChildArtGraphic: write(false, (page, child) => newNodes(getDontSplitChildArt(page, child, source))),
    htmlChildArtEditorial: write(true, (page, child) => {
      // Pictures are handled while the nodes still stand in their parsed text, since the next step
      // puts them into a new element.
      const text = readStory(child.getHtml())
      replaceImageUrlWithAction(text, page, source)
      return getDontSplitChildArtEditorial(text)
    }),
  }
}

function getDontSplitChildArt(
  page: Page,
  child: EPaperArticle,
  { edition, secret, isOnline }: PictureSource,
): string {
  const { boxesString, maxX, maxY, medDpi } = FolivoxUtils.getChildArtPrintImageInfo(child)
  const [issue, xmlId] = [edition.getIssue(), child.getXmlId()]
  const [filename, filetime] = [page.getFilename(), page.getModifyTime()]
  // The arguments are spread from tuples: `as const` keeps their number and types, which a plain
  // array would lose.
  const url = FolivoxAJAX.getChildArtImageUrl(
    getActivePSetup(),
    ...([issue, xmlId, boxesString, medDpi, maxX, maxY] as const),
    ...([filename, filetime, secret] as const),
  )
  const image = `childart_${xmlId}.jpg`
  const picture = [edition.getPaper(), issue, edition.getEdition(), filename, image, filetime]
  // Two layers of quoting follow each other: each value becomes a script literal here, and the
  // whole call is then escaped for its attribute. The order is that of the arguments after `this`
  // in both calls below.
  const names = picture.map(scriptLiteral).join(', ')
  const kept = attributeText(keptPictureSource(edition, filename, image))
  // Online, the kept copy is offered in `srcset` and the call to save it lies in `data-save`.
  // Otherwise only a call to retrieve it is written. Neither data attribute runs by itself.
  const keeping = isOnline
    ? `srcset="${kept}" data-save="${attributeText(`saveImage(this, ${names})`)}"`
    : `data-retrieve="${attributeText(`retrieveImage(this, ${names})`)}"`
  return (
    `<div class="dontsplit" ${CENTERED}><p onclick="${callAttribute('openGallery', url)}">` +
    `<img src="${attributeText(url)}" width="${maxX}" height="${maxY}" isChildArt ${keeping}/></p></div>`
  )
}

/** Its titles are smaller than the article's own, and it has no advertisements. */
export function getDontSplitChildArtEditorial(text: Document): ChildNode[] {
  // Nothing is returned for an empty text, so the caller's group stays empty and gets no dividing
  // line.
  if (text.children.length === 0) return []
  for (const element of elementsNamed(text, 'p')) {
    const { id = '', class: name = '' } = element.attribs
    const childClass = CHILD_CLASSES[name]
    // The prefix covers the top, middle and bottom slots, whose ids would otherwise occur a second
    // time beside the article's own.
    if (id.startsWith('articleAds_')) take([element])
    else if (childClass) element.attribs.class = childClass
  }
  const inner = newElement('div', { style: 'position:relative;' }, ...text.children)
  return [newElement('div', { class: 'dontsplit', style: 'text-align: center;' }, inner)]
}
