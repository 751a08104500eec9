import { focusForNow } from './takeKeys.ts'

export const TITLES = 'h1, h2, [role=heading], [role=article]'

/**
 * What has opened begins with its name: screen readers say the heading that gets the focus, or the text of that name, and go on
 * from there. False when none that can be reached has that name.
 */
export function goToHeading(name: string): boolean {
  const headings = [...document.querySelectorAll<HTMLElement>(TITLES)]
  const heading = headings.find(
    one =>
      (one.ariaLabel || one.textContent.trim()) === name && one.checkVisibility() && !one.closest('[inert]'),
  )
  if (heading) focusForNow(heading, { focusVisible: false })
  return heading !== undefined && heading === document.activeElement
}
