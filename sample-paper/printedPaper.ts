/**
 * The printed paper as `tools/make-paper` lays it out: one folder an edition below `content/`, with `edition.json` and
 * one folder a page, named by the page's file name. Dates are not part of it: the server gives each day its issue.
 */

export type PrintedEdition = { name: string; pages: PrintedPage[] }

/** Names and kinds of the members are those of the server's index records and article answers. */
export type PrintedPage = {
  /** Ends in two spare characters, "A01_0": a page's tiles are asked for without them. */
  filename: string
  page: string
  shownpage: string
  section: string
  /** 0 broadsheet, 1 double truck, 2 tabloid, 3 tabloid double truck. */
  type: 0 | 1 | 2 | 3
  w: number
  h: number
  extralinks: string
  articles: PrintedArticle[]
}

export type PrintedArticle = {
  xmlId: number
  type: string
  subtype: string
  title: string
  html: string
  childart: string
  pj: string
  boxes: string
  pageDesc: string
  titleBox: string
}
