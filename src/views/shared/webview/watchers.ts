/*
 * Tells a component whether the device is upright: DeviceUtils gives the first answer, and each
 * ON_ORIENTATION_CHANGE event after that sets the state and so draws the component again.
 */
import { useEffect, useState } from 'react'
import { EventRegister } from '../../../lib/core/EventRegister'
import { DeviceUtils } from '../../../lib/utils/DeviceUtils'

/**
 * A hook under this name too, so the rules of hooks hold for its callers.
 */
export { usePortrait as isPortraitNow }

/** Follows the way the device is held. */
function usePortrait(): boolean {
  const [isPortrait, setPortrait] = useState(() => DeviceUtils.isPortrait())
  useEffect(() => {
    const listener = EventRegister.on('ON_ORIENTATION_CHANGE', ({ orientation }) =>
      setPortrait(DeviceUtils.isPortrait(orientation)),
    )
    // Without this the listener would outlive its component.
    return () => EventRegister.rm(listener)
  }, [])
  return isPortrait
}
