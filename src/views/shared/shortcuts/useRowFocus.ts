import { useEffect, useRef } from 'react'
import type { ViewInstance, ViewProps } from 'react-native'
import { giveKeyFocus, hasMovedOn, isFocusedByKey } from '../../../host/keys/keyFocus'
import { getAudio } from '../../../lib/core/Services'

/**
 * For what is pressed in a row of a `ShortcutList`. The marked row has the browser's focus too, so that Enter presses it
 * and Tab goes on from it; and a row that Tab has led to is marked.
 */
export function useRowFocus(isFocused: boolean, onFocusChange?: (isFocused: boolean) => void) {
  const ref = useRef<ViewInstance>(null)
  useEffect(() => {
    if (isFocused) giveKeyFocus(ref.current)
  }, [isFocused])
  const events: Pick<ViewProps, 'onFocus' | 'onBlur'> = {
    // Who speaks his commands comes back to the row that he has left.
    onFocus: event => (isFocusedByKey(event) || getAudio().srIsLooping()) && onFocusChange?.(true),
    onBlur: event => hasMovedOn(event) && onFocusChange?.(false),
  }
  return { ref, ...events }
}
