/** A view that takes neither touches nor the focus, as long as something lies over it. It isn't drawn anew for that. */
export function setInert(view: unknown, isInert: boolean): void {
  if (view instanceof HTMLElement) view.inert = isInert
}
