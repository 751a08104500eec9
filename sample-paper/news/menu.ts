/** The menu of the news: the sections that readers choose from, and how the app's news side looks. */
import { type Answer, json, type Operation, type Question, SITE } from '../answers.ts'
import { HOME } from '../listings/eventCalendar.ts'
import { EVENTS_ACCOUNT } from '../listings/eventService.ts'
import { INK, PAPER } from '../paperLook.ts'
import { labelOf, newsTime } from './contentRows.ts'
import { menuAsXml } from './xmlMenu.ts'

/**
 * What JSON can hold, less true, false and null. Switches in the menu are therefore written as '1'
 * and '0', or as a number like the 1 of `autocollapse`, and a part that doesn't apply is left out
 * instead of being set to nothing. The type refers to itself, so sections can hold elements to any
 * depth.
 */
export type MenuValue = string | number | MenuValue[] | { [key: string]: MenuValue }

/**
 * JSON unless the paper has the switch "xml-menu". Both forms, and `menuFile` too, start from the
 * same `menuOf`, so a field added there reaches all of them.
 */
export const newsMenu: Operation = question => {
  const menu = menuOf(question)
  return question.paper.is('xml-menu') ? menuAsXml(menu) : json(menu)
}

/** Where the app finds the menu of a layout that somebody tries out. */
export const menuFile = (question: Question): Answer => menuAsXml(menuOf(question))

/**
 * Puts the menu together anew for each question, from the constants below and from what depends on
 * the paper, the origin and the query. A question without `isPhone` counts as one from a phone:
 * the query gives null, which isn't '0'. Then `showInActionBar` becomes '0' on each top entry and
 * overrides even the '1' of “The printed paper”.
 */
function menuOf({ paper, origin, query }: Question): Record<string, MenuValue> {
  // Encoded because it goes into a query: “tea & jam” becomes tea%20%26%20jam, where a bare
  // ampersand would end the value of `pSetup` early. A paper without a name asks for “sample”.
  const name = encodeURIComponent(paper.name || 'sample')
  // The order of the keys decides who wins. `paper.values` comes after the fixed fields and `ADS`,
  // so a paper with a `footerEnabled` of '0' gets that, but `Resources` and `Index` follow it and
  // can't be replaced that way. Where a condition is false, spreading it adds no key at all.
  return {
    app_template_style: '3.0',
    DbPath: `${origin}/app/endpoint.php?action=newsArchive&pSetup=${name}`,
    DbMTime: `${newsTime(paper)}`,
    homeCategoryName: labelOf('News', paper),
    rnAvailableLayouts: 'grid,list,card',
    footerEnabled: '1',
    HasHomeIcon: '1',
    appAutoRefreshMinutes: '10',
    favoritesIcon: 'bookmark',
    LogoPath: `${SITE}/news/logo.png`,
    SupportColor: INK,
    NavigationBarColor: '#ffffff',
    MenuBGColor: PAPER,
    ArticleTopColor: INK,
    PlusButtonBgColor: INK,
    BgColor: '#ffffff',
    squaredImage: '1',
    HasColumnizer: '1',
    showGalleryTitle: '1',
    latitude: `${HOME.latitude}`,
    longitude: `${HOME.longitude}`,
    emailSubjectCustomText: '##paper##: ##title##',
    ...(hasAds(paper) && ADS),
    ...paper.values,
    Resources: paper.is('tutorial') ? TUTORIAL : [],
    Index: entries.map(entry => ({
      ...entry,
      ...(entry.displayName === 'Front page' && { params: [labelOf('News', paper)] }),
      ...(hasAds(paper) && entry.displayName === 'Front page' && FRONT_PAGE_ADS),
      ...(paper.is('more-tabs') && entry.displayName === 'More' && TABS),
      // The header of a phone has no room for it beside the paper's name.
      ...(query.get('isPhone') !== '0' && { showInActionBar: '0' }),
    })),
  }
}

/** Two of their habits show best where no notices come between. */
const hasAds = (paper: Question['paper']) =>
  (['ads', 'prying-ads', 'late-ads'] as const).some(name => paper.is(name))

/**
 * Only `displayName` is required, as `menuOf` compares it with “Front page” and “More” to find the
 * entries that get additions. Rename one of those here alone and the additions silently stay away;
 * the compiler sees plain strings.
 */
type Entry = { displayName: string; [key: string]: MenuValue }

/**
 * Stands before `entries`, which calls it while the module loads. With one argument the title is
 * also the category: 'Town' gives `params` of ['Town']. With two they differ, as for “Front page”,
 * which leads to News.
 */
const category = (displayName: string, name = displayName): Entry => ({
  displayName,
  action: 'showArticles',
  params: [name],
  type: 'feed',
})

/**
 * Shared by all questions. `menuOf` copies each top entry before it adds anything, but the copy is
 * shallow: the lists in `elements` are the same ones every time and must not be changed in place.
 * `params` set after a spread replaces the list from `category` with a plain string, as for
 * Sailing. With "more-tabs" the entry “More” gets the `layout` and `elements` of `TABS` and keeps
 * its `autocollapse`.
 */
const entries: Entry[] = [
  { ...category('Front page', 'News'), position: '2', image: '/news/home.png' },
  {
    displayName: 'Sport',
    type: 'section',
    layout: 'tab',
    elements: [category('Football'), { ...category('Sailing'), params: 'Sailing' }],
  },
  {
    displayName: 'More',
    type: 'section',
    autocollapse: 1,
    elements: [{ ...category('Town'), populateFeed: '0', elements: [category('Harbour')] }],
  },
  { ...category('~Archive'), params: '~Archive' },
  { ...category('Clips'), extra: { isHtml5VideoStreamList: '1', searchable: '0' } },
  {
    displayName: 'My Home',
    feedUrl: 'openMyHome',
    action: 'openMyHome',
    type: 'feed',
    adsPattern: [3, 4, 2, 1],
    position: '2',
    image: '/news/own.png',
  },
  { displayName: 'Saved', action: 'openFavorites', type: 'feed', position: '3', image: '/news/saved.png' },
  {
    displayName: 'What is on',
    action: 'openURL',
    params: 'openEvents',
    type: 'button',
    extra: {
      externalAPIUsername: EVENTS_ACCOUNT.username,
      externalAPIPassword: EVENTS_ACCOUNT.password,
      externalAPIPortal: EVENTS_ACCOUNT.portal,
      externalAdUnitId: '/1234/tidings/inside',
      ExtraSearchField: JSON.stringify([{ label: 'csVirtual', name: 'At home, on a screen' }]),
    },
  },
  { displayName: 'Jobs', action: 'openURL', params: 'openMonster', type: 'button' },
  {
    displayName: 'Our advertisers',
    action: 'openURL',
    params: `${SITE}/advertisement.html`,
    extra: [['target', '_blank']],
  },
  { displayName: 'Settings', action: 'openSettings', type: 'button' },
  {
    displayName: 'The printed paper',
    action: 'openEpaper',
    type: 'button',
    position: '1',
    showInActionBar: '1',
    image: '/news/paper.png',
  },
]

/** In place of a list that can be folded. */
const TABS = { layout: 'tab', elements: [category('Town'), category('Harbour')] }

/**
 * Sent as `Resources` only with the switch "tutorial"; other papers get an empty list. Each level
 * holds one piece of a path: the folder with its closing slash, then phone or tablet, then the
 * picture. A further picture needs its own element here.
 */
const TUTORIAL = [
  {
    path: `${SITE}/news/tutorial/`,
    elements: [
      { displayName: 'iphone', path: 'phone', elements: [{ path: '1.png' }, { path: '2.png' }] },
      { displayName: 'ipad', path: 'tablet', elements: [{ path: '1.png' }] },
    ],
  },
]

/** What the app shows around lists and articles that have no advertisements of their own. */
const ADS = {
  adProvider: 'dfp',
  adUnitId: '/1234/tidings',
  adTargeting: JSON.stringify({ paper: 'smp' }),
  topAdParam: 'atf',
  bottomAdParam: 'btf',
  AdsBackgroundColor: '#EEEEEE',
}

/**
 * The same key as in `ADS`, but inside the entry “Front page” and not at the top of the menu, so
 * neither replaces the other. There it is a plain unit path, here a record turned into text. The
 * `id` goes with the `type`: a page's address for web, a unit path with its `provider` for native.
 */
const FRONT_PAGE_ADS = {
  adUnitId: JSON.stringify({
    version: '2',
    items: [
      { screen: 'grid', type: 'web', position: 'top', id: `${SITE}/ads/top.html`, h: '60', marked: '1' },
      {
        screen: 'article',
        type: 'web',
        position: 'bottom',
        id: `${SITE}/ads/bottom.html`,
        h: '60',
        collapsable: '1',
      },
      { screen: 'article', type: 'native', position: 'inside', id: '/1234/tidings/inside', provider: 'dfp' },
    ],
  }),
}
