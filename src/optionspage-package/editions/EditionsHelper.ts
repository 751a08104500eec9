/** Finds and chooses among the newsstand's editions and their issues. */
import { uniqBy } from 'es-toolkit'
import { markOf } from '../../lib/config/paperCodes'
import { DateUtils } from '../../lib/utils/DateUtils'
import type { SavedIssue } from '../container/ContainerProps'
import { LiveConfig } from '../settings/LiveConfig'
import { Network } from '../utils/Network'
import { Edition } from './Edition'
import type { Issue } from './Issue'
import type { Publication } from './Publication'
import { issuesOf, parseEditions, parseSpecials } from './parseEditions'

type Choice = {
  /** Of every publication only one issue, as if all were inserts. */
  forceShortcut?: boolean
  /** The date that the issues of inserts shall be closest to. */
  closestIssue?: string
}

/** The editions beside a child; without a parent they are those that the search began with. */
export type EditionLevel = { parent?: Edition; items: Edition[] }

const SUB_EDITION = ' _ '

export const EditionsHelper = {
  parseEditions,
  parseSpecials,

  /** The name of an edition's own tab. */
  getRouteName: (name: string): string => name,

  // Issues

  /** The newest one up to the date, else the newest of all. */
  getClosestIssue: (issues: Issue[] = [], closestIssue = ''): Issue | undefined =>
    issues.find(issue => issue.getIssue() <= closestIssue) ?? issues[0],

  /** Each issue once, without those of the main edition. */
  getIssuesFromPublications(
    publications: Publication[] = [],
    mainEdition?: string,
    choice: Choice = {},
  ): Issue[] {
    const found = publications
      .filter(publication => publication.getName() !== mainEdition)
      .flatMap(publication => chosenIssues(publication, mainEdition, choice))
    return uniqBy(found, issue => `${issue.getEdition()}\n${issue.getIssue()}`)
  },

  getDownloadedIssues: (editions: Edition[]): Issue[] =>
    editions.flatMap(edition => [
      ...edition.getIssues().filter(issue => issue.isDownloaded()),
      ...EditionsHelper.getDownloadedIssues(edition.getGroup()),
    ]),

  getValidIssue: (issues: Issue[]): Issue | undefined => issues.find(Boolean),

  /** An edition's own issues come before those of its group. */
  getFirstValidIssue(editions: Edition[] = []): Issue | undefined {
    for (const edition of editions) {
      const issue =
        EditionsHelper.getValidIssue(edition.getIssues()) ??
        EditionsHelper.getFirstValidIssue(edition.getGroup())
      if (issue) return issue
    }
    return undefined
  },

  /** The day of the week, or that it was yesterday. */
  getIssueLabel(issue?: Issue): string {
    if (!issue) return ''
    const isOfYesterday = issue.getIssue() === DateUtils.getYesterdayString('YYYYMMDD')
    return isOfYesterday ? LiveConfig.getLocale().strings('str_yesterday') : issue.getDayOfWeekComplete()
  },

  /** Of a folder only what is in it counts. */
  getAllOtherIssues: (editions: Edition[]): Issue[] =>
    editions.flatMap(edition =>
      edition.getGroup().length > 0
        ? EditionsHelper.getAllOtherIssues(edition.getGroup())
        : edition.getIssues(),
    ),

  getAllOtherIssuesForDate: (editions: Edition[], date: string): Issue[] =>
    EditionsHelper.getAllOtherIssues(editions).filter(issue => issue.getIssue() === date),

  /** Newest first, one for each date. The first edition counts as a main one in any case. */
  getAllIssuesForMainEditions([first, ...others]: Edition[]): Issue[] {
    const ofOthers = others.filter(edition => edition.isMain()).flatMap(edition => edition.getIssues())
    const ofFirst = first?.getIssues() ?? []
    const dates = new Set(ofFirst.map(issue => issue.getIssue()))
    const added = uniqBy(ofOthers, issue => issue.getIssue()).filter(issue => !dates.has(issue.getIssue()))
    return [...ofFirst, ...added].sort((one, other) => Number(other.getIssue()) - Number(one.getIssue()))
  },

  // Editions

  isFavorite(edition: Edition): boolean {
    const { favoriteEdition } = LiveConfig.getSettings()
    return favoriteEdition !== '' && nameInApp(edition.getBaseName()) === favoriteEdition
  },

  /** Changes the editions: what stays has only the issues that pass. */
  filterEditions(editions: Edition[], filter?: (issue: Issue) => boolean): Edition[] {
    if (typeof filter !== 'function') return editions
    return editions.filter(edition => {
      const issues = edition.getIssues().filter(filter)
      edition.setIssues(issues)
      edition.setGroup(EditionsHelper.filterEditions(edition.getGroup(), filter))
      return issues.length > 0 || edition.getGroup().length > 0
    })
  },

  getShortuctEditions: (editions: Edition[]): Edition[] => editions.filter(edition => edition.isShortcut()),

  /** A secondary edition is taken whole. */
  getSecondaryEditions: (editions: Edition[]): Edition[] =>
    editions.flatMap(edition =>
      edition.isSecondary() ? [edition] : EditionsHelper.getSecondaryEditions(edition.getGroup()),
    ),

  getEditionByName(editions: Edition[] = [], name?: string): Edition | undefined {
    if (!name) return undefined
    for (const edition of editions) {
      const found =
        edition.getName() === name ? edition : EditionsHelper.getEditionByName(edition.getGroup(), name)
      if (found) return found
    }
    return undefined
  },

  /** What stands before the name of a sub-edition. */
  getMainEdition: (name?: string): string => name?.split(SUB_EDITION)[0] ?? '',

  getPreviousLevel(root: Edition, child: Edition, isStart = true): EditionLevel | undefined {
    if (root.hasChild(child)) return { parent: isStart ? undefined : root, items: root.getGroup() }
    for (const edition of root.getGroup()) {
      const level = EditionsHelper.getPreviousLevel(edition, child, false)
      if (level) return level
    }
    return undefined
  },

  /** Gives editions the issues that have been asked for since. */
  populateIssueOnEditions(editions: Edition[] = [], pics: Record<string, unknown> = {}): void {
    for (const edition of editions) {
      const issues = issuesOf(edition, pics).reverse()
      if (issues.length > 0) {
        edition.setIssues(issues)
        edition.setLazy(false)
      }
      EditionsHelper.populateIssueOnEditions(edition.getGroup(), pics)
    }
  },

  /** Marks the issues that lie on the device. Without a network those count too that lack a page. */
  updateDownloadIssues(editions: Edition[] = [], saved: readonly SavedIssue[] = []): void {
    const ready = saved.filter(({ status }) => status !== 0 || !Network.isOnline())
    for (const edition of editions) {
      EditionsHelper.updateDownloadIssues(edition.getGroup(), ready)
      for (const issue of edition.getIssues())
        if (ready.some(record => EditionsHelper.isSameIssue(record, issue))) issue.setDownloaded(true)
    }
  },

  /** Other papers have editions of the same name, and other servers papers of the same name. */
  isSameIssue({ edition, issue, pSetup, paper: code }: SavedIssue, listed: Issue): boolean {
    if (issue !== listed.getIssue() || edition !== nameInApp(listed.getEdition())) return false
    if (code && markOf(code) !== LiveConfig.getPaperMark()) return false
    const paper = listed.getPSetup()
    const main = LiveConfig.getMainPSetupName()
    return !pSetup || [paper || main, `${main}-xp-${paper}`].includes(pSetup)
  },
}

const nameInApp = (listed: string) => LiveConfig.getPSetup().nameInApp(listed)

function chosenIssues(publication: Publication, mainEdition: string | undefined, choice: Choice): Issue[] {
  if (!publication.isShortcut() && !choice.forceShortcut) return publication.getIssues()
  const group = publication instanceof Edition ? publication.getGroup() : []
  if (group.length > 0)
    return EditionsHelper.getIssuesFromPublications(group, mainEdition, { ...choice, forceShortcut: true })
  const closest = EditionsHelper.getClosestIssue(publication.getIssues(), choice.closestIssue)
  return closest ? [closest] : []
}
