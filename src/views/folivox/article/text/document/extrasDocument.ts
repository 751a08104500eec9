/** The document of the panel below an article: its pictures, quotes and other extras, without what is shown elsewhere. */
import { type AnyNode, type Element, isTag } from 'domhandler'
import { DomUtils } from 'htmlparser2'
import type { EPaperArticle } from '../../../../../lib/store/model/EPaperArticle'
import { StringUtils } from '../../../../../lib/utils/StringUtils'
import * as scripts from '../../../../shared/webview/articleScripts'
import { skipNodeByAttrOrContent } from '../pictures/articlePictures'
import type { EPaperArticleImage } from '../pictures/EPaperArticleImage'
import type { ArticleCss, ArticleDocumentOptions } from './ArticleDocumentOptions'
import { define, documentMarkup } from './documentMarkup'
import { NO_ARTICLE_TEXT_SELECTION_CSS } from './stylesheet'

export function manipulateLastColumnContent(
  html: string,
  css: ArticleCss,
  options: ArticleDocumentOptions,
  /** The first of the story. */
  article: EPaperArticle,
  /** The place of the viewed article in its story. */
  articleIndex = 0,
  /** Shown above the text. */
  biggestImage?: EPaperArticleImage,
): { html: string; artAddIndex: number } {
  const { children } = StringUtils.parseFromString(html, 'text/html')
  const lines = DomUtils.getElementsByTagName('hr', children).length
  const blocks: string[] = []
  let artAddIndex = -1
  for (let i = article.isParent() ? articleIndex + 1 : 0; i <= lines; i++) {
    const block = DomUtils.getElementById(`ArtADD${i}`, children)
    const inner = block?.children.find(isTag)
    if (!block || !inner) continue
    removeShownElsewhere(inner, biggestImage?.url)
    if (inner.children.length === 0) continue
    blocks.push(StringUtils.nodeToMarkup(block))
    artAddIndex = i
  }
  if (blocks.length === 0) return { html: '', artAddIndex }

  const document = documentMarkup(css, options, {
    text: blocks.join(''),
    styles: NO_ARTICLE_TEXT_SELECTION_CSS(),
    attributes: ' onclick="lastColumnPress()"',
    scripts: [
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
    if (isRemoved || (isBehindRemoved && isBreak(node))) DomUtils.removeElement(node)
    else if (StringUtils.nodeToMarkup(node).trim() === '') DomUtils.removeElement(node)
    else isBehindRemoved = false
    isBehindRemoved ||= isRemoved
  }
}

function isBreak(node: AnyNode): boolean {
  return (
    (isTag(node) && /^[bh]r$/i.test(node.name)) || StringUtils.nodeToMarkup(node).includes('div class="hr"')
  )
}
