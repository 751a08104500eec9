/** How large issues are in lists. */
import type { Size } from '../useMeasuredSize'

/** As high as the cells of lists are where they have the width for it. */
export const THUMBNAIL_HEIGHT = 260
/** Cells that are higher show the sharp front page. */
export const THUMBNAIL_HR_THRESHOLD = 200

type Wanted = { height: number; aspectRatio: number; constraints: Pick<Size, 'width'> }

/** As high as wanted, unless that is too wide. */
export function updateSize({ height, aspectRatio, constraints }: Wanted): Size {
  const width = height * aspectRatio
  const scale = Math.min(1, constraints.width / width)
  return { width: width * scale, height: height * scale }
}
