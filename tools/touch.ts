/** Fingers for tests in the browser: real touches, which scroll, press and can be prevented as on a phone. */
import { cdp } from 'vitest/browser'

type Point = { x: number; y: number }
type TouchType = 'touchStart' | 'touchMove' | 'touchEnd'

const devtools = cdp() as unknown as { send(method: string, parameters: object): Promise<void> }

/** In seconds. */
const FRAME = 1 / 60
const now = () => (performance.timeOrigin + performance.now()) / 1000

/**
 * Lays fingers down, moves them in steps of one frame to their ends and lifts them, unless they shall stay. They are as
 * fast on a busy machine as on any other: the browser gets the times of the steps with them.
 */
export async function drag(
  fingers: { from: Point; to: Point }[],
  { steps = 10, lift = true } = {},
): Promise<void> {
  const start = now()
  await touch(
    'touchStart',
    fingers.map(({ from }) => from),
    start,
  )
  for (let step = 1; step <= steps; step++) {
    await new Promise(requestAnimationFrame)
    const at = (from: number, to: number) => from + ((to - from) * step) / steps
    await touch(
      'touchMove',
      fingers.map(({ from, to }) => ({ x: at(from.x, to.x), y: at(from.y, to.y) })),
      start + step * FRAME,
    )
  }
  if (lift) await touch('touchEnd', [], start + steps * FRAME)
}

export const liftFingers = () => touch('touchEnd', [], now())

/** The tests run in a frame, which may be drawn smaller to fit; the browser counts on the whole page. */
function touch(type: TouchType, points: Point[], timestamp: number): Promise<void> {
  const frame = window.frameElement?.getBoundingClientRect() ?? new DOMRect(0, 0, innerWidth)
  const scale = frame.width / innerWidth
  const touchPoints = points.map(({ x, y }, id) => ({ id, x: frame.x + x * scale, y: frame.y + y * scale }))
  return devtools.send('Input.dispatchTouchEvent', { type, touchPoints, timestamp })
}
