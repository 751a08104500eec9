/** Owns the trackers, and hands them what the app reports. Whatever becomes of them, the app goes on. */
import { EventRegister, type ListenerId } from '../core/EventRegister'
import { Logger } from '../utils/Logger'
import { PromiseTimeout } from '../utils/PromiseTimeout'
import { SDKUtils, type TrackAction } from '../utils/SDKUtils'
import type { Report } from './customDimensions'
import type { trackerClasses } from './trackers/trackerClasses'
import { isAnyTrackerWanted } from './trackers/wantedTrackers'

type Trackers = { [Name in keyof typeof trackerClasses]: InstanceType<(typeof trackerClasses)[Name]> }

/** In the order in which they get screens, and events. Those that are missing take none, or other ones. */
const SCREEN_TRACKERS = [
  'admobileTracker',
  'matherTracker',
  'matomoTracker',
  'matomoMasTracker',
  'facebookTracker',
  'chartbeatTracker',
  'blueconicTracker',
] as const satisfies (keyof Trackers)[]
const EVENT_TRACKERS = [
  'matherTracker',
  'matomoTracker',
  'admobileTracker',
  'facebookTracker',
  'blueconicTracker',
] as const satisfies (keyof Trackers)[]

const MAX_RECENTLY_VISITED = 5
/** Milliseconds for which trackers wait for one of them, and the start of the app for them all. */
const PATIENCE = 1000
const START_PATIENCE = 2000

export class TrackersManager implements Partial<Trackers> {
  firebaseTracker?: Trackers['firebaseTracker']
  webTracker?: Trackers['webTracker']
  rempTracker?: Trackers['rempTracker']
  matherTracker?: Trackers['matherTracker']
  matomoTracker?: Trackers['matomoTracker']
  matomoMasTracker?: Trackers['matomoMasTracker']
  admobileTracker?: Trackers['admobileTracker']
  facebookTracker?: Trackers['facebookTracker']
  comscoreTracker?: Trackers['comscoreTracker']
  chartbeatTracker?: Trackers['chartbeatTracker']
  blueconicTracker?: Trackers['blueconicTracker']

  /** Until then screens and events reach nobody. */
  initialized = false

  // What was sent lately isn't sent again.
  readonly recentlyScreenVisited = new RecentlyVisited()
  readonly recentlyEventVisited = new RecentlyVisited()
  readonly recentlyFirebaseEventVisited = new RecentlyVisited()
  readonly recentlyFirebaseScreenVisited = new RecentlyVisited()
  readonly recentlyRempVisited = new RecentlyVisited()

  /** There since the first trackers were made, and for as long as the manager. */
  #touches?: ListenerId

  /** New trackers take the place of those that are there. A paper without any costs nothing. */
  async init(): Promise<void> {
    if (this.#touches || isAnyTrackerWanted())
      await PromiseTimeout(this.#make(), START_PATIENCE).catch(ignore)
    this.initialized = true
  }

  /** The paper that is being read can be the first one with trackers. */
  async initIfMissing(): Promise<void> {
    if (this.initialized && !this.#touches) await this.init()
  }

  async #make(): Promise<void> {
    const { trackerClasses } = await import('./trackers/trackerClasses')
    for (const [name, TrackerClass] of Object.entries(trackerClasses)) {
      const tracker = new TrackerClass()
      await this.begin(tracker)
      Object.assign(this, { [name]: tracker })
    }
    this.#touches ??= EventRegister.on('ON_USER_INTERACT', () =>
      this._track(() => this.chartbeatTracker?.userInteracted()),
    )
  }

  /** One that fails stays switched off. One that takes long comes later. */
  async begin<Values extends unknown[]>(
    tracker: { enabled: boolean; init(...values: Values): unknown } | undefined,
    ...values: Values
  ): Promise<void> {
    const begin = async () => {
      try {
        await tracker?.init(...values)
      } catch (error) {
        if (tracker) tracker.enabled = false
        ignore(error)
      }
    }
    await PromiseTimeout(begin(), PATIENCE).catch(ignore)
  }

  trackScreen(screen: string, params: Report = {}): void {
    // Without an issue there is nothing to tell.
    if (!this.initialized || screen.split('/').some(part => part === 'null' || part === 'undefined')) return
    const data = { screen, ...params }
    for (const name of SCREEN_TRACKERS) this._track(() => this[name]?.trackScreen(data))
    this.trackSDKAction('screen', data)
  }

  trackEvent(params?: Report): void {
    if (!this.initialized) return
    for (const name of EVENT_TRACKERS) this._track(() => this[name]?.trackEvent(params))
    this.trackSDKAction('event', params)
  }

  /** The app that holds the reader may want to know, too. */
  trackSDKAction(trackType: TrackAction['trackType'], data?: Report): void {
    if (data) this._track(() => SDKUtils.onTrackAction({ trackType, data }))
  }

  resetAdobeAnalyticsFirstScrolledSent(): void {
    this.admobileTracker?.resetFirstScrolledSent()
  }

  clearRecently(): void {
    this.recentlyScreenVisited.clear()
    this.recentlyEventVisited.clear()
    this.recentlyFirebaseEventVisited.clear()
    this.recentlyFirebaseScreenVisited.clear()
    this.recentlyRempVisited.clear()
  }

  /** Callers are in the midst of their work: no failure reaches them, neither now nor later. */
  async _track(call: () => unknown): Promise<void> {
    try {
      await call()
    } catch (error) {
      ignore(error)
    }
  }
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

function ignore(error: unknown): void {
  Logger.debug('A tracker has failed:', error)
}
