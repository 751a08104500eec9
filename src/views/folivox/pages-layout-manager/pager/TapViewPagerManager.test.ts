/*
 * Checks what a tap, a double tap, two fingers and a long press lead to, and on which page a tap
 * lands. `open` builds a manager with a given state of the strip and handlers that write their
 * names into a list. Each case then makes one gesture and compares the whole list, so the order of
 * the calls counts, and so does a call too many. Handlers that return true stand for an app that
 * takes the gesture, after which no zoom may follow.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { setLaunchSettings } from '../../../../host/launch/LaunchSettings'
import type { ZoomStatus } from '../zoom/ZoomViewPagerMgr'
import { type TapProps, TapViewPagerManager } from './TapViewPagerManager'
import { getScaledCoordinates } from './ZoomClickEvent'

afterEach(() => setLaunchSettings())

/**
 * The strip at rest on slot 2: two slots of 400 make the pan of -800. The cast lets the object do
 * with the fields given here.
 */
const STATUS = {
  _left: 0,
  _top: 0,
  _panX: -800,
  _panY: 0,
  _limits: [-800, -1200],
  _index: 2,
  _width: 400,
  _height: 600,
  _viewWidth: 400,
  _scale: 1,
} as unknown as ZoomStatus

const tap = { nativeEvent: { x: 100, y: 50 } }

function open(status: Partial<ZoomStatus> = {}, props: Partial<TapProps> = {}) {
  const told: string[] = []
  const tell = (name: string) => () => void told.push(name)
  const manager = new TapViewPagerManager({
    size: { width: 400, height: 600 },
    contentSize: { width: 400, height: 600 },
    minScale: 1,
    numberOfShowedPages: 1,
    zoomingFactor: 0.5,
    dipsScale: () => 2000,
    onSingleTap: tell('tap'),
    onDoubleTap: () => {
      told.push('double tap')
      return false
    },
    onTwoFingersTap: tell('two fingers'),
    onLongPress: tell('long press'),
    ...props,
  })
  manager.setGestureEvent({ ...STATUS, ...status })
  manager.setOnAutoZoom(({ scale, numTaps }) => told.push(`zoom to ${scale} after ${numTaps}`))
  return { manager, told }
}

// The place in the strip is the tap less the pan. In the first case 100 + 800 is 900, which is 100
// into slot 2 of width 400. At scale 2 the slots are 800 wide, and 100 + 1000 is 1100, so 300 into
// slot 1.
test.each([
  { status: {}, at: { x: 100, y: 50, index: 2, width: 400 } },
  {
    status: { _scale: 2, _panX: -1000, _limits: [-800, -1600] },
    at: { x: 300, y: 50, index: 1, width: 800 },
  },
])('a tap is found on its page: %j', ({ status, at }) => {
  const onSingleTap = vi.fn()
  const { manager } = open(status, { onSingleTap })
  // Without `twoFingerTapEnabled` two fingers count as a single tap, so the event arrives at
  // `onSingleTap`.
  manager.onTwoFingersTap(tap)
  expect(getScaledCoordinates(onSingleTap.mock.lastCall?.[0])).toMatchObject(at)
})

const zoomed = { _scale: 2 }
const singleTapToZoom = () => true
test.each([
  { name: 'a tap', told: ['tap'] },
  { name: 'a tap on an enlarged page', status: zoomed, told: ['zoom to 2.5 after 1'] },
  { name: 'a tap on an enlarged page on a tablet', status: zoomed, tablet: true, told: ['tap'] },
  { name: 'a tap that zooms', props: { singleTapToZoom }, told: ['tap', 'zoom to 2.5 after 1'] },
  {
    name: 'a tap that zooms, which the app takes',
    props: { singleTapToZoom, onSingleTap: () => true },
    told: [],
  },
  { name: 'a tap on an extra', props: { onExtraTap: () => true }, told: [] },
  { name: 'a double tap', act: 'onDoubleTap', told: ['double tap', 'zoom to 2.5 after 2'] },
  {
    name: 'a double tap that the app takes',
    act: 'onDoubleTap',
    props: { onDoubleTap: () => true },
    told: [],
  },
  {
    name: 'a double tap on an enlarged page',
    act: 'onDoubleTap',
    status: zoomed,
    told: ['zoom to 2.5 after 2'],
  },
  {
    name: 'a double tap on a page of unknown size',
    act: 'onDoubleTap',
    props: { dipsScale: () => 0 },
    told: ['double tap', 'zoom to 1 after 2'],
  },
  { name: 'two fingers where one does the same', act: 'onTwoFingersTap', told: ['tap'] },
  {
    name: 'two fingers',
    act: 'onTwoFingersTap',
    props: { twoFingerTapEnabled: () => true },
    told: ['two fingers'],
  },
  { name: 'a long press', act: 'onLongPress', told: ['long press'] },
  { name: 'a long press on an enlarged page', act: 'onLongPress', status: zoomed, told: [] },
] as const)('$name', ({ told: expected, ...rest }) => {
  // The cases have different fields, so defaults are spread beneath them to give them one shape. A
  // case without `act` is a plain tap.
  const {
    act = 'onTap',
    status,
    props,
    tablet,
  } = { act: undefined, status: {}, props: {}, tablet: false, ...rest }
  setLaunchSettings({ tablet })
  const { manager, told } = open(status, props)
  manager[act](tap)
  expect(told).toEqual(expected)
})
