import { DeviceUtils } from '../../../lib/utils/DeviceUtils'
import { PlatformUtils } from '../../../lib/utils/PlatformUtils'

/** Around each one. */
export const THUMBNAIL_MARGIN = 3
/** Of the screen's height: the picture above is what the reader looks at. */
const MOST = 0.16

/** Smaller on a device that lies on its side. */
export function thumbnailSize(): { width: number; height: number } {
  const [width, height] = PlatformUtils.isTablet() ? [150, 200] : [100, 150]
  const scale = DeviceUtils.isPortrait() ? 1 : Math.min(1, (MOST * DeviceUtils.getSafeArea().height) / height)
  return { width: Math.round(width * scale), height: Math.round(height * scale) }
}

export const cellWidth = (): number => thumbnailSize().width + 2 * THUMBNAIL_MARGIN
