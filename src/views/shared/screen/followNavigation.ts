/** What a navigator's screens ask of the device: the back key that closes them, and the way they want to be turned. */
import type { NavigationContainerRef, NavigationState, ParamListBase } from '@react-navigation/native'
import { BackHandler } from 'react-native'
import { back } from '../../../host/back/Back'
import { screen } from '../../../host/screen/Screen'

/**
 * The state nested in a route may be partial, without an index or a type, which is why
 * coveredScreens falls back to 0.
 */
type State = NavigationState | NonNullable<NavigationState['routes'][number]['state']>

/** Until the returned call. */
export function followNavigation(container: NavigationContainerRef<ParamListBase>): () => void {
  const backKey = BackHandler.addEventListener('hardwareBackPress', () => {
    // False hands the key press on to handlers registered earlier and at last to the system; true
    // ends it here.
    if (!container.isReady() || !container.canGoBack()) return false
    container.goBack()
    return true
  })

  // One function per step entered in back, the newest last. With two held, keepSteps(1) calls the
  // second and keeps the first.
  const leaveSteps: (() => void)[] = []
  const keepSteps = (count: number) => {
    while (leaveSteps.length < count) leaveSteps.push(back.enter())
    while (leaveSteps.length > count) leaveSteps.pop()?.()
  }
  // The listener below hears only of later changes, so options that already apply are read once
  // here.
  if (container.isReady()) turnDisplay(container.getCurrentOptions() ?? {})
  const endState = container.addListener('state', ({ data }) => keepSteps(coveredScreens(data.state)))
  const endOptions = container.addListener('options', ({ data }) => turnDisplay(data.options))

  return () => {
    backKey.remove()
    endState()
    endOptions()
    keepSteps(0)
  }
}

/** How many screens lie under the one in view. */
function coveredScreens(state: State | undefined): number {
  if (!state) return 0
  const index = state.index ?? 0
  // Only stacks cover screens: a stack at index 1, holding tabs at index 2, holding a stack at
  // index 1, gives 1 + 0 + 1 = 2.
  return (state.type === 'stack' ? index : 0) + coveredScreens(state.routes[index]?.state)
}

/**
 * What was last asked of the device, shared by all calls, so that the same wish isn't sent twice.
 */
let lock: 'portrait' | 'landscape' | undefined

function turnDisplay(options: object): void {
  const orientation = 'orientation' in options ? String(options.orientation) : ''
  // A prefix is enough: "landscape_left" gives "landscape". Without a match the result is
  // undefined, which replaces an earlier lock.
  const wanted = (['portrait', 'landscape'] as const).find(side => orientation.startsWith(side))
  if (wanted !== lock) screen.lockOrientation(wanted)
  lock = wanted
}
