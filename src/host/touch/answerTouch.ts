/**
 * On a slow phone it takes half a second until what a touch leads to is drawn, and until then nothing else is. So what was
 * touched dims first, and brightens again without the app's help.
 */
import { once } from 'es-toolkit'
import type { GestureResponderEvent } from 'react-native'
import { controlWords } from '../keys/lastPressed.ts'

type OnPress = (event: GestureResponderEvent) => void

/** The second keyframe is how it looks by itself. */
const DIMMED = [{ opacity: 0.5, backgroundColor: 'rgba(128, 128, 128, 0.3)' }, {}]
const BRIGHTENING = 300

/** Milliseconds and pixels between two touches that are one to those who touch things twice. */
const SECOND_TOUCH = { pause: 300, distance: 24 }

/** Whoever has a mouse or keys has no such phone; and for keys the event is the browser's own. */
export function answerTouch(onPress: OnPress): OnPress {
  return event => {
    const click = event.nativeEvent as unknown as PointerEvent | undefined
    if (click?.pointerType !== 'touch') return onPress(event)
    const touched = event.currentTarget as unknown as HTMLElement
    touched.animate(DIMMED, BRIGHTENING)
    const press = once(() => onPress(event))
    // Two touches can have waited together: the second is for what this one leads to.
    addEventListener('click', press, { capture: true, once: true })
    addEventListener('click', next => ignoreRepetition(next, click, touched), { capture: true, once: true })
    // The frame is drawn between the two.
    requestAnimationFrame(() => setTimeout(press))
  }
}

/** Something else may lie at that place by then. The second touch isn't meant for that, but for the same button drawn anew. */
function ignoreRepetition(next: MouseEvent, click: MouseEvent, touched: HTMLElement): void {
  const distance = Math.hypot(next.clientX - click.clientX, next.clientY - click.clientY)
  const isQuick = next.timeStamp - click.timeStamp < SECOND_TOUCH.pause
  if (!isQuick || distance > SECOND_TOUCH.distance) return
  const target = next.target as Element
  const words = controlWords(touched)
  if (touched.isConnected ? touched.contains(target) : words && words === controlWords(target)) return
  next.preventDefault()
  next.stopPropagation()
}
