/*
 * Checks what newsDocument writes for different markup and settings of a paper, and what
 * doPageCommand makes of the addresses that a page sends. Both are tested without a screen:
 * documents are compared as text, and commands get a navigation object that writes its calls into
 * a list. The tests change the open paper's settings and the system in place, so the paper is
 * opened anew before a test, and the launch settings and spies are taken back after it.
 */
import { afterEach, beforeEach, expect, inject, test, vi } from 'vitest'
import { setLaunchSettings } from '../../../../host/launch/LaunchSettings'
import { getActivePSetup, getRssIndex, getRssIndexManager } from '../../../../lib/core/Services'
import { Toast } from '../../../../lib/core/Toast'
import { openPaper } from '../../../../lib/core/testPaper'
import { StringUtils } from '../../../../lib/utils/StringUtils'
import { newsItem } from '../../layouts/testItems'
import { newsDocument } from './newsDocument'
import { doPageCommand, mailAddresses } from './pageCommands'

beforeEach(async () => {
  await openPaper(inject('paper'), 'sample')
  await getRssIndexManager().init()
})
afterEach(() => {
  vi.restoreAllMocks()
  setLaunchSettings()
})

/**
 * What follows the opening tag, up to the end of the document with its closing script. Columns
 * write that tag with a style, so this finds the text of documents without them.
 */
const bodyOf = (html: string) =>
  newsDocument(newsItem({ html, summary: 'In short' })).split("<div id='content'>")[1]

// The second row stays as it is, since the width is filled in just where px follows it. In the
// last one the picture has a width, so it leaves its sentence and stands before the line break.
test.each([
  ['<i style="width:##width##px;height:##height##px"></i>', 'width:100%;height:500px'],
  ['##width## and more', '##width## and more'],
  ['<iframe src="a"/>the rest', '<iframe src="a"></iframe>the rest'],
  ['<p class="native_ad" unitId="a">Old ad</p>', '<p class="native_ad" unitid="a"></p>'],
  ['<p class="native_ad" os="android">Old ad</p>', '<p class="native_ad" os="android"></p>'],
  [
    '<p>The <img src="a" width="60" height="50">mayor said no.<br>Then he left.</p>',
    'The mayor said no.<img src="a" width="60" height="50" style="display: block; margin-block: 0.5em;"/><br/>Then he left.</p>',
  ],
])('a text with %s is shown with %s', (html, shown) => {
  expect(bodyOf(html)).toContain(shown)
})

test('places for the advertisements of another system go', () => {
  const html = '<p class="native_ad" os="ios">Old ad</p>'
  expect(bodyOf(html)).not.toContain('native_ad')
  // The same markup keeps its place once the system matches the one it names.
  setLaunchSettings({ system: 'ios' })
  expect(bodyOf(html)).toContain('os="ios"')
})

test('a paper decides whether the summary opens the text, and whether texts can be marked', () => {
  getRssIndex().summaryInArticleBody = true
  expect(bodyOf('Text')).toMatch(/^<div class='summary'>In short<\/div>Text/)
  getRssIndex().summaryInArticleBody = false
  expect(bodyOf('Text')).toMatch(/^Text/)
  expect(newsDocument(newsItem())).toContain('user-select: none')
  Object.assign(getActivePSetup(), { enableArticleTextSelection: true })
  expect(newsDocument(newsItem())).not.toContain('user-select: none')
})

test.each([
  ['jane@paper.media', ['jane@paper.media']],
  ['Jane Doe, jane.doe@a-b.example; jo@c.uk.', ['jane.doe@a-b.example', 'jo@c.uk']],
  ['Jane Doe', []],
])('the mail addresses of "%s" are %o', (byline, addresses) => {
  expect(mailAddresses(byline)).toEqual(addresses)
})

const command = (address: string) => {
  const done: unknown[] = []
  const tell =
    (name: string) =>
    (...values: unknown[]) =>
      void done.push([name, ...values])
  vi.spyOn(Toast, 'show').mockImplementation(tell('toast'))
  const navigation = {
    push: tell('push'),
    pop: tell('pop'),
    navigate: tell('navigate'),
    dispatch: tell('dispatch'),
    // Its key is what the action for the menu must be aimed at.
    getState: () => ({ routes: [{ name: 'DrawerNavigator', state: { key: 'drawer' } }] }),
  }
  doPageCommand(StringUtils.segmentUrl(`local://${address}`), { navigation })
  return done
}
const json = (value: unknown) => encodeURIComponent(JSON.stringify(value))

test('a page opens the texts and pictures that it names', () => {
  const rows = ['Rome', 'Oslo'].map((ar_title, index) => ({ ar_title, ar_feedId: index + 1 }))
  const items = [expect.objectContaining({ title: 'Rome' }), expect.objectContaining({ title: 'Oslo' })]
  // Positions count from zero, so 1 is Oslo.
  expect(command(`openMostPopularArticle?position=1&data=${json(rows)}`)).toEqual([
    ['push', 'ArticleScreen', expect.objectContaining({ items, item: items[1] })],
  ])
  expect(command(`openMostPopularGallery?data=${json([{ URL: 'https://a.example/1.jpg' }])}`)).toEqual([
    [
      'navigate',
      'GalleryScreen',
      { items: [expect.objectContaining({ action: 'image' })], caller: 'feedora' },
    ],
  ])
})

test('a page leads to a category of the menu, which lies below the article', () => {
  const action = expect.objectContaining({ target: 'drawer' })
  expect(command('goToCategory?message=Clips')).toEqual([['pop'], ['dispatch', action]])
})

test.each(['openMostPopularArticle?position=0&data=nonsense', 'openMostPopularGallery?data=[]'])(
  'the reader hears that there is nothing behind %s',
  address => {
    expect(command(address)).toEqual([['toast', expect.any(String)]])
  },
)

// An object inherits toString, so a bare look into the table would find a function for it.
test('commands that no article may give do nothing', () => {
  expect(command('closeApp')).toEqual([])
  expect(command('toString')).toEqual([])
})
