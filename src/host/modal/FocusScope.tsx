/**
 * What a dialog is drawn in. It takes the focus, so that screen readers read its label, keeps the Tab key inside and
 * gives the focus back in the end.
 */
import { useEffectEvent, useLayoutEffect, useRef, useState } from 'react'
import type { ViewProps } from 'react-native'
import { View } from 'react-native-web'
import { tabbable } from 'tabbable'
import { giveFocusSoon, isFocusFree, isFocusOnItsWay } from '../keys/ground.ts'
import { isTextField } from '../keys/Keys.ts'
import { setInert } from '../touch/setInert.ts'
import { type Dialog, DialogContext, dialogs } from './dialogs.ts'
import { openerOf, setOpener } from './openers.ts'

type FocusScopeProps = ViewProps & {
  /** False gives the focus back while the view is still there. */
  isActive?: boolean
  /** Gets the dialog's keys though it is not drawn in it. */
  owner?: Dialog
  /** For a dialog that Back doesn't close. */
  onEscape?(): void
}

const active = new Set<Element>()
/** What lies under the dialog on top: neither touches nor screen readers reach it. */
let covered: Element[] = []
/** Milliseconds. */
const MOMENT = 2000
/** It gives the focus back only after a moment, in which the next one can open. */
let lastEnded: Element | null = null

export function FocusScope({
  isActive = true,
  owner,
  onEscape,
  role = 'dialog',
  style,
  ...props
}: FocusScopeProps) {
  const scope = useRef<HTMLElement>(null)
  // Taken before its fields can claim the focus.
  const [opener] = useState(() => (isFocusFree() && isFocusOnItsWay() ? lastEnded : document.activeElement))
  const [dialog] = useState<Dialog>(() => owner ?? {})
  const onKeyDown = useEffectEvent((event: KeyboardEvent) => {
    if (event.key !== 'Escape' || !onEscape || dialogs.top() !== dialog) return
    event.preventDefault()
    onEscape()
  })
  const onEnd = useEffectEvent((element: Element) => {
    lastEnded = element
    setTimeout(() => {
      if (lastEnded === element) lastEnded = null
    }, MOMENT)
    // Nothing else may get what he types.
    const next = openerBelow(opener)
    if (isActive && next instanceof HTMLElement && isTextField(next)) return giveBack(element)
    if (isFocusOnItsWay()) return
    // Browsers don't always tell screen readers of a focus on what was covered until a moment ago.
    giveFocusSoon(() => {
      giveBack(element)
      return true
    })
  })

  useLayoutEffect(() => {
    const element = scope.current
    if (!element) return
    // A touch can have ended that moment before the view is gone.
    if (!isActive) return () => void (isFocusOnItsWay() || giveBack(element))
    active.add(element)
    coverAllBelow()
    setOpener(element, opener)
    element.addEventListener('keydown', keepInside)
    const leave = dialogs.enter(dialog)
    const listenToEscape = (event: KeyboardEvent) => onKeyDown(event)
    document.addEventListener('keydown', listenToEscape)
    if (!element.contains(document.activeElement)) element.focus({ preventScroll: true })
    return () => {
      leave()
      document.removeEventListener('keydown', listenToEscape)
      element.removeEventListener('keydown', keepInside)
      active.delete(element)
      coverAllBelow()
      onEnd(element)
    }
  }, [isActive, opener, dialog])

  return (
    <DialogContext value={dialog}>
      <View
        {...props}
        role={role}
        aria-modal
        // Back from a web document, browsers would go on to those that are covered.
        tabIndex={isActive ? 0 : -1}
        ref={scope as never}
        style={[{ outlineStyle: 'none' } as object, style]}
      />
    </DialogContext>
  )
}

/** The dialog on top keeps the focus to itself. */
export function isBehindDialog(view: Element): boolean {
  const top = [...active].at(-1)
  return top !== undefined && !top.contains(view)
}

function coverAllBelow() {
  for (const view of covered) setInert(view, false)
  covered = []
  const top = [...active].at(-1)
  // A window's own ground takes touches.
  let layer = top?.closest('[data-dialog]') ?? top
  for (; layer?.parentElement && layer !== document.body; layer = layer.parentElement) {
    const own = layer
    const others = [...layer.parentElement.children]
    covered.push(...others.filter(other => !other.matches('[inert]') && liesUnder(other, own)))
  }
  for (const view of covered) setInert(view, true)
}

/** Hints and toasts are drawn over dialogs that come after them. */
function liesUnder(other: Element, layer: Element): boolean {
  const height = (view: Element) => Number.parseInt(getComputedStyle(view).zIndex, 10) || 0
  const isBefore = !!(other.compareDocumentPosition(layer) & Node.DOCUMENT_POSITION_FOLLOWING)
  return height(other) < height(layer) || (height(other) === height(layer) && isBefore)
}

function keepInside(event: KeyboardEvent) {
  if (event.key !== 'Tab') return
  const scope = event.currentTarget as HTMLElement
  const isAtStart = event.shiftKey && document.activeElement === scope
  // What can have the focus in a web document only the browser knows. All around the dialog is inert.
  if (!isAtStart && scope.querySelector('iframe')) return
  const stops = tabbable(scope)
  const [end, start] = event.shiftKey ? [stops[0], stops.at(-1)] : [stops.at(-1), stops[0]]
  const isAtEnd = isAtStart || document.activeElement === end
  if (start && !isAtEnd) return
  event.preventDefault()
  start?.focus()
}

function giveBack(element: Element) {
  if (!isFocusFree() && !element.contains(document.activeElement)) return
  // A dialog is often opened from another one, which has closed by now.
  const opener = openerBelow(openerOf(element))
  if (!(opener instanceof HTMLElement)) return
  opener.focus({ preventScroll: true })
  // Or it falls to the page's end with the dialog, and screen readers read on from there.
  const caret = getSelection()
  if (element.contains(caret?.anchorNode ?? null)) caret?.collapse(opener)
}

/** What had the focus before the dialogs that have gone, where the element is in one of them. */
function openerBelow(element?: Element | null): Element | null | undefined {
  const dialog = element?.closest('[aria-modal]')
  return dialog && !active.has(dialog) ? openerBelow(openerOf(dialog)) : element
}
