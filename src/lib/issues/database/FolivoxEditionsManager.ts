/**
 * Reads and writes the database of one stored edition. The paper's server makes these files, with all their tables. One that
 * is missing stays so: it has no rows, and takes none. What is written comes as a whole or not at all.
 */
import { chunk, groupBy } from 'es-toolkit'
import { type SqlRow, type SqlStatements, type SqlValue, sqlite } from '../../../host/sqlite/Sqlite'
import { codeOnServer } from '../../config/paperCodes'
import type { PSetup } from '../../core/Services'
import { Database, replaceStatements, succeeds } from '../../store/Database'
import type { Edition } from '../../store/model/Edition'
import type { EPaperArticle } from '../../store/model/EPaperArticle'
import type { EPaperImage } from '../../store/model/EPaperImage'
import type { Page } from '../../store/model/Page'
import { PageUtils } from '../../store/model/PageUtils'
import { FileUtils } from '../../utils/FileUtils'
import { DTOToFolivox, OUTDATED } from './DTOToFolivox'
import { FolivoxToDTO } from './FolivoxToDTO'

type Run = SqlStatements['run']

/** The paper's own table of contents. `pageId` is -1 when there is none. */
export type CustomIndex = { pageId: number; mtime?: string; html?: string }

// The converters give values in this order, those of pages with the page's id before them.
const PAGE_COLUMNS =
  'issueId page shownpage type filename edition section frameH frameW extramd5 extralinks mtime'.split(' ')
const IMAGE_COLUMNS = 'base64image pageId type sizeX sizeY'.split(' ')
const ARTICLE_COLUMNS = 'pageId xmlId type subtype title html inc childart pj boxes'.split(' ')

/** Rows of the types "IX" and "LT" are no pages: they hold the table of contents, and whether the issue is a lite one. Pages may have no type. */
const PAGES_OF_EDITION =
  "SELECT * FROM pages WHERE issueId = ? AND edition = ? AND type IS NOT 'IX' AND type IS NOT 'LT';"

const CUSTOM_INDEX = `
  SELECT pages.pageId, pages.mtime, articles.html FROM pages
  JOIN articles ON articles.pageId = pages.pageId JOIN issues ON issues.issueId = pages.issueId
  WHERE articles.type = 'html' AND issues.issue = ? AND pages.filename = 'index' AND pages.type = 'IX'
    AND ifnull(pages.page, '') = '' AND ifnull(pages.section, '') = '' LIMIT 1;`

const LITE_FLAG = `
  SELECT pages.filename FROM pages JOIN issues ON issues.issueId = pages.issueId
  WHERE pages.type = 'LT' AND issues.issue = ? LIMIT 1;`

export class FolivoxEditionsManager {
  readonly #database: Database

  /** The paper is needed for the issue only, not for its pages. */
  constructor(
    readonly path: string,
    readonly paper = '',
  ) {
    this.#database = new Database(path)
  }

  /** For everybody. The next operation opens it anew. Never fails. */
  closeDatabase(): Promise<boolean> {
    return succeeds(sqlite.close(this.path))
  }

  deleteDatabase(): Promise<boolean> {
    return this.#database.delete()
  }

  /** For a file that nobody can read. It stays beside its place until another one has come there. */
  async setAside(): Promise<void> {
    await this.closeDatabase()
    await FileUtils.moveFile(this.path, this.path + ASIDE)
  }

  async forgetAside(): Promise<void> {
    await FileUtils.clearUnusedDownloadedFiles(this.path + ASIDE)
  }

  /** A failure gives no rows. Only a statement that doesn't end fails, with a "TimeoutError": the file is of no use. */
  async openTransaction(query: string, params?: readonly SqlValue[]): Promise<SqlRow[]> {
    try {
      return (await this.#database.exists()) ? await this.#database.executeSqlNoTx(query, params) : []
    } catch (error) {
      if (isEndless(error)) throw error
      return []
    }
  }

  async getIssue(issue: string): Promise<Edition> {
    const query = 'SELECT * FROM issues WHERE paper = ? AND issue = ?;'
    const [row] = await this.openTransaction(query, [codeOnServer(this.paper), issue])
    if (!row) throw new Error(`Missing issue inside database ${this.paper}, ${issue}`)
    const edition = FolivoxToDTO.dbIssueToDTO(row)
    // Its files lie in a folder of that name.
    edition.setPaper(this.paper)
    return edition
  }

  async getPageByFilename(filename: string): Promise<Page> {
    const [row] = await this.openTransaction('SELECT * FROM pages WHERE filename = ?', [filename])
    if (!row) throw new Error(`Missing page inside database ${filename}`)
    return FolivoxToDTO.dbPageToDTO(row)
  }

  /** Also the rows that are no pages. */
  async getPages(): Promise<Page[]> {
    return (await this.openTransaction('SELECT * FROM pages')).map(FolivoxToDTO.dbPageToDTO)
  }

  async getAllArticles(): Promise<EPaperArticle[]> {
    return (await this.openTransaction('SELECT * FROM articles;')).map(FolivoxToDTO.dbArticleToDTO)
  }

  async getAllImages(): Promise<EPaperImage[]> {
    return (await this.openTransaction('SELECT * FROM images')).map(FolivoxToDTO.dbImageToDTO)
  }

  async getCustomIndex(issue: string): Promise<CustomIndex> {
    const [row] = await this.openTransaction(CUSTOM_INDEX, [issue])
    return row
      ? { pageId: Number(row.pageId), mtime: String(row.mtime ?? ''), html: String(row.html ?? '') }
      : { pageId: -1 }
  }

  /** undefined when the file doesn't tell. */
  async isLite(issue: string): Promise<boolean | undefined> {
    const [row] = await this.openTransaction(LITE_FLAG, [issue])
    return row && row.filename === '1'
  }

  /**
   * The whole model. Some pages can still lack their articles: `fetchMissingArticles` brings them. Where the file doesn't tell
   * whether the issue is lite, its paper does.
   */
  async getEdition(issue: string, name: string, paper?: Pick<PSetup, 'isLite'>): Promise<Edition> {
    const edition = await this.getIssue(issue)
    // Asked for together: the reader waits for the first page.
    const [pageRows, allArticles, allImages, { mtime = '', html }, isLite] = await Promise.all([
      this.openTransaction(PAGES_OF_EDITION, [edition.getIssueId(), name]),
      this.getAllArticles(),
      this.getAllImages(),
      this.getCustomIndex(issue),
      this.isLite(issue),
    ])
    const articles = groupBy(allArticles, article => article.getPageId())
    const images = groupBy(allImages, image => image.getPageId())
    const pages = pageRows
      .map(FolivoxToDTO.dbPageToDTO)
      .sort((a, b) => PageUtils.compareLabels(a.getPage(), b.getPage()))
    for (const page of pages) {
      page.setArticles(articles[page.getPageId()] ?? [])
      page.setImages(images[page.getPageId()] ?? [])
    }

    edition.setEdition(name)
    edition.setPages(pages)
    edition.setIsLite(isLite ?? paper?.isLite ?? false)
    edition.setCustomIndexModifyTime(Number.parseInt(mtime, 10))
    edition.setCustomIndexHtml(html)
    return edition
  }

  // All below fail when the change can't be made, for instance on a full device.

  /** Under their ids, in place of what is there. */
  savePages(pages: readonly Page[]): Promise<void> {
    return this.#change(run =>
      replace(run, 'pages', ['pageId', ...PAGE_COLUMNS], pages.map(DTOToFolivox.pageDTOtoDb)),
    )
  }

  /** Gives the page its id, which is that of an older version if there is one: the reader may have it open. */
  insertPage(page: Page, older?: Page): Promise<void> {
    return this.#change(async run => {
      const columns = DTOToFolivox.pageDTOtoDb(page).slice(1)
      if (older) {
        await removePages(run, [older])
        await replace(run, 'pages', ['pageId', ...PAGE_COLUMNS], [[older.getPageId(), ...columns]])
      } else await replace(run, 'pages', PAGE_COLUMNS, [columns])
      const [row] = await run('SELECT pageId FROM pages WHERE rowid = last_insert_rowid()')
      const id = Number(row?.pageId)
      page.setPageId(id)
      for (const part of [...page.getAllArticles(), ...page.getImages()]) part.setPageId(id)
      await replace(run, 'articles', ARTICLE_COLUMNS, page.getAllArticles().map(DTOToFolivox.articleDTOtoDb))
      await replace(run, 'images', IMAGE_COLUMNS, page.getImages().map(DTOToFolivox.imageDTOtoDb))
    })
  }

  /** With their articles and images. */
  removePages(pages: readonly Page[]): Promise<void> {
    return this.#change(run => removePages(run, pages))
  }

  /** In place of those of the same types, and of older versions of the same pages. */
  saveImages(images: readonly EPaperImage[]): Promise<void> {
    return this.#change(async run => {
      const outdated = await run('SELECT DISTINCT pageId FROM images WHERE type GLOB ?', [`${OUTDATED}*`])
      const pages = new Set(outdated.map(({ pageId }) => Number(pageId)))
      for (const image of images.filter(image => pages.has(image.getPageId()))) {
        const types = image.getTypesReplaced().map(type => OUTDATED + type)
        const condition = `pageId = ? AND type IN (${types.map(() => '?')})`
        await run(`DELETE FROM images WHERE ${condition}`, [image.getPageId(), ...types])
      }
      await replace(run, 'images', IMAGE_COLUMNS, images.map(DTOToFolivox.imageDTOtoDb))
    })
  }

  saveArticles(articles: readonly EPaperArticle[]): Promise<void> {
    return this.#change(run =>
      replace(run, 'articles', ARTICLE_COLUMNS, articles.map(DTOToFolivox.articleDTOtoDb)),
    )
  }

  /** In place of what the file says now. */
  addLite(issueId: number, isLite: boolean): Promise<void> {
    return this.#change(async run => {
      await removeLite(run, issueId)
      await replace(run, 'pages', ['issueId', 'filename', 'type'], [[issueId, isLite ? '1' : '0', 'LT']])
    })
  }

  removeLite(issueId: number): Promise<void> {
    return this.#change(run => removeLite(run, issueId))
  }

  /** A statement would make a file that is missing, and it would have no tables. */
  async #change(work: (run: Run) => Promise<void>): Promise<void> {
    if (!(await this.#database.exists())) throw new Error(`There is no database ${this.path}`)
    await this.#database.change(work)
  }
}

const ASIDE = '.aside'

export function isEndless(error: unknown): boolean {
  return error instanceof Error && error.name === 'TimeoutError'
}

async function replace(run: Run, table: string, columns: string[], rows: SqlValue[][]): Promise<void> {
  for (const { query, params } of replaceStatements(table, columns, rows)) await run(query, params)
}

async function removePages(run: Run, pages: readonly Page[]): Promise<void> {
  const ids = pages.map(page => page.getPageId())
  for (const some of chunk(ids, Database.MAX_INSERT_PARAMS))
    for (const table of ['images', 'articles', 'pages'])
      await run(`DELETE FROM ${table} WHERE pageId IN (${some.map(() => '?')})`, some)
}

async function removeLite(run: Run, issueId: number): Promise<void> {
  await run("DELETE FROM pages WHERE issueId = ? AND type = 'LT'", [issueId])
}
