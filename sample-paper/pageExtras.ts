/** What readers open from a printed page: an advertiser's page, a gallery, a film, an article that somebody shared. */
import { readFileSync } from 'node:fs'
import { decodeHTML } from 'entities'
import { failure, file, json, type Operation, type Question, text } from './answers.ts'
import { daysSince, issueDate } from './issueDates.ts'
import { addressLinks, type IssuePage, issuePages } from './issues.ts'
import { editions } from './printedFiles.ts'
import type { PrintedArticle } from './printedPaper.ts'
import { escapeHtml, sheet } from './sheet.ts'
import { entry } from './switches.ts'

export const advertiserPage: Operation = () =>
  sheet('Open for business', '<p>This is where an advertiser would welcome you.</p>')

/** The pictures of a page's articles with their captions, by the page's file name: "/gallery/A01_0.json". */
export const gallery: Operation = question => {
  const [, filename = ''] = question.path.match(/([^/]+)\.json$/) ?? []
  const page = findPage(question, filename)
  if (!page) return failure(404, 'There is no such gallery.')
  return json({ title: `Pictures of page ${page.page}`, media: page.articles.flatMap(picturesOf) })
}

/** A story that goes on elsewhere brings the pictures of its other parts along; they belong to other pages. */
function picturesOf({ html, title }: PrintedArticle) {
  const [ownPart = ''] = html.split('<br/><hr/>')
  const pictures = ownPart.matchAll(
    /<img src="([^"]+\/picture_\d+\.jpg)"[^>]*>(?:<p class="paragraph">(.*?)<\/p>)?/g,
  )
  return Array.from(pictures, ([, image, caption]) => {
    return { image, thumb: image, hd_summary: decodeHTML((caption || title).replace(/<[^>]+>/g, '')) }
  })
}

const FILM = '/tunnel.mp4'

/** Films for the device's own player lie where this address leads. */
export const filmAddress: Operation = ({ pagesOrigin }) => ({
  ...text(''),
  status: 302,
  headers: { Location: pagesOrigin + FILM },
})

export const film: Operation = () => file(FILM, readFileSync(new URL(`./pages${FILM}`, import.meta.url)))

/** By the names that pages call them: the articles whose first picture they move across. */
const FILMS: Record<string, { page: string; xmlId: number }> = {
  ferry: { page: 'A04_0', xmlId: 3 },
  final: { page: 'B04_0', xmlId: 1 },
  orchestra: { page: 'B01_0', xmlId: 1 },
}

/** Plays a film of the paper's own by its name, and any other by its address. */
export const videoPage: Operation = question => {
  const address = question.query.get('videoURL') ?? ''
  const film = entry(FILMS, address.match(/^\w+/)?.[0] ?? '')
  const article = film && findPage(question, film.page)?.articles.find(({ xmlId }) => xmlId === film.xmlId)
  if (article) return sheet('Film', movingPicture(article))
  if (!/^https?:/.test(address)) return failure(400, 'There is no video address.')
  return sheet('Video', `<video controls src="${escapeHtml(address)}" width="100%"></video>`)
}

function movingPicture(article: PrintedArticle): string {
  const [picture] = picturesOf(article)
  return `<style>
      @keyframes across { to { object-position: 100% } }
      img { width: 100%; aspect-ratio: 1; object-fit: cover; object-position: 0; animation: across 8s ease-in-out infinite alternate }
    </style>
    <img src="${picture?.image}" alt="${escapeHtml(picture?.hd_summary ?? '')}">
    <p>${article.title}</p>`
}

/** By the id that the operation "share" gave. */
export const sharedArticle: Operation = question => {
  const [date, filename = '', xmlId] = (question.query.get('shareid') ?? '').split('-')
  const page = findPage(question, filename, date)
  const article = page?.articles.find(article => `${article.xmlId}` === xmlId)
  return sheet('A shared article', article?.html ?? '<p>This article is no longer here.</p>')
}

function findPage(question: Question, filename: string, date = issueDate(0)): IssuePage | undefined {
  if (Number.isNaN(daysSince(date))) return undefined
  const pages = editions.flatMap(({ name }) => issuePages({ date }, name, question.paper))
  const page = pages.find(page => [page.filename, page.printedAs].includes(filename))
  return page && addressLinks(page, date, question)
}
