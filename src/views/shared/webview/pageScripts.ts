/**
 * How the app puts scripts of its own into web documents. They are written as functions in the folder `page`, and reach a
 * document as texts. Whole documents are sent in one line: these texts have neither line breaks nor line comments.
 */
import { scriptLiteral } from '../../../lib/utils/scriptLiteral'

/** What the app calls in a page that has it. */
export type PageFunction =
  | 'awaitPostMessage'
  | 'replaceImgSrcWithBase64'
  | 'showNativeAd'
  | 'hideNativeAd'
  | 'getPositionId'
  | 'goToPositionId'
  | 'getHrsPosition'
  | 'getLoadedAds'
  | 'hideAdMarkerText'
  | 'showAdMarkerText'

const FUNCTION = /^export (function (\w+)\(.*?^})/gms

/** The functions of a file in `page`, each as an expression. What fails in them is told to the page's console only. */
export function functionTexts<Script>(source: string): { [Name in keyof Script]: string } {
  const texts = Array.from(source.matchAll(FUNCTION), ([, text = '', name = '']) => [
    name,
    `function (...values) { try { return (${text.replace(/\s*\n\s*/g, ' ')}).apply(this, values); } ` +
      `catch (error) { console.error('${name}:', error); } }`,
  ])
  return Object.fromEntries(texts)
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
