/** Who gets no answer from the paper's server asks again until there is one. */
import { getActivePSetup, getMainPSetup, type PSetup } from '../../lib/core/Services'
import { laterPause } from '../../lib/core/server/laterAttempt'
import { DeviceUtils } from '../../lib/utils/DeviceUtils'
import { NetworkUtils } from '../../lib/utils/NetworkUtils'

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
  const timer = setTimeout(() => {
    const current = [getActivePSetup(), getMainPSetup()].find(open => open.storageKey === storageKey)
    // Who comes back to the app, or to the network, asks anyway.
    if (current && DeviceUtils.isAppActive() && NetworkUtils.isOnline()) askAgain(current)
  }, laterPause(failures))
  silences.set(storageKey, { failures, timer })
}
