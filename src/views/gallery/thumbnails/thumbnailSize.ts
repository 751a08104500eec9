import { PlatformUtils } from '../../../lib/utils/PlatformUtils'

/** Around each one. */
export const THUMBNAIL_MARGIN = 3

export function thumbnailSize(): { width: number; height: number } {
  return PlatformUtils.isTablet() ? { width: 150, height: 200 } : { width: 100, height: 150 }
}

export const cellWidth = (): number => thumbnailSize().width + 2 * THUMBNAIL_MARGIN
