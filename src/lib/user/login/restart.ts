import type { LoginStatus } from '../../config/LoginStatus'
import { EventRegister } from '../../core/EventRegister'
import { getFolivoxConfig } from '../../core/Services'
import { createPendingOperationPromise } from '../pendingOperations'
import { isShown } from './storedLogin'

/** A login in the background has failed: its paper starts anew, as soon as its downloads are done. */
export async function triggerRestart(status?: LoginStatus): Promise<void> {
  await createPendingOperationPromise()
  if (!status || !isShown(status)) return
  getFolivoxConfig().setLastOperationTimestamp()
  EventRegister.emit('TRIGGER_FOLIVOX_RESTART', { loginFailed: true })
}
