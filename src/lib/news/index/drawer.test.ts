/*
 * Follows a menu from the server's document to what a press on one of its entries does: the
 * entries are parsed, get their screens, and act. openMenu loads a menu into a real RssIndexConfig
 * and lets the manager hand it out, so the code under test reads that menu when it asks for the
 * index. Presses get a navigator that only writes down what it is told, and the tests compare its
 * list with the expected one. The spies are taken back before each test, so a test that relies on
 * the open menu has to call openMenu itself.
 */
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { paperTexts } from '../../../locale/strings'
import * as analytics from '../../analytics/Analytics'
import { mapParamsToFirebaseCustomDimensions } from '../../analytics/customDimensions'
import { app } from '../../core/AppValues'
import { getRssIndexManager, getUserSettings } from '../../core/Services'
import { onScreenOpened } from '../../navigation/testNavigator'
import { OptionalPackages } from '../../utils/OptionalPackages'
import { PlatformUtils } from '../../utils/PlatformUtils'
import { Article } from '../content/Article'
import { RssContentHelper } from '../content/RssContentHelper'
import type { DrawerItem } from './DrawerItem'
import { navigateDirectlyToFullScreen, performNavigation } from './drawerActions'
import {
  getDrawerStructure,
  getNavigationRoutes,
  getNavigationScreenByName,
  navigateToCategory,
  parseExtra,
} from './drawerRoutes'
import {
  getAdsPatter,
  getFlatDrawerItems,
  getInitialRouteNameForRss,
  getPublicationsButton,
  parseDrawerContent,
} from './drawerTree'
import { NavigationUtils } from './NavigationUtils'
import { RssIndexConfig } from './RssIndexConfig'

// With "spy" the real functions still run and their calls are recorded. Vitest moves both lines
// above the imports, so the code under test gets the recorded functions too.
vi.mock('../../analytics/Analytics', { spy: true })
vi.mock('../../analytics/customDimensions', { spy: true })

/**
 * A category as the server writes it. What is given in values wins, so a test can add a position
 * or replace the action.
 */
const feed = (displayName: string, values: object = {}) => ({
  displayName,
  action: 'showArticles',
  params: [displayName],
  type: 'feed',
  ...values,
})
/**
 * The order counts, since the places of entries end up in their routes: Sport, the third, becomes
 * "Sport_02". News_Local stands before News, so a search by the beginning of a name would find the
 * wrong one. Weather, with its position, is expected outside the drawer.
 */
const MENU = [
  feed('News_Local'),
  feed('News'),
  { displayName: 'Sport', type: 'section', layout: 'tab', elements: [feed('Football'), feed('~Old')] },
  { displayName: 'More', type: 'section', autocollapse: 1, elements: [feed('Town')] },
  feed('Weather', { position: '1' }),
]

/**
 * Parses the menu as the app does and makes it the index for whatever paper is asked for. init
 * gives false for an index that it can't use and doesn't throw; that answer is not looked at here.
 */
async function openMenu(menu: unknown = MENU, values: object = {}): Promise<RssIndexConfig> {
  const index = new RssIndexConfig('menu')
  // The given values come last, so a test can replace the style or the footer as well as add
  // settings.
  await index.init({ app_template_style: '3.0', footerEnabled: '1', Index: menu, ...values })
  vi.spyOn(getRssIndexManager(), 'getIndex').mockReturnValue(index)
  return index
}

/** What a press makes the navigator do. */
function navigator() {
  // Each entry is a screen's name with its params, or the bare type for what is not a NAVIGATE,
  // such as ['CLOSE_DRAWER'].
  const actions: unknown[][] = []
  const dispatch = ({ type, payload = {} }: { type: string; payload?: { name?: string; params?: object } }) =>
    actions.push(type === 'NAVIGATE' ? [payload.name, payload.params] : [type])
  return { actions, navigation: { dispatch } as never }
}

beforeEach(() => {
  // Undoes the spies on objects, such as the one from openMenu. The next line empties the records
  // of the analytics functions, so that a test sees its own calls only.
  vi.restoreAllMocks()
  vi.clearAllMocks()
})

test('a menu from which the server has taken entries is one all the same, whatever it writes for yes', async () => {
  const sport = {
    displayName: 'Sport',
    type: 'section',
    autocollapse: 'true',
    elements: { 1: feed('Football') },
  }
  // Lists come as objects here, and the key 1 is gone. Places are counted anew: the entry under 2
  // becomes drawerItems[1].
  const index = await openMenu({ 0: feed('News', { showInActionBar: 1, position: null }), 2: sport })
  expect(index.drawerItemsFlat.map(({ displayName }) => displayName)).toEqual(['News', 'Sport', 'Football'])
  expect(index.actionBarItems.map(({ displayName }) => displayName)).toEqual(['News'])
  expect(index.drawerItems[1]?.collapse).toBe(true)
})

test('entries know their keys, their places and what lies below them', async () => {
  const [, , sport, more] = await parseDrawerContent(MENU)
  // A route is the name, an underscore, a 0, and the place at each level: Sport is at 2, so its
  // first child gets "Football_020" and its second "~Old_021".
  expect(sport).toMatchObject({ drawerItemKey: 'Sport', routeKey: 'Sport_02', depth: 0, collapse: false })
  expect(sport?.items).toMatchObject([
    { routeKey: 'Football_020', parent: 'Sport', depth: 1, navigationLevel: 1, neverShowInDrawer: false },
    { routeKey: '~Old_021', displayName: 'Old', neverShowInDrawer: true },
  ])
  expect(more?.items).toMatchObject([{ navigationLevel: 0 }])
  expect(more?.collapse).toBe(true)
  // The reader's own choice wins over autocollapse. The key holds the section's name in lower
  // case, and '0' stands for open.
  await getUserSettings().setValue('drawer_item_more_collapsed', '0')
  expect((await parseDrawerContent(MENU))[3]?.collapse).toBe(false)
})

test.each([
  [false, ['Below', 'Both']],
  [true, ['Group', 'Below', 'Both']],
])(
  'entries for the other system are left out, but not what is below them (iOS: %s)',
  async (isIOS, names) => {
    vi.spyOn(PlatformUtils, 'isIOS').mockReturnValue(isIOS)
    // Only the group itself is closed to Android. Its child has no such setting and has to survive
    // in the flat list when the group is dropped.
    const group = { displayName: 'Group', visibleOnAndroid: '0', elements: [feed('Below')] }
    const items = await parseDrawerContent([group, feed('Both')])
    expect(getFlatDrawerItems(items).map(({ displayName }) => displayName)).toEqual(names)
  },
)

test('the way to other papers is called as the paper wants, also when its texts come after its menu', () => {
  // The button is made before the texts are there, so it has to look up its name when it is read,
  // not when it is built.
  const button = getPublicationsButton(0)
  onTestFinished(() => paperTexts.set({ current: {} }))
  paperTexts.set({ current: { btn_publications: 'Our papers' } })
  expect(button.displayName).toBe('Our papers')
})

test('the news begin with the wanted category, else with the first one', async () => {
  const items = await parseDrawerContent([{ displayName: 'Group', type: 'section' }, feed('A'), feed('B')])
  expect(await getInitialRouteNameForRss(items, 'B')).toBe('B')
  // An unknown category falls back to A, not to Group, which comes first but is no feed.
  expect(await getInitialRouteNameForRss(items, 'C')).toBe('A')
  expect(await getInitialRouteNameForRss([], 'C')).toBe('')
  // Entries without a single feed are an error, unlike an empty list, which gives an empty name.
  // RssIndexConfig.init catches the error and answers false.
  await expect(getInitialRouteNameForRss(items.slice(0, 1))).rejects.toThrow()
})

test('each entry has a screen, and categories of a section with tabs share one', async () => {
  await openMenu()
  const routes = getNavigationRoutes()
  // The inDrawer flag doesn't say that readers see the entry: "~Old_021" has true here, though its
  // tilde keeps it out of sight.
  expect(routes.map(({ route, inDrawer }) => `${route} ${inDrawer}`)).toEqual([
    'News_Local_00 true',
    'News_01 true',
    'Sport_02 true',
    'Football_020 true',
    '~Old_021 true',
    'More_03 true',
    'Town_030 true',
    'search false',
    'Weather_04 false',
  ])
  // Starting at a tab marks two routes as initial, the section and the tab within it. The list of
  // tabs has to hold Football alone, so the hidden "~Old" must not become one.
  const structure = getDrawerStructure(routes, 'Football_020')
  expect(structure.map(({ route }) => route)).not.toContain('Football_020')
  expect(structure).toContainEqual(
    expect.objectContaining({
      route: 'Sport_02',
      isInitialRoute: true,
      tabs: [expect.objectContaining({ route: 'Football_020', isInitialRoute: true })],
    }),
  )
})

test('a category is found by its name, through its section if need be', async () => {
  // Section and category share a name. In Arts, which has no tabs, the name has to lead to the
  // category, "Arts_050"; in Games it leads to the section with the category as its screen.
  const arts = { displayName: 'Arts', type: 'section', elements: [feed('Arts')] }
  const games = { displayName: 'Games', type: 'section', layout: 'tab', elements: [feed('Games')] }
  await openMenu([...MENU, arts, games], { homeCategoryName: 'Football' })
  expect(['News', 'Arts', 'Nowhere'].map(name => getNavigationScreenByName(name)?.route)).toEqual([
    ...['News_01', 'Arts_050', undefined],
  ])
  const { actions, navigation } = navigator()
  // A name that no entry has is still passed on as a route. Only navigateToHome adds a level to
  // the params.
  for (const name of ['Town', 'Football', 'Arts', 'Games', 'Nowhere']) navigateToCategory(navigation, name)
  NavigationUtils.navigateToHome(navigation)
  expect(actions).toEqual([
    ['Town_030', {}],
    ['Sport_02', { screen: 'Football_020' }],
    ['Arts_050', {}],
    ['Games_06', { screen: 'Games_060' }],
    ['Nowhere', {}],
    ['Sport_02', { screen: 'Football_020', level: 1 }],
  ])
})

test.each([
  ['openURL', ['openEvents'], true],
  ['openURL', 'openMonster', true],
  ['openURL', 'openWeather', false],
])('a menu with %s %j has listings: %s', async (action, params, expected) => {
  const index = await openMenu([...MENU, { displayName: 'Listings', action, params }])
  expect(index.drawerContainsVerticals()).toBe(expected)
})

test.each([
  ['', 'none'],
  [null, 'none'],
  [['target', null], 'none'],
  [[['target', '']], ''],
  [{ target: '_blank' }, '_blank'],
])('an entry’s extras %j give %j', (extra, expected) => {
  expect(parseExtra(extra as never, 'target', 'none')).toBe(expected)
})

test('a press that opens the article reader hands it nothing but articles', async () => {
  await openMenu()
  const story = Object.assign(new Article(), { feedId: 2, title: 'Story' })
  // It comes first in the category, so the reader must also start at the story and not at the
  // first stored item.
  const advertisement = Object.assign(new Article(), { feedId: 1, kind: 'advertisement' })
  vi.spyOn(RssContentHelper, 'getArticlesByCategory').mockResolvedValue([advertisement, story])
  const { actions, navigation } = navigator()
  await navigateDirectlyToFullScreen(navigation, { displayName: 'A', drawerItemKey: 'A', routeKey: 'A_0' })
  expect(actions).toMatchObject([['ArticleScreen', { items: [story], item: story }]])
})

const openEPaper = (tab: string) => ['FolivoxNavigator', { isFromRss: true, tab }]
const address = 'https://a.example/page'

// The last column is what has to open before the drawer closes; an empty list means that nothing
// opens. Fields of the item replace those of the plain entry below.
test.each<[string, Partial<DrawerItem>, expected: unknown[]]>([
  ['a category', { ...feed('Town'), drawerItemKey: 'Town' }, ['Town_030', {}]],
  [
    'one that is a tab',
    { ...feed('Football'), drawerItemKey: 'Football' },
    ['Sport_02', { screen: 'Football_020' }],
  ],
  ['an unknown action', { drawerItemKey: 'Town', action: 'dance' }, ['Town_030', {}]],
  [
    'my page, whatever it says',
    { drawerItemKey: 'Town', action: 'openURL', feedUrl: 'openMyHome' },
    ['Town_030', {}],
  ],
  ['the login', { action: 'openOptionPageLogin' }, openEPaper('login')],
  ['the printed paper', { action: 'openEpaper' }, openEPaper('')],
  ['the jobs', { action: 'openURL', params: 'openMonster' }, ['JobNavigator', { title: 'Any' }]],
  [
    'an address',
    { action: 'openURL', params: [address, 'more'], enableShareButton: '1' },
    ['WebScreen', { url: address, extra: { tarvelPromotionsAAK: '' }, shareButtonIsEnabled: true }],
  ],
  ['an address that is missing', { action: 'openURL', params: [] }, []],
  ['the archive', { action: 'openArchiveSearch' }, ['WebScreen', { url: `${address}/archive` }]],
])('a press opens %s', async (_, item, expected) => {
  await openMenu(MENU, { archiveSearchURL: `${address}/archive` })
  const { actions, navigation } = navigator()
  // Screens of the printed edition are opened without this navigator. Both ways write to one list,
  // so the order shows that closing the drawer comes last.
  onScreenOpened((route, params) => actions.push([route, params]))
  performNavigation(navigation, {
    displayName: 'Any',
    drawerItemKey: 'Any',
    routeKey: 'Any_0',
    ...item,
  } as DrawerItem)
  expect(actions).toEqual([...(expected.length > 0 ? [expected] : []), ['CLOSE_DRAWER']])
})

test('without its list a category opens on its texts, not on advertisements or links', async () => {
  await openMenu()
  const [advertisement, text] = [false, true].map(isShown => ({ isVisibleOnFullscreen: () => isShown }))
  vi.spyOn(RssContentHelper, 'getArticlesByCategory').mockResolvedValue([advertisement, text] as Article[])
  const { actions, navigation } = navigator()
  // The action is still that of a category; the setting shouldUseFullscreenLayout alone sends the
  // press to the article reader.
  const settings = {
    ...feed('Town'),
    drawerItemKey: 'Town',
    routeKey: 'Town_0',
    shouldUseFullscreenLayout: '1',
  }
  performNavigation(navigation, settings)
  // performNavigation doesn't wait for the articles, so the drawer closes first and the screen has
  // to be polled for.
  await expect.poll(() => actions).toContainEqual(['ArticleScreen', { items: [text], item: text, settings }])
})

test('the weather is that of the paper’s place', async () => {
  await openMenu(MENU, { latitude: '54.1', longitude: '-4.5' })
  const openWeather = vi.fn()
  // Takes the place of the optional package, and is removed afterwards so that other tests find it
  // unavailable again.
  OptionalPackages.modules.Baronweather = { default: { openWeather } }
  onTestFinished(() => {
    delete OptionalPackages.modules.Baronweather
  })
  getUserSettings().userAlreadySetLocationPermission = true
  const item = {
    displayName: 'W',
    drawerItemKey: 'W',
    routeKey: 'W_0',
    action: 'openURL',
    params: 'openWeather',
  }
  performNavigation(navigator().navigation, item)
  await expect
    .poll(() => openWeather.mock.calls)
    .toEqual([[{ server: app.server, latitude: '54.1', longitude: '-4.5' }]])
})

test('trackers hear of a press, but not the password of an outside service', async () => {
  await openMenu()
  const extra = [
    ['externalAPIPassword', 'secret'],
    ['analyticsSectionName', 'Events'],
  ] as const
  // Name and key differ, which shows that the tracked path ends with "Events" and not with
  // "Calendar".
  const item = {
    ...feed('Events'),
    drawerItemKey: 'Calendar',
    routeKey: 'c',
    action: 'openURL',
    params: 'openEvents',
    extra,
  }
  const { actions, navigation } = navigator()
  performNavigation(navigation, item)
  // The service itself does need the password. The extras name no width, so the fallback of 300
  // arrives.
  expect(actions[0]).toMatchObject(['EventNavigator', { params: { pass: 'secret', adWidth: 300 } }])
  expect(analytics.trackScreen).toHaveBeenCalledWith(
    expect.stringMatching(/^\/rssapp\/Android\w+\/.*\/Events$/),
    expect.objectContaining({ displayName: 'Events' }),
  )
  const told = [
    analytics.trackScreen,
    analytics.trackCustomFirebaseEvent,
    mapParamsToFirebaseCustomDimensions,
  ]
  // Searching the calls as one text finds the password at any depth, also inside a longer string.
  expect(JSON.stringify(told.map(tell => vi.mocked(tell).mock.calls))).not.toContain('secret')
})

// The numbers are max, after, offset and first. A 0 is kept for max, but becomes 4 for after and 1
// for first. A pattern of two numbers is dropped as a whole: [1, 2] gives a max of 10, not 1.
test.each([
  [[2, 6, 5, 0], { max: 2, after: 6, offset: 3, first: 1 }],
  [[2, 6, 0, 3], { max: 2, after: 6, offset: 6, first: 3 }],
  [[0, 0, 1, 0], { max: 0, after: 4, offset: 1, first: 1 }],
  [[1, 2], { max: 10, after: 4, offset: 3, first: 1 }],
])('the pattern %j places advertisements', (adsPattern, expected) => {
  expect(getAdsPatter({ adsPattern } as never)).toEqual(expected)
})
