import { useRef } from 'react'
import { JSUtils } from '../../lib/utils/JSUtils'

/** The old value for as long as new ones have the same content: what hangs on it stays as it is. */
export function useHeld<Value>(value: Value): Value {
  const held = useRef(value)
  if (!JSUtils.equals(held.current, value)) held.current = value
  return held.current
}
