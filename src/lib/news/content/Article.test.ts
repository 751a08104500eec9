/*
 * Feeds raw rows through the formatters and checks the articles that come out: their texts, dates,
 * kind, size and advertisement settings. The actions, the priority and the gallery arrive as text
 * inside a row, either as JSON or, for the first two, in a short form, and their parsers are also
 * tested alone. Two tests put an index of their own behind `getRssIndexManager`, because category
 * names come from the menu.
 */
import { expect, test, vi } from 'vitest'
import { getRssIndexManager } from '../../core/Services'
import { PlatformUtils } from '../../utils/PlatformUtils'
import { RssIndexConfig } from '../index/RssIndexConfig'
import { Article } from './Article'
import { parseActions } from './actionTexts'
import {
  type ContentRow,
  formatArticlesToDTO,
  formatArticleToDTO,
  getCategoryLabel,
  parsePriority,
} from './formatArticles'
import type { Kind } from './kinds'
import { RssParser } from './RssParser'

const articleOf = (row: ContentRow) => formatArticleToDTO(row)

// In the short form the first action becomes the main one and the rest become icons. The second
// share is dropped although a space precedes it, and so is the unknown word. An address keeps its
// own colon, and what follows ## is the icon. JSON with values of the wrong type gives the same
// empty result as no text.
test.each<[string | undefined, Partial<ReturnType<typeof parseActions>>]>([
  [
    'openEedition,share,<hideDate>,saveForLater, share,unknown',
    {
      main: { action: 'openEedition' },
      icons: [{ action: 'share' }, { action: 'saveForLater' }],
      properties: ['<hideDate>'],
    },
  ],
  [
    'link_to_category:News,loadExternalURL:https://a.example/?b=1,openGallery##https://a.example/i.png',
    {
      main: { action: 'link_to_category', category: 'News' },
      icons: [
        { action: 'loadExternalURL', url: 'https://a.example/?b=1' },
        { action: 'openGallery', icon: 'https://a.example/i.png' },
      ],
    },
  ],
  [
    '{"mainAction":{"action":"share"},"icons":[{"action":"openGallery"}],"fullpage_icons":[{"action":"share"}],"properties":["any"]}',
    {
      main: { action: 'share' },
      icons: [{ action: 'openGallery' }],
      iconsFullscreen: [{ action: 'share' }],
      properties: ['any'],
    },
  ],
  ['{"mainAction":null,"icons":"share","properties":7}', {}],
  ['7', {}],
  ['', {}],
  [undefined, {}],
])('the actions %s are read', (text, expected) => {
  expect(parseActions(text)).toEqual({
    main: {},
    properties: [],
    icons: [],
    iconsFullscreen: [],
    ...expected,
  })
})

// Where two systems are named, the first decides: off iOS, an item for Android and then iOS is
// shown, but one for iOS and then Android is not.
test.each([
  ['os-ios', true, true],
  ['os-ios', false, false],
  ['os-android,os-ios', false, true],
  ['os-ios,os-android', false, false],
  ['', false, true],
])('an item for %s is shown (iOS: %s): %s', (properties, isIOS, isShown) => {
  vi.spyOn(PlatformUtils, 'isIOS').mockReturnValue(isIOS)
  const ar_action = JSON.stringify({ properties: properties.split(',') })
  expect(formatArticlesToDTO([{ ar_action }])).toHaveLength(Number(isShown))
})

test('a row becomes an item', () => {
  // The line break in the title has to become a space, or the words would run together, while the
  // other tags vanish. The empty update date leaves the article's date in force.
  const row = {
    pl_id: 3,
    ar_feedId: 12,
    ar_title: 'Reed<br/>&amp; <i>Moss</i>',
    ar_articledate: 1_700_000_000,
    ar_updatedate: '',
    ar_isBreaking: 1,
    ar_isHtmlArticle: 0,
    ar_extraFields: '{"kicker":"Harbour &amp; sea"}',
    pl_priority: '{"isHighlightedBox":"1"}',
  }
  const item = articleOf(row)
  expect(item).toMatchObject({
    position: 3,
    feedId: 12,
    title: 'Reed & Moss',
    kicker: 'Harbour & sea',
    unixDate: 1_700_000_000,
    isBreaking: true,
    isHtmlArticle: undefined,
    isHighlightedBox: true,
  })
  expect(item.date).toMatch(/years ago/)
  // The device's clock may be slow.
  expect(articleOf({ ...row, ar_articledate: Date.now() / 1000 + 3600 }).date).toBe('a few seconds ago')
  // Numbers that come as text must end up as numbers, as with '12' and 12.
  expect(articleOf({ ...row, ar_feedId: '12', ar_articledate: '1700000000' })).toMatchObject({
    feedId: 12,
    unixDate: 1_700_000_000,
  })
  expect(articleOf({ ...row, ar_action: '<hideDate>' }).date).toBe('')
  // An update date takes the place of the article's date, here a later one.
  expect(articleOf({ ...row, ar_updatedate: 1_800_000_000 }).unixDate).toBe(1_800_000_000)
})

test('advertisements know their place, their size and what they ask for', () => {
  const advertisement = {
    ar_catId: 7777,
    ar_byline: '728,90,#eeeeee',
    ar_summary: '{"a":"p##index##","b":"##position##","c":5}',
    ar_htmlbody: '/1234/unit',
    ar_articledate: 1_700_000_000,
    ar_action: '{"properties":["loadNativeAd-nativo","loadNativeAd-admob"]}',
  }
  // The plain row in the middle shows that only advertisements are counted: the third item has
  // `adIndex` 1, which fills ##index## and gives 'p1'. In the targeting the number 5 stays a
  // number, while a filled placeholder stays text.
  const items = formatArticlesToDTO([advertisement, {}, advertisement])
  expect(items.map(({ adIndex }) => adIndex)).toEqual([0, undefined, 1])
  expect(items[2]).toMatchObject({ kind: 'advertisement', date: '' })
  expect(items[2]?.getAdConfig()).toEqual({
    id: '/1234/unit',
    width: 728,
    height: 90,
    backgroundColor: '#eeeeee',
    targeting: { a: 'p1', b: '2', c: 5 },
    provider: 'admob',
    isNative: true,
  })
  expect(items[1]?.getAdConfig()).toBeUndefined()
})

// Width and height count only together: 'wide,90' loses its 90 as well and falls back to 300 by
// 250, yet keeps its colour. Spaces are ignored and fractions cut, so 300.5 gives 300.
test.each([
  ['', 300, 250, undefined],
  ['728', 300, 250, undefined],
  ['wide,90,#eee', 300, 250, '#eee'],
  [' 300.5 , 50', 300, 50, undefined],
])('an advertisement of "%s" is %i by %i', (byline, width, height, backgroundColor) => {
  const item = Object.assign(new Article(), { byline })
  expect(item.getDimensionsFromByline()).toEqual({ width, height, backgroundColor })
})

// With one column only the height is left, so '1.5x2' gives '2'. A list by columns that has an
// entry for 2 serves 3 columns as well, but not 1, which gets the default.
test.each([
  ['2x1', 2, { D: '2x1', d: '2x1' }],
  ['1.5x2', 1, { D: '2', d: '2' }],
  ['nothing', 9, { D: '1x1', d: '1x1' }],
  ['{"2":{"D":"2x2"},"isHighlightedBox":"0"}', 3, { D: '2x2' }],
  ['{"2":{"D":"2x2"}}', 1, { D: '1', d: '1' }],
])('%s has in %i columns the size %o', (priority, columns, size) => {
  const item = Object.assign(new Article(), { priority: parsePriority(priority) })
  expect(item.getPriorityByCols(columns)).toEqual(size)
})

const film = { ar_gallery: '[{"URL":"x1","Action":"dailymotion"}]' }
const html5Film = { ar_action: '{"mainAction":{"action":"isHtml5VideoStream"}}' }

// The rows also fix which sign wins. The category number 8888 makes a link even under the label
// Photos, and 9999 an edition even at half height. Half height makes a strip, half width doesn't.
// With sizes listed by columns, an empty paragraph still leaves a strip, but a sentence in it
// makes a story. A schedule turns a live stream into an event.
test.each<[Kind, hasPage: boolean, ContentRow]>([
  ['story', true, {}],
  ['story', false, { ar_action: 'share,notClickable' }],
  ['story', true, { pl_priority: '0.5x1' }],
  ['gallery', true, { ca_label: 'Photos' }],
  ['clip', false, html5Film],
  ['live', false, { ...film, ar_action: 'isLiveStream' }],
  ['event', true, { ...film, ar_action: 'isLiveStream,isSchedule' }],
  ['strip', false, { pl_priority: '1x0.5', ar_htmlbody: '<p>Town</p>' }],
  ['strip', false, { pl_priority: '{"2":{"D":"1x0.50","d":"1x0.50"}}', ar_htmlbody: '<p></p>' }],
  ['story', true, { pl_priority: '{"2":{"D":"1x0.50","d":"1x0.50"}}', ar_htmlbody: '<p>It rains.</p>' }],
  ['link', false, { pl_priority: '1x0.5', ar_catId: 8888 }],
  ['link', false, { ar_catId: 8888, ca_label: 'Photos' }],
  ['block', false, { ca_label: 'Action Block' }],
  ['edition', false, { ar_catId: 9999, pl_priority: '1x0.5' }],
  ['edition', false, { ca_label: 'ePaper' }],
  ['advertisement', false, { ar_catId: 7777 }],
])('an item is a %s with a page of its own (%s): %o', (kind, hasPage, row) => {
  const item = articleOf(row)
  expect([item.kind, item.isVisibleOnFullscreen()]).toEqual([kind, hasPage])
})

test('what an item is stays the same when the menu calls its list by another name', async () => {
  const index = new RssIndexConfig()
  const entry = { displayName: 'Pictures', action: 'showArticles', params: ['Photos'], type: 'feed' }
  await index.init({ app_template_style: '3.0', Index: [entry] })
  vi.spyOn(getRssIndexManager(), 'getIndex').mockReturnValue(index)
  // The kind follows the row's own label, Photos; only the category shown takes the menu's name.
  expect(articleOf({ ca_label: 'Photos' })).toMatchObject({ kind: 'gallery', category: 'Pictures' })
})

test('a category bears the name that the menu gives it', async () => {
  const index = new RssIndexConfig()
  const entry = { displayName: 'Front page', action: 'showArticles', params: ['News'], type: 'feed' }
  await index.init({ app_template_style: '3.0', Index: [entry] })
  vi.spyOn(getRssIndexManager(), 'getIndex').mockReturnValue(index)
  expect(getCategoryLabel('News')).toBe('Front page')
  // A label that the menu doesn't list is kept, with its entities decoded.
  expect(getCategoryLabel('Food &amp; wine')).toBe('Food & wine')
})

test('a gallery leaves out what has no address, and keeps the places of the others', () => {
  // The second entry has no address and the fourth is null, so the indexes that remain are 0, 2
  // and 4. The third is JSON within JSON and is read a second time; its `Type` outweighs the
  // ending of its address, giving mov and not mp4.
  const media = [
    { URL: 'https://a.example/1.jpg', Desc: 'Salt &amp; pepper', Title: 'One' },
    { Caption: 'Nothing' },
    JSON.stringify({ URL: 'https://a.example/2.mp4', Type: 'mov' }),
    null,
    { URL: 'x2', Action: 'dailymotionPlaylist', PreviewText: 'Films', PreviewImage: 'p', playerId: '7' },
  ]
  expect(RssParser.getGallery(JSON.stringify(media))).toEqual([
    {
      index: 0,
      url: 'https://a.example/1.jpg',
      action: 'image',
      extension: 'jpg',
      caption: 'Salt & pepper',
      thumbnail: '',
      title: 'One',
    },
    {
      index: 2,
      url: 'https://a.example/2.mp4',
      action: 'videoStream',
      extension: 'mov',
      caption: '',
      thumbnail: '',
      title: '',
    },
    {
      index: 4,
      url: 'x2',
      action: 'dailymotionPlaylist',
      caption: 'Films',
      thumbnail: 'p',
      textColor: '',
      playerId: '7',
    },
  ])
  // Missing or unreadable text, and JSON that is no list, give an empty gallery and no error.
  for (const text of [undefined, '', 'no list', '{"URL":"a"}']) expect(RssParser.getGallery(text)).toEqual([])
})
