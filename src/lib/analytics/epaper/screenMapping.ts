/** The screens of the printed edition as Firebase gets them: an event for each, and a name for most. */
import { StringUtils } from '../../utils/StringUtils'
import type { FirebaseEvent } from '../Analytics'
import {
  FolivoxArticleModes,
  firebaseAnalyticsScreenNames as names,
  analyticsScreenTypes as types,
} from '../analyticsNames'
import { mapParamsToFirebaseCustomDimensions, type Report } from '../customDimensions'

/** `action` is the screen's type, `screen` its path. */
export type FolivoxAnalyticsParams = Report & { action?: string; screen?: string; remp?: unknown }

/**
 * Every action of the app's reader that is to become an event has its names and its keys in one
 * such entry.
 */
type ScreenKind = {
  event: string
  /** Without one of these nothing is sent. */
  required: readonly string[]
  /** What else is sent, with the value that it has when the report has none. */
  optional?: Record<string, string>
  /**
   * A part like `##page##` stands for the report's value of that key: 'Page ##page##' with page
   * 'A1' becomes 'Page A1'. Only the first such part is replaced, as the pattern has no global
   * flag.
   */
  firebaseScreen?: string
}

/**
 * Each list contains the one before it, so a key added here becomes required for the page and
 * article screens as well.
 */
const ISSUE = ['issue', 'edition']
const PAGE = [...ISSUE, 'page']
const ARTICLE = [...PAGE, 'article_id']

/** By the screen's type. */
export const screenKinds = {
  [types.READ]: {
    event: 'epaper_read_article',
    required: [...ARTICLE, 'title', 'section'],
    optional: { mode: FolivoxArticleModes.TEXT },
    firebaseScreen: names.READ,
  },
  [types.ZOOM]: { event: 'epaper_zoom', required: PAGE, firebaseScreen: names.ZOOM },
  [types.SCROLLED]: { event: 'epaper_scroll', required: PAGE, firebaseScreen: names.SCROLLED },
  [types.ARTICLE_CLICK]: { event: 'epaper_article_clickthrough', required: [...ARTICLE, 'url'] },
  [types.SHARE]: { event: 'epaper_share', required: [...ARTICLE, 'platform'] },
  [types.GALLERY]: {
    event: 'epaper_enrichment_gallery',
    required: [...PAGE, 'gallery_id', 'index', 'id', 'type'],
    firebaseScreen: names.GALLERY,
  },
  [types.ARTICLE_GALLERY]: {
    event: 'epaper_article_gallery',
    required: [...ARTICLE, 'title', 'index', 'type'],
    firebaseScreen: names.ARTICLE_GALLERY,
  },
  [types.VIDEO]: {
    event: 'epaper_enrichment_video',
    required: [...PAGE, 'video_id'],
    optional: { type: 'video' },
  },
  [types.PAGE_CLICK]: { event: 'epaper_page_clickthrough', required: [...PAGE, 'url'] },
  [types.INDEX]: { event: 'epaper_index', required: ISSUE, firebaseScreen: names.INDEX },
  [types.SECTION_INDEX]: {
    event: 'epaper_section_index',
    required: [...ISSUE, 'section'],
    firebaseScreen: names.SECTION_INDEX,
  },
  [types.OPTIONSPAGE]: {
    event: 'epaper_optionspage',
    required: ['tab'],
    firebaseScreen: names.OPTIONSPAGE,
  },
  [types.THUMBS]: { event: 'epaper_thumbs', required: ISSUE, firebaseScreen: names.THUMBS },
} as const satisfies Record<string, ScreenKind>

/**
 * A map, because the action can be any text: looking up 'constructor' in the plain object would
 * find an inherited member, here it finds nothing.
 */
const kinds = new Map<string, ScreenKind>(Object.entries(screenKinds))

type Mapped = {
  action: string
  screen: string
  remp?: unknown
  event?: FirebaseEvent
  firebaseScreenView?: string
}

/** Throws when the report lacks something. */
export function screenMapping(params: FolivoxAnalyticsParams = {}): Mapped {
  const { action, screen, remp } = params
  if (!action) throw new Error('Analytics params is empty')
  if (!screen) throw new Error('Analytics screen is empty')
  const mapped = { action, screen: StringUtils.decodeURIComponent(screen), remp }
  const kind = kinds.get(action)
  // A type without an entry is no error: the caller still gets action, path and `remp`, just
  // without an event or a screen name.
  if (!kind) return mapped

  // Later spreads win: a required key replaces what the general mapping gave under the same name,
  // and an optional one replaces both. As `||` picks the standard value, an empty text gets it
  // too, not only a missing one.
  const customParams = {
    ...mapParamsToFirebaseCustomDimensions(params),
    ...mapOnObjRequestedAndValidParams(params, kind.required),
    ...Object.fromEntries(
      Object.entries(kind.optional ?? {}).map(([key, standard]) => [key, params[key] || standard]),
    ),
  }
  // Only a required key is sure to have a value by now; another one that is absent would be
  // written as 'undefined'.
  const firebaseScreenView = kind.firebaseScreen?.replace(/##(\w+)##/, (_, key) => String(params[key]))
  return { ...mapped, event: { customEvent: kind.event, customParams }, firebaseScreenView }
}

/** As texts. */
export function mapOnObjRequestedAndValidParams(
  params: Report = {},
  keys: readonly string[] = [],
): Record<string, string> {
  return Object.fromEntries(
    keys.map(key => {
      const value = params[key]
      // Just undefined and null count as missing. An index of 0 passes and becomes '0', and an
      // empty text stays empty.
      if (value === undefined || value === null)
        throw new Error(`Analytics -> ${key} is missing or undefined`)
      return [key, String(value)]
    }),
  )
}
