/** What the items of the news feed's drawer do, wherever they are pressed. */
import type { Navigator } from '../../../navigation/NavigationService'

export type DrawerItem = {
  displayName: string
  /** An address. */
  image?: string
}

/** Then closes the drawer. */
export function performNavigation(_navigation: Navigator | undefined, _item: DrawerItem): void {}

export const NavigationUtils = {
  /** To the category that the index calls home; nowhere without one. */
  navigateToHome(_navigation: Navigator | undefined): void {},
}
