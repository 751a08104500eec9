/** Tells when a finger lets go of a scroll view, and when it has come to rest; while it moves, nothing is still. */
import { type RefObject, useEffect, useRef } from 'react'
import type { ScrollEvent, ScrollViewProps } from 'react-native'
import { stillness } from '../../animation/stillness.ts'
import { onScrollEnd } from '../../touch/scrollEnd.ts'

type Handlers = Pick<ScrollViewProps, 'onMomentumScrollEnd' | 'onScrollEndDrag'>

/** Milliseconds without a step: a view that is covered in mid-move never comes to rest. */
const LONGEST_PAUSE = 1000

export function useScrollEnds(view: RefObject<HTMLElement | null>, handlers: Handlers): void {
  const latest = useRef(handlers)
  latest.current = handlers
  useEffect(() => {
    const element = view.current
    if (!element) return
    let beStill: (() => void) | undefined
    let timer: ReturnType<typeof setTimeout>
    let isDragged = false

    const rest = () => {
      clearTimeout(timer)
      beStill?.()
      beStill = undefined
    }
    const tell = (name: keyof Handlers) =>
      latest.current[name]?.({ nativeEvent: readPosition(element) } as ScrollEvent)

    const listeners = new AbortController()
    const options = { signal: listeners.signal, passive: true }
    element.addEventListener(
      'scroll',
      () => {
        isDragged = true
        beStill ??= stillness.disturb()
        clearTimeout(timer)
        timer = setTimeout(rest, LONGEST_PAUSE)
      },
      options,
    )
    onScrollEnd(
      element,
      () => {
        rest()
        tell('onMomentumScrollEnd')
      },
      listeners.signal,
    )
    // Browsers cancel the pointer when a scroll begins, but not the touch.
    element.addEventListener(
      'touchstart',
      () => {
        isDragged = false
      },
      options,
    )
    element.addEventListener(
      'touchend',
      ({ touches }) => {
        if (isDragged && touches.length === 0) tell('onScrollEndDrag')
      },
      options,
    )
    return () => {
      listeners.abort()
      rest()
    }
  }, [view])
}

/** In whole points: on many screens a view that rests at 1200 says 1199.6. */
export const wholeOffset = ({ x, y }: { x: number; y: number }) => ({
  x: Math.round(Math.abs(x)),
  y: Math.round(y),
})

const readPosition = (element: HTMLElement) => ({
  contentOffset: wholeOffset({ x: element.scrollLeft, y: element.scrollTop }),
  contentSize: { width: element.scrollWidth, height: element.scrollHeight },
  layoutMeasurement: { width: element.offsetWidth, height: element.offsetHeight },
})
