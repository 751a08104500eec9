/** A text of the printed paper as an item of the news: what its card shows. */
import { getActivePSetup } from '../../../../lib/core/Services'
import { Article } from '../../../../lib/news/content/Article'
import { parsePriority } from '../../../../lib/news/content/formatArticles'
import { RssActionManager } from '../../../../lib/news/content/RssActionManager'
import { getArticleId } from '../../../../lib/store/model/articleIds'
import type { EPaperArticle } from '../../../../lib/store/model/EPaperArticle'
import type { NewspaperIssue } from '../../../../lib/store/NewspaperIssue'
import { NetworkUtils } from '../../../../lib/utils/NetworkUtils'
import { StringUtils } from '../../../../lib/utils/StringUtils'
import { ArticleHtml } from '../../article/text/ArticleHtml'

/** A summary goes on until it has so many characters, and then to the end of its sentence. */
const SUMMARY_LENGTH = 200
const END_OF_BLOCK = /<\/(?:p|div|h\d|li|figcaption)>|<br[^>]*>/gi

export function formatFolivoxArticle(article: EPaperArticle, newspaper: NewspaperIssue): Article {
  const html = article.getHtml()
  const text = withOtherParts(article, newspaper)
  return Object.assign(new Article(), {
    feedId: getArticleId(article),
    title: article.getTitle().replace(/ {2,}/g, ' '),
    summary: summaryOf(text, article.getTitle()),
    image: ArticleHtml.getBiggestImage(ArticleHtml.getAllImages(text))?.url ?? '',
    html,
    date: newspaper.getEditionModel()?.getPageByArticle(article)?.getShownPage() ?? '',
    action: new RssActionManager(),
    priority: parsePriority('1x1'),
  })
}

/** As the paper merges stories that go on elsewhere. */
function withOtherParts(article: EPaperArticle, newspaper: NewspaperIssue): string {
  const edition = newspaper.getEditionModel()
  if (!edition) return article.getHtml()
  return ArticleHtml.applyMergeArtToHTML(
    article.getHtml(),
    getActivePSetup().mergeArticles,
    false,
    false,
    NetworkUtils.isOnline(),
    edition,
    article,
    newspaper.getSecret(),
  )
}

/** Whole sentences from the beginning, without the title and the authors. */
export function summaryOf(html: string, title: string): string {
  const text = html.replace(ArticleHtml.REGEX_TAGS.BYLINE, '').replace(END_OF_BLOCK, tag => `${tag} `)
  const sentences = ArticleHtml.stripHTMLTags(StringUtils.decodeHTML(text))
    .replace(title, '')
    .trim()
    .replace(/[\t\n]/g, '')
    .replace(/ {2,}/g, ' ')
    .split('.')
  if (sentences.at(-1) === '') sentences.pop()
  let summary = ''
  for (const sentence of sentences) {
    if (summary.length >= SUMMARY_LENGTH) break
    summary += `${sentence}.`
  }
  return summary
}
