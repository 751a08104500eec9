/** What the app's own pages for issues and account ask for. They have a script of their own on the paper's server. */
import { type Answer, failure, json, type Operation, type Question } from '../answers.ts'
import { frontPageOf, frontPagePicture } from '../frontPages.ts'
import { issueDate } from '../issueDates.ts'
import { describeDay } from '../issueLists.ts'
import { pressTime } from '../issues.ts'
import { ownTexts } from '../paperLook.ts'
import { paperSetup } from '../paperSetup.ts'
import { entry } from '../switches.ts'
import { flatten, type StandEdition, standEditions } from './editions.ts'

const operations: Record<string, Operation> = {
  message: pagesSetup,
  locale: ownTexts,
  editionsList: question =>
    json({
      edition: describe(standEditions, question),
      // Of those whose issues come later, the newest is there beforehand.
      pics: { ...issuesOf(isEager, question), ...issuesOf(name => !isEager(name), question, 1) },
    }),
  editionsPics: question =>
    json(issuesOf((_, edition) => paperOf(edition, question) === question.paper.name, question)),
  editionsListMenu: question =>
    json({ 'The long read': issuesOfDays({ days: [0, 6], pages: ['N04_0'] }, question) }),
  issueImage,
}

export const optionsEndpoint: Operation = question => {
  const operation = entry(operations, question.action)
  return operation ? operation(question) : failure(404, 'There is no such operation.')
}

/** All values are texts. */
function pagesSetup(question: Question): Answer {
  const { paper, origin, site } = question
  const { pSetupTime, customLanguagePackFileTimestamp = '-1' } = paperSetup(question)
  return json({
    ...{ paper: 'smp', machine: origin, language: '0', pSetupTime, customLanguagePackFileTimestamp },
    optionsPageTabPath: '/tidings/optionspage.stable.1/',
    maxEditionsNotGrouped: '-1',
    showSearchArchiveIcon: '1',
    newsstandTabs: JSON.stringify(
      ['latest', 'custom', 'penultimate', 'other', 'archive', 'downloaded'].map(name => `${name}_editions`),
    ),
    tabs: JSON.stringify({
      login: { php: 'ipad_login.php', label: 'Account' },
      connection: { php: 'ipad_connection.php', label: 'Downloads' },
      archive: { php: 'ipad_archive.php', label: 'Search' },
      web: { customUrl: `${site}/reader.html`, customUrlTarget: '1', label: 'On the web' },
      settings: { action: 'openOptionPageSettings', label: 'Settings' },
      help: { php: 'ipad_help.php', isTabElement: '1' },
    }),
    remapEdition: JSON.stringify({ Main: 'Ellory' }),
    xpaperUniversalLinks: JSON.stringify({
      [`${mainPaper(question)}-xp-ostmer`]: `${site}/reader.html?issue=##issue##`,
    }),
    ...paper.values,
  })
}

function describe(tree: Record<string, StandEdition>, question: Question): Record<string, unknown> {
  const all = Object.entries(tree).map(([name, edition]) => {
    const { label, subtitle, icon, flags, group, paper } = edition
    return [
      name,
      {
        label_edition: label,
        subtitle_edition: subtitle,
        // One whose issues come later is asked for by this name, behind that of the main paper.
        pSetup: group ? undefined : isEager(name) ? paperOf(edition, question) : paper,
        icon: icon && `${question.origin}/news/${icon}`,
        // Else the newsstand would put them in the order of their names.
        force_position: tree === standEditions,
        ...flags,
        group: group && describe(group, question),
      },
    ]
  })
  return Object.fromEntries(all)
}

const mainPaper = ({ paper }: Question) => paper.name.split('-xp-')[0] ?? ''

/** Under the name by which its issues are asked for: an extra paper's begins with that of the main one. */
function paperOf({ paper }: StandEdition, question: Question): string {
  return paper ? `${mainPaper(question)}-xp-${paper}` : mainPaper(question)
}

const isEager = (name: string) => !name.includes('---')

function issuesOf(
  isWanted: (name: string, edition: StandEdition) => boolean,
  question: Question,
  count = Number.POSITIVE_INFINITY,
) {
  const wanted = flatten().filter(([name, edition]) => edition.days && isWanted(name, edition))
  return Object.fromEntries(
    wanted.map(([name, edition]) => [
      name,
      issuesOfDays({ ...edition, days: edition.days?.slice(0, count) }, question, name),
    ]),
  )
}

function issuesOfDays(edition: StandEdition, question: Question, name = '') {
  const { days = [], pages } = edition
  const issues = days.map(daysAgo => {
    const date = issueDate(daysAgo)
    const filename = pages?.[0] ?? frontPageOf(name, daysAgo)
    const day = describeDay(date)
    return [
      date,
      {
        ...{ filename, closed: 1, public: 1, lastClosed: pressTime(date), ...day },
        dateLabel: `${day.dayOfWeek} ${day.dateLabel}`,
        ...{ pSetup: paperOf(edition, question), pathEdi: '' },
        ...{ siteDomain: question.origin, siteDomainCDN: '', machine: question.origin },
      },
    ]
  })
  return Object.fromEntries(issues)
}

/** The page's whole picture, and the two layers of its sharp one. */
const LAYERS = { bblow: 'low.jpg', graph: 'graph.jpg', text: 'text.gif' } as const

function issueImage({ query }: Question): Answer {
  const layer = entry(LAYERS, query.get('type') ?? '')
  if (!layer) return failure(404, 'There is no such layer.')
  const answer = frontPagePicture(query.get('crc') ?? '', layer)
  // Without a network readers find their issues by what the device has kept. A changed page has another address.
  return answer.status ? answer : { ...answer, headers: { 'Cache-Control': 'max-age=86400' } }
}
