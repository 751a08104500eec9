/** Tells BlueConic who reads, then with each screen and event what is read. */
import { omit, upperFirst } from 'es-toolkit'
import { getMainPSetup } from '../../core/Services'
import { OptionalPackages } from '../../utils/OptionalPackages'
import type { Packages } from '../../utils/packages/contracts'
import { ANALYTICS_SERVICES, analyticsEventTypes, analyticsScreenTypes } from '../analyticsNames'
import { fillQuery, type Replacement, type Report } from '../customDimensions'
import { getScreenString } from '../screenPaths'
import { OptionalTracker } from './Tracker'

/**
 * Fills the main setup's templates with values of the report and writes the results to the
 * reader's BlueConic profile. `init` does so once with the user template and an empty report;
 * screens and events do so with the view template before they are registered, so the profile is up
 * to date by then. This map gives the wording for actions in those templates.
 */
const ACTION_NAMES = new Map<unknown, string>([
  [analyticsScreenTypes.SCROLLED, 'Scroll'],
  [analyticsEventTypes.SCROLL_ZOOMED, 'Zoom'],
  [analyticsScreenTypes.RSS_DRAWER, 'Category'],
  [analyticsScreenTypes.RSS_ARTICLE_READ, 'Read'],
])

export class BlueconicTracker extends OptionalTracker<Packages['BlueConic']['default']> {
  constructor() {
    super(ANALYTICS_SERVICES.BLUECONIC)
  }

  override init(): this {
    // `take` returns nothing when the package is lacking, so the profile is touched only once
    // there is a tracker to write to.
    if (this.enableIfWanted() && this.take(OptionalPackages.getBlueConic()))
      this.#setProfileProperties(getMainPSetup().blueConicConfig?.userProfileProperties, {})
    return this
  }

  override trackScreen(params: Report): void {
    if (!this.isValid()) return
    this.#setProfileProperties(getMainPSetup().blueConicConfig?.viewProfileProperties, params)
    this.tracker?.registerPageView(params.screen)
  }

  override trackEvent(params?: Report): void {
    if (!this.isParamsValid(params)) return
    const { category, action, label } = params
    // Zoomed scrolling arrives as an event but is registered as a page view. Its action serves as
    // the `type` from which the screen's path is made, and its label is dropped.
    if (category === analyticsEventTypes.SCROLL_ZOOMED) {
      const place = omit(params, ['category', 'action', 'label'])
      const screen = getScreenString({ ...place, type: String(action) })
      this.trackScreen({ screen, action, ...place })
      return
    }
    this.#setProfileProperties(getMainPSetup().blueConicConfig?.viewProfileProperties, params)
    // Empty parts are left out: the action `open` without a label is registered as `['open']`.
    this.tracker?.registerAdvancedEvent(String(category), [action, label].filter(Boolean))
  }

  #setProfileProperties(template = '', params: Report): void {
    if (!this.enabled) return
    // Empty results are skipped, so a value that this report lacks doesn't overwrite an earlier
    // one with a blank.
    for (const [name, value] of Object.entries(fillQuery(template, params, blueConicCustomReplacement)))
      if (value) this.tracker?.setProfileValue(name, value)
  }
}

/** Only screens have an action there. */
const blueConicCustomReplacement: Replacement = (name, value, { screen }) => {
  if (name !== 'action') return value
  // A report without `screen` is an event and gets an empty action, which is then not written. For
  // a screen, SCROLLED becomes `Scroll`, and an action outside the map, say `share`, becomes
  // `Share`.
  return screen ? (ACTION_NAMES.get(value) ?? upperFirst(String(value ?? ''))) : ''
}
