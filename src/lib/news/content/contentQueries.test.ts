/*
 * Checks what the news database answers to lists, searches and questions about dates, and how an
 * update changes it. open() builds a small database from rows given in the test, and the tests
 * then ask through RssContentHelper or the queries beneath it, comparing feed ids by means of
 * ids(). The last tests write with storeUpdate() and read the lists again. The tests share one
 * database, so each begins with open(), which deletes what the one before has left.
 */
import { beforeEach, expect, test } from 'vitest'
import { app } from '../../core/AppValues'
import * as queries from './contentQueries'
import { RssContentHelper } from './RssContentHelper'
import { RssContentManager } from './RssContentManager'

/**
 * The column ar_updatedate is left out here, because open() adds it only for databases that are to
 * have it.
 */
const ARTICLE = `ar_id INTEGER PRIMARY KEY, ar_feedId INTEGER UNIQUE, ar_catId INTEGER, ar_title TEXT, ar_byline TEXT,
  ar_source TEXT, ar_image TEXT, ar_htmlbody TEXT, ar_action TEXT, ar_articledate INTEGER, ar_insertdate INTEGER`

type Item = [feedId: number, category: number, title: string, others?: object]

/** Categories: 1 News, 2 Sport, 3 ~News. */
async function open(
  items: readonly Item[],
  lists: readonly [feedId: number, category: number, priority?: string][],
  hasUpdates = true,
) {
  // The old tables have to go first, since CREATE TABLE fails on a name that is taken.
  const run = RssContentManager.openTransaction
  await RssContentHelper.deleteDatabase()
  await run(`CREATE TABLE article (${ARTICLE}${hasUpdates ? ', ar_updatedate INTEGER' : ''})`)
  await run('CREATE TABLE category (ca_id INTEGER PRIMARY KEY, ca_label TEXT)')
  await run(
    'CREATE TABLE playlist (pl_id INTEGER PRIMARY KEY, pl_feedId INTEGER, pl_catListId INTEGER, pl_priority TEXT)',
  )
  // Comes after the tables, so that it meets the columns this test has chosen, with or without
  // ar_updatedate.
  await RssContentHelper.initDatabase()
  const labels = { 1: 'News', 2: 'Sport', 3: '~News' }
  // Object.entries() gives the ids as text; SQLite turns them into numbers, as the column is an
  // INTEGER PRIMARY KEY.
  await RssContentManager.replaceInto(
    'category',
    Object.entries(labels).map(([ca_id, ca_label]) => ({ ca_id, ca_label })),
  )
  for (const [ar_feedId, ar_catId, ar_title, others] of items) {
    // Defaults that an item can replace, since its own fields are spread last. The date grows with
    // the feed id, 1003 for item 3, so a higher id is a newer story unless a test says otherwise;
    // ar_insertdate is 5 for all.
    const texts = { ar_htmlbody: '', ar_byline: 'A. Reed' }
    await RssContentManager.replaceInto('article', [
      {
        ar_id: ar_feedId,
        ar_feedId,
        ar_catId,
        ar_title,
        ...texts,
        ar_articledate: 1000 + ar_feedId,
        ar_insertdate: 5,
        ...others,
      },
    ])
  }
  // pl_id counts from 1 in the order in which a test writes its lists, and the lists are expected
  // back in that order.
  await RssContentManager.replaceInto(
    'playlist',
    lists.map(([pl_feedId, pl_catListId, pl_priority = '1x1'], index) => ({
      pl_id: index + 1,
      pl_feedId,
      pl_catListId,
      pl_priority,
    })),
  )
}

const ids = async (articles: Promise<{ feedId: number }[]>) => (await articles).map(({ feedId }) => feedId)

beforeEach(() => {
  app.server = 'https://a.example'
})

test('each list has its own rules for what it shows', async () => {
  const items: Item[] = [
    [1, 1, 'One', { ar_image: 'https://a.example/1.jpg' }],
    [2, 1, 'Hidden'],
    [3, 2, 'Shown all the same'],
    [4, 9999, 'Issue'],
    [5, 7777, 'Advertisement'],
    [6, 2, 'Twin'],
  ]
  await open(items, [
    [6, 3],
    [1, 1],
    [2, 1, '{"P":"1"}'],
    [3, 1, '{"p":"1","Show":"1"}'],
    [4, 1],
    [5, 1],
    [1, 2],
  ])
  // Taken off their object, so they have to work without `this`.
  const { getArticlesByCategory, getArticlesInHomeCategory, getFirstArticleByCategory } = RssContentHelper
  // Item 6 leads because ~News comes before News. Item 2 is hidden by its priority, 3 has the same
  // mark but also "Show", and 4 is left out by its category 9999.
  expect(await ids(getArticlesByCategory('News'))).toEqual([6, 1, 3, 5])
  // The second argument drops the advertisement, item 5.
  expect(await ids(getArticlesByCategory('News', true))).toEqual([6, 1, 3])
  // 9999 and 7777 have no rows among the categories.
  expect(await ids(getArticlesInHomeCategory('News'))).toEqual([1, 2, 3])
  // Item 6 heads the whole list but stands in ~News, so the first of News itself is 1.
  expect((await getFirstArticleByCategory('News', true))?.feedId).toBe(1)
  // Sport has no image: its own stories 3 and 6 have none, and item 1, which has one, merely
  // stands in its list.
  expect(await RssContentHelper.getMyHomeCategoryContent()).toEqual([
    { name: 'News', count: 3, image: 'https://a.example/1.jpg' },
    { name: 'Sport', count: 2, image: undefined },
  ])
  // The category comes from the article and not from the list: item 3 is listed under News but
  // belongs to 2.
  expect(await RssContentHelper.getCategoryByArticleFeed(3)).toBe('Sport')
  expect(await RssContentHelper.getCategoryByArticleFeed(4)).toBe('')
})

test('the reader’s own page has each story once, the newest first, and all advertisements', async () => {
  await open(
    [
      [1, 1, 'Same'],
      [2, 2, 'Same'],
      [3, 1, 'Newest', { ar_updatedate: 9000 }],
      [4, 7777, 'Buy', { ar_updatedate: '' }],
      [5, 7777, 'Buy'],
    ],
    [
      [1, 1],
      [2, 2],
      [3, 1],
      [4, 1],
      [5, 2],
      [1, 2],
    ],
  )
  const found = await ids(RssContentHelper.getArticlesInMyHome(['News', 'Sport']))
  // Its change at 9000 puts item 3 ahead of the others, whose dates run from 1001 to 1005.
  expect(found[0]).toBe(3)
  // Item 1 gives way to 2, which has the same title, while both advertisements stay in spite of
  // theirs. The empty ar_updatedate of item 4 must count as none: SQLite sorts text above numbers,
  // which would put 4 first.
  expect(found).toHaveLength(4)
  // Of two stories with one title the newer.
  expect(found.slice(1)).toEqual([5, 4, 2])
  expect(await ids(RssContentHelper.getArticlesInMyHome([]))).toEqual([])
})

test.each([
  [true, 2, 9000, [1001, 9000]],
  [false, 3, 5, [1001, 1002, 1003]],
])(
  'dates count from the last change, where the database has it (%s)',
  async (hasUpdates, newest, mark, dates) => {
    const source = { ar_source: 'https://a.example/story' }
    const updated = hasUpdates ? { ar_updatedate: 9000 } : {}
    // With updates, item 2 counts as 9000 and item 3 shares the date 1001 with item 1, so two
    // dates are left. Without them the three dates 1001 to 1003 stay apart.
    const items: Item[] = [
      [1, 1, 'A', source],
      [2, 1, 'B', { ...source, ...updated }],
      [3, 1, 'C', { ...source, ...(hasUpdates && { ar_articledate: 1001 }) }],
    ]
    await open(
      items,
      [
        [1, 1],
        [2, 2],
      ],
      hasUpdates,
    )
    expect(await ids(RssContentHelper.getArticleBySource(source.ar_source))).toEqual([newest])
    // Item 3 stands in no list and so is missing, though it has a date.
    expect(await ids(RssContentHelper.getArticlesInMyHome(['News', 'Sport']))).toEqual([2, 1])
    expect(await queries.newestEntry()).toBe(mark)
    // Counted by list and not by the article’s category: item 2, changed at 9000, belongs to
    // category 1 but is listed under 2, which leaves the 5 of item 1.
    expect(await queries.newestEntry([1])).toBe(5)
    expect((await queries.getDates()).map(row => row.ar_articledate)).toEqual(dates)
    // The database counts in seconds, the range in milliseconds: 1001 becomes 1 001 000.
    expect(await RssContentHelper.getRangeDates()).toEqual([1_001_000, (dates.at(-1) ?? 0) * 1000])
  },
)

test('an item is one thing, whichever list, search or notice brings it', async () => {
  const ar_source = 'https://a.example/boats'
  await open(
    [
      [1, 1, 'Boats', { ar_source }],
      [2, 1, 'Sport'],
      [3, 1, 'Rain', { ar_htmlbody: '<p>It rains.</p>' }],
      [4, 2, 'Regatta', { ar_action: '{"mainAction":{"action":"isHtml5VideoStream"}}' }],
      [5, 4, 'Harbour', { ar_htmlbody: '<p>Twelve pictures</p>' }],
    ],
    [
      [1, 1, '1x0.5'],
      [2, 1, '1x0.5'],
      [3, 1, '1x0.5'],
      [1, 4],
      [2, 2],
      [3, 2],
      [3, 4],
      [4, 1, '1x0.5'],
      [4, 2],
      [5, 1, '1x0.5'],
      [5, 4],
    ],
  )
  // open() makes the categories 1 to 3 only.
  await RssContentManager.replaceInto('category', [{ ca_id: 4, ca_label: 'Photos' }])
  const found = await Promise.all([
    RssContentHelper.getArticlesByCategory('News'),
    RssContentHelper.getArticlesByCategory('Sport'),
    RssContentHelper.getArticlesInHomeCategory('News'),
    RssContentHelper.getArticlesInMyHome(['Sport', 'News']),
    RssContentHelper.getArticlesBySearch(''),
    RssContentHelper.getArticleBySource(ar_source),
    ...[1, 2, 3, 4, 5].map(RssContentHelper.getArticleByFeedId),
  ])
  // An item that came out as two kinds by two ways would have two entries in the set. All five
  // stand in News with 1x0.5, yet only item 2 is a strip; item 3 is in Photos too but stays a
  // story.
  const kinds = new Set(found.flat().map(({ feedId, kind }) => `${feedId} ${kind}`))
  expect([...kinds].sort()).toEqual(['1 gallery', '2 strip', '3 story', '4 clip', '5 gallery'])
})

test('an empty database has empty answers', async () => {
  await open([], [])
  // Without any row the mark is -1 and not null, so that it can go into the address of an update.
  expect(await queries.newestEntry()).toBe(-1)
  expect(await RssContentHelper.getRangeDates()).toEqual([])
  expect(await RssContentHelper.getArticlesBySearch('')).toEqual([])
})

test('a search gives each item once, by the order and the limits that readers choose', async () => {
  await open(
    [
      [1, 1, "The ferry's back", { ar_byline: 'Reed &amp; Moss' }],
      [2, 2, 'Boats', { ar_htmlbody: "<p>All boats, and the ferry's crew</p>" }],
      [3, 1, "Ferry's film", { ar_action: 'isLiveStream' }],
      [4, 1, 'Other', { ar_byline: ' ' }],
    ],
    [
      [1, 1],
      [2, 2],
      [3, 1],
      [4, 1],
      [1, 2],
    ],
  )
  const search = (criteria?: object) => ids(RssContentHelper.getArticlesBySearch("ferry's", criteria))
  // Item 1 is in two lists and comes once. Item 3 has the word in its title, but is a live stream
  // and isn’t found.
  expect(await search()).toEqual([2, 1])
  expect(await search({ sortBy: '1', order: '0' })).toEqual([1, 2])
  expect(await search({ sortBy: '0', order: '1' })).toEqual([2, 1])
  expect(await search({ sortBy: '0', order: '0' })).toEqual([1, 2])
  expect(await search({ categories: [1] })).toEqual([1])
  // An empty choice finds nothing, while no choice at all, as above, searches every category.
  expect(await search({ categories: [] })).toEqual([])
  // The end is included and exact to the second: item 1 is dated 1001, item 2 a second later.
  expect(await search({ endDate: 1_001_000 })).toEqual([1])
  expect(await search({ startDate: 1_002_000, endDate: 1_001_000 })).toEqual([])
  // Both dates are midnight of one day. The end has to count through that day, or no item would
  // lie between them.
  expect(await search({ startDate: new Date(1970, 0, 1), endDate: new Date(1970, 0, 1) })).toEqual([2, 1])
  // Entities are decoded, the blank byline is left out, and the name that two items share comes
  // once.
  expect(await RssContentHelper.getBylines()).toEqual(
    ['Reed & Moss', 'A. Reed'].map(name => ({ label: name, value: name })),
  )
  // The choice holds the decoded name, while the row has it with the entity.
  expect(await search({ byline: ['Reed & Moss'] })).toEqual([1])
  const [article] = await RssContentHelper.getArticlesBySearch("ferry's", { categories: [1] })
  expect(article?.category).toBe('News')
  expect(await RssContentHelper.getCategoriesForSearch(['Sport'])).toEqual([{ label: 'News', value: 1 }])
})

test.each(['Café', 'fish & chips', "isn't", 'harbour', 'is open'])(
  'a search for %s finds what readers see',
  async text => {
    // Each word searched for is broken up here: by tags and a soft hyphen, by entities, by a curly
    // apostrophe or by a line break.
    const ar_htmlbody =
      '<p class="first"><span>H</span>ar&shy;<i>bour</i> caf&eacute;: fish &amp; chips. It isn&#8217;t far, and is\nopen.</p>'
    await open([[1, 1, 'Food', { ar_htmlbody }]], [[1, 1]])
    expect(await ids(RssContentHelper.getArticlesBySearch(text, { sortBy: '0' }))).toEqual([1])
    // The word stands in an attribute only, which readers don’t see.
    expect(await ids(RssContentHelper.getArticlesBySearch('first'))).toEqual([])
  },
)

test('an update replaces the lists of its categories, all or nothing', async () => {
  await open(
    [
      [1, 1, 'Old'],
      [2, 2, 'Sport'],
    ],
    [
      [1, 1],
      [2, 2],
    ],
  )
  const articles = [{ ar_id: 3, ar_feedId: 3, ar_catId: 1, ar_title: 'New', ar_updatedate: 0 }]
  const playlists = [{ pl_id: 9, pl_feedId: 3, pl_catListId: 1 }]
  const lists = () =>
    Promise.all(['News', 'Sport'].map(name => ids(RssContentHelper.getArticlesByCategory(name))))

  // An INTEGER PRIMARY KEY refuses text, so the update fails at its lists.
  const broken = [{ ...playlists[0], pl_id: 'no number' }]
  await expect(RssContentManager.storeUpdate({ articles, playlists: broken }, [1])).rejects.toThrow()
  expect(await lists()).toEqual([[1], [2]])
  // The article was sound, but must not stay when the lists that came with it have failed.
  expect(await RssContentHelper.getArticleByFeedId(3)).toEqual([])

  const resources = [{ re_id: 1, re_typeId: 1, re_value: 'https://a.example/comments' }]
  // Links article 3 to resource 1, whose type 1 gives the name that getResources() is expected to
  // return.
  const resourceRels = [{ rr_id: 1, rr_feedId: 3, rr_resourceId: 1 }]
  const resourceTypes = [{ rt_id: 1, rt_name: 'viafoura' }]
  const update = { articles, playlists, resources, resourceRels, resourceTypes }
  await RssContentManager.storeUpdate(update, [1])
  expect(await lists()).toEqual([[3], [2]])
  const [story] = await RssContentHelper.getArticleByFeedId(3)
  expect(story?.getResources()).toEqual([
    { feedId: 3, value: 'https://a.example/comments', type: 'viafoura' },
  ])

  // An update without lists leaves those that are there, even for a category it names.
  await RssContentManager.storeUpdate({ articles, playlists: [] }, [1])
  expect(await lists()).toEqual([[3], [2]])
  // Without category ids the update stands for all of them, so Sport loses its list as well.
  await RssContentManager.storeUpdate({ articles, playlists })
  expect(await lists()).toEqual([[3], []])
})

test('a database of an older server takes what it has columns for', async () => {
  await open([[1, 1, 'Old']], [[1, 1]], false)
  // The table has no ar_updatedate here, and an INSERT that named it would fail, so the field has
  // to be dropped and the rest stored.
  const articles = [{ ar_id: 2, ar_feedId: 2, ar_catId: 1, ar_title: 'New', ar_updatedate: 9000 }]
  await RssContentManager.storeUpdate({ articles, playlists: [{ pl_id: 9, pl_feedId: 2, pl_catListId: 1 }] })
  expect(await ids(RssContentHelper.getArticlesByCategory('News'))).toEqual([2])
})
