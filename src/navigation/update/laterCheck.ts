/**
 * When most readers start, the paper's server can be overloaded. Who gets no answer asks again until there is one, each device
 * at moments of its own: else all would come back together.
 */
import { getActivePSetup, getMainPSetup, type PSetup } from '../../lib/core/Services'
import { DeviceUtils } from '../../lib/utils/DeviceUtils'
import { NetworkUtils } from '../../lib/utils/NetworkUtils'

/** The longest pauses in milliseconds: before the first attempt, and before any. */
export const PAUSES = { first: 60_000, longest: 900_000 }

type Silence = { failures: number; timer: ReturnType<typeof setTimeout> }

/** By the papers' keys. */
const silences = new Map<string, Silence>()

export function noteAnswer({ storageKey = '' }: PSetup): void {
  clearTimeout(silences.get(storageKey)?.timer)
  silences.delete(storageKey)
}

export function noteSilence(paper: PSetup, askAgain: (paper: PSetup) => void): void {
  const { storageKey = '' } = paper
  const failures = (silences.get(storageKey)?.failures ?? 0) + 1
  noteAnswer(paper)
  const longest = Math.min(PAUSES.longest, PAUSES.first * 2 ** (failures - 1))
  const timer = setTimeout(
    () => {
      const current = [getActivePSetup(), getMainPSetup()].find(open => open.storageKey === storageKey)
      // Who comes back to the app, or to the network, asks anyway.
      if (current && DeviceUtils.isAppActive() && NetworkUtils.isOnline()) askAgain(current)
    },
    longest * (0.2 + 0.8 * Math.random()),
  )
  silences.set(storageKey, { failures, timer })
}
