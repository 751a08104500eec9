/**
 * The scripts of article documents. Most are texts of functions: a document keeps each in a variable of the function's
 * name, so that its markup and the app can call it. The others run where they stand.
 */
import { colord } from 'colord'
import { getActivePSetup, strings } from '../../../lib/core/Services'
import { functionText, run, withValues } from './pageScripts'

/** In pixels of the page. */
export const COLUMN_WIDTH = 400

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
/** `getPositionId`. */
export const retrievePositionIdAtOffset = functionText('getPositionId')
/** `goToPositionId`. */
export const retrieveOffsetByPositionId = functionText('goToPositionId')
export const keepPlace = functionText('keepPlace')
/** Gives the message that the page shall post. */
export const retrieveInnerText = functionText('readInnerText')

// Scripts that run where they stand

/** Before the text stands in columns. The colour is that behind the document. */
export const makeLegible = (ground: string): string =>
  run(functionText('makeLegible'), colord(ground).toRgbString())
export const addPositionId = run(functionText('numberParagraphs'))
export const addLongPressEvent = run(functionText('watchLongPress'))
export const pauseMedia = run(functionText('pauseMedia'))
export const watchPlace = run(functionText('watchPlace'))
export const awaitPictures = `addEventListener('online', ${functionText('retryPictures')});`
export const asyncPostMessageFunctions = (): string => run(functionText('defineAsyncRequests'))

/** Needs jQuery and its Columnizer in the document. */
export const onLoadFunctions = (hasColumnizer: boolean): string =>
  hasColumnizer
    ? `var setColumns = height => (${functionText('setColumns')})(height, ${COLUMN_WIDTH}); ` +
      'jQuery(() => setColumns(innerHeight));'
    : ''
