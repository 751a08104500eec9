/** Where a press on an item of the news leads. */
import type { Article } from '../../../lib/news/content/Article'
import {
  ACTION_LINK_TO_CATEGORY,
  ACTION_LOAD_EXTERNAL_URL,
  ACTION_OPEN_E_EDITION,
  ACTION_OPEN_GALLERY,
} from '../../../lib/news/content/itemActions'
import { ITEM_VIEWS } from '../items/itemViews'
import * as presses from '../items/presses'

/** What an item can name itself, whatever its kind. */
const MAIN_ACTIONS = new Map<string | undefined, presses.Press>([
  [ACTION_OPEN_E_EDITION, presses.openEdition],
  [ACTION_LOAD_EXTERNAL_URL, presses.openOutsidePage],
  [ACTION_OPEN_GALLERY, presses.openGallery],
  [ACTION_LINK_TO_CATEGORY, presses.openCategory],
])

export function openItem(item: Article, place: presses.PressPlace): void {
  const { press } = ITEM_VIEWS[item.kind]
  // An issue is never anything else.
  const named = item.kind === 'edition' ? undefined : MAIN_ACTIONS.get(item.getMainAction()?.action)
  if (press) (named ?? press)(item, place)
}
