/** Compares the pages of an issue on the device with those that the paper's server lists now. */
import type { Edition } from '../../store/model/Edition'
import type { Page } from '../../store/model/Page'
import { PageUtils } from '../../store/model/PageUtils'

export type PageChange = { oldPage: Page; newPage: Page }

export type IndexChanges = {
  /** Another label, section or the like: the page's files and articles are the same. */
  metadataChanged: PageChange[]
  pagesChanged: PageChange[]
  pagesAdded: Page[]
  pagesDeleted: Page[]
}

/** A page keeps its file name in all its versions. */
export function getCurrentVersionOfPage(edition: Edition | undefined, page?: Page): Page | undefined {
  return page && edition?.getPages().find(other => other.getFilename() === page.getFilename())
}

export function analyzePagesToUpdate(edition: Edition | undefined, updatedPages: Page[]): IndexChanges {
  const changes: IndexChanges = { metadataChanged: [], pagesChanged: [], pagesAdded: [], pagesDeleted: [] }
  for (const newPage of updatedPages) {
    const oldPage = getCurrentVersionOfPage(edition, newPage)
    if (!oldPage) changes.pagesAdded.push(newPage)
    else if (oldPage.getModifyTime() !== newPage.getModifyTime())
      changes.pagesChanged.push({ oldPage, newPage })
    else if (!PageUtils.comparePages(oldPage, newPage)) changes.metadataChanged.push({ oldPage, newPage })
  }
  const filenames = new Set(updatedPages.map(page => page.getFilename()))
  changes.pagesDeleted = edition?.getPages().filter(page => !filenames.has(page.getFilename())) ?? []
  return changes
}
