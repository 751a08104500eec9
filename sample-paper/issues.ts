/**
 * The issues of the last two weeks. Each is the same printed paper under another date, with file times and a secret of
 * its own; switches turn single pages into newer ones.
 */
import type { Origins } from './answers.ts'
import { arrange, pick } from './arrangements.ts'
import { daysSince, issueDate, LISTED_ISSUES } from './issueDates.ts'
import { KEPT_ISSUE, pickedPages } from './newsstand/editions.ts'
import { editions } from './printedFiles.ts'
import type { PrintedArticle, PrintedPage } from './printedPaper.ts'
import { faults, type Paper } from './switches.ts'

export type Issue = {
  date: string
  /** Key part and IV part, joined by "|". */
  secret: string
  /** Whether its archive brings the secret. Devices that have it may use it, whatever the issue does today. */
  handsOutSecret: boolean
  /** Files are given out under encrypted names only. */
  insistsOnSecret: boolean
}

export type IssuePage = PrintedPage & {
  /** The page's file time, in one of the two forms that the server knows: decimal seconds, or MS-DOS in hexadecimal. */
  mtime: string
  edition: string
  extramd5: string
  /** The printed page that it shows; another than its own name when the page took another one's place. */
  printedAs: string
  /** Under which number each of its articles was printed, when they have others by now. */
  printedNumbers?: Record<string, number>
}

const HOUR = 3_600

/** Of the pages' file names, which the addresses of their pictures have too. */
const FILE_ENDING = '.pdf.0'

/** Older issues than the listed ones exist only to go wrong. */
const OLDEST = Math.max(...Object.values(faults).map(fault => fault.daysAgo ?? 0))

/** The name that every edition has in file names: "20240305_main_pages.db". */
export function normalizeEdition(name: string): string {
  return name
    .replace(/&#.*?;/g, '')
    .toLowerCase()
    .replace(/[^a-z0-9]/g, '')
}

export function listedIssues(): string[] {
  return Array.from({ length: LISTED_ISSUES }, (_, daysAgo) => issueDate(daysAgo))
}

/**
 * Every second issue hands out a secret, beginning with this morning's. Only this morning's insists on it: an older one
 * may lie on a device since a day when it handed out none.
 */
export function findIssue(query: URLSearchParams, paper: Paper): Issue | undefined {
  const date = query.get('issue') ?? ''
  const age = daysSince(date)
  const isThere = (age >= 0 && age <= OLDEST) || age === KEPT_ISSUE
  if (!isThere || issueDate(age) !== date) return undefined
  const encrypts = paper.setup.useCC !== '0'
  return {
    date,
    secret: `headline-${date}|deadline-${date}`,
    handsOutSecret: encrypts && age % 2 === 0,
    insistsOnSecret: encrypts && age === 0,
  }
}

/** The edition asked for, else the reader's preferred or favourite one, else the paper's first. */
export function chooseEdition(query: URLSearchParams, paper: Paper): string {
  const wishes = [...['edition', 'prefEdi', 'favEdi'].map(key => query.get(key)), paper.setup.lastEdition]
  return wishes.find(wish => editions.some(({ name }) => name === wish)) ?? editions[0]?.name ?? ''
}

/** The pages of an edition on one day; none for an edition that the paper does not have. */
export function issuePages(
  { date }: Pick<Issue, 'date'>,
  editionName: string | null,
  paper: Paper,
): IssuePage[] {
  const picked = pickedPages(editionName)
  if (editionName && picked) {
    const printed = editions.flatMap(({ name }) => issuePages({ date }, name, paper))
    return pick(
      printed,
      picked.map(filename => filename + FILE_ENDING),
    ).map(page => ({ ...page, edition: editionName }))
  }
  const edition = editions.find(({ name }) => name === editionName)
  const pressed = pressTime(date)
  const pages = arrange(edition?.pages ?? [], paper).map((page, place) => ({
    ...page,
    filename: page.filename + FILE_ENDING,
    mtime: fileTime(pressed + 61 * place, place),
    edition: edition?.name ?? '',
    extramd5: '',
    printedAs: page.filename,
  }))
  if (paper.is('parts')) return inParts(pages)
  if (paper.is('reprinted')) return pages.map((page, place) => renew(page, pressed, place))
  return paper.is('corrected') ? correct(pages, pressed) : pages
}

/** The section of the first page goes on after the second one, and the third page before the end has no texts. */
function inParts(pages: IssuePage[]): IssuePage[] {
  return pages.map((page, place) => {
    const { section } = (place === 2 && pages[0]) || page
    const hasTexts = place !== pages.length - 3
    return {
      ...page,
      section: `${page.page.charAt(0)}: ${section}`,
      articles: page.articles.filter(({ type }) => hasTexts || type !== 'Editorial'),
    }
  })
}

/** Seconds since 1970 at which the first page was ready: the day before, so that it lies in the past in every zone. */
export function pressTime(date: string): number {
  const day = date.replace(/(....)(..)(..)/, '$1-$2-$3')
  return Date.parse(`${day}T08:00:00Z`) / 1000 - 24 * HOUR
}

/** The page as it is handed out: with this server's addresses of its pictures and of the web pages that it opens. */
export function addressLinks(
  page: IssuePage,
  date: string,
  { origin, pagesOrigin, site }: Origins,
): IssuePage {
  const folder = `${origin}/folivoxvol1/sample/smp/${date}`
  const articles = page.articles.map(article => ({
    ...article,
    html: article.html
      .replace(/(src)="(\w+)\/img\//gi, `$1="${folder}/$2${FILE_ENDING}/img/`)
      .replaceAll('{issue}', date),
  }))
  const yesterday = issueDate(daysSince(date) + 1)
  const places = { pages: pagesOrigin, site, yesterday }
  const extralinks = page.extralinks.replace(
    /{(pages|site|yesterday)}/g,
    (_, name: keyof typeof places) => places[name],
  )
  return { ...page, articles, extralinks }
}

/** The article's geometry as a database row holds it: boxes, page and title box in one text. */
export function joinBoxes({ boxes, pageDesc, titleBox }: PrintedArticle): string {
  const page = pageDesc || titleBox ? `@${pageDesc}` : ''
  return `${boxes}${page}${titleBox ? `@title,${titleBox}` : ''}`
}

/**
 * One page in a new version, without its last story, one under another label, and the last one replaced by a page that is not
 * yet known.
 */
function correct(pages: IssuePage[], pressed: number): IssuePage[] {
  return pages.map((page, place) => {
    if (place === 1) return renew(withLateStory(page), pressed, place)
    if (place === 2) return { ...page, shownpage: `${page.page} (late edition)` }
    if (place === pages.length - 1)
      return { ...page, filename: `${page.printedAs.slice(0, -2)}_1${FILE_ENDING}` }
    return page
  })
}

/** At the top, in the place of the last one: the numbers of those between them move on by one. */
function withLateStory(page: IssuePage): IssuePage {
  const last = page.articles.findLastIndex(({ type }) => type === 'Editorial')
  const [first, dropped] = [page.articles[0], page.articles[last]]
  if (!first || !dropped) return page
  const title = 'Soup is served at the town hall'
  const text = 'Everybody who had grown a marrow, and everybody who had not, was given a bowl this evening.'
  const late = {
    ...dropped,
    title,
    html: `<p class="maintitle"><span>${title}</span></p><p class="abody">${text}</p>`,
  }
  const stories = [late, ...page.articles.slice(0, last)]
  const printed = [dropped, ...page.articles.slice(0, last)]
  return {
    ...page,
    articles: [
      ...stories.map((article, place) => ({ ...article, xmlId: first.xmlId + place })),
      ...page.articles.slice(last + 1),
    ],
    printedNumbers: Object.fromEntries(printed.map(({ xmlId }, place) => [first.xmlId + place, xmlId])),
  }
}

function renew(page: IssuePage, pressed: number, place: number): IssuePage {
  const articles = page.articles.map(article => ({ ...article, title: `Corrected: ${article.title}` }))
  return { ...page, articles, mtime: fileTime(pressed + HOUR + 61 * place, place) }
}

/** Pages come from two presses, and each writes times in its own way. */
function fileTime(seconds: number, place: number): string {
  return place % 2 ? dosTime(seconds) : `${seconds}`
}

function dosTime(seconds: number): string {
  const time = new Date(seconds * 1000)
  const date =
    ((time.getUTCFullYear() - 1980) << 25) | ((time.getUTCMonth() + 1) << 21) | (time.getUTCDate() << 16)
  const clock = (time.getUTCHours() << 11) | (time.getUTCMinutes() << 5) | (time.getUTCSeconds() >> 1)
  return ((date | clock) >>> 0).toString(16).padStart(8, '0')
}
