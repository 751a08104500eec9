/** The safe area, for function components: they draw again when it changes and when the device is turned. */
import { DeviceUtils } from '../../lib/utils/DeviceUtils'
import { useRedrawAfter } from './useRedrawAfter'

export function useSafeArea() {
  useRedrawAfter('ON_SAFE_AREA_CHANGE', 'ON_ORIENTATION_CHANGE')
  return { insets: DeviceUtils.getSafeAreaInsets(), height: DeviceUtils.getSafeArea().height }
}
