/** An advertisement between the texts of the app: a web page when it has an address, else one of the ad networks' own. */

/** Texts that notices use for each place. */
export const InStoryAdType = {
  EPAPER_BOTTOM: ['bottom'],
  EPAPER_TOP: ['top_of_page', 'mobile_top_of_page'],
  TOP_INDEX: ['above_index'],
  EPAPER_NORMAL: ['normal'],
  /** In the text of an article. */
  TOP: ['instory_top'],
  MIDDLE: ['instory_middle'],
  BOTTOM: ['instory_bottom'],
} as const

export const InStoryAdAlign = { UNSET: 'none', LEFT: 'left', CENTER: 'center', RIGHT: 'right' } as const

const NO_PROVIDER = 'none'

/** Sizes are in pixels. */
export class InStoryAd {
  private align: string = InStoryAdAlign.UNSET
  private height?: number
  private width?: number
  private url = ''
  private type = ''
  private unitId?: string
  private provider = NO_PROVIDER
  private targeting: Record<string, string> = {}

  setAlignment(align?: string): void {
    this.align = align || InStoryAdAlign.UNSET
  }
  getAlignment(): string {
    return this.align
  }
  setHeight(height?: number): void {
    this.height = height
  }
  getHeight(): number | undefined {
    return this.height
  }
  setWidth(width?: number): void {
    this.width = width
  }
  getWidth(): number | undefined {
    return this.width
  }
  setUrl(url: string): void {
    this.url = url
  }
  getUrl(): string {
    return this.url
  }
  setType(type: string): void {
    this.type = type
  }
  getType(): string {
    return this.type
  }
  setUnitId(unitId?: string): void {
    this.unitId = unitId
  }
  getUnitId(): string | undefined {
    return this.unitId
  }
  setProvider(provider?: string): void {
    this.provider = provider || NO_PROVIDER
  }
  getProvider(): string {
    return this.provider
  }
  setTargeting(targeting: Record<string, string> = {}): void {
    this.targeting = targeting
  }
  getTargeting(): Record<string, string> {
    return this.targeting
  }
}
