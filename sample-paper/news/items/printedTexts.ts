/** Texts of the printed paper in the form in which the news have them: taken apart, and without the marks of a page. */
import { decodeHTML } from 'entities'
import { editions } from '../../printedFiles.ts'

export type PrintedText = { summary: string; byline: string; caption: string; html: string }

const articles = new Map(
  editions.flatMap(({ pages }) =>
    pages.flatMap(page => page.articles.map(article => [decodeHTML(article.title), article.html] as const)),
  ),
)

/** By the printed title. */
export function printedText(title: string): PrintedText | undefined {
  const printed = articles.get(title)
  if (printed === undefined) return undefined
  // A story that goes on elsewhere brings its other parts along.
  const [ownPart = ''] = printed.split('<br/><hr/>')
  const text = ownPart
    .replace(/<p id="articleAds_\w+"[^>]*><\/p>/g, '')
    .replace(/<p class="maintitle">.*?<\/p>/, '')
    .replace(/<\/?a\b[^>]*>/g, '')
  const subtitle = text.match(/<p class="subtitle"><span>(.*?)<\/span><\/p>/)?.[1]
  const [firstParagraph = '', first = ''] = text.match(/<p class="abody">(.*?)<\/p>/) ?? []
  const summary = subtitle || beginning(withoutTags(first))
  const take = (pattern: RegExp) => text.match(pattern)?.[1] ?? ''
  return {
    summary,
    byline: take(/<p class="byline">(.*?)<\/p>/),
    caption: withoutTags(take(/<img[^>]*><p class="paragraph">(.*?)<\/p>/)),
    html: text
      // Readers see the summary above the text.
      .replace(firstParagraph, `<p class="abody">${withoutBeginning(first, summary)}</p>`)
      .replace('<p class="abody"></p>', '')
      .replace(/<img[^>]*>(<p class="paragraph">.*?<\/p>)?/g, '')
      .replace(/<p class="(?:subtitle|byline)">.*?<\/p>/g, '')
      .replace(/<p class="abody"><b>([^<]*)<\/b><\/p>/g, '<h3>$1</h3>')
      .replace(/<p class="quote">(.*?)<\/p>/g, '<blockquote>$1</blockquote>')
      .replace(/<p class="\w+">/g, '<p>'),
  }
}

function withoutBeginning(paragraph: string, beginning: string): string {
  if (paragraph.startsWith(beginning)) return paragraph.slice(beginning.length).trim()
  return withoutTags(paragraph) === beginning ? '' : paragraph
}

const withoutTags = (html: string) => html.replace(/<[^>]+>/g, '')

/** The first sentence, and those after it while they are short. */
const beginning = (paragraph: string) => paragraph.match(/^.{40,}?[.?!]”?(?= |$)/)?.[0] ?? paragraph
