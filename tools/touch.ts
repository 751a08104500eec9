/** Fingers for tests in the browser: real touches, which scroll, press and can be prevented as on a phone. */
import { cdp } from 'vitest/browser'

type Point = { x: number; y: number }
type TouchType = 'touchStart' | 'touchMove' | 'touchEnd'

const devtools = cdp() as unknown as { send(method: string, parameters: object): Promise<void> }

type Options = {
  steps?: number
  lift?: boolean
  /** As fast on a busy machine as on any other, for gestures that the app measures itself. */
  isThrow?: boolean
}

/** Lays fingers down, moves them in steps of one frame to their ends and lifts them, unless they shall stay. */
export async function drag(
  fingers: { from: Point; to: Point }[],
  { steps = 10, lift = true, isThrow = false }: Options = {},
): Promise<void> {
  const start = (performance.timeOrigin + performance.now()) / 1000
  const timeOf = (step: number) => (isThrow ? start + step / 60 : undefined)
  await touch(
    'touchStart',
    fingers.map(({ from }) => from),
    timeOf(0),
  )
  for (let step = 1; step <= steps; step++) {
    await new Promise(requestAnimationFrame)
    const at = (from: number, to: number) => from + ((to - from) * step) / steps
    await touch(
      'touchMove',
      fingers.map(({ from, to }) => ({ x: at(from.x, to.x), y: at(from.y, to.y) })),
      timeOf(step),
    )
  }
  if (lift) await touch('touchEnd', [], timeOf(steps))
}

export const liftFingers = () => touch('touchEnd', [])

/** The tests run in a frame, which may be drawn smaller to fit; the browser counts on the whole page. */
function touch(type: TouchType, points: Point[], timestamp?: number): Promise<void> {
  const frame = window.frameElement?.getBoundingClientRect() ?? new DOMRect(0, 0, innerWidth)
  const scale = frame.width / innerWidth
  const touchPoints = points.map(({ x, y }, id) => ({ id, x: frame.x + x * scale, y: frame.y + y * scale }))
  return devtools.send('Input.dispatchTouchEvent', { type, touchPoints, timestamp })
}
