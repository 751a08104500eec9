import { useEffect, useRef } from 'react'
import type { ViewInstance } from 'react-native'
import { setInert } from '../../host/touch/setInert'

/** For a view that keys and screen readers shall not reach while it is out of sight, or covered. */
export function useInert(isInert: boolean) {
  const view = useRef<ViewInstance>(null)
  useEffect(() => setInert(view.current, isInert), [isInert])
  return view
}
