/** For function components that follow something. */
import { useEffect, useRef, useState } from 'react'
import { EventRegister } from '../../../lib/core/EventRegister'
import { DeviceUtils } from '../../../lib/utils/DeviceUtils'

export { usePortrait as isPortraitNow, useWatchedUpdate as onWatchedUpdate }

/** Acts after each drawing in which a watched value is another one, but not after the first. */
function useWatchedUpdate(onDidUpdate: () => void, watcher: readonly unknown[] = []): void {
  const isFirst = useRef(true)
  useEffect(
    () => {
      if (!isFirst.current) onDidUpdate()
      isFirst.current = false
    },
    // biome-ignore lint/correctness/useExhaustiveDependencies: the caller says what counts
    watcher,
  )
}

/** Follows the way the device is held. */
function usePortrait(): boolean {
  const [isPortrait, setPortrait] = useState(() => DeviceUtils.isPortrait())
  useEffect(() => {
    const listener = EventRegister.on('ON_ORIENTATION_CHANGE', ({ orientation }) =>
      setPortrait(DeviceUtils.isPortrait(orientation)),
    )
    return () => EventRegister.rm(listener)
  }, [])
  return isPortrait
}
