import { DeviceUtils } from '../../../lib/utils/DeviceUtils'
import { PlatformUtils } from '../../../lib/utils/PlatformUtils'

/** What stays free on each side of the news feed's content, so that lines don't get too long on turned tablets. */
export function getRssHorizontalpadding(orientation?: string): number {
  if (DeviceUtils.isPortrait(orientation) || !PlatformUtils.isTablet()) return 0
  return DeviceUtils.getSafeArea().width * (PlatformUtils.isTabletTenInches() ? 0.15 : 0.1)
}
