/**
 * Owns the trackers, and hands them what the app reports. It asks for each of them what the reader allows: none begins or hears
 * anything without that, whatever it checks by itself. Whatever becomes of them, the app goes on.
 */
import { serialQueue } from '../../host/storage/serialQueue'
import { isAnalyticsTrackingAllowed } from '../consent/consentState'
import { EventRegister } from '../core/EventRegister'
import { getActivePSetup } from '../core/Services'
import { Logger } from '../utils/Logger'
import { PromiseTimeout } from '../utils/PromiseTimeout'
import { SDKUtils, type TrackAction } from '../utils/SDKUtils'
import { ANALYTICS_SERVICES } from './analyticsNames'
import type { Report } from './customDimensions'
import type { trackerClasses } from './trackers/trackerClasses'
import { isAnyTrackerWanted } from './trackers/wantedTrackers'

type Trackers = { [Name in keyof typeof trackerClasses]: InstanceType<(typeof trackerClasses)[Name]> }
export type TrackerName = keyof Trackers

/** In the order in which they get screens, and events. Those that are missing take none, or other ones. */
const SCREEN_TRACKERS = [
  'admobileTracker',
  'matherTracker',
  'matomoTracker',
  'matomoMasTracker',
  'facebookTracker',
  'chartbeatTracker',
  'blueconicTracker',
] as const satisfies TrackerName[]
const EVENT_TRACKERS = [
  'matherTracker',
  'matomoTracker',
  'admobileTracker',
  'facebookTracker',
  'blueconicTracker',
] as const satisfies TrackerName[]
/** Those that begin anew with each paper that is read. The others belong to the app. */
const PAPER_TRACKERS: readonly TrackerName[] = [
  'rempTracker',
  'matherTracker',
  'matomoTracker',
  'matomoMasTracker',
  'admobileTracker',
  'comscoreTracker',
  'chartbeatTracker',
]

const MAX_RECENTLY_VISITED = 5
/** Milliseconds for which trackers wait for one of them, and the start of the app for them all. */
const PATIENCE = 1000
const START_PATIENCE = 2000

export class TrackersManager {
  /** Reached through `tell` alone. */
  readonly #trackers: Partial<Trackers> = {}

  /** Until then screens and events reach nobody. */
  initialized = false

  // What was sent lately isn't sent again.
  readonly recentlyScreenVisited = new RecentlyVisited()
  readonly recentlyEventVisited = new RecentlyVisited()
  readonly recentlyFirebaseEventVisited = new RecentlyVisited()
  readonly recentlyFirebaseScreenVisited = new RecentlyVisited()
  readonly recentlyRempVisited = new RecentlyVisited()

  /** For which the trackers have begun. */
  #paper?: string
  /** From then on it listens for them, for as long as the app runs. */
  #hasTrackers = false
  /** Over a slow line they come when the first page is open, which counts all the same. */
  #making?: Promise<void>
  /** Those that are made last stay, however slow the ones before were. */
  readonly #inOrder = serialQueue()

  /** New trackers take the place of those that are there. A paper without any costs nothing. */
  async init(wanted?: readonly TrackerName[]): Promise<void> {
    this.#paper = getActivePSetup().storageKey
    if (this.#hasTrackers || isAnyTrackerWanted()) {
      this.#making = this.#inOrder(() => this.#make(wanted)).catch(ignore)
      await PromiseTimeout(this.#making, START_PATIENCE).catch(ignore)
    }
    this.initialized = true
  }

  /** Another paper may be read now, with accounts of its own. It can be the first one with trackers. */
  async followPaper(): Promise<void> {
    if (!this.initialized || this.#paper === getActivePSetup().storageKey) return
    await this.init(PAPER_TRACKERS)
    // It adds what the paper has to the app's own, and mostly needn't load anew.
    await this.begin('webTracker')
  }

  /** The first time all of them. */
  async #make(wanted?: readonly TrackerName[]): Promise<void> {
    const { trackerClasses } = await import('./trackers/trackerClasses')
    const names = Object.keys(trackerClasses) as TrackerName[]
    for (const name of this.#hasTrackers && wanted ? wanted : names) {
      const tracker = new trackerClasses[name]()
      await begin(tracker)
      Object.assign(this.#trackers, { [name]: tracker })
    }
    if (this.#hasTrackers) return
    this.#hasTrackers = true
    EventRegister.on('ON_USER_INTERACT', () =>
      this.tell('chartbeatTracker', tracker => tracker.userInteracted()),
    )
    EventRegister.on('ON_CONNECTIVITY_CHANGE', ({ online }) => {
      if (online) this.tell('webTracker', tracker => tracker.onNetwork())
    })
  }

  /** Anew, with the paper and the answers of this moment. */
  async begin<Name extends TrackerName>(
    name: Name,
    ...values: Parameters<Trackers[Name]['init']>
  ): Promise<void> {
    const tracker = this.#trackers[name]
    if (tracker) await begin(tracker, ...values)
  }

  /** Callers are in the midst of their work: no failure reaches them, neither now nor later. */
  async tell<Name extends TrackerName>(
    name: Name,
    report: (tracker: Trackers[Name]) => unknown,
  ): Promise<void> {
    // What the reader allows meanwhile doesn't hold for what he has done before.
    const allowed = Object.values(ANALYTICS_SERVICES).filter(isAnalyticsTrackingAllowed)
    if (!this.#hasTrackers) await this.#making
    const tracker = this.#trackers[name]
    const mayHear =
      tracker && allowed.includes(tracker.service) && isAnalyticsTrackingAllowed(tracker.service)
    if (mayHear) await tryTo(() => report(tracker))
  }

  trackScreen(screen: string, params: Report = {}): void {
    // Without an issue there is nothing to tell.
    if (!this.initialized || screen.split('/').some(part => part === 'null' || part === 'undefined')) return
    const data = { screen, ...params }
    for (const name of SCREEN_TRACKERS) this.tell(name, tracker => tracker.trackScreen(data))
    this.trackSDKAction('screen', data)
  }

  trackEvent(params?: Report): void {
    if (!this.initialized) return
    for (const name of EVENT_TRACKERS) this.tell(name, tracker => tracker.trackEvent(params))
    this.trackSDKAction('event', params)
  }

  /** The app that holds the reader may want to know, too. */
  trackSDKAction(trackType: TrackAction['trackType'], data?: Report): void {
    if (data) tryTo(() => SDKUtils.onTrackAction({ trackType, data }))
  }

  resetAdobeAnalyticsFirstScrolledSent(): void {
    this.tell('admobileTracker', tracker => tracker.resetFirstScrolledSent())
  }

  clearRecently(): void {
    this.recentlyScreenVisited.clear()
    this.recentlyEventVisited.clear()
    this.recentlyFirebaseEventVisited.clear()
    this.recentlyFirebaseScreenVisited.clear()
    this.recentlyRempVisited.clear()
  }
}

type Beginner<Values extends unknown[]> = {
  readonly service: string
  enabled: boolean
  init(...values: Values): unknown
  end(): void
}

/** One that fails stays switched off. One that takes long comes later. */
async function begin<Values extends unknown[]>(tracker: Beginner<Values>, ...values: Values): Promise<void> {
  const start = async () => {
    try {
      if (isAnalyticsTrackingAllowed(tracker.service)) await tracker.init(...values)
      else tracker.end()
    } catch (error) {
      tracker.enabled = false
      ignore(error)
    }
  }
  await PromiseTimeout(start(), PATIENCE).catch(ignore)
}

class RecentlyVisited {
  readonly #entries: string[] = []

  /** False for what is among the last ones. */
  add(entry: string): boolean {
    if (this.#entries.includes(entry)) return false
    this.#entries.push(entry)
    if (this.#entries.length > MAX_RECENTLY_VISITED) this.#entries.shift()
    return true
  }

  clear(): void {
    this.#entries.length = 0
  }
}

async function tryTo(act: () => unknown): Promise<void> {
  try {
    await act()
  } catch (error) {
    ignore(error)
  }
}

function ignore(error: unknown): void {
  Logger.debug('A tracker has failed:', error)
}
