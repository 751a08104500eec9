/** What an advertisement is to those who draw it, and what they tell whoever has asked for it. */
import type { AdProvider } from './NoticeValues'

/** A page or a text of its own, or an advertisement that a network chooses. Sizes are in points. */
export type AdModel = {
  isWeb?: boolean
  /** 0 for all that there is. */
  width?: number
  height?: number
  /** It says that it is an advertisement. */
  marked?: boolean

  // Of a page
  html?: string
  url?: string
  /** As high as its content. */
  useAutoHeight?: boolean

  // Of a network
  key?: string | number
  /** Its place among others. */
  index?: number
  /** Without it the one that the paper uses everywhere. */
  provider?: AdProvider
  /** For pages, their address. */
  unitId?: string
  /** What the network is told: texts by name, or those as JSON. */
  targeting?: Record<string, unknown> | string
  /** The address of a picture that takes the place of one that failed. */
  fallback?: string
  /** Milliseconds until the network had answered. */
  firstLoadTime?: number
}

export type AdCallbacks = {
  /** It takes room, so much in height, or none. Both tell how things are, and can come again and again. */
  onShow?(height?: number): void
  onHide?(): void
  onAdLoaded?(ad: AdModel): void
  /** Without an error the network has taken it away. */
  onAdFailed?(ad: AdModel, error?: unknown): void
}

export type AdPosition = 'top' | 'inside' | 'bottom' | 'extra'

/** Where one is wanted. */
export type AdConfiguration = {
  screen: string
  /** Above the list, in it, or below; "extra" is the page of its own that an article can have. */
  position: AdPosition
  type?: 'native' | 'web'
  unitId?: string
  isWeb?: boolean
  provider?: AdProvider
  /** The screen that asks. */
  caller?: string
}

/** How the one that fits there is drawn. */
export type AdLook = AdCallbacks &
  Omit<Partial<AdConfiguration>, 'position'> & {
    position?: string
    fallback?: string
    /** Among the tiles or the cards of the news: some look like these. */
    grid?: boolean
    card?: boolean
    headerText?: string
  }

/** One that a paper has set up for a place among its news. */
export type BannerModel = AdModel & {
  isWeb: boolean
  width: number
  height: number
  screen?: string
  position?: string
  headerText?: string
  /** The reader may fold it. */
  collapsable?: boolean
}
