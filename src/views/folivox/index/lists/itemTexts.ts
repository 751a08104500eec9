/** What the index calls its rows. */
import { strings } from '../../../../lib/core/Services'
import { EPaperArticle } from '../../../../lib/store/model/EPaperArticle'
import { Page } from '../../../../lib/store/model/Page'
import { PageUtils } from '../../../../lib/store/model/PageUtils'
import { StringUtils } from '../../../../lib/utils/StringUtils'
import { AccessibilityListItem } from '../../buttons-json-manager/AccessibilityListItem'

/**
 * The rows are told apart by instanceof, so they must be real instances of these classes; plain
 * objects with the same fields would get an empty text.
 */
export type IndexItem = Page | EPaperArticle | AccessibilityListItem

/** Among the sections, a page stands for its section. */
export function getFirstLevelText(item?: IndexItem): string {
  // A missing item passes every check and ends as the empty string.
  if (item instanceof AccessibilityListItem) return item.getText()
  if (item instanceof Page) return getSecondLevelHeaderText(item)
  return item instanceof EPaperArticle ? StringUtils.decodeHTML(item.getTitle()) : ''
}

/**
 * Differs from the first level for pages alone, which are named by number here and by section
 * there.
 */
export function getSecondLevelText(item?: IndexItem): string {
  return item instanceof Page ? getPageText(item) : getFirstLevelText(item)
}

export function getSecondLevelHeaderText(page?: Page): string {
  return page ? StringUtils.decodeHTML(page.getSection()) : ''
}

/**
 * The number is getPage() unless the caller hands in another label, as the first level does with
 * getShownPage().
 */
export function getPageText(page: Page, label = page.getPage()): string {
  return `${strings('str_page')} ${PageUtils.removeZerosFromPageNumber(label)}`
}
