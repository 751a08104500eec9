/** Shows Chartbeat what is read right now: each screen is a view, named and sorted as the paper wants it. */
import { LiveConfig } from '../../core/LiveConfig'
import { getActivePSetup } from '../../core/Services'
import { OptionalPackages } from '../../utils/OptionalPackages'
import type { Packages } from '../../utils/packages/contracts'
import { StringUtils } from '../../utils/StringUtils'
import { ANALYTICS_SERVICES } from '../analyticsNames'
import { type Report, replaceCustomDimensionsPlaceholders } from '../customDimensions'
import { OptionalTracker } from './Tracker'

/**
 * Turns each screen's report into a view and sends it to Chartbeat. The side of the app that is
 * showing decides which template of the setup is used, and a side that is switched off sends
 * nothing. The last view is kept, so that it can be sent again when the app returns to the
 * foreground and left under the same id when it goes. Events aren't reported, as `trackEvent`
 * isn't overridden.
 */
type View = {
  viewId: string
  title: string
  sections: string[]
  authors: string[]
  customData: Record<string, string>
}

/** Words between two "#" are names of the report's values. */
type Template = {
  /**
   * A text with placeholders, such as `#section#/#page#`. The lists of keys below hold bare names
   * instead, such as `section`.
   */
  screenKey: string
  titleKeys: string[]
  sectionKeys: string[]
  authorKeys: string[]
  customData: string
}

/**
 * Takes a placeholder with both its marks. A single "#" without a partner stays.
 */
const KEY = /#[^#]*#/g

export class ChartbeatTracker extends OptionalTracker<Packages['ChartBeat']['default']> {
  #lastScreenTracked?: View

  constructor() {
    super(ANALYTICS_SERVICES.CHARTBEAT)
  }

  override init(): this {
    const { accountId = '', domain = '' } = getActivePSetup().chartbeatConfig ?? {}
    if (this.enableIfWanted()) this.take(OptionalPackages.getChartBeat())?.setupTracker(accountId, domain)
    return this
  }

  /**
   * `screen` is split off from the other values, so it can't fill a placeholder or be a title. It
   * serves only as the id to fall back on.
   */
  override trackScreen({ screen, ...params }: Report): void {
    const template = templateOfSide()
    if (!this.isValid() || !template) return
    const view = viewOf(String(screen ?? ''), params, template)
    // Empty only if the template yields nothing and the screen has no path either. The view before
    // it then stays the last one.
    if (!view.viewId) return
    this.#lastScreenTracked = view
    this.#track(view)
  }

  /** The reader has touched the screen. */
  userInteracted(): void {
    if (this.enabled) this.tracker?.userInteracted()
  }

  onEnterForeground(): void {
    // Sends the kept view as it was built. Neither the side nor the setup is asked again.
    if (this.isValid() && this.#lastScreenTracked) this.#track(this.#lastScreenTracked)
  }

  onExitForeground(): void {
    if (this.isValid() && this.#lastScreenTracked) this.tracker?.userLeftView(this.#lastScreenTracked.viewId)
  }

  #track({ viewId, title, sections, authors, customData }: View): void {
    this.tracker?.trackView(viewId, title)
    // Left out when there are no custom data, whereas sections and authors are sent even as empty
    // lists.
    if (Object.keys(customData).length > 0) this.tracker?.setCustomData(customData)
    this.tracker?.setSections(sections)
    this.tracker?.setAuthors(authors)
  }
}

/** Nothing for a side that isn't reported. */
function templateOfSide(): Template | undefined {
  const config = getActivePSetup().chartbeatConfig
  if (!config) return undefined
  if (LiveConfig.isRssSide())
    return config.rssEnabled
      ? {
          screenKey: config.rssScreenKey,
          titleKeys: config.rssTitleKeys,
          sectionKeys: config.sectionRssProperties,
          authorKeys: config.authorRssProperties,
          customData: config.rssCustomData,
        }
      : undefined
  return config.epaperEnabled
    ? {
        screenKey: config.epaperScreenKey,
        titleKeys: config.epaperTitleKeys,
        sectionKeys: config.sectionEpaperProperties,
        authorKeys: config.authorEpaperProperties,
        customData: config.epaperCustomData,
      }
    : undefined
}

function viewOf(screen: string, params: Report, template: Template): View {
  const textOf = (value: unknown) => String(value ?? '')
  // Follows the order of the setup's keys and drops empty values: `section` and `author` with only
  // the section `Town` known give `['Town']`.
  const valuesOf = (keys: string[]) => keys.map(key => textOf(params[key])).filter(Boolean)
  // The order of the report decides, not that of `titleKeys`. With the keys `title` and `page`, a
  // report that lists `page: 'A02'` before `title: 'News'` gets the title `A02`.
  const [, title] = Object.entries(params).find(([key]) => template.titleKeys.includes(key)) ?? []
  return {
    viewId: viewIdOf(screen, params, template.screenKey),
    title: textOf(title),
    sections: valuesOf(template.sectionKeys),
    authors: valuesOf(template.authorKeys),
    customData: StringUtils.parseQuerystring(
      replaceCustomDimensionsPlaceholders(template.customData, params, true),
    ),
  }
}

/** The screen's path when nothing comes of the template. */
function viewIdOf(screen: string, params: Report, template: string): string {
  let viewId = template
  // The replacement is a function so that signs such as `$&` in a value are taken literally. Only
  // the first place of each key is filled; what remains is removed below.
  for (const [key, value] of Object.entries(params))
    viewId = viewId.replace(`#${key}#`, () => String(value ?? ''))
  viewId = viewId.replace(KEY, '')
  // `#section#/#page#` with `Town` and `A02` gives `Town/A02`. With neither value only `/` is
  // left, which has no letter or digit, so the screen's path is used.
  return /[A-Za-z\d]/.test(viewId) ? viewId : screen
}
