/** The newsstand's own icons. Whoever draws one gives it its size and its colour. */
import {
  mdiArrowLeftCircle,
  mdiCalendarMonth,
  mdiCheckCircle,
  mdiChevronDown,
  mdiChevronUp,
  mdiClose,
  mdiCloseCircle,
  mdiCloseCircleOutline,
  mdiHeartMinus,
  mdiHeartPlusOutline,
  mdiMagnify,
  mdiMenu,
  mdiNewspaperVariantMultiple,
  mdiPlus,
  mdiWebOff,
} from '@mdi/js'
import { Path } from '../../host/vector/Drawing'
import { Svg, type SvgProps } from './Svg'

/**
 * Makes a component from the path data of one glyph. The path has no fill of its own, so it takes
 * the one that `Svg` sets on the drawing.
 */
const icon = (glyph: string) => (props: SvgProps) => (
  <Svg {...props}>
    <Path d={glyph} />
  </Svg>
)

export const IcBackCircle = icon(mdiArrowLeftCircle)
export const IcCalendarMonth = icon(mdiCalendarMonth)
export const IcCheckCircle = icon(mdiCheckCircle)
export const IcChevronDown = icon(mdiChevronDown)
export const IcChevronUp = icon(mdiChevronUp)
export const IcClose = icon(mdiClose)
export const IcCloseCircle = icon(mdiCloseCircle)
export const IcCloseCircleOutline = icon(mdiCloseCircleOutline)
export const IcHeartMinus = icon(mdiHeartMinus)
export const IcHeartPlusOutline = icon(mdiHeartPlusOutline)
export const IcMenu = icon(mdiMenu)
export const IcNewspaperMultiple = icon(mdiNewspaperVariantMultiple)
export const IcPlus = icon(mdiPlus)
export const IcSearch = icon(mdiMagnify)
export const IcWebOff = icon(mdiWebOff)

/** A shape with a sign cut out of it. The clear square keeps it in its place. */
const sign = (shape: string, cut: string) => (props: SvgProps) => (
  <Svg {...props}>
    <Path d="M0 0h24v24H0z" fill="none" />
    <Path d={shape + cut} fillRule="evenodd" />
  </Svg>
)

/**
 * Two half circles of radius 10, from (12,2) down to (12,22) and back, within the square of 24.
 */
const DISC = 'M12 2a10 10 0 1 0 0 20 10 10 0 1 0 0-20z'
const TRIANGLE = 'M1 21h22L12 2z'

/**
 * Bar and dot lie inside the shape, so the even-odd rule counts them as outside and leaves holes.
 * The bar runs from 11 to 17 under a dot at 7 to 9; `IcError` has them the other way round.
 */
export const IcInfo = sign(DISC, 'M11 11h2v6h-2zM11 7h2v2h-2z')
export const IcWarning = sign(TRIANGLE, 'M11 10h2v4h-2zM11 16h2v2h-2z')
export const IcError = sign(DISC, 'M11 7h2v6h-2zM11 15h2v2h-2z')
