/** Scripts that tell the app how high a page's content is, also when the size of its texts changes. */
import { getUserSettings } from '../../../lib/core/Services'
import { scriptLiteral } from '../../../lib/utils/scriptLiteral'
import { functionText, run } from './pageScripts'

/** The text of a function of an element's id and a flag that lets it measure only once. */
export const checkContentHeight = functionText('checkContentHeight')

/** Without such an element the whole page is measured. */
export function launchContentHeightCheck(elementId: string, oneShot = false): string {
  return run(checkContentHeight, elementId, oneShot)
}

/** Runs a script whenever the element's style changes. */
export function setFontSizeMutationObserver(elementId: string, jsCallback: string): string {
  return `(${functionText('watchStyle')})(${scriptLiteral(elementId)}, () => { ${jsCallback} });`
}

/** In percent; the reader's own size when none is given. */
export function updateWebviewFontSizeScript(
  elementId: string,
  fontSize = getUserSettings().getFontSize(),
): string {
  return run(functionText('setFontSize'), elementId, fontSize)
}

/** Gives the element the reader's text size, and measures it again now and at each later change. */
export function getFontSizeChangeListenerScript(elementId: string): string {
  const measure = launchContentHeightCheck(elementId, true)
  return setFontSizeMutationObserver(elementId, measure) + updateWebviewFontSizeScript(elementId)
}
