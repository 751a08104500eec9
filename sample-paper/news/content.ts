/** The content database of the news: the whole file, and what is newer than a reader's own. */
import { json, type Operation, zip } from '../answers.ts'
import { keep, pack } from '../archives.ts'
import { type Row, writeDatabase } from '../sqliteInMemory.ts'
import { contentRows, newsTime } from './contentRows.ts'

/** The keys are what lets the reader write rows again in place of the old ones. */
const TABLES = `
  CREATE TABLE category (ca_id INTEGER PRIMARY KEY, ca_label TEXT);
  CREATE TABLE article (ar_id INTEGER PRIMARY KEY, ar_feedId INTEGER UNIQUE, ar_catId INTEGER, ar_title TEXT,
    ar_summary TEXT, ar_byline TEXT, ar_source TEXT, ar_thumb TEXT, ar_image TEXT, ar_gallery TEXT, ar_htmlbody TEXT,
    ar_isBreaking INTEGER, ar_isHtmlArticle INTEGER, ar_articledate INTEGER, ar_updatedate INTEGER,
    ar_insertdate INTEGER, ar_read INTEGER, ar_action TEXT, ar_extraFields TEXT);
  CREATE TABLE playlist (pl_id INTEGER PRIMARY KEY, pl_feedId INTEGER, pl_catListId INTEGER, pl_priority TEXT);
  CREATE TABLE resource (re_id INTEGER NOT NULL PRIMARY KEY AUTOINCREMENT, re_typeId INTEGER NOT NULL,
    re_value TEXT NOT NULL);
  CREATE TABLE resource_rel (rr_id INTEGER NOT NULL PRIMARY KEY AUTOINCREMENT, rr_feedId INTEGER NOT NULL,
    rr_resourceId INTEGER NOT NULL);
  CREATE TABLE resource_type (rt_id INTEGER NOT NULL PRIMARY KEY AUTOINCREMENT, rt_name VARCHAR(255));`

/** One file, which a device unpacks beside its own database: so it has another name. */
export const newsArchive: Operation = async question => {
  const { paper, pagesOrigin } = question
  const version = [
    'news',
    newsTime(paper),
    paper.is('news-flash'),
    paper.is('news-moved'),
    paper.is('news-renamed'),
    pagesOrigin,
  ].join()
  const archive = await keep(version, async () => {
    const database = await writeDatabase(TABLES, Object.entries(contentRows(question)))
    return pack({ 'news.db': database }, 6)
  })
  return zip(archive)
}

/** The lists come whole, since the reader's old ones go first. */
export const newsUpdate: Operation = question => {
  const { paper, query } = question
  const dbMTime = newsTime(paper)
  if (paper.is('news-anew')) return json({ reloadAll: true, dbMTime })

  const ids = query.get('catIds')?.split(',').map(Number)
  const rows = contentRows(question)
  const playlists = rows.playlist.filter(({ pl_catListId }) => !ids || ids.includes(Number(pl_catListId)))
  const listed = new Set(playlists.map(({ pl_feedId }) => pl_feedId))
  const newest = Number(query.get('newestEntry') ?? -1)
  const newArticles = rows.article.filter(row => listed.has(row.ar_feedId ?? null) && timeOf(row) > newest)
  if (!newArticles.length) return json({ newArticlesCount: 0 })
  return json({
    newArticlesCount: newArticles.length,
    dbMTime,
    newArticles,
    playlists,
    resources: rows.resource,
    resourceRels: rows.resource_rel,
    resourceTypes: rows.resource_type,
  })
}

const timeOf = ({ ar_updatedate, ar_insertdate }: Row) => Number(ar_updatedate ?? ar_insertdate)
