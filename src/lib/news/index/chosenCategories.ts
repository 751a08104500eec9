/** The categories that make up the reader's own list. */
import { getRssIndex, getUserSettings } from '../../core/Services'

/**
 * Those that the paper has dropped count no more: nobody could take them out again. They stay stored, since a menu can lack
 * them for a while. Nothing until the choice has been read.
 */
export function chosenCategories(
  selected = getUserSettings().selectedMyHomeCategories,
): string[] | undefined {
  const { drawerItemsFlat = [] } = getRssIndex()
  const offered = new Set(drawerItemsFlat.map(({ drawerItemKey }) => drawerItemKey))
  return selected?.filter(category => offered.has(category))
}
