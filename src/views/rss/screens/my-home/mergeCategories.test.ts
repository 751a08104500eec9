/*
 * Checks `mergeDbCategoriesWithDrawerItems` against small menus written by hand. `entry` uses one
 * key for all the names of a menu item, and `feed` makes a category of it that can lie beneath
 * another. What is expected follows the order of the menu.
 */
import { expect, test } from 'vitest'
import type { DrawerItem } from '../../../../lib/news/index/DrawerItem'
import { mergeDbCategoriesWithDrawerItems } from './mergeCategories'

const PICTURE = 'https://paper.example/harbour.jpg'

const entry = (key: string, type: string, fields: Partial<DrawerItem> = {}): DrawerItem => ({
  displayName: key,
  drawerItemKey: key,
  routeKey: key,
  params: key,
  type,
  depth: 0,
  ...fields,
})
const feed = (key: string, parent = '', depth = 0) => entry(key, 'feed', { parent, depth })

test('the choice has what the menu and the stored news both have, each once, beneath its section', () => {
  const sport = entry('Sport', 'section', { items: [feed('Football'), feed('Sailing')] })
  const empty = entry('Empty', 'section', { items: [feed('Nothing')] })
  // The second Football must fall away, and Nothing has no stored texts, so that its section goes
  // too.
  const menu = [
    feed('News'),
    sport,
    feed('Football', 'Sport', 1),
    feed('Juniors', 'Football', 2),
    feed('Football', 'Sport', 1),
    empty,
    feed('Nothing', 'Empty', 1),
    feed('Town'),
  ]
  const contents = ['News', 'Football', 'Juniors', 'Town'].map(name => ({ name, count: 2 }))
  const { sections, populatedSections } = mergeDbCategoriesWithDrawerItems(contents, menu)
  const shown = sections.map(({ title, data }) => [
    title,
    ...data.map(({ itemKey, isNested, hasChildren }) => [itemKey, isNested, hasChildren]),
  ])
  // Juniors is nested because its parent is Football while the section is Sport. Town, at depth 0,
  // opens a section of its own.
  expect(shown).toEqual([
    ['News', ['News', false, false]],
    ['Sport', ['Football', false, true], ['Juniors', true, false]],
    ['Town', ['Town', false, false]],
  ])
  // Sport follows on News, which has a category. Town comes from a feed, and feeds are not
  // counted.
  expect(populatedSections).toBe(1)
})

test('a category without a picture of its own shows the menu’s, or none', () => {
  const extra = { myHomeFallbackImageURL: PICTURE }
  // Neither stored category brings an image, so Town falls back on its `extra`.
  const menu = [entry('Town', 'feed', { extra }), feed('Harbour')]
  const { sections } = mergeDbCategoriesWithDrawerItems(
    [
      { name: 'Town', count: 1 },
      { name: 'Harbour', count: 1 },
    ],
    menu,
  )
  expect(sections.map(({ data }) => data[0])).toMatchObject([
    { itemKey: 'Town', image: PICTURE },
    { itemKey: 'Harbour', image: undefined },
  ])
})
