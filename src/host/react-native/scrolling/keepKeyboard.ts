import type { MouseEvent } from 'react'
import type { ScrollViewProps } from 'react-native'

const PRESSABLE = '[tabindex], [role=button], button, a'
const TEXT_FIELD = 'input, textarea, [contenteditable]'

/**
 * For a press in a scroll view. In browsers it takes the focus from a text field, and the on-screen keyboard goes; here
 * the scroll view says whether it stays.
 */
export function keepKeyboard(event: MouseEvent, persistTaps: ScrollViewProps['keyboardShouldPersistTaps']) {
  const target = event.target as Element
  const isKept = persistTaps === 'always' || (persistTaps === 'handled' && target.closest(PRESSABLE))
  if (isKept && document.activeElement?.matches(TEXT_FIELD) && !target.closest(TEXT_FIELD))
    event.preventDefault()
}
