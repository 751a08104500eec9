/** The rows that share the picture of a page. */
import { Page, SYMBOL_PAGE_STOP } from '../../../../lib/store/model/Page'
import { PageUtils } from '../../../../lib/store/model/PageUtils'
import type { IndexItem } from './itemTexts'

/**
 * Sections of one part of the paper, such as "A: News" and "A: Sport". A page whose label has a stop symbol begins a group
 * too.
 */
export function groupSections(firstPages: readonly Page[]): Page[][] {
  let letter = letterOf(firstPages[0])
  return group(firstPages, page => {
    const isOtherPart = page.getSection().includes(':') && letterOf(page) !== letter
    const isStart = isOtherPart || page.getShownPage().includes(SYMBOL_PAGE_STOP)
    if (isStart) letter = letterOf(page)
    return isStart
  })
}

/** Each page with its texts. */
export function groupByPage(items: readonly IndexItem[]): IndexItem[][] {
  return group(items, item => item instanceof Page)
}

const letterOf = (page?: Page) => PageUtils.getSectionLetterFromPage(page?.getSection() ?? '')

function group<Item>(items: readonly Item[], isStart: (item: Item) => boolean): Item[][] {
  const groups: Item[][] = []
  for (const item of items) {
    const last = groups.at(-1)
    if (!last || isStart(item)) groups.push([item])
    else last.push(item)
  }
  return groups
}
