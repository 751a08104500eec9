import { useEffect, useEffectEvent } from 'react'
import { networkReturn } from './networkReturn.ts'

/** For as long as something is missing that the network can bring. */
export function useNetworkReturn(isMissing: boolean, tryAgain: () => void): void {
  const tryLatest = useEffectEvent(tryAgain)
  useEffect(() => (isMissing ? networkReturn.wait(() => tryLatest()) : undefined), [isMissing])
}
