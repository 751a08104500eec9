/**
 * The scripts that the app itself has run in web documents. Their files, in the folder `page`, reach each document whole,
 * as one library; what else is written into a document only calls it. So those texts are short, and stay valid in one line,
 * as whole documents are sent.
 */
import { scriptLiteral } from '../../../lib/utils/scriptLiteral'
import adSlots from './page/adSlots.js?raw'
import asyncRequests from './page/asyncRequests.js?raw'
import columns from './page/columns.js?raw'
import contentHeight from './page/contentHeight.js?raw'
import legible from './page/legible.js?raw'
import media from './page/media.js?raw'
import pictures from './page/pictures.js?raw'
import place from './page/place.js?raw'
import reading from './page/reading.js?raw'

type Scripts = typeof import('./page/adSlots.js') &
  typeof import('./page/asyncRequests.js') &
  typeof import('./page/columns.js') &
  typeof import('./page/contentHeight.js') &
  typeof import('./page/legible.js') &
  typeof import('./page/media.js') &
  typeof import('./page/pictures.js') &
  typeof import('./page/place.js') &
  typeof import('./page/reading.js')

/** What the app calls in a page that has it. */
export type PageFunction =
  | 'awaitPostMessage'
  | 'artAddTopPosition'
  | 'switchColumns'
  | 'replaceImgSrcWithBase64'
  | 'showNativeAd'
  | 'hideNativeAd'
  | 'getHrsPosition'
  | 'getLoadedAds'
  | 'hideAdMarkerText'
  | 'showAdMarkerText'

const FILES = [adSlots, asyncRequests, columns, contentHeight, legible, media, pictures, place, reading]

/** Runs in each document before its own scripts. */
export const pageLibrary = `window.pageLibrary = { ${FILES.map(asRecord).join(', ')} };`

/** As a record of what the file exports. */
function asRecord(file: string): string {
  const names = Array.from(file.matchAll(/^export function (\w+)/gm), ([, name]) => name)
  return `...(() => { ${file.replace(/^export /gm, '')}\nreturn { ${names.join(', ')} } })()`
}

/** The text of a function that does what the library's does. What fails in it is told to the page's console only. */
export function functionText(name: keyof Scripts): string {
  return (
    `function (...values) { try { return pageLibrary.${name}.apply(this, values); } ` +
    `catch (error) { console.error('${name}:', error); } }`
  )
}

/** A script that runs a function, given as its text, with these values. */
export function run(text: string, ...values: unknown[]): string {
  return `(${text})(${listed(values)});`
}

/** The text of a function without parameters that runs another one with these values. */
export function withValues(text: string, ...values: unknown[]): string {
  return `function () { ${run(text, ...values)} }`
}

export function callInPage(name: PageFunction, ...values: unknown[]): string {
  return `if (typeof ${name} === 'function') ${name}(${listed(values)});`
}

const listed = (values: unknown[]) => values.map(scriptLiteral).join(', ')
