/** How the options page of one paper is used: when it opens, where it lives, and its place on the screen. */
import { DeviceUtils } from '../utils/DeviceUtils'
import { PlatformUtils } from '../utils/PlatformUtils'

type Settings = {
  /** 0 turns the page off, 1 opens it at every start. */
  mode: number
  baseURL: string
  coordinatesString: string
  /** In a window of its own. */
  modal: boolean
}

/** In layout units. */
export type Placement = { left: number; top: number; width: number; height: number }

export class OptionspageConfig {
  readonly mode: number
  readonly baseURL: string
  readonly coordinatesString: string
  readonly modal: boolean

  constructor({ mode, baseURL, coordinatesString, modal }: Settings) {
    this.mode = mode
    this.baseURL = baseURL
    this.coordinatesString = coordinatesString
    this.modal = modal && PlatformUtils.isTablet()
  }

  alwaysOpenAtStartup(): boolean {
    return this.mode === 1
  }

  getBaseURL(): string {
    return this.baseURL
  }

  isModal(): boolean {
    return this.modal
  }

  getCoordinates(orientation = DeviceUtils.currentOrientation): Placement {
    return this.computeCoordinates(this.coordinatesString, orientation)
  }

  /**
   * The text gives height, width, left and top, each on the side and then upright: "h&hv&w&wv&x&xv&y&yv". Any other
   * text stands for the largest square in a window, or for the whole screen without one.
   */
  computeCoordinates(coordinates = '', orientation = DeviceUtils.currentOrientation): Placement {
    const screen = DeviceUtils.getSafeArea()
    const isPortrait = DeviceUtils.isPortrait(orientation)
    const isRotated = isPortrait !== DeviceUtils.isPortrait(DeviceUtils.currentOrientation)
    const area = isRotated ? { width: screen.height, height: screen.width } : screen

    const { left, top, width, height } =
      this.place(coordinates.split('&'), area, isPortrait) ?? this.placeByDefault(area, isPortrait)
    const [clampedLeft, clampedWidth] = clamp(left, width, screen.width)
    const [clampedTop, clampedHeight] = clamp(top, height, screen.height)
    return { left: clampedLeft, top: clampedTop, width: clampedWidth, height: clampedHeight }
  }

  /** "60%" of the screen, else layout units. */
  parseSize(text: string, dimension: number): number {
    const percent = before(text, '%')
    return percent === undefined ? wholeNumber(text) : (wholeNumber(percent) * dimension) / 100
  }

  /** "-1", "0" and "1" stand for the far edge, the centre and the near edge; other negative texts keep off the far edge. */
  parseXY(text: string, size: number, dimension: number): number {
    const room = dimension - size
    const pixels = before(text, 'px')
    if (pixels !== undefined) return wholeNumber(pixels)
    if (text === '-1') return room
    if (text === '0') return room / 2
    if (text === '1') return 0
    const distance = wholeNumber(text)
    return distance < 0 ? room + distance : distance
  }

  private place(fields: string[], area: { width: number; height: number }, isPortrait: boolean) {
    if (fields.length !== 8) return undefined
    const [height = '', width = '', x = '', y = ''] = fields.filter((_, index) => index % 2 === +isPortrait)
    const size = { width: this.parseSize(width, area.width), height: this.parseSize(height, area.height) }
    return {
      ...size,
      left: this.parseXY(x, size.width, area.width),
      top: this.parseXY(y, size.height, area.height),
    }
  }

  private placeByDefault({ width, height }: { width: number; height: number }, isPortrait: boolean) {
    if (!this.modal) return { left: 0, top: 0, width, height }
    const side = isPortrait ? width : height
    const margin = Math.abs(width - height) / 2
    return { left: isPortrait ? 0 : margin, top: isPortrait ? margin : 0, width: side, height: side }
  }
}

/** What doesn't fit is centred. */
function clamp(start: number, size: number, dimension: number): [start: number, size: number] {
  if (size > dimension) return [0, dimension]
  return [start + size > dimension ? Math.max(0, (dimension - size) / 2) : start, size]
}

/** undefined where the text begins with the mark or lacks it. */
function before(text: string, mark: string): string | undefined {
  const end = text.indexOf(mark)
  return end > 0 ? text.slice(0, end) : undefined
}

function wholeNumber(text: string): number {
  return Number.parseInt(text, 10)
}
