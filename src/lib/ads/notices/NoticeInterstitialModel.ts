/** Comes between two articles, or between two printed pages. */
import { FolivoxUtils } from '../../store/FolivoxUtils'
import type { Page } from '../../store/model/Page'
import { PageUtils } from '../../store/model/PageUtils'
import { leadingInteger } from './leadingInteger'
import { KEYS } from './Notice'
import { NoticeFullscreen } from './NoticeFullscreen'

/** What the reader sees of the printed paper, and what he saw before. */
export type PagesInView = {
  /** One or two. */
  pages?: readonly Page[]
  prevPages?: readonly Page[]
  isLastPage?: boolean
}

export class NoticeInterstitialModel extends NoticeFullscreen {
  static readonly TAG = 'interstitial'

  getShowAfterPage(): string {
    return this.getValueByKey(KEYS.SHOW_AFTER_PAGE)
  }
  getShowAfterSection(): string {
    return this.getValueByKey(KEYS.SHOW_AFTER_SECTION)
  }
  getShowAfterXArticles(): number | undefined {
    return leadingInteger(this.json[KEYS.SHOW_AFTER_X_ARTICLES])
  }

  /** One rule decides: a number of articles goes before a page, and a page before a section. */
  override validate(view: PagesInView = {}): boolean {
    if (!this.isCoolDownExpired()) return false
    const times = this.getShowAfterXArticles()
    if (times) return this.#isTurn(times)
    if (!Array.isArray(view.prevPages)) return false
    return this.getShowAfterPage() ? this.#wasPageSeen(view.prevPages) : this.#isSectionLeft(view)
  }
  override getScreenName(): string {
    return NoticeInterstitialModel.TAG
  }

  #isTurn(times: number): boolean {
    const isDue = this.callsCount >= times - 1
    this.callsCount = isDue ? 0 : this.callsCount + 1
    return isDue
  }

  #wasPageSeen(pages: readonly Page[]): boolean {
    const wanted = PageUtils.removeZerosFromPageNumber(this.getShowAfterPage())
    return wanted !== '' && pages.some(page => PageUtils.removeZerosFromPageNumber(page.getPage()) === wanted)
  }

  /** The paper names the section itself, or the letter that its pages have. */
  #isSectionLeft({ pages = [], prevPages = [], isLastPage = false }: PagesInView): boolean {
    const section = this.getShowAfterSection().toLowerCase().trim()
    if (!this.getShowAfterSection() || pages.length === 0) return false
    return [letterOf, nameOf].some(read => {
      const seen = prevPages.map(read).filter(name => name !== '')
      const [first = '', second = ''] = pages.map(read)
      return isLeft(section, seen, first, isLastPage && pages.length > 1 ? second : undefined)
    })
  }
}

const letterOf = (page: Page) => FolivoxUtils.parsePageInfo(page.getPage()).section.toLowerCase()
const nameOf = (page: Page) => (page.getSection() ?? '').toLowerCase()

/** `last` is the right one of the last two pages, after which no other page tells that the section is over. */
function isLeft(section: string, seen: readonly string[], first: string, last?: string): boolean {
  if (seen.length === 0) return false
  const isNew = (name?: string) => !!name && !seen.includes(name)
  if (seen.includes(section)) return isNew(first) || isNew(last)
  return last !== undefined && first !== '' && first === section && last !== first
}
