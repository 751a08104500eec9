/** The app's writing direction, which the device settles before the app starts. */
import type { I18nManager as NativeI18nManager } from 'react-native'
import { device } from '../../device/Device.ts'

const direction = () => ({ isRTL: device.isRTL(), doLeftAndRightSwapInRTL: true })

export const I18nManager: Pick<typeof NativeI18nManager, 'getConstants' | 'isRTL' | 'allowRTL' | 'forceRTL'> =
  {
    getConstants: direction,
    get isRTL() {
      return device.isRTL()
    },
    allowRTL() {},
    forceRTL() {},
  }
