/** Tells when a view comes into the reader's sight, and when it has gone out of it. */
import type { HostInstance } from 'react-native'
import { watchRootSizes } from '../screen/rootSizes.ts'

const GOOD_PART = 0.25

/** What lies under a dialog. The place of an advertisement that hasn't come takes no touches either, and is in view all the same. */
const COVERED = '[inert]:not([data-ad-place])'

/** Until so many milliseconds after a turn of the device, much is in view that will lie elsewhere. */
const TURN = 1000
let turnedAt = -TURN
watchRootSizes(() => {
  turnedAt = performance.now()
})

/**
 * Calls `act` once a good part of the view is seen, until the returned function is called. Nobody sees what a turn of the
 * device brings under a dialog, such as a notice that fills the screen.
 */
export function whenSeen(view: HostInstance, act: () => void): () => void {
  const element = view as unknown as HTMLElement
  let timer: ReturnType<typeof setTimeout> | undefined
  const observer = new IntersectionObserver(
    entries => {
      clearTimeout(timer)
      if (!entries.at(-1)?.isIntersecting) return
      const turning = turnedAt + TURN - performance.now()
      const covered = element.closest(COVERED)
      if (turning > 0) timer = setTimeout(look, turning)
      else if (covered) cover.observe(covered, { attributeFilter: ['inert'] })
      else {
        observer.disconnect()
        act()
      }
    },
    { threshold: GOOD_PART },
  )
  const cover = new MutationObserver(() => look())
  /** The browser tells once more what is in view: on a slow device it could not yet say that this has gone. */
  const look = () => {
    cover.disconnect()
    observer.disconnect()
    observer.observe(element)
  }
  look()
  return () => {
    clearTimeout(timer)
    cover.disconnect()
    observer.disconnect()
  }
}

/** Not all browsers keep what is in view in its place when something above it gets another height. */
const KEEPS_PLACE = CSS.supports('overflow-anchor', 'auto')

/** Calls `act` once nothing of the view is seen, and it can get another height without moving what is. */
export function whenUnseen(view: HostInstance, act: () => void): () => void {
  const observer = new IntersectionObserver(entries => {
    const { isIntersecting, boundingClientRect, rootBounds } = entries.at(-1) ?? {}
    const isBelow = (boundingClientRect?.top ?? 0) >= (rootBounds?.bottom ?? innerHeight)
    if (isIntersecting || !(isBelow || KEEPS_PLACE)) return
    observer.disconnect()
    act()
  })
  observer.observe(view as unknown as HTMLElement)
  return () => observer.disconnect()
}
