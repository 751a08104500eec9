import { EventRegister } from '../../core/EventRegister'
import { getFolivoxConfig } from '../../core/Services'
import { createPendingOperationPromise } from '../pendingOperations'

/** A login in the background has failed: the printed paper starts anew, as soon as its downloads are done. */
export async function triggerRestart(): Promise<void> {
  await createPendingOperationPromise()
  getFolivoxConfig().setLastOperationTimestamp()
  EventRegister.emit('TRIGGER_FOLIVOX_RESTART', { loginFailed: true })
}
