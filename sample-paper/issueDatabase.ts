/** Writes the SQLite file that an edition's archive brings to the device. */
import PQueue from 'p-queue'
import { type IssuePage, joinBoxes, pressTime } from './issues.ts'
import { startSqliteInMemory } from './sqliteInMemory.ts'

type Value = string | number | null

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

let engine: ReturnType<typeof startSqliteInMemory> | undefined
let made = 0
/** Two databases that the engine opens at once become one. */
const turns = new PQueue({ concurrency: 1 })

type IssueContent = {
  paper: string
  date: string
  pages: IssuePage[]
  isLite: boolean
  /** A table of contents of the paper's own, as a web document. */
  contents?: { html: string; mtime: string }
}

export const writeIssueDatabase = (issue: IssueContent): Promise<Uint8Array> =>
  turns.add(() => writeDatabase(issue))

async function writeDatabase(issue: IssueContent): Promise<Uint8Array> {
  engine ??= startSqliteInMemory()
  const { sqlite, files } = await engine
  const name = `issue${++made}.db`
  const database = await sqlite.open_v2(name)
  const insert = (table: string, rows: Record<string, Value>[]) => insertRows(sqlite, database, table, rows)
  await sqlite.exec(database, `${TABLES} BEGIN`)
  await insert('issues', [
    {
      ...{ issueId: ISSUE_ID, paper: issue.paper, issue: issue.date, downtime: 0, updated: 0 },
      mtime: readableTime(pressTime(issue.date)),
    },
  ])
  await insert('pages', issue.pages.map(pageRow))
  if (issue.isLite) await insert('pages', [{ issueId: ISSUE_ID, filename: '1', type: 'LT' }])
  await insert('articles', issue.pages.flatMap(articleRows))
  if (issue.contents) {
    const { html, mtime } = issue.contents
    const pageId = issue.pages.length + 2
    await insert('pages', [
      { pageId, issueId: ISSUE_ID, page: '', section: '', type: 'IX', filename: 'index', mtime },
    ])
    await insert('articles', [{ pageId, xmlId: 1, type: 'html', html, inc: 0 }])
  }
  await sqlite.exec(database, 'COMMIT')
  await sqlite.close(database)

  const { data, size } = files.mapNameToFile.get(`/${name}`) as { data: ArrayBuffer; size: number }
  files.mapNameToFile.delete(`/${name}`)
  return new Uint8Array(data, 0, size)
}

async function insertRows(sqlite: SQLiteAPI, database: number, table: string, rows: Record<string, Value>[]) {
  const columns = Object.keys(rows[0] ?? {})
  const sql = `INSERT INTO ${table} (${columns}) VALUES (${columns.map(() => '?')})`
  for await (const statement of sqlite.statements(database, sql)) {
    for (const row of rows) {
      sqlite.bind_collection(statement, Object.values(row))
      await sqlite.step(statement)
      await sqlite.reset(statement)
    }
  }
}

function pageRow(page: IssuePage, place: number): Record<string, Value> {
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

function articleRows(page: IssuePage, place: number): Record<string, Value>[] {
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
