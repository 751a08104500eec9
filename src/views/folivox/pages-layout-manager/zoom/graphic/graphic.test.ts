/*
 * Runs the scale and pan managers of a single picture on a ZoomGraph, frame by frame. The graph's
 * evaluation stores the manager's result in value, and the pass function that follow returns sets
 * the fingers, lets frames go by and gives back that number. Gesture state reaches a manager
 * through closures over fingers, the rest mostly through graph values. Everything carries over
 * from one pass to the next, so the steps within a test depend on their order.
 */
import { expect, onTestFinished, test } from 'vitest'
import { GestureState } from '../../../../../host/touch/gestures'
import { FRAME, holdTime, passTime } from '../testStrip'
import { ZoomDevice } from '../ZoomDevice'
import { type Value, ZoomGraph } from '../ZoomGraph'
import { panXMgr } from './panXMgr'
import { panYMgr } from './panYMgr'
import { pinchMgr } from './pinchMgr'

/** Moves one number of a picture by hand, frame by frame. */
function follow(connect: (graph: ZoomGraph, value: Value, fingers: Fingers) => () => number, start = 0) {
  holdTime()
  ZoomDevice.init()
  const fingers: Fingers = { isDown: false, isLifted: false, moved: 0 }
  // The callback uses value and compute, which are set further down, so nothing may evaluate
  // before connect has returned.
  const graph = new ZoomGraph(() => {
    value.value = compute()
    // A step counts once: without this, a second evaluation would add the same movement again.
    fingers.moved = 0
  })
  onTestFinished(() => graph.end())
  const value = graph.value(start)
  const compute = connect(graph, value, fingers)
  const pass = (frames: number, change?: Partial<Fingers>) => {
    for (let frame = 0; frame < frames; frame++) {
      // The change is applied anew in each frame, so five frames with moved at -10 drag by -50.
      Object.assign(fingers, change)
      if (change) graph.change()
      passTime(FRAME)
    }
    return value.value
  }
  pass(2)
  return pass
}
type Fingers = { isDown: boolean; isLifted: boolean; moved: number }

test('a picture gives way beyond its largest size and springs back, and never gets too small', () => {
  let scale: Value | undefined
  const pass = follow((graph, value, fingers) => {
    scale = graph.value(1)
    return pinchMgr(graph, {
      value,
      gesture: scale,
      gestureActive: () => fingers.isDown,
      gestureEnd: () => false,
      focalX: () => 0,
      focalY: () => 0,
      displacementX: graph.value(0),
      displacementY: graph.value(0),
      minScale: 1,
      maxScale: 2,
      zoomToState: graph.value(GestureState.UNDETERMINED),
      zoomToValue: graph.value(1),
      callbackStart: () => {},
      callback: () => {},
      callbackEnd: () => {},
    })
  }, 1)
  const pinch = (to: number) => {
    ;(scale as Value).value = to
    return pass(1, { isDown: true })
  }
  expect(pinch(1.9)).toBeCloseTo(1.9)
  expect(pinch(2.2)).toBeGreaterThan(2)
  const [beyond, further] = [pinch(3), pinch(4)]
  expect(further - beyond).toBeLessThan(0.2)
  expect(pass(30, { isDown: false })).toBe(2)
  // The gesture falls from 4 to 0.5, a factor of 0.125. From 2 that would lead to 0.25, but the
  // scale stops at minScale.
  expect(pinch(0.5)).toBe(1)
})

test('a picture that is let go moves on ever slower, and tells what its edge holds back', () => {
  const heldBack: number[] = []
  const pass = follow((graph, value, fingers) =>
    panXMgr(graph, {
      value,
      gestureDiv: () => fingers.moved,
      gestureActive: () => fingers.isDown,
      gestureEnd: () => fingers.isLifted,
      velocity: graph.value(0),
      useMagnetic: graph.value(0),
      zoomToActive: () => false,
      zoomToDragX: graph.value(0),
      right: () => -300,
      left: () => 0,
      viewWidth: 400,
      callback: () => {},
      callbackStart: () => {},
      callbackOutOfBound: step => heldBack.push(step),
    }),
  )
  const dragged = pass(5, { isDown: true, moved: -10 })
  expect(dragged).toBe(-50)
  const start = pass(1, { isDown: false, isLifted: true })
  const [first, second] = [pass(5), pass(5)]
  expect(first).toBeLessThan(start)
  // Places fall as the picture glides, so a greater difference means a shorter way.
  expect(second - first).toBeGreaterThan(first - start)
  const end = pass(200)
  expect(end).toBeGreaterThan(-300)
  expect(pass(5)).toBe(end)
  expect(heldBack).toEqual([])
  pass(1, { isDown: true, isLifted: false, moved: 500 })
  // What is told is the place before the drag minus the place asked for: end - (end + 500) = -500,
  // wherever the glide ended.
  expect(heldBack).toEqual([-500])
})

test('who pulls a picture down far enough gets a newer one, and the spinner goes away', () => {
  const told: unknown[] = []
  let drag: Value | undefined
  const pass = follow((graph, value, fingers) => {
    drag = graph.value(0)
    return panYMgr(graph, {
      value,
      drag,
      gestureDiv: () => fingers.moved,
      gestureActive: () => fingers.isDown,
      gestureEnd: () => false,
      velocity: graph.value(0),
      useMagnetic: graph.value(1),
      zoomToActive: () => false,
      zoomToDragY: graph.value(0),
      bottom: () => -100,
      top: () => 0,
      viewHeight: 400,
      spinnerEnabled: () => true,
      spinnerHeight: graph.value(0),
      refreshEnabled: graph.value(1),
      callback: () => {},
      callbackStart: () => {},
      callbackRefresh: () => told.push('refresh'),
      callbackSpinner: hidden => told.push(hidden ? 'gone' : 'shown'),
    })
  })
  // The refresh looks at the spinner height left by the evaluation before, so the pull has to last
  // one evaluation longer than it takes to reach the full height.
  for (const distance of [50, 120, 130]) {
    ;(drag as Value).value = distance
    expect(pass(1, { isDown: true, moved: 10 })).toBe(0)
  }
  pass(40, { isDown: false, moved: 0 })
  // A set, because the refresh is asked for again in each evaluation that finds the spinner at
  // full height and the picture pulled beyond its top.
  expect(new Set(told)).toEqual(new Set(['shown', 'refresh', 'gone']))
  expect(told.at(-1)).toBe('gone')
})
