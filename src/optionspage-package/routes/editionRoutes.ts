/** The newsstand's tabs of editions, each with the condition under which a paper has it. */
import { groupBy } from 'es-toolkit'
import { Edition } from '../editions/Edition'
import { EditionsHelper } from '../editions/EditionsHelper'
import type { Issue } from '../editions/Issue'
import { TABS } from '../navigation/TABS'
import { LiveConfig } from '../settings/LiveConfig'
import type { NewsstandText } from '../texts/builtInTexts'
import { RouteEdition } from './RouteEdition'
import { RouteEditionsDate } from './RouteEditionsDate'

type Tab = { routeName: string; edition: Edition; label: string }
/**
 * `index` counts issues from the newest, so 1 is the one before the latest. getEditionRoute fills
 * in what is left out.
 */
type DayTab = { mEdition: Edition; routeName: string; label: string; fixed?: boolean; index?: number }

/** `main` is the favourite edition, else the first main one. */
type MakeTabs = (editions: Edition[], main?: Edition) => RouteEdition[]

/**
 * Looked up at each call, because the locale is replaced once the paper's texts are loaded.
 */
const text = (name: NewsstandText) => LiveConfig.getLocale().strings(name)

/**
 * Keyed by the names that newsstandTabs uses. A maker returns an empty list when the paper has
 * nothing for its tab, and the tab then disappears.
 */
const TABS_OF_EDITIONS: Record<string, MakeTabs> = {
  // Made even without editions, so a paper that lists this tab has it in any case.
  [TABS.LATEST_EDITIONS]: editions => [
    getEditionRoute({
      mEdition: makeEditionModel(editions, 'latest_editions_group'),
      routeName: TABS.LATEST_EDITIONS,
      label: text('str_latest'),
    }),
  ],

  [TABS.CUSTOM_EDITIONS]: (editions, main) =>
    main
      ? [
          getEditionRoute({
            mEdition: makeEditionModel(editions, 'custom_editions_group'),
            routeName: TABS.CUSTOM_EDITIONS,
            label: text('str_today'),
            fixed: false,
          }),
        ]
      : [],

  // Needs a second issue of `main`: with 03, 02 and 01 the tab is labelled for 02, with 03 alone
  // there is no tab.
  [TABS.PENULTIMATE_EDITIONS](editions, main) {
    const issue = main?.getIssues()[1]
    if (!issue) return []
    return [
      getEditionRoute({
        mEdition: makeEditionModel(editions, 'custom_editions_group'),
        routeName: TABS.PENULTIMATE_EDITIONS,
        label: EditionsHelper.getIssueLabel(issue),
        index: 1,
      }),
    ]
  },

  [TABS.OTHER_EDITIONS](editions) {
    const { maxEditionsNotGrouped } = LiveConfig.getPSetup()
    // What only the device has, such as an old special section, lies among the downloaded issues.
    const listed = editions.filter(edition => !edition.isUnlisted)
    const others = listed.filter(edition => !edition.isMain())
    // The main editions count towards the limit too. With three listed editions a limit of 1 or 2
    // groups them and 3 doesn't; 0 groups as soon as one is listed.
    const isGrouped = maxEditionsNotGrouped > -1 && maxEditionsNotGrouped < listed.length
    if (isGrouped) {
      // `others` is a fresh array from filter, so sorting it leaves the caller's list alone.
      const edition = makeEditionModel(others, 'max_editions_grouped')
      return [makeTab({ routeName: TABS.OTHER_EDITIONS, edition, label: text('grouped_editions') })]
    }
    // Each tab holds the edition itself, not a group, which lets RoutesHelper find it by the
    // edition's name or as the favourite.
    return others.map(edition =>
      makeTab({
        routeName: EditionsHelper.getRouteName(edition.getName()),
        edition,
        label: edition.getLabel(),
      }),
    )
  },

  [TABS.ARCHIVE_EDITIONS]: (editions, main) =>
    main
      ? [
          makeTab({
            routeName: TABS.ARCHIVE_EDITIONS,
            edition: archiveOf(editions, main),
            label: text('str_archive_editions'),
          }),
        ]
      : [],

  // The issues hang directly on a made-up edition, without a group of editions between.
  [TABS.DOWNLOADED_EDITIONS](editions) {
    const issues = EditionsHelper.getDownloadedIssues(editions)
    if (issues.length === 0) return []
    const edition = new Edition()
    edition.setName('downloaded_editions_group')
    edition.setIssues(issues)
    return [makeTab({ routeName: TABS.DOWNLOADED_EDITIONS, edition, label: text('str_downloaded_editions') })]
  },
}

/** In the order of the paper's settings. */
export function getEditionRoutes(editions: Edition[]): RouteEdition[] {
  // Chosen before any maker sorts the list. Without a favourite or a main edition it is undefined,
  // and the custom, penultimate and archive tabs drop out.
  const main = editions.find(EditionsHelper.isFavorite) ?? editions.find(edition => edition.isMain())
  // A name without a maker adds nothing instead of failing.
  return LiveConfig.getPSetup().newsstandTabs.flatMap(name => TABS_OF_EDITIONS[name]?.(editions, main) ?? [])
}

/**
 * Unlike makeTab this gives a route that also knows which issue day it shows: the newest unless
 * told otherwise.
 */
export function getEditionRoute({ mEdition, routeName, label, fixed = true, index = 0 }: DayTab) {
  const route = new RouteEditionsDate()
  route.setRoute(routeName)
  route.setEdition(mEdition)
  route.setLabel(label)
  route.setIssueDayIndex(index)
  route.setFixed(fixed)
  return route
}

/** Puts the given list itself in order, for all who use it: the favourite edition first, then the main ones. */
export function makeEditionModel(group: Edition[], name: string): Edition {
  // The favourite check comes first, so a favourite that is also a main edition still gets 0.
  const rank = (edition: Edition) => {
    if (EditionsHelper.isFavorite(edition)) return 0
    return edition.isMain() ? 1 : 2
  }
  // The sort is stable, so editions of equal rank keep their order: Main, North, Sport with Sport
  // as favourite becomes Sport, Main, North.
  group.sort((one, other) => rank(one) - rank(other))
  const edition = new Edition()
  edition.setName(name)
  edition.setGroup(group)
  return edition
}

/** A folder for each day, with all that came out then. */
function archiveOf(editions: Edition[], main: Edition): Edition {
  // `main` may be a favourite that isn't a main edition, so it is also left out by name.
  const others = editions.filter(
    edition => !edition.isMain() && !edition.isSecondary() && edition.getName() !== main.getName(),
  )
  // Ten years of a large paper have too many to look through for each day.
  const byDate = groupBy(EditionsHelper.getAllOtherIssues(others), issue => issue.getIssue())
  // The main edition's issue leads, followed by those of the same date: for the 02 Main, then
  // Sport. A date without others gives a folder with one issue.
  const folderOf = (issue: Issue) => {
    const day = new Edition()
    // Folders of one main edition share this name; the date label tells them apart.
    day.setName(issue.getEdition())
    day.setLabel(issue.getDateLabel())
    day.setIssues([issue, ...(byDate[issue.getIssue()] ?? [])])
    return day
  }
  const archive = new Edition()
  archive.setIsMain(true)
  archive.setName('archive_editions_group')
  // The main editions' issues decide which folders exist and in what order. A date on which only
  // another edition came out gets none.
  archive.setGroup(EditionsHelper.getAllIssuesForMainEditions(editions).map(folderOf))
  return archive
}

function makeTab({ routeName, edition, label }: Tab): RouteEdition {
  const route = new RouteEdition()
  route.setRoute(routeName)
  route.setEdition(edition)
  route.setLabel(label)
  return route
}
