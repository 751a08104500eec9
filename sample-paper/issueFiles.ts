/** An issue's files: the edition's archive with its database, and pages as pictures, PDFs, tiles and archives of them. */
import { failure, file, type Operation, type Question, zip } from './answers.ts'
import { type Files, keep, pack } from './archives.ts'
import { arrangementNames } from './arrangements.ts'
import { findPages } from './fileNames.ts'
import { writeIssueDatabase } from './issueDatabase.ts'
import { warningFor } from './issueLists.ts'
import { addressLinks, findIssue, type IssuePage, issuePages, normalizeEdition, pressTime } from './issues.ts'
import { writeOwnIndex } from './ownIndex.ts'
import { paperSetup } from './paperSetup.ts'
import { pageFile, pageFileNames } from './printedFiles.ts'
import { refusal, refusalOf, refuse } from './readers.ts'

/** The switches that an edition's archive depends on, beside those of its arrangement. */
const CONTENT_SWITCHES = ['corrected', 'reprinted', 'lite', 'own-index', 'parts', 'gif-text'] as const

/** How many pages an edition's archive brings along when it is asked to. */
const FIRST_PAGES = 4

/** The edition's database in an archive of its own, the issue's secret, and the first pages if wanted. */
export const editionArchive: Operation = async question => {
  const { query, paper, origin } = question
  const refused = refusalOf(question)
  if (refused) return refuse(refused)
  const issue = findIssue(query, paper)
  const pages = issue
    ? issuePages(issue, query.get('edition'), paper).map(page => addressLinks(page, issue.date, question))
    : []
  if (!issue || !pages[0] || paper.movedTo) return refuse(refusal(question, 3))

  const { date } = issue
  const name = `${date}_${normalizeEdition(pages[0].edition)}_pages`
  const secret = issue.handsOutSecret && query.get('e') === '1' ? issue.secret : ''
  const firstPages = query.get('appendFirstPages') === '1' ? pages.slice(0, FIRST_PAGES) : []
  const { xpaper } = paperSetup(question)
  const variants = [...CONTENT_SWITCHES, ...arrangementNames].filter(paper.is)
  const archive = await keep(
    [origin, xpaper, name, secret, firstPages.length, ...variants].join(' '),
    async () => {
      const contents = paper.is('own-index')
        ? { html: writeOwnIndex(pages, question.site), mtime: `${pressTime(date)}` }
        : undefined
      const isLite = paper.is('lite')
      const database = await writeIssueDatabase({ paper: xpaper, date, pages, isLite, contents })
      return pack({
        [`${name}.zip`]: pack({ [`${name}.db`]: database }, 6),
        ...(secret && { 'secret.pdf': Buffer.from(secret) }),
        ...pageFolders(question, firstPages),
      })
    },
  )
  return zip(archive, warningFor(question))
}

/** The folders of all pages at once. */
export const wholePaper: Operation = async question => {
  const { query, paper } = question
  const refused = refusalOf(question)
  if (refused) return refuse(refused)
  const issue = findIssue(query, paper)
  return issue
    ? zip(pack(pageFolders(question, issuePages(issue, query.get('edition'), paper))))
    : refuse(refusal(question, 3))
}

/** One file of one page. */
export const pagePicture: Operation = question => {
  const [page] = findPages(question, 'filename')
  const name = question.query.get('image') ?? ''
  return file(...pageFileAs(question, page, name))
}

export const pageArchive: Operation = async question => {
  const [page] = findPages(question, 'filename')
  const name = `${page.printedAs} ${question.paper.is('gif-text')}`
  return zip(await keep(name, async () => pack(pageFiles(question, page))))
}

/** One folder for each page, named by its file name. */
export const pagesArchive: Operation = async question => {
  const pages = findPages(question, 'filenames')
  const name = `folders ${pages.map(({ filename }) => filename)} ${question.paper.is('gif-text')}`
  return zip(await keep(name, async () => pack(pageFolders(question, pages))))
}

/** The picture, or the text, of one box of an article in high resolution. */
export const tile: Operation = question => {
  const [page] = findPages(question, 'filename')
  const [xmlId, boxId, type] = ['xmlId', 'boxId', 'type'].map(key => question.query.get(key))
  const name = `pag_${page.printedNumbers?.[xmlId ?? ''] ?? xmlId}_${boxId}.${type}`
  return file(name, pageFile(page.printedAs, TILES + name))
}

const TILES = 'tiles/'

/** All tiles of a page: pictures in mode "g", else text. The page is named without the last two characters. */
export const tilesArchive: Operation = async question => {
  const [page] = findPages(question, 'page', ({ filename }) => filename.slice(0, -2))
  const type = question.query.get('mode') === 'g' ? '.jpg' : '.gif'
  const names = pageFileNames(page.printedAs).filter(name => name.startsWith(TILES) && name.endsWith(type))
  if (!names.length) return failure(404, 'The page has no tiles.')
  const numbers = Object.entries(page.printedNumbers ?? {})
  const nameNow = (name: string) =>
    name.replace(/^pag_(\d+)/, (same, printed) => {
      const [now] = numbers.find(([, number]) => number === Number(printed)) ?? []
      return now ? `pag_${now}` : same
    })
  const read = (name: string): [string, Uint8Array] => [
    nameNow(name.slice(TILES.length)),
    pageFile(page.printedAs, name) ?? new Uint8Array(),
  ]
  return zip(
    await keep(`${page.printedAs} ${type} ${numbers}`, async () => pack(Object.fromEntries(names.map(read)))),
  )
}

/** A picture inside an article's text, or an article that is no text, cut from the printed page. */
export const articlePicture: Operation = question => {
  const { query } = question
  const [page] = findPages(question, 'filename')
  const isCut = query.get('type') === 'printImage'
  const name = `img/${isCut ? `childart_${query.get('xmlId')}.jpg` : query.get('val')}`
  return file(name, pageFile(page.printedAs, name))
}

/** Under the address that stands in the article's text: ".../A01_0.pdf.0/img/NAME". */
export const articlePictureByPath: Operation = ({ path }) => {
  const [, page = '', name = ''] = path.match(/([^/]+)\.pdf\.0\/(img\/[^/]+)$/) ?? []
  return file(name, pageFile(page, name))
}

export const pagePdf: Operation = question => {
  const [page] = findPages(question, 'filename')
  return file('page.pdf', pageFile(page.printedAs, 'page.pdf'))
}

function pageFolders(question: Question, pages: IssuePage[]): Files {
  const entries = pages.flatMap(page =>
    Object.entries(pageFiles(question, page)).map(([name, data]) => [`${page.filename}/${name}`, data]),
  )
  return Object.fromEntries(entries)
}

/** What a page's folder on the device begins with. */
function pageFiles(question: Question, page: IssuePage): Files {
  const files = ['low.jpg', 'graph.jpg', 'pagetext.pdf'].map(name => pageFileAs(question, page, name))
  return Object.fromEntries(files.filter((entry): entry is [string, Buffer] => entry[1] !== undefined))
}

/** The name tells what the file really is: the text of a page may come as a GIF when a PDF was asked for. */
function pageFileAs({ paper }: Question, page: IssuePage, name: string): [string, Buffer | undefined] {
  const given = name === 'pagetext.pdf' && paper.is('gif-text') ? 'text.gif' : name
  return [given, pageFile(page.printedAs, given)]
}
