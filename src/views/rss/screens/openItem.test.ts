/*
 * Checks what a press on each kind of item opens. `press` hands `openItem` a navigation that
 * merely writes down what it is asked, and gathers everything in one flat list: routes, their
 * parameters and chosen categories. Each row of the table names an item and the whole list it must
 * lead to, so that an empty list means that nothing opened.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { getRssIndexManager } from '../../../lib/core/Services'
import { onScreenOpened } from '../../../lib/navigation/testNavigator'
import type { Article } from '../../../lib/news/content/Article'
import { RssIndexConfig } from '../../../lib/news/index/RssIndexConfig'
import { newsItem } from '../layouts/testItems'
import { openItem } from './openItem'
import type { ListNavigation } from './RssBaseScreen'

const category = (key: string) => ({ displayName: key, drawerItemKey: key, routeKey: `${key}_00` })
const story = newsItem({ title: 'Story' })
/**
 * Its main action marks it as a video stream, and the reader's list is expected without it.
 */
const film = newsItem({
  kind: 'clip',
  actions: JSON.stringify({ mainAction: { action: 'isHtml5VideoStream' } }),
})
/**
 * Not in the index below: it is the category the item is pressed in, and must reach the article
 * screen as it is.
 */
const settings = category('News')

beforeEach(() => {
  // The tilde belongs to the key of the hidden category; its item says just Archive and must still
  // find it.
  const index = Object.assign(new RssIndexConfig(), {
    drawerItemsFlat: [category('Town'), category('~Archive')],
  })
  vi.spyOn(getRssIndexManager(), 'getIndex').mockReturnValue(index)
})
// Takes the spy off `getIndex` again, so that every test starts with its own index.
afterEach(() => vi.restoreAllMocks())

/** Where a press on the item leads, among a story and a film. */
function press(item: Article): unknown[] {
  const opened: unknown[] = []
  // `navigate` leaves two entries, route and parameters, while `dispatch` leaves the name alone.
  // That is why the link to a category expects the single `Town_00`.
  const navigation = {
    navigate: (route: string, params: unknown) => opened.push(route, params),
    dispatch: ({ payload }: { payload: { name: string } }) => opened.push(payload.name),
  } as unknown as ListNavigation
  // Screens opened past the `navigation` above land in the same list.
  onScreenOpened((route, params) => opened.push(route, params))
  const openCategory = ({ drawerItemKey }: { drawerItemKey: string }) =>
    opened.push('category', drawerItemKey)
  openItem(item, { items: [film, story], settings, navigation, openCategory })
  return opened
}

const page = (url?: string) => ['WebScreen', { url }]
/**
 * The film is missing from `items` even when it is the one pressed, but still arrives as `item`.
 */
const article = (item: Article) => [
  'ArticleScreen',
  expect.objectContaining({ items: [story], item, settings }),
]
/**
 * Of several links, the one that leads deeper than the front page is expected; with the front page
 * alone, `url` stays undefined.
 */
const links = (...addresses: string[]) => addresses.map(address => `<a href="${address}">x</a>`).join('')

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
    newsItem({ kind: 'gallery', html: links('https://a.com', 'https://a.com/boats') }),
    page('https://a.com/boats'),
  ],
  ['photographs of a site’s front page', newsItem({ kind: 'gallery', html: links('https://a.com') }), page()],
  ['a story', story, article(story)],
  ['a film, which the reader passes over', film, article(film)],
])('%s', (_, item, opened) => {
  expect(press(item)).toEqual(opened)
})
