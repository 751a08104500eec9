/** One item of the news, as its lists show it. */
export class Article {
  /** Tells the items of a list apart. */
  feedId = 0
  title = ''
  summary = ''
  byline = ''
  category = ''
  /** As it is shown; of a text from the printed paper, the page. */
  date?: string
  /** Its address. */
  image?: string
  html = ''
}
