/** Asks readers what may be stored about them, where the paper wants it. */
import type { Navigator } from '../../navigation/NavigationService'

export const CmpUtils = {
  /** Resolves with the reader's answer to the system's question about tracking, where there is one. */
  async init(_navigation?: Navigator, _isAppUpgraded = false): Promise<string | undefined> {
    return undefined
  },

  /** Readers can look at their answers again. */
  isConsentNeeded: (): boolean => false,
  isUSComplianceRequired: (): boolean => false,
  isGDPRComplianceRequired: (): boolean => false,
  /** In the system's settings, where only the reader can change it. */
  isTrackingPermissionDenied: async (): Promise<boolean> => false,
  /** Resolves when the reader has changed his answers. */
  async changePreferences(): Promise<void> {},
}
