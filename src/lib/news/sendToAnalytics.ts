/** What readers do with the news feed, for the paper's trackers. */
import {
  trackCustomFirebaseEvent,
  trackCustomFirebaseScreen,
  trackRempAccount,
  trackScreen,
} from '../analytics/Analytics'
import { mapParamsToFirebaseCustomDimensions } from '../analytics/customDimensions'
import { gaBreakout } from '../analytics/screenPaths'
import { getActivePSetup } from '../core/Services'
import { DateUtils } from '../utils/DateUtils'
import type { Extras } from './index/DrawerItem'
import { parseExtra } from './index/drawerRoutes'

type Values = Record<string, unknown>
/**
 * Each field feeds one tracker, and a field left unset means that this tracker isn't called.
 * `params` are sent only along with a `screen`.
 */
type Report = {
  /** A path, and what goes with it. */
  screen?: string
  params?: Values
  remp?: unknown
  firebaseEvent?: { customEvent: string; customParams: Values }
  firebaseScreenView?: string
}

/** The kinds of events. Each makes its report of the event's values. */
const REPORTS: Record<string, (values: Values, extra?: Extras) => Report> = {
  // The extras may rename the section for the trackers; without them the entry's key and feed
  // address are used. An empty name in the extras is kept, and then nothing goes to Remp. The
  // layout joins the path only when there is one, so the path doesn't end in a bare slash.
  drawer(values, extra) {
    const { drawerItemKey, layout, action, screen_name } = values
    const name = parseExtra(extra, 'analyticsSectionName', drawerItemKey)
    const feedUrl = parseExtra(extra, 'analyticsSectionURL', values.feedUrl)
    const xpaper = paperName()
    return {
      screen: pathOf(gaBreakout(), xpaper, name, ...(layout ? [layout] : [])),
      params: { action: 'rss_drawer', type: 'read', apptype: 'rss', displayName: name, feedUrl },
      remp: name,
      firebaseEvent: eventOf('feedora_drawer', values, { xpaper, name, layout, action }),
      firebaseScreenView: screen_name as string | undefined,
    }
  },
  // The date is formatted once, so that path, parameters and event carry the same text.
  fullscreen(values) {
    const { category, title, source, unixDate, screen_name } = values
    const date = DateUtils.unixToString(Number(unixDate), 'YYYYMMDD_HHmm')
    return {
      screen: pathOf(gaBreakout(), category, date, title),
      params: {
        action: 'rss_read',
        type: 'read',
        apptype: 'rss',
        date,
        category,
        articletitle: title,
        articlesource: source,
        devicetype: gaBreakout(),
      },
      remp: title,
      firebaseEvent: eventOf('feedora_read_article', values, { xpaper: paperName(), category, date, title }),
      firebaseScreenView: screen_name as string | undefined,
    }
  },
  // The empty defaults go into the event too, which then has texts instead of undefined. Only
  // `index` has no default.
  feedora_gallery(values) {
    const { category = '', title = '', index, type = '', gallery_id = '', screen_name } = values
    const xpaper = paperName()
    const own = { xpaper, category, title, index, type, gallery_id }
    return {
      screen: pathOf(gaBreakout(), xpaper, category, 'gallery', title, index, type, gallery_id),
      firebaseEvent: eventOf('feedora_gallery', values, own),
      firebaseScreenView: screen_name as string | undefined,
    }
  },
  open_link: values => ({ firebaseEvent: eventOf('open_link', values, { label: values.label }) }),
  download_rss_db: values => ({
    firebaseEvent: eventOf('download_rss_db', values, { domain: values.domain }),
  }),
}

/** The extras of a menu's entry can hold passwords of outside services: no tracker gets them. */
export function sendToAnalytics({
  event_action = '',
  extra,
  ...values
}: { event_action?: string; extra?: Extras } & Values = {}): void {
  // Only the table's own keys count. A plain lookup would also find inherited names such as
  // "toString". An unknown or missing action sends nothing.
  if (!Object.hasOwn(REPORTS, event_action)) return
  // `extra` was taken out of `values` above, so it isn't in the event. The kind of event replaces
  // an `action` among the values.
  const event = { ...values, action: event_action }
  // The entry's own action tells more than that it was pressed.
  const report = REPORTS[event_action]?.(event_action === 'drawer' ? values : event, extra)
  const { screen, params, remp, firebaseEvent, firebaseScreenView } = report ?? {}
  if (screen) trackScreen(screen, params)
  if (remp) trackRempAccount(remp)
  if (firebaseEvent) trackCustomFirebaseEvent(firebaseEvent)
  // Gets the event with its kind as the action, for drawer presses too, though their report was
  // made from the entry's own action.
  if (firebaseScreenView) trackCustomFirebaseScreen(firebaseScreenView, screen, event)
}

/**
 * The event's own values come last and win over mapped dimensions of the same name.
 */
function eventOf(customEvent: string, values: Values, own: Values): Report['firebaseEvent'] {
  return { customEvent, customParams: { ...mapParamsToFirebaseCustomDimensions(values), ...own } }
}

/**
 * Missing segments stay as empty places: "a", undefined and "b" give "/rssapp/a//b", so later
 * segments keep their position.
 */
function pathOf(...segments: unknown[]): string {
  return ['/rssapp', ...segments].join('/')
}

/**
 * A paper without this name gives an empty text, which leaves an empty segment in the path.
 */
function paperName(): string {
  return getActivePSetup().xpaper ?? ''
}
