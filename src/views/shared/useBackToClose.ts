import { useEffect, useEffectEvent } from 'react'
import { BackHandler } from 'react-native'

/** While something lies open over a screen, Back closes it, and not the screen. */
export function useBackToClose(isOpen: boolean, close: () => void): void {
  const onBack = useEffectEvent(close)
  useEffect(() => {
    if (!isOpen) return
    const backKey = BackHandler.addEventListener('hardwareBackPress', () => {
      onBack()
      return true
    })
    return () => backKey.remove()
  }, [isOpen])
}
