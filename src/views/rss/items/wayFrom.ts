import type { Article } from '../../../lib/news/content/Article'
import {
  ACTION_LINK_TO_CATEGORY,
  ACTION_LOAD_EXTERNAL_URL,
  ACTION_OPEN_E_EDITION,
  ACTION_OPEN_GALLERY,
} from '../../../lib/news/content/itemActions'
import { ITEM_VIEWS } from './itemViews'
import * as presses from './presses'

/** What an item can name itself, whatever its kind. */
const MAIN_ACTIONS = new Map<string | undefined, presses.Press>([
  [ACTION_OPEN_E_EDITION, presses.openEdition],
  [ACTION_LOAD_EXTERNAL_URL, presses.openOutsidePage],
  [ACTION_OPEN_GALLERY, presses.openGallery],
  [ACTION_LINK_TO_CATEGORY, presses.openCategory],
])

/** Where a press on an item of the news leads. Nothing for what can't be opened: it shall not look as if it could. */
export const wayFrom: presses.Press = (item: Article) => {
  const { press } = ITEM_VIEWS[item.kind]
  // An issue is never anything else.
  const named = item.kind === 'edition' ? undefined : MAIN_ACTIONS.get(item.getMainAction()?.action)
  return press && (named ?? press)(item)
}
