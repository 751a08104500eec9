/** Questions about the printed paper that the whole app asks: each subject has a module of its own. */
import { parseXpSetup } from '../config/extraPapers'
import {
  dosHexTimestamp2Unix,
  dosTimestamp2Unix,
  encryptFilenames,
  getCDNChecksum,
  getHrGraphImageName,
  getHrImageName,
  getHrTextImageName,
  isCDNEnabled,
  mtime2Unix,
  normalizeEdition,
  normalizePaperName,
} from './fileNames'
import {
  getChildArtPrintImageInfo,
  getHighlightStyle,
  getHrScale,
  getHrStyle,
  isBorderBoxToFix,
} from './geometry/boxStyles'
import { getPagesToRenderByIndex } from './geometry/pager'
import {
  getHorizontalPageDips,
  getPageSize,
  getPageSizeFixed,
  getPageViewSize,
  getVerticalPageDips,
  getZoomingFactor,
} from './geometry/pageSizes'
import { isModeFull, isModeLow, isModeMid } from './issues/downloadModes'
import {
  allPageArticleHrImages,
  allPageArticlesHrImages,
  getHrImageByBox,
  getImageFromPage,
} from './issues/highResTiles'
import { getIndexLayout, getTOCStyle, isCustomIndexDisabled, oneLevelIndex } from './issues/indexLayout'
import {
  getArticleId,
  getFormattedIssue,
  getFullEditionNameWithArticle,
  getStatusFromStartupParams,
  isXPaperActive,
  parsePageInfo,
} from './issues/names'
import { canEnableReadMode, getSpinnerColor, isLite, showDownloadDBErrorDialog } from './issues/reading'
import { getAllArticles, isSearchTermInArticle, normalizeSearchText } from './issues/search'

/**
 * Gathers functions of several modules under one name, so a caller such as NewspaperIssue needs a
 * single import. Each entry is the imported function itself: replacing one here reaches only
 * callers that go through this object, while getCDNChecksum, for one, still calls the isCDNEnabled
 * of its own module. Units differ between neighbours: dosTimestamp2Unix and dosHexTimestamp2Unix
 * give milliseconds as a number, mtime2Unix gives even seconds as text, so "58654b86" becomes
 * 1709630892000 by the second and "1709630892" by the third. The names for files on the device
 * come from editionFileName, which callers import from fileNames directly.
 */
export const FolivoxUtils = {
  getPageSize,
  getPageSizeFixed,
  getPageViewSize,
  getHorizontalPageDips,
  getVerticalPageDips,
  getZoomingFactor,
  getHrScale,
  getHrStyle,
  getHighlightStyle,
  isBorderBoxToFix,
  getPagesToRenderByIndex,
  getChildArtPrintImageInfo,

  isModeLow,
  isModeMid,
  isModeFull,
  getHrImageName,
  getHrGraphImageName,
  getHrTextImageName,
  getHrImageByBox,
  getImageFromPage,
  allPageArticleHrImages,
  allPageArticlesHrImages,
  isCDNEnabled,
  dosTimestamp2Unix,
  dosHexTimestamp2Unix,
  mtime2Unix,
  getCDNChecksum,
  encryptFilenames,

  parsePageInfo,
  getFormattedIssue,
  parseXpSetup,
  isXPaperActive,
  getStatusFromStartupParams,
  getFullEditionNameWithArticle,
  getTOCStyle,
  oneLevelIndex,
  getIndexLayout,
  isCustomIndexDisabled,
  normalizeSearchText,
  isSearchTermInArticle,
  normalizeEdition,
  normalizePaperName,
  getArticleId,
  getAllArticles,
  getSpinnerColor,
  showDownloadDBErrorDialog,
  isLite,
  canEnableReadMode,
}
