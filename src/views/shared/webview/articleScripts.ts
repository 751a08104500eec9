/**
 * The scripts of article documents. Most are texts of functions: a document keeps each in a variable of the function's
 * name, so that its markup and the app can call it. The others run where they stand.
 */
import { colord } from 'colord'
import { getActivePSetup, strings } from '../../../lib/core/Services'
import { functionText, run, withValues } from './pageScripts'

/** In pixels of the page. */
export const COLUMN_WIDTH = 400
const MOST_COLUMNS = 8

/** Styles that set `--columns`, for a text with such margins on both sides together. */
export const columnCounts = (margins: number): string =>
  // Browsers would round down by themselves, and leave a narrow pane with one.
  Array.from({ length: MOST_COLUMNS - 1 }, (_, place) => {
    const width = (place + 1.5) * COLUMN_WIDTH + margins
    return `@media (min-width: ${width}px) { #content { --columns: ${place + 2}; } }`
  }).join(' ')

/** Inside of columns. */
export const WHOLE_PARTS = `
  .column :is(img, table, .scrollingTable, blockquote:not(:has(table, > :nth-child(3))), .dontsplit, .native_ad) { break-inside: avoid; }
  .column :is(h1, h2, h3, h4, h5, h6, .dontend, .advp) { break-after: avoid; }
  .column :is(h1, h2, h3, h4, h5, h6) { break-inside: avoid; }
  .column :is(h1, h2, h3, h4, h5, h6, li, table, pre, figcaption, blockquote) { text-align: start; }
  .column .overColumns { column-span: all; }`

// Pictures

export const openGallery = functionText('openGallery')
export const showImageOptions = functionText('showImageOptions')
export const handleImageError = functionText('handleImageError')
export const saveImages = functionText('saveImages')
export const saveImage = functionText('saveImage')
export const retrieveImage = functionText('retrieveImage')
export const replaceImgSrcWithBase64 = functionText('replaceImgSrcWithBase64')

/** `moveImages`, for a visible area of this height. */
export const moveImages = (height: number): string => withValues(functionText('moveImages'), height)

// Ads

export const hideAdMarkerText = functionText('hideAdMarkerText')
export const showAdMarkerText = functionText('showAdMarkerText')
export const showNativeAd = functionText('showNativeAd')
export const hideNativeAd = functionText('hideNativeAd')

/** Over each ad, where the paper wants it. */
export const adMarkerText = (): string =>
  getActivePSetup().inStoryAdMarkerText || strings('str_advertisement')
/** `getLoadedAds`, which can also mark the ads as such. */
export const retrieveAdPlaceholders = (enableInStoryAdMarker = false): string =>
  withValues(functionText('getLoadedAds'), enableInStoryAdMarker ? adMarkerText() : '')

// Reading

export const movePageJumps = functionText('movePageJumps')
export const scrollpageToContinue = functionText('scrollpageToContinue')
export const getHrsPosition = functionText('getHrsPosition')
export const artAddTopPosition = (number: number): string => withValues(functionText('tellArtAddTop'), number)
export const lastColumnPress = functionText('tellLastColumnPress')
/** `art_getJumpId`. */
export const getJumpId = functionText('art_getJumpId')
/** Gives the message that the page shall post. */
export const retrieveInnerText = functionText('readInnerText')

// Scripts that run where they stand

/** Before the text stands in columns. The colour is that behind the document, if its body doesn't tell it. */
export const makeLegible = (ground?: string): string =>
  run(functionText('makeLegible'), ...(ground ? [colord(ground).toRgbString()] : []))
/** The rules are those of the element "look". */
export const changeLook = (rules: string, themeClasses: readonly string[], ground: string): string =>
  run(functionText('changeLook'), rules, themeClasses.join(' '), colord(ground).toRgbString())
export const addPositionId = run(functionText('numberParagraphs'))
export const addLongPressEvent = run(functionText('watchLongPress'))
export const pauseMedia = run(functionText('pauseMedia'))
export const watchPlace = run(functionText('watchPlace'))
export const awaitPictures = `addEventListener('online', ${functionText('retryPictures')});`
export const asyncPostMessageFunctions = (): string => run(functionText('defineAsyncRequests'))

/** A text in columns fits into a window as high as its view is now. Later the app tells how high the window is. */
export const setRows = `(${functionText('setRows')})(innerHeight);`
