/** What the reader allows, and how he is asked. Each question is answered for this moment: nobody is told of changes. */
import { addCMPScript, getCMPScript, getGDPRScript } from './adPageScripts'
import { setConsentsIubenda, setConsentsOsano } from './consentAnswers'
import { changePreferences, init } from './consentStart'
import * as state from './consentState'
import * as permission from './trackingPermission'

export const CmpUtils = {
  init,
  changePreferences,

  getCmpConfig: state.getCmpConfig,
  isGDPRComplianceRequired: state.isGDPRComplianceRequired,
  isUSComplianceRequired: state.isUSComplianceRequired,
  isLGPDComplianceRequired: state.isLGPDComplianceRequired,
  /** Readers can look at their answers again. */
  isConsentNeeded: state.isConsentNeeded,
  isConsentExpressed: state.isConsentExpressed,

  /** By the id of the tracking service. */
  isAnalyticsTrackingAllowed: state.isAnalyticsTrackingAllowed,
  isAnalyticsServiceIPAnonymized: state.isAnalyticsServiceIPAnonymized,
  isAdTrackingAllowed: state.isAdTrackingAllowed,
  getTCConsentString: state.getTCConsentString,
  getUSPConsentString: state.getUSPConsentString,
  setConsentsIubenda,
  setConsentsOsano,

  getGDPRScript,
  getCMPScript,
  addCMPScript,

  ...permission,
}
