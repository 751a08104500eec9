/*
 * Drives the reporting functions with a fixed edition, page and article, and compares what each
 * tracking service was told with what it should get. `openTrackedPaper` hands over the list
 * `told`, in which a call stands as its operation, such as "matomo.trackScreen", followed by its
 * arguments. Before each test the paper is opened first and the trackers are made after it; tests
 * that care only about later calls then empty the list. The trackers, the paper setup, the
 * reader's consent and the optional packages are shared by all tests, so whatever a test changes
 * there has to be put back.
 */
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { pause } from '../../../tools/pause'
import { http } from '../../host/http/Http'
import { consent, forgetAnswers } from '../consent/consentState'
import { app } from '../core/AppValues'
import { LiveConfig } from '../core/LiveConfig'
import { getActivePSetup, getMainPSetup, getPaperSetupManager } from '../core/Services'
import { OptionalPackages } from '../utils/OptionalPackages'
import {
  clearRecently,
  initAnalytics,
  trackEnterBackground,
  trackEvent,
  trackScreen,
  updateAnalytics,
} from './Analytics'
import { sendFolivoxArticle, sendFolivoxLoginEvent, sendFolivoxScroll } from './FolivoxAnalytics'
import { TrackersManager } from './TrackersManager'
import { openTrackedPaper, somethingToRead, type Told } from './testTrackers'
import { Tracker } from './trackers/Tracker'
import { trackerClasses } from './trackers/trackerClasses'

/**
 * Emptied with `told.length = 0` and not replaced by a new array, because later calls are written
 * to the very array that `openTrackedPaper` returned.
 */
let told: Told
const { edition, page, article } = somethingToRead()
const read = () => sendFolivoxArticle(edition, page, article, 'text')
/**
 * Gives the arguments without the operation: `['chartbeat.trackView', '20260105/A2', 'A2']`
 * becomes `['20260105/A2', 'A2']`, with one entry for each call.
 */
const toldTo = (operation: string) =>
  told.filter(([name]) => name === operation).map(([, ...values]) => values)
/**
 * The part before the dot, once each and sorted, so "web.endWebMode" and "web.logEvent" together
 * give "web".
 */
const services = () => [...new Set(told.map(([name]) => name.split('.')[0]))].sort()

beforeEach(async () => {
  // One test ends on the news side, where repeated screens pass; the others count on repeats being
  // dropped.
  LiveConfig.setEpaperSide()
  // The manager lives as long as the module, so what one test sent would count as a repeat in the
  // next.
  clearRecently()
  told = await openTrackedPaper()
  await initAnalytics()
})
afterEach(() => {
  vi.restoreAllMocks()
  app.isDevelopmentBuild = false
  Object.assign(getMainPSetup(), { iubendaEnabled: false })
  forgetAnswers()
  // The modules object itself is shared, so its entries are removed one by one and the object
  // stays.
  for (const name of Object.keys(OptionalPackages.modules))
    Reflect.deleteProperty(OptionalPackages.modules, name)
})

test('an article that was read reaches each service once, in the form that it wants', async () => {
  const request = vi.spyOn(http, 'request').mockResolvedValue({ status: 200, headers: {}, data: '', url: '' })
  told.length = 0
  read()
  // Read twice on purpose: the second report is a repeat and must not add a call anywhere below.
  read()
  // Adobe may be told only after `read()` has returned, hence the wait.
  await vi.waitFor(() => expect(toldTo('adobe.trackState')).toHaveLength(1))

  const title = 'Bread & butter 1/2'
  // The slash in the title becomes "|" here, as it would otherwise begin a new segment of the
  // path. The services that take the title by itself get it unchanged.
  const path = `/AndroidPhone/20260105/Main/read/A2/7:Bread & butter 1|2`
  const place = { issue: '20260105', edition: 'Main', page: 'A2', title }
  expect(toldTo('firebase.logScreenView')).toEqual([
    [expect.objectContaining({ screen_name: 'ePaper article', issue: '20260105', vm_app_version: '1.0' })],
  ])
  const event = { ...place, article_id: '7', section: 'Town', mode: 'text' }
  expect(toldTo('firebase.logEvent')).toEqual([['epaper_read_article', expect.objectContaining(event)]])
  const dimensions = { 2: '20260105', 3: 'Main', 4: 'A2', 5: '7', 6: 'read', 7: title }
  expect(toldTo('matomo.trackScreen')).toEqual([[path, '', expect.objectContaining(dimensions)]])
  expect(toldTo('matomoMas.trackScreenView')).toEqual([
    [{ name: title, userInfo: expect.objectContaining({ dimension3: 'Ellory', dimension5: '7' }) }],
  ])
  expect(toldTo('mather.trackPageView')).toEqual([
    [expect.objectContaining({ pageUrl: path, pageType: 'article', pageTitle: title })],
  ])
  expect(toldTo('adobe.trackState')).toEqual([
    ['tidings:Read', expect.objectContaining({ medium: 'digital', page: 'A2' })],
  ])
  expect(toldTo('facebook.logEvent')).toEqual([
    ['epaper_read_article', expect.not.objectContaining({ remp: '7' })],
  ])
  expect(toldTo('chartbeat.trackView')).toEqual([['20260105/A2', 'A2']])
  expect(toldTo('chartbeat.setSections')).toEqual([[['Town', 'Main']]])
  expect(toldTo('blueconic.registerPageView')).toEqual([[path]])
  // One service is reached by a plain request and not by a package; its address ends with the
  // article's id, `r=7`.
  const addresses = request.mock.calls.map(([{ url }]) => url)
  expect(addresses).toEqual([expect.stringMatching(/\/trackers\/remp\?.*&r=7$/)])
})

test('a page that opens before the trackers have come is told to them then', async () => {
  const trackers = new TrackersManager()
  told.length = 0
  const start = trackers.init()
  // The start has waited long enough.
  trackers.initialized = true
  // The trackers are still being made, so the screen has to be kept and told once when they are
  // ready.
  trackers.trackScreen('/front')
  await start
  await vi.waitFor(() => expect(toldTo('matomo.trackScreen')).toHaveLength(1))
})

test('what was read before the reader has allowed it is told to nobody, though the trackers come later than his answer', async () => {
  refuse()
  const trackers = new TrackersManager()
  told.length = 0
  const start = trackers.init()
  trackers.initialized = true
  trackers.trackScreen('/before')
  // The answer changes while the trackers are still on their way. What counts for "/before" is
  // what was allowed when it was reported, so it stays untold.
  consent.trackingConsent = true
  await start
  trackers.trackScreen('/after')
  expect(toldTo('blueconic.registerPageView')).toEqual([['/after']])
})

test('a service that fails in any way disturbs neither the caller nor the other services', async () => {
  const fail = () => {
    throw new Error('Out of order')
  }
  // Each property is a function that throws, except `then`: with a function there, `await` would
  // take the object for a promise and call it.
  const broken = new Proxy({}, { get: (_, name) => (name === 'then' ? undefined : fail) })
  Object.assign(OptionalPackages.modules, {
    Matomo: broken,
    MatherAnalytics: { MatherAnalytics: fail },
    FirebaseAnalytics: {
      default: () => ({ ...broken, logEvent: () => Promise.reject(new Error('Offline')) }),
    },
    // It never answers.
    Comscore: { default: { startup: () => new Promise(() => {}), onExitForeground: fail } },
  })
  // Has to come to an end although the startup of Comscore never does.
  await initAnalytics()
  told.length = 0
  read()
  trackEnterBackground()
  await vi.waitFor(() =>
    expect(services()).toEqual(expect.arrayContaining(['adobe', 'blueconic', 'matomoMas'])),
  )
})

/**
 * Puts the paper under the GDPR with a question that was answered with no. Trackers that exist
 * already are left as they are, so a test calls `initAnalytics` itself when it wants them made
 * anew.
 */
function refuse(): void {
  const iubendaConfig = { isGDPR: () => true, isUS: () => false, isLGPD: () => false }
  Object.assign(getMainPSetup(), { iubendaEnabled: true, iubendaConfig })
  Object.assign(consent, { isAnswered: true, trackingConsent: false })
}

test('who has refused is told to nobody but those who don’t know him', async () => {
  refuse()
  told.length = 0
  const request = vi.spyOn(http, 'request')
  // Also by the trackers that are still there from before.
  sendFolivoxScroll(edition, page, false)
  await initAnalytics()
  read()
  sendFolivoxLoginEvent('logged')
  trackEnterBackground()
  expect(toldTo('web.endWebMode')).toHaveLength(1)
  expect(services()).toEqual(['matomo', 'web'])
  // The web tracker may hear that its mode has ended, but nothing of what was read or done.
  expect(toldTo('web.logEvent')).toEqual([])
  expect(request).not.toHaveBeenCalled()
})

test('a tracker that doesn’t ask what the reader allows begins and hears nothing all the same', async () => {
  // One mock stands for all three methods, so its count is their sum.
  const heard = vi.fn()
  class Careless extends Tracker {
    override init = heard
    override trackScreen = heard
    override trackEvent = heard
  }
  const { matherTracker } = trackerClasses
  // `bind` on a class gives a constructor whose first argument is already set; the bound `this`
  // plays no part under `new`.
  Object.assign(trackerClasses, { matherTracker: Careless.bind(undefined, 'mather_analytics') })
  onTestFinished(() => void Object.assign(trackerClasses, { matherTracker }))
  await initAnalytics()
  read()
  // One call for `init` and one for the screen of the article.
  expect(heard).toHaveBeenCalledTimes(2)

  refuse()
  await initAnalytics()
  // Neither this screen nor the event was sent before, so it isn't the check for repeats that
  // keeps them quiet.
  trackScreen('/another')
  trackEvent({ category: 'another' })
  expect(heard).toHaveBeenCalledTimes(2)
})

test('another paper counts its readers on its own accounts, or nowhere', async () => {
  const { pSetup = '', matomoConfig, chartbeatConfig } = getActivePSetup()
  const open = async (name: string, site: string) => {
    const own = {
      pSetup: name,
      storageKey: name,
      matomoConfig: { ...matomoConfig, ePaperSiteId: site },
      chartbeatConfig: { ...chartbeatConfig, accountId: site },
    }
    // The main setup is the prototype, so what `own` doesn't name is taken from there.
    getPaperSetupManager().setPSetupConfig(name, Object.assign(Object.create(getMainPSetup()), own))
    getPaperSetupManager().setActivePSetup(name)
    told.length = 0
    await updateAnalytics()
  }
  onTestFinished(() => getPaperSetupManager().setActivePSetup(pSetup))
  await open('north', '77')
  expect(toldTo('matomo.initTracker')).toEqual([[expect.any(String), '77']])
  expect(toldTo('chartbeat.setupTracker')).toEqual([['77', expect.any(String)]])
  // Each issue that opens asks again.
  await updateAnalytics()
  // The paper is the same as before, so its tracker isn't set up a second time.
  expect(toldTo('matomo.initTracker')).toHaveLength(1)

  await open('south', '')
  read()
  // Asked one by one, since a negated `arrayContaining` with both names would pass as soon as one
  // of them was missing.
  expect(services()).not.toEqual(expect.arrayContaining(['matomo']))
  expect(services()).not.toEqual(expect.arrayContaining(['chartbeat']))
})

test('of two papers that are opened at once the last one counts its readers, however slow a service is', async () => {
  const heard = vi.fn()
  class Slow extends Tracker {
    #paper?: string
    override async init() {
      // Noted before the pause, because another paper may be active after it.
      this.#paper = getActivePSetup().pSetup
      if (this.#paper === 'north') await pause(500)
      return this
    }
    override trackScreen = () => heard(this.#paper)
  }
  const { matherTracker } = trackerClasses
  Object.assign(trackerClasses, { matherTracker: Slow.bind(undefined, 'mather_analytics') })
  const { pSetup = '' } = getActivePSetup()
  onTestFinished(() => {
    Object.assign(trackerClasses, { matherTracker })
    getPaperSetupManager().setActivePSetup(pSetup)
  })
  const follow = (name: string) => {
    const paper = Object.assign(Object.create(getMainPSetup()), { pSetup: name, storageKey: name })
    getPaperSetupManager().setPSetupConfig(name, paper)
    getPaperSetupManager().setActivePSetup(name)
    return updateAnalytics()
  }
  const north = follow('north')
  // North is now in its pause of 500 ms. South starts after about 100 ms and is ready first, so
  // north's tracker comes last and still must not take the place of south's.
  await pause(100)
  await Promise.all([north, follow('south')])
  trackScreen('/somewhere')
  expect(heard.mock.calls).toEqual([['south']])
})

test('developers are no readers', async () => {
  // Set when the trackers already exist, so the reports themselves have to be held back.
  app.isDevelopmentBuild = true
  told.length = 0
  read()
  trackEnterBackground()
  expect(told).toEqual([])
})

test('of the printed edition only what wasn’t among the last five is told, of the news everything', () => {
  const paths = ['1', '2', '3', '4', '5', '6']
  expect(paths.map(path => trackScreen(path))).toEqual(paths.map(() => true))
  // After six screens the list holds "2" to "6": "6" is a repeat, while "1" has dropped out and
  // counts as new.
  expect([trackScreen('6'), trackScreen('1')]).toEqual([false, true])
  expect([trackEvent({ category: 'a' }), trackEvent({ category: 'a' })]).toEqual([true, false])
  LiveConfig.setRssSide()
  expect(trackScreen('1')).toBe(true)
})

test('a title with an "&" in it reaches Chartbeat whole', () => {
  // The template has to be split at "&" before the values are filled in; the other way round the
  // title would end at "Bread ".
  Object.assign(getActivePSetup().chartbeatConfig ?? {}, { epaperCustomData: 'title=$title&page=$page' })
  read()
  expect(toldTo('chartbeat.setCustomData')).toEqual([[{ title: 'Bread & butter 1/2', page: 'A2' }]])
})

test('a screen that belongs to no issue is told to nobody', () => {
  told.length = 0
  trackScreen('/AndroidPhone/undefined/Main/index', {})
  expect(told).toEqual([])
})

test('Adobe can want no screens but the first page of each edition', async () => {
  // The trackers are made again below, after this change to the setup.
  Object.assign(getActivePSetup().adobeAnalyticsConfig ?? {}, { sendOnlyEditionLoad: true })
  await initAnalytics()
  sendFolivoxScroll(edition, page, false)
  read()
  sendFolivoxLoginEvent('logged')
  await vi.waitFor(() =>
    expect(toldTo('adobe.trackState')).toEqual([['tidings:Scrolled', expect.anything()]]),
  )
})
