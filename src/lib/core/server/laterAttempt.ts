/**
 * When most readers start, the paper's server can be overloaded. Who gets no answer asks again later, each device at moments
 * of its own: else all would come back together.
 */
import { DeviceUtils } from '../../utils/DeviceUtils'
import { NetworkUtils } from '../../utils/NetworkUtils'
import { EventRegister } from '../EventRegister'

/** The longest pauses in milliseconds: before the first further attempt, and before any. */
export const PAUSES = { first: 60_000, longest: 900_000 }

export function laterPause(failures: number): number {
  const longest = Math.min(PAUSES.longest, PAUSES.first * 2 ** (failures - 1))
  return longest * (0.2 + 0.8 * Math.random())
}

/** Once: after a pause, or as soon as the reader comes back to the app or to the network. Gives what calls it off. */
export function attemptLater(failures: number, attempt: () => void): () => void {
  const tryNow = () => {
    if (!DeviceUtils.isAppActive() || !NetworkUtils.isOnline()) return
    end()
    attempt()
  }
  const timer = setTimeout(tryNow, laterPause(failures))
  const listeners = [
    EventRegister.on('ON_STATE_CHANGE_GOING_FOREGROUND', tryNow),
    EventRegister.on('ON_CONNECTIVITY_CHANGE', tryNow),
  ]
  const end = () => {
    clearTimeout(timer)
    listeners.forEach(EventRegister.rm)
  }
  return end
}
