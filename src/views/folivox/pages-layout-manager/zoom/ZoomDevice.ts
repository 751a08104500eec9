/** How pages move under the fingers. On an e-ink screen they jump, since it can't show a movement. */
import { PlatformUtils } from '../../../../lib/utils/PlatformUtils'

/**
 * Lengths in layout units, durations in milliseconds, speeds in layout units a second. Where a second value is given, it
 * is the one for e-ink screens.
 */
const VALUES = {
  /** In degrees: how far from the other axis a drag must lie to be carried on along this one. */
  PAN_ANIMATION_DEGREES_THRESHOLD: [30],
  ZOOM_TO_DURATION: [300, 1],
  /** How far a finger pulls up at the bottom of a page until that is told. */
  VERTICAL_THRESHOLD: [50],
  SNAP_PADDING: [10],
  /** A duration. */
  SNAP_VELOCITY: [100, 1],
  VIEW_PAGER_SWIPE_DURATION: [200, 1],
  VIEW_PAGER_VELOCITY_1PAGE: [1000, 350],
  VIEW_PAGER_VELOCITY_2PAGES: [1000, 350],
  // A fast drag of a page that is wider than the view glides on, by a part of the page or the view.
  MAGNETIC_PAN_VELOCITY_X: [1000, 350],
  MAGNETIC_PAN_X_FACTOR_1PAGE: [2 / 3],
  MAGNETIC_PAN_X_FACTOR_2PAGES: [0.75],
  MAGNETIC_PAN_VELOCITY_Y: [1000, 350],
  MAGNETIC_PAN_Y_FACTOR_PORTRAIT: [2 / 3],
  MAGNETIC_PAN_Y_FACTOR_LANDSCAPE: [0.8],
  /** How far below its smallest scale a pinch leaves the mode that fits pages to the width. */
  TOGGLE_FIT_VARIATION: [0.15],
  /** Of one key press. */
  PAN_TO_DIST: [150],
  ENABLE_REFRESH: [100, 1],
  REFRESH_DURATION: [300],
} as const satisfies Record<string, readonly [number, number?]>

type Constants = Record<keyof typeof VALUES, number>

export class ZoomDevice {
  /** Empty until `init`. */
  static constants = {} as Constants

  /** Once the device is known. */
  static init(): void {
    const isEInk = PlatformUtils.isEInk()
    for (const [name, [usual, eInk = usual]] of Object.entries<readonly [number, number?]>(VALUES)) {
      ZoomDevice.constants[name as keyof Constants] = isEInk ? eInk : usual
    }
  }
}
