/** For tests: what readers hear who can't see the screen, which is what is announced, and the titles that get the focus. */
import { onTestFinished, vi } from 'vitest'
import { AccessibilityInfo } from '../react-native/system/AccessibilityInfo.ts'
import { TITLES } from './headings.ts'

export function listen(): string[] {
  const heard: string[] = []
  vi.spyOn(AccessibilityInfo, 'announceForAccessibility').mockImplementation(text => void heard.push(text))
  const onFocus = ({ target }: FocusEvent) => {
    if (target instanceof Element && target.matches(TITLES))
      heard.push(target.ariaLabel ?? target.textContent)
  }
  document.addEventListener('focusin', onFocus)
  onTestFinished(() => document.removeEventListener('focusin', onFocus))
  return heard
}
