/** Tells the scripts of ad networks in a page that the reader has a say, where the law wants it. */
import { WebUtils } from '../utils/WebUtils'
import { isGDPRComplianceRequired } from './consentState'

/** Google's tag then looks for the answer by itself. */
export function getGDPRScript(): string {
  return 'try { window.gtag_enable_tcf_support = true } catch {}'
}

/** Missing where there is nothing to tell. */
export function getCMPScript(): string | undefined {
  return isGDPRComplianceRequired() ? `\n${getGDPRScript()}\ntrue` : undefined
}

/** The same in the markup of a page. */
export function addCMPScript(markup: string): string {
  const script = getCMPScript()
  return markup && script ? WebUtils.prependToHead(markup, ` <script>${script}</script>`) : markup
}
