/** Browsers keep to themselves whether a screen reader runs: the launch setting tells. */
import type { AccessibilityInfo as NativeAccessibilityInfo } from 'react-native'
import { AccessibilityInfo as WebAccessibilityInfo } from 'react-native-web'
import { device } from '../../device/Device.ts'
import { onLaunchSettings } from '../../launch/LaunchSettings.ts'

export const AccessibilityInfo: typeof NativeAccessibilityInfo = {
  ...WebAccessibilityInfo,
  isScreenReaderEnabled: async () => device.isScreenReaderOn(),
  addEventListener(name, handler) {
    if (name !== 'screenReaderChanged') return WebAccessibilityInfo.addEventListener(name, handler)
    let last = device.isScreenReaderOn()
    const remove = onLaunchSettings(() => {
      if (device.isScreenReaderOn() === last) return
      last = !last
      ;(handler as (isOn: boolean) => void)(last)
    })
    return { remove }
  },
}
