/** The document of the panel below an article: its pictures, quotes and other extras, without what is shown elsewhere. */
import { type ChildNode, cloneNode, Document, type Element, isTag } from 'domhandler'
import { DomUtils } from 'htmlparser2'
import type { EPaperArticle } from '../../../../../lib/store/model/EPaperArticle'
import * as scripts from '../../../../shared/webview/articleScripts'
import { hasClass, isBlank, take } from '../markup/nodes'
import { skipNodeByAttrOrContent } from '../pictures/articlePictures'
import type { EPaperArticleImage } from '../pictures/EPaperArticleImage'
import type { ArticleCss, ArticleDocumentOptions } from './ArticleDocumentOptions'
import { define, documentMarkup, script } from './documentMarkup'
import { NO_ARTICLE_TEXT_SELECTION_CSS } from './stylesheet'

export function manipulateLastColumnContent(
  story: Document,
  css: ArticleCss,
  options: ArticleDocumentOptions,
  /** The first of the story. */
  article: EPaperArticle,
  /** The place of the viewed article in its story. */
  articleIndex = 0,
  /** Shown above the text. */
  biggestImage?: EPaperArticleImage,
): { html: string; artAddIndex: number } {
  const all = DomUtils.findAll(({ attribs }) => /^ArtADD\d+$/.test(attribs.id ?? ''), story.children)
  const firstShown = article.isParent() ? articleIndex + 1 : 0
  const blocks: Element[] = []
  let artAddIndex = -1
  for (const found of all) {
    const index = Number(found.attribs.id?.slice('ArtADD'.length))
    // The article shows them too.
    const block = cloneNode(found, true)
    const inner = block.children.find(isTag)
    if (index < firstShown || !inner) continue
    removeShownElsewhere(inner, biggestImage?.url)
    if (inner.children.length === 0) continue
    blocks.push(block)
    artAddIndex = index
  }
  if (blocks.length === 0) return { html: '', artAddIndex }

  const document = documentMarkup(css, options, {
    text: new Document(blocks),
    styles: NO_ARTICLE_TEXT_SELECTION_CSS(),
    attributes: ' onclick="lastColumnPress()"',
    scripts: [
      script(scripts.makeLegible()),
      define({ lastColumnPress: scripts.lastColumnPress }),
      define(
        {
          openGallery: scripts.openGallery,
          showImageOptions: scripts.showImageOptions,
          saveImages: scripts.saveImages,
          retrieveImage: scripts.retrieveImage,
          replaceImgSrcWithBase64: scripts.replaceImgSrcWithBase64,
          handleImageError: scripts.handleImageError,
        },
        // Online, the article itself has them kept.
        options.isOnline ? '' : 'saveImages();',
      ),
    ],
  })
  return { html: document, artAddIndex }
}

/** Together with the line breaks and separators behind it. */
function removeShownElsewhere(block: Element, picture?: string): void {
  let isBehindRemoved = false
  for (const node of [...block.children]) {
    const isRemoved = skipNodeByAttrOrContent(node, picture)
    if (isRemoved || isBlank(node) || (isBehindRemoved && isBreak(node))) take([node])
    else isBehindRemoved = false
    isBehindRemoved ||= isRemoved
  }
}

const isBreak = (node: ChildNode) => isTag(node) && (/^[bh]r$/.test(node.name) || hasClass(node, 'hr'))
