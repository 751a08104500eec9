/** White arrows, for dark grounds. */
import { picture } from '../../../../lib/style/icons/drawn'

/**
 * Both arrows share the box of 40 by 40 and the stroke.
 */
const arrow = (path: string) =>
  picture(
    [0, 0, 40, 40],
    `<path d="${path}" fill="none" stroke="#fff" stroke-width="2.5" stroke-linecap="round" stroke-linejoin="round"/>`,
  )

/**
 * From 12,24 up to 20,16 and down to 28,24.
 */
export const arrowUp = arrow('M12 24l8-8 8 8')
export const arrowDown = arrow('M12 16l8 8 8-8')
