/** Small questions about values of any kind, and the geometry of rectangles. */
import { debounce, flattenObject, isEqual, omit } from 'es-toolkit'
import { crypto } from '../../host/crypto/Crypto'

/** `start` is the left side, or the right one in a layout that runs right to left. */
export type Rect = { start: number; top: number; width: number; height: number }
export type Point = { x: number; y: number }

type CompareOptions = {
  /** Keys of the two records that are left out of the comparison. */
  skipKeys?: readonly string[]
}

type DebounceOptions = { leading?: boolean; trailing?: boolean }

const DECIMALS = 3

export const JSUtils = {
  isNull: (value: unknown): value is null | undefined => value === null || value === undefined,
  isNumber: (value: unknown): value is number => typeof value === 'number' && !Number.isNaN(value),
  /** No value, an empty text, an empty list, or a record without keys. */
  isEmpty: (value: unknown): boolean =>
    JSUtils.isNull(value) ||
    value === '' ||
    (typeof value === 'object' && Object.keys(value as object).length === 0),
  hasProperty: (record: unknown, key: string): boolean =>
    !JSUtils.isNull(record) && Object.hasOwn(record, key),

  /** Equal by value at any depth; functions by identity. */
  equals: (a: unknown, b: unknown): boolean => isEqual(a, b),
  areEqualDeep: (a: unknown, b: unknown, { skipKeys }: CompareOptions = {}): boolean =>
    isObject(a) && isObject(b) && skipKeys
      ? isEqual(omit(a, [...skipKeys]), omit(b, [...skipKeys]))
      : isEqual(a, b),
  /** The same keys with identical values. */
  areEqualShallow(a: unknown, b: unknown, { skipKeys = [] }: CompareOptions = {}): boolean {
    if (!isObject(a) || !isObject(b)) return Object.is(a, b)
    const [keysOfA, keysOfB] = [a, b].map(record =>
      Object.keys(record).filter(key => !skipKeys.includes(key)),
    )
    return (
      keysOfA?.length === keysOfB?.length &&
      !!keysOfA?.every(key => Object.hasOwn(b, key) && Object.is(a[key], b[key]))
    )
  },

  generateId: (): string => crypto.uuid(),
  /** Nested keys become one, joined by dots. */
  flattenObject: (record: object): Record<string, unknown> => flattenObject(record),

  /** Cut, not rounded. */
  truncateFloat(value: number): number {
    const scale = 10 ** DECIMALS
    // 4.001 * 1000 is 4000.9999999999995
    return Math.trunc(Number((value * scale).toPrecision(15))) / scale
  },
  /** The smaller of two numbers, or the one that is there. */
  min: (a?: number, b?: number): number | undefined =>
    JSUtils.isNumber(a) && JSUtils.isNumber(b) ? Math.min(a, b) : JSUtils.isNumber(a) ? a : b,
  /** Both ends belong to the interval. */
  inInterval: (value: number, low: number, high: number): boolean => value >= low && value <= high,

  /**
   * One call for a burst of calls that follow each other within `wait` milliseconds: at its end with the arguments of
   * the last call, or, with `leading` and without `trailing`, at its beginning.
   */
  debounce: <Parameters extends unknown[]>(
    action: (...parameters: Parameters) => void,
    wait: number,
    { leading = false, trailing = true }: DebounceOptions = {},
  ) =>
    debounce(action, wait, {
      edges: [...(leading ? ['leading' as const] : []), ...(trailing ? ['trailing' as const] : [])],
    }),
  /** The same for a component's event handler. */
  debounceEventHandler: <Event>(handler: (event: Event) => void, wait: number, options?: DebounceOptions) =>
    JSUtils.debounce(handler, wait, options),

  /** The host's own handle of a mounted view, given as itself or by a reference to it. */
  getViewByRef: (view: unknown): unknown => (isObject(view) && 'current' in view ? view.current : view),

  isValidRect: ({ start, top, width, height }: Rect): boolean =>
    [start, top, width, height].every(Number.isFinite) && width > 0 && height > 0,
  intersectArea(a: Rect, b: Rect): number {
    const width = Math.min(a.start + a.width, b.start + b.width) - Math.max(a.start, b.start)
    const height = Math.min(a.top + a.height, b.top + b.height) - Math.max(a.top, b.top)
    return width > 0 && height > 0 ? width * height : 0
  },
  intersectRect: (a: Rect, b: Rect): boolean => JSUtils.intersectArea(a, b) > 0,
  rectContainsPoint: ({ start, top, width, height }: Rect, { x, y }: Point): boolean =>
    JSUtils.inInterval(x, start, start + width) && JSUtils.inInterval(y, top, top + height),
}

function isObject(value: unknown): value is Record<string, unknown> {
  return typeof value === 'object' && value !== null
}
