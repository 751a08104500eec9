/** Names of issues, editions, pages and paper setups: how they are taken apart, and how readers see them. */
import { parseXpSetup } from '../../config/extraPapers'
import { getActivePSetup } from '../../config/loadedSetups'
import type { StartupParams } from '../../core/StartupParams'
import { DateUtils } from '../../utils/DateUtils'
import type { ArticleId } from '../model/PageJump'

export type PageInfo = {
  /** The label's letters. */
  section: string
  number?: number
}

/** What the app is asked to open at its start. */
export type StartupStatus = {
  lastIssue?: string
  lastEdition?: string
  lastPageNumber?: string
  lastArticleId?: string
}

// As paper setups count them
const ENGLISH = '0'
const ITALIAN = '1'

/** Dates of papers that number their issues. */
const NUMBERED = '98'

/** The section stands before the number, or is the one letter behind it. */
export function parsePageInfo(label = ''): PageInfo {
  const [text = ''] = label.match(/^[a-z\d]*/i) ?? []
  const [section = ''] = text.match(/^[a-z]+|[a-z]/i) ?? []
  const digits = text.replace(/\D/g, '')
  return digits ? { section, number: Number(digits) } : { section }
}

/** The date as the paper writes it. */
export function getFormattedIssue(issue: string): string {
  const { dateFormat, showWeekAfterDate } = getActivePSetup()
  const pattern = DateUtils.getPatternByDateFormat(DateUtils.getSeparator(), dateFormat, showWeekAfterDate)
  const date = DateUtils.formatDate(issue, pattern)
  const text = dateFormat === NUMBERED ? `Numero ${date}` : date
  return text.charAt(0).toUpperCase() + text.slice(1)
}

export function isXPaperActive(): boolean {
  return Boolean(parseXpSetup(getActivePSetup().pSetup ?? '').xpSetup)
}

/** Links name an issue and its edition in several ways; the first one counts. An issue is named by its date. */
export function getStatusFromStartupParams(params: StartupParams): StartupStatus {
  const first = (...names: string[]) => {
    const values = names.map(name => params[name])
    const value = values.find(value => value !== undefined && value !== null && value !== '')
    return value === undefined ? undefined : String(value)
  }
  return {
    lastIssue: first('selDate', 'date', 'issue')?.match(/^\d{8}$/)?.[0],
    lastEdition: first('editionStart', 'edition'),
    lastPageNumber: first('goTo'),
    lastArticleId: first('artid'),
  }
}

/** For sentences: "the Main Edition". In Italian only the preposition is added, when the sentence needs one. */
export function getFullEditionNameWithArticle(edition: string, prependPreposition = false): string {
  const { language } = getActivePSetup()
  const name = edition.toLowerCase()
  if (language === ENGLISH && !name.startsWith('the ')) return `the ${edition}`
  if (language === ITALIAN && prependPreposition) {
    if (/^(?:(?:il|lo|la|gli|le) |l')/.test(name)) return `de ${edition}`
    if (!name.startsWith('di ')) return `di ${edition}`
  }
  return edition
}

/** From the name of an article's file: "art_12.xml". */
export function getArticleId(artid = ''): ArticleId {
  return artid ? artid.replace(/art_|\.xml/g, '') : -1
}
