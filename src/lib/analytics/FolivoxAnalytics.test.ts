/*
 * Calls the reporting functions of the printed edition one after another and checks the names and
 * values that come out, both at the services and in the report of the reader's session. Before
 * each test a paper is opened, its trackers are made, the session manager is started and the list
 * of calls is emptied, so a test sees nothing of the start. Some tests change the active paper's
 * setup after that, which shows that those settings are looked up when something is reported.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { http } from '../../host/http/Http'
import { LiveConfig } from '../core/LiveConfig'
import { getActivePSetup } from '../core/Services'
import type { EPaperArticle } from '../store/model/EPaperArticle'
import { OptionalPackages } from '../utils/OptionalPackages'
import { clearRecently, initAnalytics, trackEnterBackground, trackEnterForeground } from './Analytics'
import * as events from './FolivoxAnalytics'
import { NewspaperSessionManager } from './sessions/NewspaperSessionManager'
import { openTrackedPaper, somethingToRead, type Told } from './testTrackers'

let told: Told
const { edition, page, article } = somethingToRead()
const toldTo = (operation: string) =>
  told.filter(([name]) => name === operation).map(([, ...values]) => values)

beforeEach(async () => {
  // On this side a repeated screen is dropped, which the test of the index relies on.
  LiveConfig.setEpaperSide()
  clearRecently()
  told = await openTrackedPaper()
  // An article or a page is also reported by a plain request, which must not leave the test.
  vi.spyOn(http, 'request').mockResolvedValue({ status: 200, headers: {}, data: '', url: '' })
  await initAnalytics()
  NewspaperSessionManager.init()
  told.length = 0
})
afterEach(() => {
  vi.restoreAllMocks()
  for (const name of Object.keys(OptionalPackages.modules))
    Reflect.deleteProperty(OptionalPackages.modules, name)
})

/**
 * `Object.assign` changes the article it is given, so a fresh one is taken and the shared
 * `article` keeps its type.
 */
const withoutType = Object.assign(somethingToRead().article, { type: '' })
const film = 'https://www.youtube.com'

// Each row holds a function, so that it runs after `beforeEach` and not while the table is built.
// `undefined` as the expected value means that Firebase must hear nothing. Numbers arrive there as
// text: the id -1 of a shared page as "-1", the index 0 as "0".
test.each<[what: string, tell: () => void, expected: object | undefined]>([
  [
    'an advertisement, by its kind',
    () =>
      events.sendFolivoxArticle(
        edition,
        page,
        Object.assign(somethingToRead().article, { type: 'Ad' }),
        'text',
      ),
    { title: 'Ad' },
  ],
  ['no article of no kind', () => events.sendFolivoxArticle(edition, page, withoutType, 'text'), undefined],
  [
    'a shared page',
    () => events.sendFolivoxShareEvent(edition, page, undefined, 'email'),
    { article_id: '-1', platform: 'email' },
  ],
  [
    'a film by its parameter',
    () => events.sendFolivoxExtraYoutube(`${film}/watch?t=3&v=abc`, edition, page),
    { video_id: 'abc', type: 'youtube' },
  ],
  [
    'a film by its path',
    () => events.sendFolivoxExtraYoutube(`${film}/v/abc&t=3`, edition, page),
    { video_id: 'abc' },
  ],
  [
    'no other film',
    () => events.sendFolivoxExtraYoutube('https://films.example/abc', edition, page),
    undefined,
  ],
  ['a first picture', () => events.sendFolivoxGallery('Sea', 'a.jpg', 0, edition, page), { index: '0' }],
  ['nothing without an issue', () => events.sendFolivoxGallery('Sea', 'a.jpg', 0), undefined],
])('Firebase hears of %s', (_, tell, expected) => {
  tell()
  // The event's name is cut off and the values are compared. The list has to match as a whole, so
  // a second event would fail the test, too.
  expect(toldTo('firebase.logEvent').map(([, values]) => values)).toEqual(
    expected ? [expect.objectContaining(expected)] : [],
  )
})

test('a session has what was done in the issue, under the names of the reports', () => {
  events.trackFolivoxRoute('read', edition)
  events.sendFolivoxDownloadIpaddb('tidings@1234abcd', '20260105', 'Main', 800)
  events.sendFolivoxScroll(edition, page, false)
  // The mode chooses the name: "graphic" is counted as `epaper_article_toggle_graphic`.
  events.sendFolivoxToogleArticleModeEvent('graphic', edition, page, article)
  events.sendFolivoxFontSizeChangeEvent('increase_font_size', 110, edition, page, article)
  events.sendFolivoxRotateEvent('LANDSCAPE', edition)
  events.sendFolivoxOptionspage('help', 'Help')
  // `toMatchObject` lets the report hold more than is listed here. The speed of 800 was given with
  // the download, and "LANDSCAPE" was put in small letters for `rotate_landscape`.
  expect(NewspaperSessionManager.getActiveSessionReport()).toMatchObject({
    paper: 'tidings',
    actions: {
      download_db: 1,
      epaper_scroll: 1,
      epaper_article_toggle_graphic: 1,
      increase_font_size: 1,
      rotate_landscape: 1,
    },
    routes: { read: { times: 1 } },
    downloadSpeed: 800,
  })
})

test('a paper that collects no sessions has its trackers all the same', () => {
  getActivePSetup().enableSessionCollection = false
  events.sendFolivoxDoubleTapToZoomEvent(edition, page)
  expect(NewspaperSessionManager.getActiveSessionReport()).toBeUndefined()
  // Category, action and label; this gesture has no label.
  expect(toldTo('matomo.trackEvent')).toEqual([['double_tap_to_zoom', 'zoom', undefined]])
})

test('an open index is told once, and again when the edition is loaded anew', () => {
  for (const _ of [1, 2]) events.sendFolivoxIndex(edition)
  // Without this the third call would be a repeat like the second, and the count would stay at
  // one.
  events.sendFolivoxClearRecently()
  events.sendFolivoxIndex(edition)
  expect(toldTo('matomo.trackScreen')).toHaveLength(2)
})

test('who comes back to the app sees the same page as before', () => {
  trackEnterBackground()
  trackEnterForeground()
  // No page has been seen yet, so there is none to return to.
  expect(toldTo('chartbeat.trackView')).toEqual([])
  events.sendFolivoxScroll(edition, page, false)
  trackEnterBackground()
  trackEnterForeground()
  // The first entry comes from the scroll and the second from the return to the app. In between,
  // going to the background has ended the view once.
  expect(toldTo('chartbeat.trackView')).toEqual([
    ['20260105/A2', 'A2'],
    ['20260105/A2', 'A2'],
  ])
  expect(toldTo('chartbeat.userLeftView')).toEqual([['20260105/A2']])
})

test('Adobe hears what an article was read in, and to whom it went', async () => {
  // `$socialPlatform` is the app that something was shared with and `$platform` the system of the
  // device; where nothing was shared the former is left blank.
  Object.assign(getActivePSetup().adobeAnalyticsConfig ?? {}, {
    propsList: 'medium=$medium&to=$socialPlatform&system=$platform&section=$section',
    firstPageSectionPrefix: 'Front: ',
  })
  const send = (mode: 'text' | 'graphic', article: EPaperArticle) =>
    events.sendFolivoxArticle(edition, page, article, mode)
  // Reading in the mode "graphic" makes the medium "print".
  send('graphic', article)
  // The first page, seen zoomed: its section gets the prefix "Front: " and the medium becomes
  // "print zoom".
  events.sendFolivoxScroll(edition, edition.getPages()[0] ?? page, true)
  events.sendFolivoxShareEvent(edition, page, article, 'email')
  events.sendFolivoxTTSEvent('TTS_ENGINE_STARTED', edition, page, article)
  await vi.waitFor(() => expect(toldTo('adobe.trackAction')).toHaveLength(2))
  const system = 'Android'
  expect(toldTo('adobe.trackState')).toEqual([
    ['tidings:Read', { medium: 'print', to: '', system, section: 'Town' }],
    ['tidings:Scrolled', { medium: 'print zoom', to: '', system, section: 'Front: Town' }],
  ])
  expect(toldTo('adobe.trackAction')).toEqual([
    ['tidings:Share', { medium: 'digital', to: 'email', system, section: 'Town' }],
    ['tidings:TextToSpeech.on', { medium: 'digital', to: '', system, section: 'Town' }],
  ])
})
