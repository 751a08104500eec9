/*
 * Checks which extras a page or an article shows, and what a press on one sets off. The sample
 * paper is opened before each test; the tests then write switches straight into the active setup
 * and build pages, articles and extras in memory. Spies stand in for leaving the app, restarting
 * it and asking the server, so results are read from their recorded calls. Where the work goes on
 * after the press has returned, a test polls for the call or pauses before it looks.
 */
import { Animated } from 'react-native'
import { afterEach, beforeEach, expect, inject, test, vi } from 'vitest'
import { pause } from '../../../../../tools/pause'
import { back } from '../../../../host/back/Back'
import { links } from '../../../../host/links/Links'
import { API } from '../../../../lib/core/API'
import { EventRegister } from '../../../../lib/core/EventRegister'
import { getActivePSetup, getFolivoxConfig } from '../../../../lib/core/Services'
import { getFolivoxStartupParams } from '../../../../lib/core/StartupParams'
import { openPaper } from '../../../../lib/core/testPaper'
import { NavigationService } from '../../../../lib/navigation/NavigationService'
import { ExtraLink } from '../../../../lib/store/model/ExtraLink'
import { TitleBox } from '../../../../lib/store/model/TitleBox'
import { losePatience } from '../../../../lib/utils/testPatience'
import { newArticle, newIssue, newPage } from '../../pages-layout-manager/testPages'
import { FolivoxExtraUtils } from './FolivoxExtraUtils'

const {
  generateExtraViews,
  getExtrasForArticle,
  hasExtraForEvent,
  isExtraValid,
  canShowExtras,
  onExtraPress,
} = FolivoxExtraUtils

const SIZE = { width: 400, height: 600 }

/** Each as left, top, width and height. */
function newExtra(type: string, [left, top, width, height]: number[] = [0, 0, 100, 20], content = '') {
  // An empty list is not undefined, so it does not bring in the default of 100 by 20: every length
  // becomes 0.
  const place = { left: left ?? 0, top: top ?? 0 }
  return new ExtraLink(type, content, '', place, { width: width ?? 0, height: height ?? 0 }, SIZE)
}

beforeEach(() => openPaper(inject('paper'), 'sample'))
afterEach(() => {
  // Puts back the spied methods only; what a test wrote into the setup with Object.assign is not
  // undone by this.
  vi.restoreAllMocks()
})

test('an article has the extras of which a quarter lies on it; icons stand where their place counts from the foot', () => {
  const page = newPage(1)
  const article = newArticle(page, 1, [100, 100, 100, 100])
  // The article spans 100 to 200 both ways. Of the first link 34 × 20 = 680 lies on it, and a
  // quarter of 134 × 20 is 670; of the second only 600, where 650 are needed.
  const [on, beside] = [newExtra('url', [0, 100, 134, 20]), newExtra('url', [0, 100, 130, 20])]
  // Squares of 50: a quarter of one is 625.
  const [icon, farIcon] = [newExtra('video', [75, 525]), newExtra('video', [74, 526])]
  page.setExtralinks([on, beside, icon, farIcon])
  expect(getExtrasForArticle(page, article)).toEqual([on, icon])
})

test('the app’s markers take the place of the paper’s, also on a page of very many articles', () => {
  // Both switches are needed, as is the zoom of 1 below: without any one of them chooseExtras adds
  // no markers of the app.
  Object.assign(getActivePSetup(), { showOpenArticleExtraOnTitleBox: '2' })
  Object.assign(getFolivoxConfig(), { readModeEnabled: true })
  const page = newPage(1)
  const places = Array.from({ length: 150 }, (_, place) => [(place % 15) * 25, Math.floor(place / 15) * 60])
  const extras = places.map(([left = 0, top = 0], place) => {
    newArticle(page, place + 1, [left, top, 25, 60]).setTitleBox(new TitleBox(left, top, 25, 10))
    const address = `https://paper.example/?openArticle&artid=${place + 1}&goTo=A01`
    // The top is turned round because a marker counts from the foot: it comes out at the article's
    // own upper left corner, where more than a quarter of its square lies on the article.
    return newExtra('url', [left, SIZE.height - top], address)
  })
  const link = newExtra('url', [0, 0, 20, 20], 'https://shop.example')
  page.setExtralinks([...extras, link])
  const start = performance.now()
  const look = { urlType: 'none', backgroundColor: '', opacity: new Animated.Value(1) }
  const layout = { page, edition: newIssue(page).getEditionModel(), size: SIZE, pageSize: SIZE, zoom: 1 }
  const shown = generateExtraViews({ ...layout, ...look, skipView: true }).map(view => view.link)
  // It was the better part of a minute.
  expect(performance.now() - start).toBeLessThan(2000)
  expect(shown.filter(extra => extras.includes(extra))).toEqual([])
  expect(shown[0]).toBe(link)
  // One new marker for each of the 150 articles, and the link, which is no marker and so stays,
  // ahead of them.
  expect(shown).toHaveLength(places.length + 1)
})

test.each([
  ['007', true],
  ['9', false],
])('the way to page "%s" is there: %s', (label, isThere) => {
  const page = newPage(1)
  page.setPage('7')
  expect(isExtraValid(newExtra('page', [], label), newIssue(page).getEditionModel())).toBe(isThere)
})

test('papers keep links out of their pages, and what is for members from everybody else', () => {
  const shown = (types: string[]) => types.filter(canShowExtras)
  const types = ['url', 'phone', 'page', 'video', 'gallery', 'openApp']
  Object.assign(getActivePSetup(), { showLinksHighlight: false })
  expect(shown(types)).toEqual(['video', 'gallery', 'openApp'])
  // Links are switched on again, so that whatever is missing now is missing because of the second
  // switch alone.
  Object.assign(getActivePSetup(), { showLinksHighlight: true, showExtrasToLoggedUsersOnly: true })
  expect(shown(types)).toEqual(['phone', 'page', 'openApp'])
})

test('a tap acts on the first extra under it, and an icon is as large as it is drawn', () => {
  const icon = { link: newExtra('video'), style: { start: 0, top: 0, width: 50, height: 50 } }
  const below = { link: newExtra('url', [], 'address'), style: { start: 0, top: 0, width: 200, height: 50 } }
  const press = vi.fn((_type: string, _content: string) => true)
  // At scale 2 and margin 5 the taps land at x = 10, 30 and 245, with y = 5. The icon's side of 50
  // counts as 25, so the second tap passes it and meets the link, and the third lies beyond both.
  const tap = (x: number) => hasExtraForEvent({ x, y: 20, scale: 2, margin: 5 }, [icon, below], press)
  expect([tap(30), tap(70), tap(500)]).toEqual([true, true, false])
  expect(press.mock.calls.map(([type]) => type)).toEqual(['video', 'url'])
})

test.each([
  ['url', 'https://shop.example/a', ['WebScreen', { url: 'https://shop.example/a' }]],
  ['externalurl', 'https%3A%2F%2Fshop.example', ['WebScreen', { url: 'https://shop.example' }]],
  ['youtube', 'ferry', ['WebScreen', { url: expect.stringContaining('videoURL=ferry'), hideLogo: true }]],
])('%s "%s" opens in the app', (type, content, call) => {
  const navigate = vi.fn()
  expect(onExtraPress(type, content, { navigation: { navigate } })).toBe(true)
  expect(navigate.mock.calls).toEqual([call])
})

test.each([
  ['url', 'mailto%3Aeditor@paper.example', 'mailto:editor@paper.example'],
  ['mailto:', 'a@b.example?subject=A%20letter&amp;cc=c@d.example', 'mailto:a@b.example?subject=A%20letter'],
  ['url', 'tel:5550142', 'tel:5550142'],
  ['openApp', 'sms:1?a=1&amp;b=2', 'sms:1?a=1&b=2'],
])('%s "%s" leaves the app for "%s"', async (type, content, address) => {
  const open = vi.spyOn(links, 'open').mockResolvedValue()
  expect(onExtraPress(type, content, {})).toBe(true)
  await expect.poll(() => open.mock.calls).toEqual([[address]])
})

test('an address that asks for an issue or an article starts the app anew with it', () => {
  const restart = vi.spyOn(NavigationService, 'restart').mockReturnValue()
  const press = (query: string) => onExtraPress('url', `https://paper.example/?${query}`, {})
  expect(press('openIssue&pSetup=other&issue=20240305')).toBe(true)
  expect(getFolivoxStartupParams()).toMatchObject({
    ...{ pSetup: 'other', issue: '20240305', machine: inject('paper') },
  })
  // Without its page an article is found only by who knows where the reader pressed.
  expect(press('openArticle&artid=3')).toBe(false)
  // Still the one restart from the issue: the article without a page was declined and started
  // nothing.
  expect(restart).toHaveBeenCalledOnce()
  expect(press('openArticle&artid=3&goTo=A01')).toBe(true)
  expect(restart).toHaveBeenCalledTimes(2)
})

test('a way to a page asks the reader around it, and a pointer leaves the tap to the page', () => {
  const pages: string[] = []
  const listener = EventRegister.on('FOLIVOX_ON_EXTRA_GO_TO_PAGE_PRESS', ({ page }) => pages.push(page))
  expect(onExtraPress('page', 'A04', {})).toBe(true)
  expect(onExtraPress('pointer', '', {})).toBe(false)
  // The listener is no spy, so the clean-up after each test would leave it registered.
  EventRegister.rm(listener)
  expect(pages).toEqual(['A04'])
})

test('Back ends the wait for a gallery over a silent line, and one that comes later stays closed', async () => {
  // The promise runs its function at once, so `answer` already holds the real resolver when the
  // gallery is pressed.
  let answer = (_: object) => {}
  vi.spyOn(API, 'ajax').mockReturnValue(new Promise(resolve => (answer = resolve)) as never)
  const navigate = vi.fn()
  onExtraPress('gallery', 'https://paper.example/gallery.json', { navigation: { navigate } })
  const below = vi.fn(() => true)
  const end = back.onBack(below)
  // `below` is registered after the wait began, and still must not be called: the wait takes this
  // press for itself.
  back.press()
  answer({ data: {} })
  await pause(50)
  end()
  expect([below.mock.calls, navigate.mock.calls]).toEqual([[], []])
})

test('a film whose server is silent opens while the browser still lets it, at the address that leads there', async () => {
  losePatience()
  vi.spyOn(API, 'head').mockReturnValue(new Promise(() => {}))
  const open = vi.spyOn(links, 'open').mockResolvedValue()
  onExtraPress('video', 'https://paper.example/film', {})
  // The request for the head never settles, so the address opened can only be the extra's own
  // content.
  await expect.poll(() => open.mock.calls, { timeout: 4500 }).toEqual([['https://paper.example/film']])
})
