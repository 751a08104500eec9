import { vi } from 'vitest'
import { getPaperSetupManager, type PSetup } from '../core/Services'

/** The settings of the paper that is open. */
export function setSettings(settings: PSetup): void {
  vi.spyOn(getPaperSetupManager(), 'getActivePSetupConfig').mockReturnValue(settings)
}
