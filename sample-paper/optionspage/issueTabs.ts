/** The tabs from which readers open an issue: this morning's, the last days', and those of the archive. */
import type { Answer, Question } from '../answers.ts'
import { frontPageOf } from '../frontPages.ts'
import { daysSince, issueDate } from '../issueDates.ts'
import { describeDay } from '../issueLists.ts'
import { listedIssues } from '../issues.ts'
import { editions } from '../printedFiles.ts'
import type { PrintedEdition } from '../printedPaper.ts'
import { commandAddress, escapeHtml } from '../sheet.ts'
import { page, tabLink } from './frame.ts'

/**
 * Keyed by the edition's name. An edition without an entry still gets shown: titleOf falls back to
 * the bare name, and frontPage describes it as "Edition".
 */
const TITLES: Record<string, { name: string; about: string }> = {
  Main: { name: 'The Ellory Tidings', about: 'The whole paper' },
  North: { name: 'The North', about: 'From the valleys' },
}

export const titleOf = (edition: string) => TITLES[edition]?.name ?? edition

/** The command that opens an issue. */
export function openIssue({ query, origin }: Question, issue: string, edition: string): string {
  // A question without `pSetup` gives an empty parameter here, so the command has the same four
  // keys in either case.
  const pSetup = query.get('pSetup') ?? ''
  return commandAddress('xc_initPage_setNewspaperAndRead', { pSetup, machine: origin, issue, edition })
}

/**
 * Builds the page from one list: its first issue fills the large front pages, and the ones after
 * it become the rows of the week. The page's script then asks the app for the saved issues, and
 * the answer marks the links by their `data-issue` and `data-edition`.
 */
export function homeTab(question: Question): Answer {
  // The first listed issue counts as today's, so the order of listedIssues matters here. An empty
  // list leaves `today` as an empty string.
  const [today = '', ...earlier] = listedIssues()
  // Six earlier issues, which make seven days together with today's. A shorter list just gives
  // fewer rows.
  const thisWeek = earlier.slice(0, 6).map(issue => {
    const links = editions.map(({ name }) => openLink(question, issue, name, titleOf(name)))
    // One cover, that of the first edition, stands for the whole day, with a link for each edition
    // beside it. The picture has an empty alternative text because the heading next to it already
    // names the day.
    return `<li>${cover(editions[0], issue, '')}<div><h3>${dayOf(issue)}</h3>${links.join(' ')}</div></li>`
  })
  return page(question, {
    tab: 'home',
    title: dayOf(today),
    body: `<ul class="editions">${editions.map(edition => `<li>${frontPage(question, today, edition)}</li>`).join('')}</ul>
    <h2>Earlier this week</h2>
    <ul class="days">${thisWeek.join('')}</ul>
    <p><a class="button" href="${tabLink(question, 'archive')}">All issues</a></p>`,
    script: "inApp(() => ask('getSavedIssues'))",
  })
}

function frontPage(question: Question, issue: string, edition: PrintedEdition): string {
  const { name, pages } = edition
  // Without a page or an article the headline is empty, and the picture's label is then only
  // "Front page: ".
  const lead = pages[0]?.articles[0]?.title ?? ''
  // A page wider than it is high is a double page and counts twice: one wide page and two upright
  // ones give 2 + 1 + 1 = 4 pages.
  const sheets = pages.reduce((count, { w, h }) => count + (w > h ? 2 : 1), 0)
  const facts = `${TITLES[name]?.about ?? 'Edition'}, ${sheets} pages`
  return `<a class="edition" ${placeOf(issue, name)} href="${openIssue(question, issue, name)}">
    ${cover(edition, issue, `Front page: ${lead}`)}
    <strong>${titleOf(name)}</strong><span>${facts}</span></a>`
}

/** All issues of one edition, on a shelf. The app can also ask for the search alone, to show it in its browser. */
export function archiveTab(question: Question): Answer {
  const { query } = question
  if (query.get('archiveSearch') === '1') return searchPage(question)
  // An unknown or missing `shelf` opens the first edition. With no editions at all `shelf` is
  // undefined, which the lines below allow for.
  const shelf = editions.find(({ name }) => name === query.get('shelf')) ?? editions[0]
  const choices = editions.map(({ name }) => {
    const current = name === shelf?.name ? ' aria-current="true"' : ''
    return `<a${current} href="${tabLink(question, 'archive', { shelf: name })}">${titleOf(name)}</a>`
  })
  const issues = listedIssues().map(issue => {
    const address = openIssue(question, issue, shelf?.name ?? '')
    const place = placeOf(issue, shelf?.name ?? '')
    return `<li><a class="edition" ${place} href="${address}">${cover(shelf, issue, '')}<span>${dayOf(issue, 'short')}</span></a></li>`
  })
  // The search address is needed in two forms. In the attribute `data-search` it is escaped, and
  // the browser undoes that when it reads the attribute. Inside a script nothing is undone, so
  // there the plain address goes through JSON.stringify instead.
  return page(question, {
    tab: 'archive',
    title: 'Archive',
    body: `<form class="search" data-search="${searchAddress(question)}">
      <input name="words" type="search" aria-label="Search the archive" placeholder="Search all articles"><button>Search</button>
    </form>
    <nav class="choice" aria-label="Edition">${choices.join('')}</nav>
    <ul class="shelf">${issues.join('')}</ul>`,
    script: `onHidden(() => ask('openInAppBrowser', { url: ${JSON.stringify(searchAddress(question, false))}, close: '1' }))
      onSearch()
      inApp(() => ask('getSavedIssues'))`,
  })
}

/**
 * The address of the search page alone. It leaves out `words`, which onSearch appends with
 * `&words=`, so at least one parameter must already stand in the query.
 */
function searchAddress({ query, service }: Question, isMarkup = true): string {
  const params = new URLSearchParams({ tab: 'archive', hideTabs: '1', archiveSearch: '1' })
  params.set('pSetup', query.get('pSetup') ?? '')
  const address = `${service}/optionspage.stable.1/options.php?${params}`
  return isMarkup ? escapeHtml(address) : address
}

/**
 * Searches the articles of today's paper on the server and shows the form again above the result,
 * with the words still in it.
 */
function searchPage(question: Question): Answer {
  const words = question.query.get('words')?.trim() ?? ''
  // Tags become spaces, not nothing, so that the words of neighbouring paragraphs don't run
  // together: `<p>sea</p><p>wind</p>` is searched as "sea" and "wind", never as "seawind". It also
  // keeps tag names out of the search.
  const found = allArticles().filter(({ title, html }) =>
    isIn(`${title} ${html.replace(/<[^>]*>/g, ' ')}`, words),
  )
  // The form is sent by GET, which replaces the whole query of the address with its fields. These
  // keys must therefore travel as hidden fields; without `archiveSearch` the next search would
  // land on the shelf.
  const keys = ['pSetup', 'tab', 'hideTabs', 'archiveSearch']
  const kept = keys.map(
    key => `<input type="hidden" name="${key}" value="${escapeHtml(question.query.get(key) ?? '')}">`,
  )
  const answer = found.length === 0 ? '<p>Nothing was found.</p>' : articleList(question, found)
  return page(question, {
    tab: 'archive',
    title: words ? `“${words}”` : 'All articles',
    body: `<form class="search">${kept.join('')}
      <input name="words" type="search" aria-label="Search the archive" value="${escapeHtml(words)}"><button>Search</button>
    </form>${answer}`,
  })
}

/** The paper as a list of texts, which a screen reader reads well. */
export function accessibilityTab(question: Question): Answer {
  // Serves two pages by one tab: first the invitation, then, with `plain=1`, the list itself. The
  // address built below leads from the first to the second.
  const { query, service } = question
  if (query.get('plain') === '1')
    return page(question, {
      tab: 'accessibility',
      title: `The paper of ${dayOf(issueDate(0))}`,
      body: articleList(question, allArticles()),
    })
  const params = new URLSearchParams({ tab: 'accessibility', plain: '1', hideTabs: '1' })
  params.set('pSetup', query.get('pSetup') ?? '')
  const url = `${service}/optionspage.stable.1/options.php?${params}`
  // A visible page waits for a tap on the link; one loaded at no width gives the same command by
  // its script.
  return page(question, {
    tab: 'accessibility',
    title: 'The paper as a text',
    body: `<p>All articles one after the other, without pages to turn: made for screen readers and large type.</p>
    <p><a class="button strong" href="${commandAddress('xc_openAccessibilityMode', { url })}">Read it</a></p>`,
    script: `onHidden(() => ask('xc_openAccessibilityMode', { url: ${JSON.stringify(url)} }))`,
  })
}

/**
 * What the search and the list need of an article, with `id` ready for use as the `shareid` of its
 * public link.
 */
type Found = { title: string; html: string; section: string; id: string }

/**
 * Flattens editions, pages and articles into one list in printed order. Articles without a title
 * are dropped, since the title is the text of their link. The id joins today's date, the page's
 * file name and the article's own id with hyphens.
 */
function allArticles(): Found[] {
  return editions.flatMap(({ pages }) =>
    pages.flatMap(({ filename, section, articles }) =>
      articles
        .filter(({ title }) => title)
        .map(({ title, html, xmlId }) => ({
          title,
          html,
          section,
          id: `${issueDate(0)}-${filename}-${xmlId}`,
        })),
    ),
  )
}

function articleList({ site }: Question, articles: Found[]): string {
  const items = articles.map(({ title, section, id }) => {
    return `<li><a href="${site}/publink.html?shareid=${id}">${title}</a><span>${section}</span></li>`
  })
  return `<ul class="articles">${items.join('')}</ul>`
}

/**
 * Each word must occur somewhere, in any order and also as part of a longer word: "art sea" finds
 * "Seaside party". Empty `words` split into one empty string, which every text includes, so an
 * empty search lists all articles.
 */
function isIn(text: string, words: string): boolean {
  const all = text.toLowerCase()
  return words
    .toLowerCase()
    .split(/\s+/)
    .every(word => all.includes(word))
}

/** By which the page marks what lies on the device. */
const placeOf = (issue: string, edition: string) =>
  `data-issue="${issue}" data-edition="${escapeHtml(edition)}"`

function openLink(question: Question, issue: string, edition: string, label: string): string {
  return `<a ${placeOf(issue, edition)} href="${openIssue(question, issue, edition)}">${label}</a>`
}

/**
 * Finds the picture by the edition and by how many days ago the issue came out, not by its date.
 * Callers pass an empty label where the text beside the picture already says what it is.
 */
function cover(edition: PrintedEdition | undefined, issue: string, label: string): string {
  const picture = frontPageOf(edition?.name ?? '', daysSince(issue))
  return `<img src="/tidings/covers/${picture}.jpg" alt="${escapeHtml(label)}" width="432" height="648">`
}

/**
 * The long form serves titles and headings, the short one the narrow places on the shelf.
 */
export function dayOf(issue: string, form: 'long' | 'short' = 'long'): string {
  const { dateLabelAccessibility, dayOfWeek, dateLabel } = describeDay(issue)
  return form === 'long' ? dateLabelAccessibility : `${dayOfWeek}, ${dateLabel}`
}
