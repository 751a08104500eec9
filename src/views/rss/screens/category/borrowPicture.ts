/** A link to another category can show the picture of that category's newest text. */
import { getRssIndex } from '../../../../lib/core/Services'
import type { Article } from '../../../../lib/news/content/Article'
import { RssContentHelper } from '../../../../lib/news/content/RssContentHelper'
import { getDrawerItem } from '../../../../lib/news/index/drawerTree'

export async function borrowPicture(item: Article): Promise<void> {
  const { action, image } = item
  // A picture of its own takes precedence; otherwise the item must both link to a category and ask
  // for the latest picture.
  if (image || !action?.hasMainActionOpenLinkToCategory() || !action.hasPropertyLatestArticleImage()) return
  const { category = '' } = action.main
  const newest = await RssContentHelper.getFirstArticleByCategory(category, true)
  if (!newest) return
  // The caller's item itself is changed. Title and date change even if the newest text has no
  // picture; a category missing from the drawer leaves the title as it was.
  item.image = newest.image
  item.title = getDrawerItem(getRssIndex().drawerItemsFlat, category)?.displayName ?? item.title
  item.date = ''
}
