import { expect, test } from 'vitest'
import type { DrawerItem } from '../../../../lib/news/index/DrawerItem'
import { mergeDbCategoriesWithDrawerItems } from './mergeCategories'

const PICTURE = `data:image/svg+xml,${encodeURIComponent('<svg xmlns="http://www.w3.org/2000/svg" width="4" height="3"/>')}`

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
const content = (name: string, image: string | undefined = PICTURE) => ({ name, count: 2, image })

test('the choice has what the menu and the stored news both have, each once, beneath its section', async () => {
  const sport = entry('Sport', 'section', { items: [feed('Football'), feed('Sailing')] })
  const empty = entry('Empty', 'section', { items: [feed('Nothing')] })
  const menu = [
    feed('News'),
    sport,
    feed('Football', 'Sport', 1),
    feed('Juniors', 'Football', 2),
    feed('Football', 'Sport', 1),
    empty,
    feed('Nothing', 'Empty', 1),
    feed('Broken', 'Sport', 1),
    feed('Town'),
  ]
  const contents = ['News', 'Football', 'Juniors', 'Town'].map(name => content(name))
  const { sections, populatedSections } = await mergeDbCategoriesWithDrawerItems(
    [...contents, content('Broken', 'data:image/png,nothing')],
    menu,
  )
  const shown = sections.map(({ title, data }) => [
    title,
    ...data.map(({ itemKey, isNested, hasChildren }) => [itemKey, isNested, hasChildren]),
  ])
  expect(shown).toEqual([
    ['News', ['News', false, false]],
    ['Sport', ['Football', false, true], ['Juniors', true, false], ['Broken', false, false]],
    ['Town', ['Town', false, false]],
  ])
  expect(populatedSections).toBe(1)
})

test('a category without a picture of its own shows the menu’s, or none', async () => {
  const extra = { myHomeFallbackImageURL: PICTURE }
  const menu = [entry('Town', 'feed', { extra }), feed('Harbour')]
  const { sections } = await mergeDbCategoriesWithDrawerItems(
    [
      { name: 'Town', count: 1 },
      { name: 'Harbour', count: 1 },
    ],
    menu,
  )
  expect(sections.map(({ data }) => data[0])).toMatchObject([
    { itemKey: 'Town', image: PICTURE, imageSize: { width: 4, height: 3 } },
    { itemKey: 'Harbour' },
  ])
})
