import type { DrawerItem } from './drawerActions'

/** The news feed's index of one paper setup: its colours, and what its drawer opens. */
export class RssIndexConfig {
  /** Of its lists, joined by commas; empty for all. */
  availableLayouts = ''
  supportColor?: string
  actionBarBackgroundColor?: string
  buttonBackgroundColor?: string
  headerLogoURL?: string
  showDrawerButton = true
  showHomeButton = false
  /** The drawer's items that also stand in the header. */
  actionBarItems: DrawerItem[] = []
  borderColor?: string
  borderWidth?: number
  borderRadius?: number
  /** The names of its fonts. */
  fontRegular?: string
  fontMedium?: string
  fontBold?: string

  /** Readers can choose between several lists. */
  needToShowLayoutButton(): boolean {
    return this.availableLayouts.includes(',')
  }

  /** Whether the drawer or the footer opens listings of events, jobs and the like. */
  drawerContainsVerticals(): boolean {
    return false
  }
}
