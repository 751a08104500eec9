/**
 * Reads and writes the databases of stored issues. The paper's server makes them, a file for each edition, with all their
 * tables. One file is selected at a time, and whoever works on another one selects that first. An operation stays with the
 * file that was selected when it was called.
 */
import { groupBy } from 'es-toolkit'
import type { SqlRow, SqlValue } from '../../../../host/sqlite/Sqlite'
import { getActivePSetup } from '../../../../lib/core/Services'
import { Database, succeeds } from '../../../../lib/store/Database'
import type { Edition } from '../../../../lib/store/model/Edition'
import type { EPaperArticle } from '../../../../lib/store/model/EPaperArticle'
import type { EPaperImage } from '../../../../lib/store/model/EPaperImage'
import type { Page } from '../../../../lib/store/model/Page'
import { DownloadManager } from '../queues/DownloadManager'
import { DTOToFolivox } from './DTOToFolivox'
import { FolivoxToDTO } from './FolivoxToDTO'

type Table = 'pages' | 'articles' | 'images'

/** The paper's own table of contents. `pageId` is -1 when there is none. */
export type CustomIndex = { pageId: number; mtime?: string; html?: string }

export type PageDetails = {
  extralinks?: string
  mtime?: string
  page?: string
  frameW?: number
  frameH?: number
  extramd5?: string
}

// The converters give values in this order, those of pages with the page's id before them.
const PAGE_COLUMNS =
  'issueId page shownpage type filename edition section frameH frameW extramd5 extralinks mtime'.split(' ')
const IMAGE_COLUMNS = 'base64image pageId type sizeX sizeY'.split(' ')
const ARTICLE_COLUMNS = 'pageId xmlId type subtype title html inc childart pj boxes'.split(' ')

/** Rows of the types "IX" and "LT" are no pages: they hold the table of contents, and whether the issue is a lite one. */
const PAGES_OF_EDITION =
  "SELECT * FROM pages WHERE issueId = ? AND edition = ? AND type <> 'IX' AND type <> 'LT' ORDER BY page;"

const CUSTOM_INDEX = `
  SELECT pages.pageId, pages.mtime, articles.html FROM pages
  JOIN articles ON articles.pageId = pages.pageId JOIN issues ON issues.issueId = pages.issueId
  WHERE articles.type = 'html' AND issues.issue = ? AND pages.filename = 'index' AND pages.type = 'IX'
    AND ifnull(pages.page, '') = '' AND ifnull(pages.section, '') = '' LIMIT 1;`

const LITE_FLAG = `
  SELECT pages.filename FROM pages JOIN issues ON issues.issueId = pages.issueId
  WHERE pages.type = 'LT' AND issues.issue = ? LIMIT 1;`

export class FolivoxEditionsManager {
  database?: Database

  /** The paper is needed for issues only, not for their pages. */
  constructor(readonly paper = '') {}

  initDatabase(path: string): void {
    if (this.database?.getPath() === path) return
    this.database?.destroy()
    this.database = new Database(path)
  }

  async databaseExists(): Promise<boolean> {
    return this.database?.exists() ?? false
  }

  async closeDatabase(): Promise<boolean> {
    return this.database?.close() ?? false
  }

  async deleteDatabase(): Promise<boolean> {
    return this.database?.delete() ?? false
  }

  /** Never fails: a failure gives no rows. */
  async openTransaction(query: string, params?: readonly SqlValue[]): Promise<SqlRow[]> {
    try {
      const database = await this.#getDatabase()
      return await database.transaction(query, params)
    } catch {
      return []
    }
  }

  async getIssue(issue: string): Promise<Edition> {
    const query = 'SELECT * FROM issues WHERE paper = ? AND issue = ?;'
    const [row] = await this.openTransaction(query, [this.paper, issue])
    if (!row) throw new Error(`Missing issue inside database ${this.paper}, ${issue}`)
    return FolivoxToDTO.dbIssueToDTO(row)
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

  async getArticles(pageId: number): Promise<EPaperArticle[]> {
    const rows = await this.openTransaction('SELECT * FROM articles WHERE pageId = ?;', [pageId])
    return rows.map(FolivoxToDTO.dbArticleToDTO)
  }

  async getAllArticles(): Promise<EPaperArticle[]> {
    return (await this.openTransaction('SELECT * FROM articles;')).map(FolivoxToDTO.dbArticleToDTO)
  }

  async getImages(pageId: number): Promise<EPaperImage[]> {
    const rows = await this.openTransaction('SELECT * FROM images WHERE pageId = ?', [pageId])
    return rows.map(FolivoxToDTO.dbImageToDTO)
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

  /** The whole model. Articles that the file lacks are fetched and kept; the secret encrypts their request. */
  async getEdition(issue: string, edition: string, secret = ''): Promise<Edition> {
    return this.#stayWithFile().#readEdition(issue, edition, secret)
  }

  async #readEdition(issue: string, name: string, secret: string): Promise<Edition> {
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
    const pages = pageRows.map(FolivoxToDTO.dbPageToDTO)
    for (const page of pages) {
      const pageId = page.getPageId()
      page.setArticles(articles[pageId] ?? (await this.#fetchArticles(issue, name, page, secret)))
      page.setImages(images[pageId] ?? [])
    }

    edition.setEdition(name)
    edition.setPages(pages)
    edition.setIsLite(isLite ?? getActivePSetup().isLite ?? false)
    edition.setCustomIndexModifyTime(Number.parseInt(mtime, 10))
    edition.setCustomIndexHtml(html)
    return edition
  }

  async #fetchArticles(issue: string, edition: string, page: Page, secret: string): Promise<EPaperArticle[]> {
    try {
      const articles = await DownloadManager.downloadArticles(issue, edition, page.getFilename(), secret)
      for (const article of articles) article.setPageId(page.getPageId())
      await this.saveArticles(articles)
      return articles
    } catch {
      return []
    }
  }

  /** Rows with the same keys are replaced, here and below. False when no file is selected. */
  savePages(pages: readonly Page[]): Promise<boolean> {
    return succeeds(this.#replace('pages', ['pageId', ...PAGE_COLUMNS], pages.map(DTOToFolivox.pageDTOtoDb)))
  }

  /** The database gives each page a new id. */
  insertPages(pages: readonly Page[]): Promise<boolean> {
    const rows = pages.map(page => DTOToFolivox.pageDTOtoDb(page).slice(1))
    return succeeds(this.#replace('pages', PAGE_COLUMNS, rows))
  }

  insertPage(
    issueId: number,
    filename: string,
    type: string | number,
    section: string,
    edition: string,
    details: PageDetails = {},
  ): Promise<boolean> {
    const row = { issueId, filename, type, section, edition, ...details }
    return succeeds(this.#replace('pages', Object.keys(row), [Object.values(row)]))
  }

  saveImages(images: readonly EPaperImage[]): Promise<boolean> {
    return succeeds(this.#replace('images', IMAGE_COLUMNS, images.map(DTOToFolivox.imageDTOtoDb)))
  }

  /** Fails when no file is selected, as all operations below do. */
  saveArticles(articles: readonly EPaperArticle[]): Promise<void> {
    return this.#replace('articles', ARTICLE_COLUMNS, articles.map(DTOToFolivox.articleDTOtoDb))
  }

  /** In place of what the file says now. */
  async addLite(issueId: number, isLite: boolean): Promise<void> {
    const file = this.#stayWithFile()
    await file.removeLite(issueId)
    await file.#replace('pages', ['issueId', 'filename', 'type'], [[issueId, isLite ? '1' : '0', 'LT']])
  }

  async removeLite(issueId: number): Promise<void> {
    const database = await this.#getDatabase()
    await database.deleteFrom('pages', "issueId = ? AND type = 'LT'", [issueId])
  }

  removePages(pages: readonly Page[]): Promise<void> {
    return this.#removeForPages('pages', pages)
  }

  removeImagesForPages(pages: readonly Page[]): Promise<void> {
    return this.#removeForPages('images', pages)
  }

  removeArticlesForPages(pages: readonly Page[]): Promise<void> {
    return this.#removeForPages('articles', pages)
  }

  /** With a place for each page's id. */
  getPageIdsWhereClause(pages: readonly Page[]): string | undefined {
    return pages.length > 0 ? `pageId IN (${pages.map(() => '?')})` : undefined
  }

  async #removeForPages(table: Table, pages: readonly Page[]): Promise<void> {
    const database = await this.#getDatabase()
    const ids = pages.map(page => page.getPageId())
    const condition = this.getPageIdsWhereClause(pages)
    if (condition) await database.deleteFrom(table, condition, ids)
  }

  async #replace(table: Table, columns: readonly string[], rows: SqlValue[][]): Promise<void> {
    const database = await this.#getDatabase()
    await database.replaceInto(table, columns, rows)
  }

  /** A statement would make a file that is missing, and it would have no tables. */
  async #getDatabase(): Promise<Database> {
    const { database } = this
    if (!database || !(await database.exists())) throw new Error('No issue is selected')
    return database
  }

  /** For work of several steps, between which another file can be selected here. */
  #stayWithFile(): FolivoxEditionsManager {
    const manager = new FolivoxEditionsManager(this.paper)
    manager.database = this.database
    return manager
  }
}
