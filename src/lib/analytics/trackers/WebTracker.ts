/**
 * Tells further projects of the paper, those of Firebase and of Google Analytics, by their web tags. These work in a page that
 * nobody sees: what comes before it is there has to wait.
 */
import { isEqual, omit } from 'es-toolkit'
import { app } from '../../core/AppValues'
import { getActivePSetup, getMainPSetup } from '../../core/Services'
import { isRecord } from '../../utils/json'
import { NetworkUtils } from '../../utils/NetworkUtils'
import { OptionalPackages } from '../../utils/OptionalPackages'
import { PlatformUtils } from '../../utils/PlatformUtils'
import type { WebAnalytics } from '../../utils/packages/contracts'
import { ANALYTICS_SERVICES } from '../analyticsNames'
import type { Report } from '../customDimensions'
import { FirebaseBaseTracker } from './Tracker'

/** Without a network the page never comes. */
const MOST_WAITING = 200

const SCREEN_CLASS = { android: 'SplashActivity', ios: 'RootViewController' }

export class WebTracker extends FirebaseBaseTracker<WebAnalytics> {
  /** The page is there, and has the projects. */
  initialized = false
  projects: unknown[] = []
  cachedScreens: { screenName: string; params: Report }[] = []
  cachedEvents: { event: string; params: Report }[] = []
  #latestLoad?: symbol

  constructor() {
    super(ANALYTICS_SERVICES.FIREBASE_GA_WEB)
  }

  /** Doesn't wait for the page. By force it loads even when the projects are the same. */
  override async init(force = false): Promise<this> {
    const projects = this.#wantedProjects()
    if (!force && this.enabled && isEqual(projects, this.projects)) return this
    this.enabled = projects.length > 0 && OptionalPackages.isWebAnalyticsAvailable()
    if (!this.enabled) return this

    this.projects = projects
    const analytics = this.take(OptionalPackages.getWebAnalytics()?.())
    if (!analytics) return this
    if (getMainPSetup().firebaseAnalyticsSendExternalId) await analytics.setUserId(this.getExtId())
    if (app.isDevelopmentBuild) analytics.debugMode(true)
    this.#load(analytics).catch(() => {})
    return this
  }

  override async trackScreen(screenName: string, params: Report = {}): Promise<void> {
    if (!this.isValid()) return
    if (!this.#canSend()) return keep(this.cachedScreens, { screenName, params })
    const { pageLocation, ...others } = params
    const values = { ...this.getCustomParams(), ...others }
    const firebase_screen_class = PlatformUtils.isIOS() ? SCREEN_CLASS.ios : SCREEN_CLASS.android
    await Promise.allSettled([
      this.tracker?.logScreenView({ ...values, firebase_screen: screenName, firebase_screen_class }),
      this.tracker?.logPageView({ ...values, page_title: screenName, page_location: pageLocation }),
    ])
  }

  override async trackEvent(event: string, params?: Report): Promise<void> {
    if (!this.isParamsValid(params)) return
    if (!this.#canSend()) return keep(this.cachedEvents, { event, params })
    await this.tracker?.logEvent(event, { ...this.getCustomParams(), ...params })
  }

  /** There is a network again. */
  onNetwork(): void {
    if (this.initialized) this.#sendWaiting()
    else if (this.tracker && !this.#latestLoad) this.#load(this.tracker).catch(() => {})
  }

  /** The tags themselves forget what they can't send. */
  #canSend(): boolean {
    return this.initialized && NetworkUtils.isOnline()
  }

  /** Another paper that is being read adds its own. */
  #wantedProjects(): unknown[] {
    const [main, active] = [getMainPSetup(), getActivePSetup()]
    return main.pSetup === active.pSetup
      ? main.otherFirebaseProjects
      : mergeProjectsLists(main.otherFirebaseProjects, active.otherFirebaseProjects)
  }

  /** A project that is refused doesn't keep the others from being served. */
  async #load(analytics: WebAnalytics): Promise<void> {
    this.initialized = false
    this.#latestLoad = undefined
    // The page would be there all the same, but without the tags.
    if (!NetworkUtils.isOnline()) return
    const load = Symbol()
    this.#latestLoad = load
    await analytics.initializeWebMode()
    if (this.#latestLoad !== load) return
    await Promise.allSettled(this.projects.map(project => analytics.addInstance(project)))
    this.initialized = true
    this.#sendWaiting()
  }

  #sendWaiting(): void {
    for (const { screenName, params } of this.cachedScreens.splice(0)) this.trackScreen(screenName, params)
    for (const { event, params } of this.cachedEvents.splice(0))
      this.trackEvent(event, params).catch(() => {})
  }

  /** The tags in the page could report by themselves. */
  override end(): void {
    super.end()
    this.#latestLoad = undefined
    this.cachedScreens = []
    this.cachedEvents = []
    OptionalPackages.getWebAnalytics()?.().endWebMode()
  }
}

function keep<Entry>(waiting: Entry[], entry: Entry): void {
  waiting.push(entry)
  if (waiting.length > MOST_WAITING) waiting.shift()
}

/** Projects that differ only in the names that papers give them are the same. */
function mergeProjectsLists(first: unknown[], second: unknown[]): unknown[] {
  const unnamed = (project: unknown) => (isRecord(project) ? omit(project, ['name']) : project)
  return [
    ...first,
    ...second.filter(project => !first.some(known => isEqual(unnamed(known), unnamed(project)))),
  ]
}
