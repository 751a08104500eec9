/** Gives the special sections' page the app's theme, and tells it which of the paper's editions is open. */
import { getActivePSetup } from '../../../lib/core/Services'
import { FolivoxUtils } from '../../../lib/store/FolivoxUtils'
import { scriptLiteral } from '../../../lib/utils/scriptLiteral'
import { WebUtils } from '../../../lib/utils/WebUtils'
import { Css } from '../../shared/css/Css'

/**
 * Up to three pieces make the script. Those whose condition fails are falsy and are filtered out,
 * so no "false" or "undefined" gets into the text. Theme and paper are read at each call.
 */
export function lookScript(): string {
  const { pSetup, paper } = getActivePSetup()
  const theme = Css.getThemeInUse()
  return [
    WebUtils.getThemeClassesScript(),
    theme && Css.isDarkTheme() && addStyle(darkRules(theme)),
    FolivoxUtils.isXPaperActive() &&
      `window.idx_pSetup = ${scriptLiteral(pSetup)}; window.mainPaper = ${scriptLiteral(paper)};`,
  ]
    .filter(Boolean)
    .join('\n')
}

/**
 * Each rule hangs on the theme's class, so it has effect only where the page bears that class.
 */
function darkRules(theme: string): string {
  const ground = Css.getDefaultBackgroundColor()
  return `
    body.${theme}, .${theme} .mainSpecialDiv, .${theme} span.titlespan { background-color: ${ground}; }
    body.${theme} { color: ${Css.getDefaultForegroundColor()}; }
    .${theme} .divdatespan { opacity: 1; }`
}

/**
 * `scriptLiteral` turns the rules, line breaks included, into one string literal. The error is
 * caught inside the page so that the piece after this one still runs.
 */
function addStyle(rules: string): string {
  return `try {
    const style = document.createElement('style');
    style.type = 'text/css';
    style.textContent = ${scriptLiteral(rules)};
    document.head.append(style);
  } catch (error) {
    console.error('Error injecting css', error);
  }`
}
