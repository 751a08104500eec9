import { DeviceUtils } from '../../../lib/utils/DeviceUtils'
import { PlatformUtils } from '../../../lib/utils/PlatformUtils'

/** Around each one. */
export const THUMBNAIL_MARGIN = 3
const SIZES = { tablet: { width: 150, height: 200 }, phone: { width: 100, height: 150 } }
/** Of the screen's height: the picture above is what the reader looks at. */
const MOST = 0.16

/** Lower on a device that lies on its side. */
export function thumbnailSize(): { width: number; height: number } {
  const { width, height } = PlatformUtils.isTablet() ? SIZES.tablet : SIZES.phone
  if (DeviceUtils.isPortrait()) return { width, height }
  return { width, height: Math.min(height, Math.round(MOST * DeviceUtils.getSafeArea().height)) }
}

export const cellWidth = (): number => thumbnailSize().width + 2 * THUMBNAIL_MARGIN
