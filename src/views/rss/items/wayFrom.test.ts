/*
 * Checks where a press on each kind of item leads, without drawing anything. Every row of the
 * table holds an item and the flat list of routes and parameters that its press should record. The
 * helper `press` runs the way that `wayFrom` returns and gathers what reaches the navigation, the
 * test navigator or `openCategory`. Categories are looked up by name in an index that is put in
 * place before each test.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { getRssIndexManager } from '../../../lib/core/Services'
import { onScreenOpened } from '../../../lib/navigation/testNavigator'
import type { Article } from '../../../lib/news/content/Article'
import { RssIndexConfig } from '../../../lib/news/index/RssIndexConfig'
import { newsItem } from '../layouts/testItems'
import type { ListNavigation } from '../screens/RssBaseScreen'
import { wayFrom } from './wayFrom'

/**
 * The two keys differ so that a result shows which path was taken: a link by action ends in
 * `Town_00`, a title that names a category in `Town`.
 */
const category = (key: string) => ({ displayName: key, drawerItemKey: key, routeKey: `${key}_00` })
const story = newsItem({ title: 'Story' })
/**
 * Stands in each list that is handed over, but is expected among the articles only when it is the
 * pressed item itself.
 */
const film = newsItem({
  kind: 'clip',
  actions: JSON.stringify({ mainAction: { action: 'isHtml5VideoStream' } }),
})
/**
 * Its only link ends in `.com`, which the search for a page of pictures passes over, so the press
 * falls back to the article.
 */
const photographs = newsItem({ kind: 'gallery', html: '<a href="https://a.com">x</a>' })
const settings = category('News')

beforeEach(() => {
  const index = Object.assign(new RssIndexConfig(), {
    drawerItemsFlat: [category('Town'), category('~Archive')],
  })
  vi.spyOn(getRssIndexManager(), 'getIndex').mockReturnValue(index)
})
// The spy sits on a shared manager and would otherwise outlast the test.
afterEach(() => vi.restoreAllMocks())

/** Where a press on the item leads, in a list with a film and a story. */
function press(item: Article): unknown[] {
  const opened: unknown[] = []
  const navigation = {
    navigate: (route: string, params: unknown) => opened.push(route, params),
    dispatch: ({ payload }: { payload: { name: string } }) => opened.push(payload.name),
  } as unknown as ListNavigation
  // The printed edition is opened without the `navigation` of the list, so its screen is recorded
  // here.
  onScreenOpened((route, params) => opened.push(route, params))
  const openCategory = ({ drawerItemKey }: { drawerItemKey: string }) =>
    opened.push('category', drawerItemKey)
  // The set keeps a pressed film or story from standing in the list twice. An item without a way
  // leaves `opened` empty.
  wayFrom(item)?.({ items: [...new Set([film, story, item])], settings, navigation, openCategory })
  return opened
}

const page = (url: string) => ['WebScreen', { url }]
const article = (item: Article, ...items: Article[]) => [
  'ArticleScreen',
  expect.objectContaining({ items, item, settings }),
]

test.each<[name: string, item: Article, opened: unknown[]]>([
  ['an advertisement', newsItem({ kind: 'advertisement' }), []],
  ['today’s paper', newsItem({ kind: 'edition' }), ['FolivoxNavigator', { isFromRss: true }]],
  [
    'a page, also from a small tile',
    newsItem({ actions: 'loadExternalURL:https://a.example/b', kind: 'strip' }),
    page('https://a.example/b'),
  ],
  [
    'a gallery',
    newsItem({ actions: 'openGallery', title: 'Boats' }),
    ['GalleryScreen', { items: [], category: 'Local', title: 'Boats', caller: 'feedora' }],
  ],
  ['a link to a category', newsItem({ actions: 'link_to_category:Town' }), ['Town_00']],
  ['a tile with a category’s name', newsItem({ kind: 'strip', title: 'Town' }), ['category', 'Town']],
  ['one of a hidden category', newsItem({ kind: 'link', title: 'Archive' }), ['category', '~Archive']],
  ['one without a category', newsItem({ kind: 'strip', title: 'Nowhere' }), []],
  [
    'a block of the paper’s own',
    newsItem({ kind: 'block', byline: 'https://a.example' }),
    page('https://a.example'),
  ],
  [
    'photographs',
    newsItem({ kind: 'gallery', html: `${photographs.html}<a href="https://a.com/boats">x</a>` }),
    page('https://a.com/boats'),
  ],
  ['photographs without one', photographs, article(photographs, story, photographs)],
  ['a story', story, article(story, story)],
  ['a film, which plays on a page of its own', film, article(film, film, story)],
  ['a text that says that it can’t be opened', newsItem({ actions: 'share,notClickable' }), []],
])('%s', (_, item, opened) => {
  // `toEqual` ignores keys that are undefined, so an edition without `edition` and `issue` still
  // matches.
  expect(press(item)).toEqual(opened)
})
