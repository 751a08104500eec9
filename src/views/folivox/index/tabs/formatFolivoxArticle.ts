/** A text of the printed paper as an item of the news: what its card shows. */
import { type AnyNode, type Document, isTag } from 'domhandler'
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

export function formatFolivoxArticle(article: EPaperArticle, newspaper: NewspaperIssue): Article {
  const html = article.getHtml()
  const story = ArticleHtml.readStory(html)
  addOtherParts(story, article, newspaper)
  return Object.assign(new Article(), {
    feedId: getArticleId(article),
    title: article.getTitle().replace(/ {2,}/g, ' '),
    summary: summaryOf(story, article.getTitle()),
    image: ArticleHtml.getBiggestImage(ArticleHtml.getAllImages(story))?.url ?? '',
    html,
    date: newspaper.getEditionModel()?.getPageByArticle(article)?.getShownPage() ?? '',
    action: new RssActionManager(),
    priority: parsePriority('1x1'),
  })
}

/** As the paper merges stories that go on elsewhere. */
function addOtherParts(story: Document, article: EPaperArticle, newspaper: NewspaperIssue): void {
  const edition = newspaper.getEditionModel()
  if (!edition) return
  ArticleHtml.applyMergeArtToHTML(story, article, {
    edition,
    mergeArticles: getActivePSetup().mergeArticles,
    isOnline: NetworkUtils.isOnline(),
    secret: newspaper.getSecret(),
  })
}

/** Whole sentences from the beginning, without the title and the authors. */
export function summaryOf(story: Document, title: string): string {
  const isText = (node: AnyNode) => !isTag(node) || !/\bbyline\b/.test(node.attribs.class ?? '')
  const text = StringUtils.wordsOf(story, isText).replace(StringUtils.stripHTMLTags(title), '').trim()
  const sentences = text.split('.')
  if (sentences.at(-1) === '') sentences.pop()
  let summary = ''
  for (const sentence of sentences) {
    if (summary.length >= SUMMARY_LENGTH) break
    summary += `${sentence}.`
  }
  return summary
}
