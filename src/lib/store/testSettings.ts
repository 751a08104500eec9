import { vi } from 'vitest'
import { setupWith } from '../config/settings/paperSettings'
import { getPaperSetupManager, type PSetup } from '../core/Services'

/** The settings of the paper that is open. All others have their defaults. */
export function setSettings(settings: Partial<PSetup>): void {
  vi.spyOn(getPaperSetupManager(), 'getActivePSetupConfig').mockReturnValue(setupWith(settings))
}
