/*
 * Runs RoutesHelper against a small paper and compares the finished tabs, addresses and drawer
 * lines. The helper reads LiveConfig at the moment of the call, so each test calls configure first
 * and asks for routes afterwards. Editions come from a factory because building tabs reorders the
 * list it is given. Routes are mostly flattened to names and texts, so that one comparison covers
 * presence, wording and order.
 */
import { beforeEach, expect, test } from 'vitest'
import { EditionsHelper } from '../editions/EditionsHelper'
import { configure, days, editionsOf } from '../testNewsstand'
import { Network } from '../utils/Network'
import type { RouteAction } from './RouteAction'
import type { RouteEdition } from './RouteEdition'
import { RoutesHelper } from './RoutesHelper'
import type { RouteUrl } from './RouteUrl'

/**
 * A function, so that no test sees a list that another has sorted or marked as downloaded. North
 * has no issue of the 02 and Sport has only that one, which makes the archive's folders differ.
 * Sport's label differs from its name, so a mix-up of the two shows.
 */
const paper = () =>
  editionsOf({
    Main: { pSetup: 'daily', days: ['03', '02', '01'] },
    North: { days: ['03', '01'] },
    Sport: { label_edition: 'All the sport', days: ['02'] },
  })

const ALL = ['latest', 'custom', 'penultimate', 'other', 'archive', 'downloaded'].map(
  name => `${name}_editions`,
)
/**
 * With -1 North and Sport keep a tab each; a limit of 1 is below the three editions and would
 * group them.
 */
const WITHOUT_LIMIT = { newsstandTabs: ALL, maxEditionsNotGrouped: -1 }

const tabsOf = (...[editions]: Parameters<typeof RoutesHelper.getMainRoute>) =>
  RoutesHelper.getMainRoute(editions)
    .getRoutes()
    .map(route => [route.getRoute(), route.getText()].join(': '))

beforeEach(() => {
  // getUrl reads this shared flag: while it is true, a page with a plain http address gets the
  // target "_blank".
  Network.isHTTPS = true
})

test('the newsstand has the tabs that the paper names, as far as there is something in them', () => {
  configure(WITHOUT_LIMIT)
  const editions = paper()
  // The second issue of Main gives the penultimate tab its label.
  editions[0]?.getIssues()[1]?.setDayOfWeekComplete('Saturday')
  const alone = ['latest_editions: Latest', 'custom_editions: Today', 'penultimate_editions: Saturday']
  expect(tabsOf(editions)).toEqual([
    ...alone,
    'North: North',
    'Sport: All the sport',
    'archive_editions: Archive',
  ])

  // Main comes first here, so index 1 is North. One downloaded issue is enough for the tab, which
  // was absent above.
  editions[1]?.getIssues()[0]?.setDownloaded(true)
  expect(tabsOf(editions)).toContain('downloaded_editions: Downloaded')
  // The latest tab has no condition; the others need a main edition, another edition or a
  // downloaded issue.
  expect(tabsOf([])).toEqual(['latest_editions: Latest'])

  configure({ newsstandTabs: ALL, maxEditionsNotGrouped: 1 })
  expect(tabsOf(editions)).toContain('other_editions: Others')
})

test('the paper can put its tabs in another order: what it doesn’t name comes first', () => {
  configure({
    ...WITHOUT_LIMIT,
    orderNewsstandTabs: ['archive_editions', 'All the sport', 'latest_editions'],
  })
  // Places are -1 for the three unlisted tabs, 0 for the archive, 1 for Sport, found by its label,
  // and 2 for the latest. Equal places keep the order they had.
  const names = tabsOf(paper()).map(tab => tab.split(':')[0])
  expect(names).toEqual([
    ...['custom_editions', 'penultimate_editions', 'North'],
    ...['archive_editions', 'Sport', 'latest_editions'],
  ])
})

test('the archive has a folder for each day, with all that came out then', () => {
  configure({ newsstandTabs: ['archive_editions'] })
  const editions = paper()
  const [archive] = RoutesHelper.getMainRoute(editions).getRoutes() as RouteEdition[]
  const contents = archive
    ?.getEdition()
    .getGroup()
    .map(day => [day.getLabel(), ...day.getIssues().map(issue => issue.getEdition())])
  expect(contents).toEqual([
    ['03 March', 'Main', 'North'],
    ['02 March', 'Main', 'Sport'],
    ['01 March', 'Main', 'North'],
  ])
  // Building the folders must leave Main's own issues as they were.
  expect(days(EditionsHelper.getEditionByName(editions, 'Main')?.getIssues() ?? [])).toEqual([
    '03',
    '02',
    '01',
  ])
})

test('the newsstand opens with the favourite edition, which comes first everywhere', () => {
  // All calls share one list, so the order left by one call is what the next starts from.
  const initial = (favoriteEdition: string) => {
    configure(WITHOUT_LIMIT, { favoriteEdition })
    return RoutesHelper.getMainRoute(editions).getInitialRouteName()
  }
  const editions = paper()
  // Main is on the first tab anyway and "gone" matches no edition, so neither sets a tab to begin
  // with.
  expect([initial('Main'), initial('gone'), initial('Sport')]).toEqual([undefined, undefined, 'Sport'])
  // The caller's own array has changed: Sport has rank 0, Main 1 and North 2.
  expect(editions.map(edition => edition.getName())).toEqual(['Sport', 'Main', 'North'])
})

test.each([
  // Without the "/" the reader's data would go to another server.
  ['https://paper.example', '', 'https://paper.example/ipad_help.php?own=1&pSetup=daily&native=1'],
  ['paper.example', 'tabs/', 'https://paper.example/tabs/ipad_help.php?own=1&pSetup=daily&native=1'],
  ['https://paper.example/', 'tabs/', 'https://paper.example/tabs/ipad_help.php?own=1&pSetup=daily&native=1'],
])('a page of the paper’s server %s under "%s"', (server, baseTabPath, url) => {
  // The "other" given here must lose: the paper's own pSetup is spread after urlParams, while
  // own=1 passes through.
  configure({}, {}, { server, baseTabPath, urlParams: { own: 1, pSetup: 'other' } })
  expect(RoutesHelper.getUrl('ipad_help.php')).toEqual({ url, target: '' })
})

test('pages of their own, actions and the login have their own addresses', () => {
  configure()
  // The texts "0" and "1" count as unset and set. An action wins over a php page, a missing label
  // falls back to the entry's name, and "nothing" has no destination and is dropped.
  const { drawerRoutes, tabsRoutes } = RoutesHelper.getRoutes({
    login: { php: 'ipad_login.php', label: 'Account', customUrlTarget: '0' },
    shop: { customUrl: '/shop', customUrlTarget: '1' },
    club: { customUrl: 'club.example/in', isTabElement: '1' },
    settings: { action: 'openSettings', php: 'x.php', isTabElement: '0' },
    nothing: { label: 'Nothing' },
  })
  const url = (route: unknown) => [(route as RouteUrl).getUrl(), (route as RouteUrl).getTarget()]
  expect(drawerRoutes.map(route => route.getText())).toEqual(['Account', 'shop', 'settings'])
  expect(url(drawerRoutes[0])).toEqual([
    'https://paper.example/ipad_login.php?pSetup=daily&native=1&fromOpt=1',
    '',
  ])
  // A leading "/" puts the server in front; club.example/in only gets a protocol.
  expect(url(drawerRoutes[1])).toEqual(['https://paper.example/shop', '_blank'])
  expect((drawerRoutes[2] as RouteAction).getAction()).toBe('openSettings')
  expect(tabsRoutes.map(url)).toEqual([['https://club.example/in', '']])
})

test('a route is found by the name of its edition or page, and what lies above it unfolds', () => {
  configure(WITHOUT_LIMIT)
  const { tabsRoutes } = RoutesHelper.getRoutes({ help: { php: 'help.php', isTabElement: 1 } })
  const newsstand = RoutesHelper.getMainRoute(paper(), tabsRoutes)
  const find = (name: string) => RoutesHelper.getInitialRoute([newsstand], name)?.getRoute()
  // Only edition and web page routes can be found by name, so the newsstand itself isn't, and a
  // failed search unfolds nothing. The search runs before isCollapsed is read.
  expect([find('newsstand'), newsstand.isCollapsed()]).toEqual([undefined, true])
  expect([find('help'), newsstand.isCollapsed()]).toEqual(['help', false])
  // The search uses the edition's name, here the group's, but the result carries the route's name.
  expect([find('North'), find('archive_editions_group')]).toEqual(['North', 'archive_editions'])
})
