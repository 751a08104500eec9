/** Writes the SQLite file that an edition's archive brings to the device. */
import { type IssuePage, joinBoxes, pressTime } from './issues.ts'
import { type Row, writeDatabase } from './sqliteInMemory.ts'

/**
 * `pages.type` has no type of its own: it holds numbers, and texts on rows that are no pages. The unique keys are what
 * lets the reader write rows again in place of the old ones.
 */
const TABLES = `
  CREATE TABLE issues (issueId INTEGER PRIMARY KEY, paper TEXT, issue TEXT, downtime INTEGER, updated INTEGER, mtime TEXT);
  CREATE TABLE pages (pageId INTEGER PRIMARY KEY, issueId INTEGER, page TEXT, shownpage TEXT, type, filename TEXT,
    edition TEXT, section TEXT, frameW INTEGER, frameH INTEGER, extramd5 TEXT, extralinks TEXT, mtime TEXT);
  CREATE TABLE articles (pageId INTEGER, xmlId INTEGER, type TEXT, subtype TEXT, title TEXT, html TEXT, inc INTEGER,
    childart TEXT, pj TEXT, boxes TEXT, UNIQUE (pageId, xmlId));
  CREATE TABLE images (base64image TEXT, pageId INTEGER, type TEXT, sizeX INTEGER, sizeY INTEGER, UNIQUE (pageId, type));`

const ISSUE_ID = 1

type IssueContent = {
  paper: string
  date: string
  pages: IssuePage[]
  isLite: boolean
  /** A table of contents of the paper's own, as a web document. */
  contents?: { html: string; mtime: string }
}

export function writeIssueDatabase(issue: IssueContent): Promise<Uint8Array> {
  const { paper, date, pages, contents } = issue
  const mtime = readableTime(pressTime(date))
  const contentsId = pages.length + 2
  return writeDatabase(TABLES, [
    ['issues', [{ issueId: ISSUE_ID, paper, issue: date, downtime: 0, updated: 0, mtime }]],
    ['pages', pages.map(pageRow)],
    ['pages', issue.isLite ? [{ issueId: ISSUE_ID, filename: '1', type: 'LT' }] : []],
    ['articles', pages.flatMap(articleRows)],
    ['pages', contents ? [contentsRow(contentsId, contents.mtime)] : []],
    [
      'articles',
      contents ? [{ pageId: contentsId, xmlId: 1, type: 'html', html: contents.html, inc: 0 }] : [],
    ],
  ])
}

const contentsRow = (pageId: number, mtime: string): Row => {
  return { pageId, issueId: ISSUE_ID, page: '', section: '', type: 'IX', filename: 'index', mtime }
}

function pageRow(page: IssuePage, place: number): Row {
  return {
    ...{ pageId: place + 1, issueId: ISSUE_ID, page: page.page, shownpage: page.shownpage, type: page.type },
    ...{
      filename: page.filename,
      edition: page.edition,
      section: page.section,
      frameW: page.w,
      frameH: page.h,
    },
    ...{ extramd5: page.extramd5, extralinks: page.extralinks, mtime: page.mtime },
  }
}

function articleRows(page: IssuePage, place: number): Row[] {
  return page.articles.map((article, inc) => {
    const { xmlId, type, subtype, title, html, childart, pj } = article
    const boxes = joinBoxes(article)
    return { pageId: place + 1, xmlId, type, subtype, title, html, inc, childart, pj, boxes }
  })
}

/** "20240305 04:05:06", in UTC. */
function readableTime(seconds: number): string {
  const [day = '', time] = new Date(seconds * 1000).toISOString().split(/[T.]/)
  return `${day.replaceAll('-', '')} ${time}`
}
