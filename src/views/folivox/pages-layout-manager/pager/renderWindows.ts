/** Which pages around the current one are drawn, how well, and in which order. */

type Windows = {
  /** The page that the pager shows or is on its way to. */
  page: number
  pages: number
  numberOfShowedPages: number
  isRtl: boolean
  /** How many pages beyond the view are drawn well, and how many more as small pictures. */
  renderedPagesOffset: number
  renderedLowPagesOffset: number
  isForward: boolean
}

export type RenderWindows = {
  /** The current page and those ahead of it, in the direction of the movement, then those behind. */
  midAhead: number[]
  lowAhead: number[]
  midBehind: number[]
  lowBehind: number[]
  /** Outside of these nothing is drawn. The page at `endLow` stays as it is. */
  startLow: number
  endLow: number
}

export function getRenderWindows(windows: Windows): RenderWindows {
  const { page, pages, numberOfShowedPages, isRtl, isForward } = windows
  const { renderedPagesOffset: offset, renderedLowPagesOffset: lowOffset } = windows
  const start = Math.max(0, isRtl ? page - numberOfShowedPages - offset + 1 : page - offset)
  const end = Math.min(isRtl ? page + offset + 1 : page + numberOfShowedPages + offset, pages)
  const startLow = Math.max(0, start - lowOffset)
  const endLow = Math.min(end + lowOffset, pages)

  const after = { mid: range(page, end), low: range(end, endLow) }
  const before = { mid: range(start, page).reverse(), low: range(startLow, start).reverse() }
  return isForward
    ? {
        midAhead: after.mid,
        lowAhead: after.low,
        midBehind: before.mid,
        lowBehind: before.low,
        startLow,
        endLow,
      }
    : {
        midAhead: [page, ...before.mid],
        lowAhead: before.low,
        midBehind: after.mid.slice(1),
        lowBehind: after.low,
        startLow,
        endLow,
      }
}

const range = (start: number, end: number) =>
  Array.from({ length: Math.max(0, end - start) }, (_, place) => start + place)
