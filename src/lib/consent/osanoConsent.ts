/** Asks the consent service Osano, as the paper's setup says. */
import { FolivoxAJAX } from '../core/FolivoxAJAX'
import { getMainPSetup } from '../core/Services'
import { Logger } from '../utils/Logger'
import { OptionalPackages } from '../utils/OptionalPackages'
import type { OsanoAnswer } from '../utils/packages/contracts'
import { setConsentsOsano } from './consentAnswers'

/** Both only where the paper uses the service, and the build has it. */
function osano() {
  const { osanoEnabled, osanoConfig } = getMainPSetup()
  // The empty object lets callers take both names apart in either case; both are then undefined.
  return osanoEnabled ? { service: OptionalPackages.getOsano().Osano, config: osanoConfig } : {}
}

/** False when the service can't be used. */
export async function initOsanoCMP(): Promise<boolean> {
  const { service, config } = osano()
  if (!service || !config?.customerId || !config.configurationId) return false
  const { customerId, configurationId: projectId } = config
  // What `init` resolves to doesn't count: true means that it has not failed.
  return succeeds(() => service.init({ customerId, projectId, baseActionUrl: FolivoxAJAX.getCMPBaseURL() }))
}

/**
 * Undefined stands both for a missing service and for a question that failed; the second is
 * logged.
 */
export async function askOsanoConsent(): Promise<OsanoAnswer | undefined> {
  const { service, config } = osano()
  if (!service) return undefined
  const { resetConsentDate } = config ?? {}
  // A reset that fails is logged, and the reader is asked all the same.
  if (resetConsentDate) await succeeds(() => service.resetIfNecessary({ resetConsentDate }))
  try {
    const answer = await service.ask()
    // Inside the `try` on purpose of the result: if the answer can't be taken over, the caller
    // gets undefined as well.
    setConsentsOsano(answer)
    return answer
  } catch (error) {
    Logger.warn('The reader could not be asked for consent:', error)
    return undefined
  }
}

export async function updateOsanoTcData(): Promise<void> {
  const { service, config } = osano()
  // The setter runs after the service has answered, so a failed request leaves the setup's data as
  // they were.
  if (service && config) await succeeds(async () => config.setTcData(await service.askTcData()))
}

export async function updateOsanoUspData(): Promise<void> {
  const { service, config } = osano()
  if (service && config) await succeeds(async () => config.setUspData(await service.askUspData()))
}

/** Which laws apply to the reader. */
export async function updateOsanoLawData(): Promise<void> {
  // Each of the two catches its own failure, so the second runs even when the first has failed.
  await updateOsanoTcData()
  await updateOsanoUspData()
}

async function succeeds(act: () => Promise<unknown>): Promise<boolean> {
  try {
    // Called within the `try`, so that an error thrown before there is a promise is caught too.
    await act()
    return true
  } catch (error) {
    Logger.warn('The consent service has failed:', error)
    return false
  }
}
