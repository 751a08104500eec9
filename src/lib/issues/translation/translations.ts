/** The translated texts of articles: in memory, and each in a file in its page's folder. */
import { FolivoxDatabasesManager } from '../../store/FolivoxDatabasesManager'
import type { Edition } from '../../store/model/Edition'
import type { EPaperArticle } from '../../store/model/EPaperArticle'
import type { Page } from '../../store/model/Page'
import { VelmoraFileUtils } from '../../store/VelmoraFileUtils'
import { pathBelow } from '../../utils/safePaths'

type Place = { edition: Edition; page: Page; article: EPaperArticle; language: string }

/** By the paths of their files. */
const texts = new Map<string, string>()

/** When each last failed. */
const failures = new Map<string, number>()

/** Milliseconds. Whoever comes back to the article before doesn't wait for the server again. */
const FAILURE_LASTS = 300_000

export const translations = {
  /** Nothing also when the names of the place are none for files. */
  async find(place: Place): Promise<string | undefined> {
    try {
      const path = pathOf(place)
      const text = texts.get(path) || (await VelmoraFileUtils.readFile(path))
      texts.set(path, text)
      return text
    } catch {
      return undefined
    }
  },

  /** Doesn't wait for the file. Without one the text lasts as long as the app runs. */
  keep(place: Place, text: string): void {
    try {
      const path = pathOf(place)
      texts.set(path, text)
      VelmoraFileUtils.write(path, text).catch(() => {})
    } catch {
      // It is translated again next time.
    }
  },

  rememberFailure(place: Place): void {
    failures.set(keyOf(place), Date.now())
  },

  hasJustFailed(place: Place): boolean {
    return Date.now() < (failures.get(keyOf(place)) ?? 0) + FAILURE_LASTS
  },

  forgetFailures(): void {
    failures.clear()
  },

  /** Of an issue, or of one page. The files go with its folder. */
  forget(edition: Edition, page?: Page): void {
    const folder = page ? pageFolder(edition, page) : issueFolder(edition)
    for (const path of texts.keys()) if (path.startsWith(folder)) texts.delete(path)
  },

  clear(): void {
    texts.clear()
    failures.clear()
  },
}

const keyOf = ({ edition, page, article, language }: Place): string =>
  [edition.getPaper(), edition.getIssue(), page.getFilename(), article.getXmlId(), language].join(' ')

/** A new version of the page has a new time, and is translated anew. */
function pathOf({ edition, page, article, language }: Place): string {
  const name = `${article.getXmlId()}_${language}_${page.getModifyTime()}.translate`
  return pathBelow(pageFolder(edition, page), name)
}

const pageFolder = (edition: Edition, page: Page) => `${pathBelow(issueFolder(edition), page.getFilename())}/`
const issueFolder = (edition: Edition) =>
  FolivoxDatabasesManager.getNewspaperIssueDirectory(edition.getPaper(), edition.getIssue())
