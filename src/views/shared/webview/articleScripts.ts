/**
 * The scripts of article documents. Most are texts of functions: a document keeps each in a variable of the function's
 * name, so that its markup and the app can call it. The others run where they stand.
 */
import { getActivePSetup } from '../../../lib/core/Services'
import adSlotsSource from './page/adSlots.js?raw'
import asyncRequestsSource from './page/asyncRequests.js?raw'
import picturesSource from './page/pictures.js?raw'
import readingSource from './page/reading.js?raw'
import { functionTexts, run, withValues } from './pageScripts'

const adSlots = functionTexts<typeof import('./page/adSlots.js')>(adSlotsSource)
const asyncRequests = functionTexts<typeof import('./page/asyncRequests.js')>(asyncRequestsSource)
const pictures = functionTexts<typeof import('./page/pictures.js')>(picturesSource)
const reading = functionTexts<typeof import('./page/reading.js')>(readingSource)

const COLUMN_WIDTH = 400

// Pictures

export const {
  openGallery,
  showImageOptions,
  handleImageError,
  saveImages,
  saveImage,
  retrieveImage,
  replaceImgSrcWithBase64,
} = pictures

/** `moveImages`, for a visible area of this height. */
export const moveImages = (height: number): string => withValues(pictures.moveImages, height)

// Ads

export const { hideAdMarkerText, showAdMarkerText, showNativeAd, hideNativeAd } = adSlots

/** `getLoadedAds`, which can also mark the ads as such, in the paper's own words. */
export const retrieveAdPlaceholders = (enableInStoryAdMarker = false): string =>
  withValues(adSlots.getLoadedAds, enableInStoryAdMarker ? getActivePSetup().inStoryAdMarkerText : '')

// Reading

export const { movePageJumps, scrollpageToContinue, getHrsPosition } = reading
/** `art_getJumpId`. */
export const getJumpId = reading.art_getJumpId
/** `getPositionId`. */
export const retrievePositionIdAtOffset = reading.getPositionId
/** `goToPositionId`. */
export const retrieveOffsetByPositionId = reading.goToPositionId
/** Gives the message that the page shall post. */
export const retrieveInnerText = reading.readInnerText

// Scripts that run where they stand

export const addPositionId = run(reading.numberParagraphs)
export const addLongPressEvent = run(reading.watchLongPress)
export const asyncPostMessageFunctions = (): string => run(asyncRequests.defineAsyncRequests)

/** Needs jQuery and its Columnizer in the document. */
export const onLoadFunctions = (hasColumnizer: boolean): string =>
  hasColumnizer
    ? `jQuery(() => jQuery('#content').columnize({ width: ${COLUMN_WIDTH}, doneFunc: () => getLoadedAds() }));`
    : ''
