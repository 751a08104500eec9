/** What had the focus before each dialog and each menu. */
const openers = new WeakMap<Element, Element | null>()

export const openerOf = (layer: Element): Element | null | undefined => openers.get(layer)

export const setOpener = (layer: Element, opener: Element | null): unknown => openers.set(layer, opener)

/** The view itself, then what the dialog or menu around it was opened from, and so on. */
export function wayTo(view: Element | null): HTMLElement[] {
  const way: HTMLElement[] = []
  let next: Element | null | undefined = view
  while (next instanceof HTMLElement && next !== document.body && !way.includes(next)) {
    way.push(next)
    let layer: Element | null = next
    while (layer && !openers.has(layer)) layer = layer.parentElement
    next = layer && openers.get(layer)
  }
  return way
}
