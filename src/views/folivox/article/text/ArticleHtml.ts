/**
 * Makes the web document of an article out of its stored markup. `readStory` parses it; the steps change that tree: call them
 * in this order, from anywhere but this folder. The documents are written from it at the end.
 */
import { applyMergeArtToHTML } from './chain/mergeArticles'
import { manipulateArticleContent } from './document/articleDocument'
import { hasPictures } from './document/desktopLayout'
import { manipulateLastColumnContent } from './document/extrasDocument'
import { addInStoryAdsToHtml } from './document/inStoryAds'
import { extractLinks } from './markup/links'
import { picturesOfFirstPart, readStory } from './markup/story'
import { getAllImages, getBiggestImage, removeTagBySrc } from './pictures/articlePictures'
import { addCaptionToImages } from './pictures/captions'
import { describePictures } from './pictures/pictureTexts'

export const ArticleHtml = {
  readStory,
  picturesOfFirstPart,

  extractLinks,
  applyMergeArtToHTML,
  hasPictures,
  addInStoryAdsToHtml,
  getAllImages,
  getBiggestImage,
  addCaptionToImages,
  describePictures,
  manipulateLastColumnContent,
  removeTagBySrc,
  manipulateArticleContent,
}
