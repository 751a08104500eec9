/** Fingers for tests in the browser: real touches, which scroll, press and can be prevented as on a phone. */
import { cdp } from 'vitest/browser'
import { pause } from './pause.ts'

type Point = { x: number; y: number }
type TouchType = 'touchStart' | 'touchMove' | 'touchEnd'

const devtools = cdp() as unknown as { send(method: string, parameters: object): Promise<void> }

type Options = {
  steps?: number
  lift?: boolean
  /** As fast on a busy machine as on any other, for gestures that the app measures itself. */
  isThrow?: boolean
}

/**
 * Lays fingers down, moves them in steps of one frame to their ends and lifts them, unless they shall stay. Files with more
 * than one finger stand in `WITH_TWO_FINGERS` of vitest.config.ts.
 */
export async function drag(
  fingers: { from: Point; to: Point }[],
  { steps = 10, lift = true, isThrow = false }: Options = {},
): Promise<void> {
  const start = (performance.timeOrigin + performance.now()) / 1000
  const send = (type: TouchType, points: Point[], step: number) =>
    touch(type, points, isThrow ? start + step / 60 : undefined)
  await send(
    'touchStart',
    fingers.map(({ from }) => from),
    0,
  )
  for (let step = 1; step <= steps; step++) {
    await new Promise(requestAnimationFrame)
    const at = (from: number, to: number) => from + ((to - from) * step) / steps
    await send(
      'touchMove',
      fingers.map(({ from, to }) => ({ x: at(from.x, to.x), y: at(from.y, to.y) })),
      step,
    )
  }
  if (lift) await send('touchEnd', [], steps)
}

export const liftFingers = () => touch('touchEnd', [])

/** Some tests stop the clock. */
const { setTimeout } = window

/** In milliseconds: the browser tells of a press after the finger has gone, but for those that something else has taken. */
const LONGEST_CLICK = 500

/** In the middle of an element, or at a point. Ends when the app has answered. */
export async function tap(target: Element | Point): Promise<void> {
  const { x, y, width, height } =
    target instanceof Element ? target.getBoundingClientRect() : new DOMRect(target.x, target.y)
  const point = { x: x + width / 2, y: y + height / 2 }
  const pressed = new Promise(resolve => addEventListener('click', resolve, { capture: true, once: true }))
  await drag([{ from: point, to: point }], { steps: 0 })
  await Promise.race([pressed, pause(LONGEST_CLICK)])
  await pause(50)
  // It does so once a frame is drawn, which can take longer than that.
  await new Promise(requestAnimationFrame)
  await new Promise(resolve => setTimeout(resolve))
}

/** The tests run in a frame, which may be drawn smaller to fit; the browser counts on the whole page. */
export function touch(type: TouchType, points: Point[], timestamp?: number): Promise<void> {
  const frame = window.frameElement?.getBoundingClientRect() ?? new DOMRect(0, 0, innerWidth)
  const scale = frame.width / innerWidth
  const touchPoints = points.map(({ x, y }, id) => ({ id, x: frame.x + x * scale, y: frame.y + y * scale }))
  return devtools.send('Input.dispatchTouchEvent', { type, touchPoints, timestamp })
}
