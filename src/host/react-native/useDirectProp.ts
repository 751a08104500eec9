import { useCallback, useState } from 'react'

/** A property that callers can also set on the view itself. What they set holds until they give another value. */
export function useDirectProp<Value>(given: Value): [Value, (value: Value) => void] {
  const [held, setHeld] = useState({ given, value: given })
  const isOld = held.given !== given
  if (isOld) setHeld({ given, value: given })
  const set = useCallback((value: Value) => setHeld(({ given }) => ({ given, value })), [])
  return [isOld ? given : held.value, set]
}
