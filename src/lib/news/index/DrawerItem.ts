/** What the news feed's menu is made of. */
import type { PackagedPicture } from '../../style/icons/drawn'

/** Lists of names and values come from indexes that are property lists. */
export type Extras = readonly (readonly [name: string, value: unknown])[] | Record<string, unknown>

/** An entry of the menu, with all that the index says of it. Values are texts unless told otherwise. */
export type DrawerItem = {
  /** The label. */
  displayName: string
  /** The category that it opens, else its label as the index has it. */
  drawerItemKey: string
  /** The name of its screen: its key and its place in the menu. */
  routeKey: string

  action?: string
  /** What the action opens: a category, an address, or a word for one of the listings. */
  params?: string | readonly string[]
  /** "feed" = a category, "section" = a group of entries, "button" = one that the app itself has. */
  type?: string
  /** "tab" makes the categories of a section the tabs of one screen. */
  layout?: string
  /** An address. */
  image?: string | PackagedPicture
  extra?: Extras
  feedUrl?: string
  category?: string
  /** Empty or "0" = in the drawer, "1" = in the footer, any other = in both. */
  position?: string
  /** Flags that count when they are "1". */
  showInActionBar?: string
  shouldUseFullscreenLayout?: string
  enableShareButton?: string
  disableAds?: string
  hideCategoryLabelInBox?: string
  isBold?: string
  /** Flags that count unless they are "1". */
  visibleOnAndroid?: string
  visibleOnIOS?: string
  /** "0" = the category is brought up to date by itself. */
  populateFeed?: string
  autocollapse?: unknown
  cssKey?: string
  textAlign?: string
  adsPattern?: unknown
  adUnitId?: string

  /** The parent's key; empty at the top. */
  parent?: string
  /** 0 at the top. */
  depth?: number
  /** Tabs lie one navigator deeper than their section. */
  navigationLevel?: number
  /** It can be opened all the same. */
  neverShowInDrawer?: boolean

  // Only of entries that have others below them
  /** These are folded away at first. */
  collapse?: boolean
  items?: DrawerItem[]
}

export type DrawerRoute = {
  item: DrawerItem
  /** The name of the screen. */
  route: string
  /** False for what is only a screen. */
  inDrawer: boolean
  /** The drawer opens on it. */
  isInitialRoute?: boolean
  /** Of a section whose categories are tabs. */
  tabs?: DrawerRoute[]
}

/** The way to a category through navigators in one another; empty when there is none. */
export type RoutePath = { screen?: string; params?: RoutePath; level?: number }

/** Where advertisements stand among the items of a reader's own page. */
export type AdsPattern = {
  /** For each category. */
  max: number
  /** Items between two advertisements. */
  after: number
  /** How far, by chance, one can stray from there. */
  offset: number
  /** The place of the first one. */
  first: number
}
