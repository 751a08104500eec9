/** A finger draws the menu out of the side where it waits, and pushes it back there. */
import { type RefObject, useEffect } from 'react'
import type { ViewInstance } from 'react-native'
import { watchOneFinger } from '../../../host/touch/oneFinger'
import { NavigationService, type Navigator } from '../../../lib/navigation/NavigationService'
import { PlatformUtils } from '../../../lib/utils/PlatformUtils'

/** In points, from the side of the view. Some systems keep the outermost for themselves. */
const EDGE = 40
/** Where the finger turns pages or scrolls, the browser takes it away after the first one. */
const STEPS = 3

/** `open` watches the list, `close` the menu; without either the view leaves fingers alone. */
export function useMenuSwipe(
  view: RefObject<ViewInstance | null>,
  navigation: Navigator,
  aim: 'open' | 'close' | undefined,
): void {
  useEffect(() => {
    const target = view.current
    if (!target || !aim) return
    const inwards = PlatformUtils.isRTL() ? -1 : 1
    let steps = 0
    return watchOneFinger(target, {
      ignoresMouse: true,
      onStart(speed, { x }) {
        const isSideways = Math.abs(speed.x) > Math.abs(speed.y)
        const isInwards = speed.x * inwards > 0
        const { width } = target.getBoundingClientRect()
        const isAtEdge = (inwards > 0 ? x : width - x) < EDGE
        const isMeant = isSideways && (aim === 'open' ? isInwards && isAtEdge : !isInwards)
        steps = isMeant ? STEPS : 0
      },
      onMove() {
        if (steps === 0 || --steps > 0) return
        NavigationService.drawer[aim](navigation)
      },
      onWaste() {
        if (steps > 0 && aim === 'open') NavigationService.drawer.open(navigation)
      },
    })
  }, [view, navigation, aim])
}
