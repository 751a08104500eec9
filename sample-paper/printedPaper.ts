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
  /** Addresses begin with "{site}" for web pages, and with "{pages}" for what the app reads by itself. */
  extralinks: string
  /** In reading order. The files of their boxes are `tiles/pag_XMLID_BOX.jpg` and `.gif`. */
  articles: PrintedArticle[]
}

export type PrintedArticle = {
  xmlId: number
  /** One that is no text has a cut of the page, words included: `img/childart_XMLID.jpg`. */
  type: string
  subtype: string
  title: string
  /** A picture is `<img src="A01_0/img/NAME" width=".." height=".." />`, with the folder of the page that has it. */
  html: string
  childart: string
  pj: string
  boxes: string
  pageDesc: string
  titleBox: string
}
