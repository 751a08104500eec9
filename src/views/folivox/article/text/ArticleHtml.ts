/**
 * Makes the web document of an article out of its stored markup. The steps work on markup as text: call them in this order,
 * from anywhere but this folder.
 */
import { applyMergeArtToHTML, moveMediaOnTop } from './chain/mergeArticles'
import { getTagsFromHTML } from './chain/tags'
import { manipulateArticleContent } from './document/articleDocument'
import { applyDesktopLayout } from './document/desktopLayout'
import { manipulateLastColumnContent } from './document/extrasDocument'
import { addInStoryAdsToHtml } from './document/inStoryAds'
import { extractLinks } from './markup/links'
import { REGEX_TAGS } from './markup/patterns'
import { addImageActionUrlOnArticlesChain } from './markup/pictureActions'
import { getBaseText, stripHTMLTags } from './markup/repair'
import { getAllImages, getBiggestImage, removeTagBySrc } from './pictures/articlePictures'
import { addCaptionToImages } from './pictures/captions'
import { describePictures } from './pictures/pictureTexts'

export const ArticleHtml = {
  REGEX_TAGS,
  stripHTMLTags,
  getBaseText,
  getTagsFromHTML,

  extractLinks,
  applyMergeArtToHTML,
  moveMediaOnTop,
  addInStoryAdsToHtml,
  addImageActionUrlOnArticlesChain,
  getAllImages,
  getBiggestImage,
  addCaptionToImages,
  describePictures,
  manipulateLastColumnContent,
  manipulateArticleContent,
  applyDesktopLayout,
  removeTagBySrc,
}
