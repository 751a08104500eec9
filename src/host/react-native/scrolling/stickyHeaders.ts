/** A header that stays at the top makes way for the next one: if it is the taller one, it would look out beneath it. */
import { type RefObject, useEffect } from 'react'

export function useStickyHeaders(view: RefObject<HTMLElement | null>, indices: readonly number[] = []): void {
  const places = indices.join()
  useEffect(() => {
    const element = view.current
    if (!element || !places) return
    const makeWay = () => {
      const rows = element.firstElementChild?.children
      const headers = places.split(',').map(place => rows?.[Number(place)] as HTMLElement | undefined)
      const steps = headers.map((header, place) => {
        const next = headers[place + 1]
        return header && next ? next.offsetTop - element.scrollTop - header.offsetHeight : 0
      })
      headers.forEach((header, place) => {
        if (header) header.style.translate = `0 ${Math.min(0, steps[place] ?? 0)}px`
      })
    }
    element.addEventListener('scroll', makeWay, { passive: true })
    return () => element.removeEventListener('scroll', makeWay)
  }, [view, places])
}
