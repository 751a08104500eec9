/** What issues there are, and what is in them. */
import { json, type Operation, type Question } from './answers.ts'
import { checkFileTimes, readNames } from './fileNames.ts'
import {
  addressLinks,
  chooseEdition,
  findIssue,
  type IssuePage,
  issuePages,
  listedIssues,
  pressTime,
} from './issues.ts'
import { paperSetup } from './paperSetup.ts'
import { editions } from './printedFiles.ts'
import { refusalOf } from './readers.ts'
import { extraPapers, ONE_TIME_TOKEN } from './switches.ts'

/** Newest first. */
export const listIssues: Operation = ({ query, paper }) => {
  // A missing or unreadable number gives NaN, and both NaN and 0 fall back to the full list;
  // "maxIssues=3" gives the three newest.
  const most = Number.parseInt(query.get('maxIssues') ?? '', 10) || listedIssues().length
  const mainEdition = chooseEdition(query, paper)
  return json(
    listedIssues()
      .slice(0, most)
      .map(issue => ({ issue, mainEdition, pSetup: paper.name })),
  )
}

export const listEditions: Operation = ({ query }) => {
  // Only listed dates have editions here. An older issue that findIssue still accepts, or a
  // question without a date, gets an empty list.
  const isListed = listedIssues().includes(query.get('issue') ?? '')
  return json(isListed ? editions.map(({ name }) => ({ edition: name })) : [])
}

/** What a reader can choose as the favourite: each edition with the paper setup that opens it. */
export const listFavourites: Operation = ({ paper }) => {
  // The paper in use may itself be an extra one. Keeping only the part before "-xp-" turns
  // "a-xp-b" into "a", so that the names built below never get a second suffix.
  const [main] = paper.name.split('-xp-')
  // The empty query keeps the edition named in the question out of the choice: the setup's last
  // edition counts, else the first printed one.
  const papers = [
    { pSetup: main, title: 'The Ellory Tidings', edition: chooseEdition(new URLSearchParams(), paper) },
    ...Object.entries(extraPapers).map(([name, { setup }]) => ({
      pSetup: `${main}-xp-${name}`,
      title: setup?.paperName,
      edition: setup?.lastEdition,
    })),
  ]
  return json({
    editionsDetails: papers.map(({ pSetup, title, edition }) => ({
      val: `${edition}|${pSetup}`,
      edition: title,
    })),
  })
}

/** All editions with all their issues at once. */
export const listEditionsAndIssues: Operation = question => {
  const { machine = '' } = paperSetup(question)
  const pSetup = question.paper.name
  // Built once and shared, since each edition has the same issues; only the labels differ from day
  // to day.
  const issues = Object.fromEntries(
    listedIssues().map(date => [date, { ...describeDay(date), pSetup, machine }]),
  )
  const byName = <T>(value: (name: string) => T) =>
    Object.fromEntries(editions.map(({ name }) => [name, value(name)]))
  return json({
    edition: byName(name => ({ label_edition: name, subtitle_edition: '', pSetup })),
    pics: byName(() => issues),
  })
}

/**
 * The date is taken apart and built in local time, because toLocaleDateString reads it in local
 * time too. Parsed as UTC, it could show the day before in zones west of Greenwich. "20240305"
 * becomes month index 2 and day 5, so the labels are "5 Mar" and "Tue".
 */
export function describeDay(date: string) {
  const day = new Date(Number(date.slice(0, 4)), Number(date.slice(4, 6)) - 1, Number(date.slice(6)))
  const form = (options: Intl.DateTimeFormatOptions) => day.toLocaleDateString('en-GB', options)
  return {
    dateLabel: form({ day: 'numeric', month: 'short' }),
    dateLabelAccessibility: form({ weekday: 'long', day: 'numeric', month: 'long' }),
    dayOfWeek: form({ weekday: 'short' }),
    dayOfWeekComplete: form({ weekday: 'long' }),
  }
}

/** From where an issue's files are to be fetched, and whether this reader may have them. */
export const cdnStatus: Operation = question => {
  const { query, paper } = question
  const { cdnEnabled, cdnServer, cdnVersion } = paperSetup(question)
  // A refusal does not end the answer here: it only turns userValid to 0, and the server's details
  // are given all the same. A one-time token that is missing or empty counts as valid, a wrong one
  // does not.
  const status = {
    enabled: Number(cdnEnabled),
    server: cdnServer,
    version: Number(cdnVersion),
    userValid: refusalOf(question) ? 0 : 1,
    oneTimeTokenValid: [null, '', ONE_TIME_TOKEN].includes(query.get('oneTimeToken')),
    pSetupChange: paper.movedTo ?? '',
  }
  return json(status, warningFor(question))
}

/**
 * Extra headers for an answer, shared with the edition's archive; undefined while the switch is
 * off.
 */
export function warningFor({ query, paper }: Question): Record<string, string> | undefined {
  if (!paper.is('warning')) return undefined
  return { 'Vm-Validation-Warning': JSON.stringify({ warning: 1, issue: query.get('issue') }) }
}

/** The pages of an edition, as records whose values are those of the edition's database. */
export const pageIndex: Operation = question => {
  const { query, paper } = question
  const refusal = refusalOf(question)
  if (refusal) return json(refusal)
  const issue = findIssue(query, paper)
  if (!issue) return json([])
  const index = issuePages(issue, query.get('edition'), paper).map(page =>
    indexRecord(addressLinks(page, issue.date, question)),
  )
  // The answer has two shapes: a bare list of pages, or an object around that list as soon as one
  // of the two switches is on.
  if (!paper.is('lite') && !paper.is('own-index')) return json(index)
  // The custom index has the same time as the contents row that editionArchive writes into the
  // database, both from pressTime. Change them together, or the two will disagree about its age.
  return json({
    index,
    folivoxLiteIssue: paper.is('lite') ? 1 : 0,
    customIndex: paper.is('own-index') ? { mtime: `${pressTime(issue.date)}` } : undefined,
  })
}

/**
 * Picks the members by name, so that articles, printedAs and printedNumbers stay out of the index.
 */
function indexRecord(page: IssuePage) {
  const { filename, mtime, page: label, shownpage, section, edition, type, extramd5, extralinks, w, h } = page
  return { filename, mtime, page: label, shownpage, section, edition, type, extramd5, extralinks, w, h }
}

/** The articles of one page, numbered as in the edition's database. */
export const pageArticles: Operation = question => {
  const { query, paper } = question
  const issue = findIssue(query, paper)
  if (!issue) return json([])
  const [filename] = readNames(question, 'filename', issue)
  const pages = issuePages(issue, query.get('edition'), paper)
  // The place is counted in the whole edition, since pageId must equal the place + 1 that the
  // database's page rows use: the third page has 3. For an unknown name the place is -1, no page
  // is found there, and the answer is an empty list.
  const place = pages.findIndex(page => page.filename === filename)
  const page = pages[place] && addressLinks(pages[place], issue.date, question)
  return json(page?.articles.map(article => ({ pageId: place + 1, ...article })) ?? [])
}

export const SPECIAL = { pSetup: 'north', edition: 'North' }

/** The special sections that come with an edition: an object with a member for each. */
export const specialSections: Operation = question => {
  const { query, paper } = question
  const issue = findIssue(query, paper)
  if (!issue) return json({})
  const [edition] = readNames(question, 'edition', issue)
  checkFileTimes(question, ['0'])
  // The member is named by the paper setup, not by the edition. The special edition does not list
  // itself.
  return json(paper.is('specials') && edition !== SPECIAL.edition ? { [SPECIAL.pSetup]: 1 } : {})
}
