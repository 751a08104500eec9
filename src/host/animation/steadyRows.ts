/**
 * Rows that join a list above those that the reader sees leave these where they are. Most browsers see to it by themselves;
 * for the others this does.
 */
import type { HostInstance } from 'react-native'

type Held = { row: Element; offset: number }

/** `scroller` has one view with all rows. Ends with the returned function. */
export function steadyRows(scroller: HostInstance): () => void {
  // In the browser a view's handle is its element.
  const view = scroller as unknown as HTMLElement
  const content = view.firstElementChild
  if (!content || getComputedStyle(view).overflowAnchor === 'auto') return () => {}

  let held: Held[] = []
  const offsetOf = (row: Element) => row.getBoundingClientRect().top - content.getBoundingClientRect().top
  const isInView = (row: Element) => {
    const { top, bottom } = view.getBoundingClientRect()
    const start = row.getBoundingClientRect().top
    // What is empty only keeps room for other rows.
    return (
      start >= top && start < bottom && row.hasChildNodes() && getComputedStyle(row).position !== 'sticky'
    )
  }
  const hold = () => {
    const moves = held
      .filter(({ row }) => row.isConnected)
      .map(({ row, offset }) => offsetOf(row) - offset)
      .sort((a, b) => a - b)
    // A single one can have another place among the others, as advertisements do.
    const moved = moves[moves.length >> 1] ?? 0
    if (Math.abs(moved) >= 1) view.scrollTop += moved
    // Who is at the top sees what is new there.
    const rows = view.scrollTop > 0 ? [...content.children].filter(isInView) : []
    held = rows.map(row => ({ row, offset: offsetOf(row) }))
  }
  const sizes = new ResizeObserver(hold)
  sizes.observe(content)
  view.addEventListener('scroll', hold, { passive: true })
  return () => {
    sizes.disconnect()
    view.removeEventListener('scroll', hold)
  }
}
