/** For tests: what readers hear who can't see the screen, which is what is announced, and the titles that get the focus. */
import { onTestFinished, vi } from 'vitest'
import { AccessibilityInfo } from '../react-native/system/AccessibilityInfo.ts'
import { TITLES } from './headings.ts'

export function listen(): string[] {
  const heard: string[] = []
  vi.spyOn(AccessibilityInfo, 'announceForAccessibility').mockImplementation(text => void heard.push(text))
  const onFocus = ({ target }: FocusEvent) => {
    if (target instanceof Element && target.matches(TITLES)) heard.push(wordsOf(target))
  }
  document.addEventListener('focusin', onFocus)
  onTestFinished(() => document.removeEventListener('focusin', onFocus))
  return heard
}

/** Of a heading screen readers say the text, however it is called. */
function wordsOf(title: Element): string {
  if (title.role === 'article') return title.ariaLabel ?? ''
  const heading = title.cloneNode(true) as Element
  for (const hidden of heading.querySelectorAll('[aria-hidden=true]')) hidden.remove()
  return heading.textContent || (title.ariaLabel ?? '')
}
