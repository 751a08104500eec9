/**
 * Asks the reader for consent with the page of the iubenda service. That page isn't shown yet: the answer is that of a
 * reader who closes it, which allows nothing.
 */
import type { IubendaConsent, Packages } from './contracts'

const nothingAllowed = async (): Promise<IubendaConsent> => ({
  consentNotNeeded: false,
  perPurposeConsents: {},
  perTCFPurposeConsents: {},
  usprPurposesConsents: {},
  consentStrings: { tc: '', usp: '' },
})

export const IubendaCMP: Packages['IubendaCMP'] = {
  default: {
    async init() {},
    askConsent: nothingAllowed,
    editPreferences: nothingAllowed,
    /** No answer is ever stored. */
    async clearData() {},
  },
  Container: () => null,
}
