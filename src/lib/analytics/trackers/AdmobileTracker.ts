/**
 * Tells Adobe what readers do with the printed edition: screens as states, gestures and the like as actions, under names
 * that the paper has given them. What has no name isn't told.
 */
import type { AdobeAnalyticsConfig } from '../../config/trackers/AdobeAnalyticsConfig'
import { app } from '../../core/AppValues'
import { getActivePSetup } from '../../core/Services'
import { OptionalPackages } from '../../utils/OptionalPackages'
import type { Packages } from '../../utils/packages/contracts'
import { ANALYTICS_SERVICES, analyticsEventTypes, analyticsScreenTypes } from '../analyticsNames'
import type { Report } from '../customDimensions'
import { getContextData } from './adobeContext'
import { OptionalTracker } from './Tracker'

/**
 * Finds the name for a report in two steps: a map turns the screen's type or the event's category
 * into a key of the setup, and the setup holds the paper's name under that key. `trackScreen`
 * passes acting screens on to `trackEvent` and the others to `trackState`, and `trackEvent` ends
 * in `trackAction`. Both ends wait for the context data before Adobe is called. `init` has to
 * store the analytics object and its config first, or `isValid` stays false and reports are
 * dropped.
 */
type Adobe = Packages['AdobeAnalytics']
/**
 * Picks the setup's keys by their ending: `NameOf<'State'>` admits `readStateName` but not
 * `shareActionName`, so a key in the wrong map doesn't compile.
 */
type NameOf<Kind extends string> = Extract<keyof AdobeAnalyticsConfig, `${string}${Kind}Name`>

const { SCROLLED, READ, ZOOM, INDEX, SECTION_INDEX, OPTIONSPAGE, SHARE, PAGE_CLICK, ARTICLE_CLICK, LAUNCH } =
  analyticsScreenTypes

/** By the screen's type. */
const STATES = new Map<unknown, NameOf<'State'>>([
  [SCROLLED, 'scrolledStateName'],
  [READ, 'readStateName'],
  [ZOOM, 'zoomedStateName'],
  [INDEX, 'indexStateName'],
  [SECTION_INDEX, 'indexStateName'],
  [OPTIONSPAGE, 'optionspageStateName'],
])

/** Screens that are actions to Adobe, by the category of their event. */
const ACTING_SCREENS = new Map<unknown, string>([
  [SHARE, analyticsEventTypes.SOCIAL_SHARE],
  [PAGE_CLICK, analyticsEventTypes.LINK_CLICKED],
  [ARTICLE_CLICK, analyticsEventTypes.LINK_CLICKED],
])

/** By the event's category. */
const ACTIONS = new Map<unknown, NameOf<'Action'>>([
  [analyticsEventTypes.DOUBLE_TAP_TO_ZOOM, 'doubleTapActionName'],
  [analyticsEventTypes.PINCH_TO_ZOOM, 'pinchOutActionName'],
  [analyticsEventTypes.SCROLL_ZOOMED, 'scrollZoomActionName'],
  [analyticsEventTypes.TTS, 'textToSpeechActionName'],
  [analyticsEventTypes.SKIP_TO_END, 'skipToEndActionName'],
  [analyticsEventTypes.TOGGLE_TO_PRINT, 'toggleToPrintActionName'],
  [analyticsEventTypes.TOGGLE_TO_DIGITAL, 'toggleToDigitalActionName'],
  [analyticsEventTypes.SOCIAL_SHARE, 'shareActionName'],
  [analyticsEventTypes.LINK_CLICKED, 'linkClickActionName'],
])

const ZOOM_GESTURES: readonly unknown[] = [
  analyticsEventTypes.DOUBLE_TAP_TO_ZOOM,
  analyticsEventTypes.PINCH_TO_ZOOM,
  analyticsEventTypes.SCROLL_ZOOMED,
]

/** Behind the name of the action, by the speech engine's event. */
const SPEECH_SUFFIXES = new Map<unknown, string>([
  ['TTS_ENGINE_STARTED', '.on'],
  ['TTS_ENGINE_STOPPED', '.off'],
])

export class AdmobileTracker extends OptionalTracker<Adobe['Analytics']> {
  config?: Adobe['Config']
  /** Of all screens only the first page after an edition has loaded. */
  sendOnlyEditionLoad = false
  /**
   * Set by the first SCROLLED screen whether or not the paper names it, but asked only when
   * `sendOnlyEditionLoad` is on.
   */
  firstScrolledSent = false

  constructor() {
    super(ANALYTICS_SERVICES.ADOBE)
  }

  override init(): this {
    if (!this.enableIfWanted()) return this
    const { Analytics, ADBMobileConfig } = OptionalPackages.getAdobeAnalytics()
    // Without the config the `&&` yields nothing to take, so half a package switches the tracker
    // off just as a lacking one does.
    if (!this.take(ADBMobileConfig && Analytics)) return this
    this.config = ADBMobileConfig
    this.sendOnlyEditionLoad = getActivePSetup().adobeAnalyticsConfig?.sendOnlyEditionLoad ?? false
    ADBMobileConfig?.setDebugLogging(app.isDebug)
    // Comes after `config` is stored, because `start` asks `isValid`. It isn't awaited, so `init`
    // returns at once, and the empty catch keeps a failure from becoming an unhandled rejection.
    this.start().catch(() => {})
    return this
  }

  override isValid(): boolean {
    return super.isValid() && this.config !== undefined
  }

  /** Counts the time in the app, until `pause`. */
  async start(): Promise<void> {
    if (!this.isValid()) return
    this.config?.collectLifecycleData(await getContextData({ action: LAUNCH }))
  }

  pause(): void {
    if (this.isValid()) this.config?.pauseCollectingLifecycleData()
  }

  override async trackScreen(params?: Report): Promise<void> {
    const names = getActivePSetup().adobeAnalyticsConfig
    if (!this.isParamsValid(params) || !names) return
    const { action } = params
    // With the setting on, the screens SCROLLED, READ, SCROLLED send just the first. Shares and
    // clicks that arrive as screens stop here too, while events given straight to `trackEvent`
    // still go out.
    if (this.sendOnlyEditionLoad && (action !== SCROLLED || this.firstScrolledSent)) return
    if (action === SCROLLED) this.firstScrolledSent = true

    const category = ACTING_SCREENS.get(action)
    // The category goes into a copy, so the record that other trackers get stays without it. A
    // SHARE screen thus ends under the paper's `shareActionName`.
    if (category) return this.trackEvent({ ...params, category })
    const key = STATES.get(action)
    if (!key) return
    const state = names[key]
    // Other trackers get the same record after this one, and the name with it.
    if (action === INDEX && !params.section) params.section = state
    // Has to follow the filling in of the section, since the context data are made from `params`.
    if (state) await this.trackState(state, params)
  }

  override async trackEvent(params?: Report): Promise<void> {
    const names = getActivePSetup().adobeAnalyticsConfig
    if (!this.isParamsValid(params) || !names) return
    const { category, action } = params
    const key = ACTIONS.get(category)
    const name = key && names[key]
    // Reached with no name in two cases: the category isn't in `ACTIONS`, or the paper left that
    // action unnamed.
    if (!name) return
    // A zoom gesture without an action gets ZOOM as its action for the context data. One that
    // brings its own keeps it.
    const isZoom = ZOOM_GESTURES.includes(category) && !action
    // With the name `speech`, the start of the engine is sent as `speech.on` and its stop as
    // `speech.off`. Other speech actions go out under the bare name.
    const suffix = category === analyticsEventTypes.TTS ? (SPEECH_SUFFIXES.get(action) ?? '') : ''
    await this.trackAction(name + suffix, isZoom ? { ...params, action: ZOOM } : params)
  }

  async trackState(state: string, params?: Report): Promise<void> {
    // Checks for itself because it can be called directly. A state without a report isn't sent.
    if (this.isParamsValid(params)) this.tracker?.trackState(state, await getContextData(params))
  }

  async trackAction(action: string, params?: Report): Promise<void> {
    if (this.isParamsValid(params)) this.tracker?.trackAction(action, await getContextData(params))
  }

  /**
   * Lets the next SCROLLED screen through again, as when another edition is opened. Without
   * `sendOnlyEditionLoad` it has no effect.
   */
  resetFirstScrolledSent(): void {
    this.firstScrolledSent = false
  }
}
