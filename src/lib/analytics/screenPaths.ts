/** A screen's path in the statistics: the device, the issue, and what is seen of it. */
import { DeviceUtils } from '../utils/DeviceUtils'
import { PlatformUtils } from '../utils/PlatformUtils'
import { analyticsScreenTypes as types } from './analyticsNames'

type Place = {
  /** One of `analyticsScreenTypes`. */
  type?: string
  issue?: string
  edition?: string
  page?: string
  article?: string | number
  title?: string
  sharedApp?: string
  url?: string
  id?: string | number
  name?: string
  index?: number
  section?: string
}

/** The kind of device, as the trackers call it. */
export function gaBreakout(): string {
  const isTablet = PlatformUtils.isTablet()
  if (PlatformUtils.isIOS()) return isTablet ? 'iPad' : 'iPhone'
  // A Kindle tablet gives 'KindleTablet', another phone 'AndroidPhone'; iOS has returned before.
  return (DeviceUtils.isKindle() ? 'Kindle' : 'Android') + (isTablet ? 'Tablet' : 'Phone')
}

/**
 * With the defaults filled in no field is undefined by type, so the functions below can list their
 * segments without checks.
 */
type Filled = Required<Omit<Place, 'type'>> & { device: string; titled: string }

/** `titled` is the article's number with its title, if it has one. */
const PATHS = new Map<string | undefined, (place: Filled) => unknown[]>([
  [types.SHARE, p => [p.device, 'shares', p.sharedApp, p.issue, p.edition, p.page, p.article]],
  [types.READ, p => [p.device, p.issue, p.edition, 'read', p.page, p.titled]],
  [types.ZOOM, p => [p.device, p.issue, p.edition, 'read', p.page, 'zoom']],
  [types.SCROLLED, p => [p.device, p.issue, p.edition, 'scrolled', p.page]],
  [
    types.PAGE_CLICK,
    p => [p.device, 'clickThroughs', p.url, p.issue, p.edition, p.page, 'fullpage', 'browse'],
  ],
  [
    types.ARTICLE_CLICK,
    p => [p.device, 'clickThroughs', p.url, p.issue, p.edition, p.page, p.titled, 'article'],
  ],
  [types.VIDEO, p => [p.device, p.issue, p.edition, p.page, 'video', p.id]],
  [types.GALLERY, p => [p.device, p.issue, p.edition, p.page, 'gallery', p.title, p.index, p.id]],
  [types.ARTICLE_GALLERY, p => [p.device, p.issue, p.edition, p.page, p.titled, 'gallery', p.index]],
  [types.INDEX, p => [p.device, p.issue, p.edition, 'index']],
  [types.SECTION_INDEX, p => [p.device, p.issue, p.edition, 'index', asSegment(p.section)]],
  [types.OPTIONSPAGE, p => [p.device, 'optionspage', p.page]],
  [types.THUMBS, p => [p.device, p.issue, p.edition, 'thumbs']],
  [types.NOTICE_FULLSCREEN, p => ['notice', p.device, 'notice_fullscreen', p.name, p.id]],
])

/**
 * A missing value leaves an empty segment instead of none, so that those after it keep their
 * places: a share without an app gives '/iPhone/shares//' and then the issue.
 */
const EMPTY = {
  page: '',
  article: '',
  title: '',
  sharedApp: '',
  url: '',
  id: '',
  name: '',
  index: 0,
  section: '',
}

/** Empty for screens that have no path. One without an issue says so: nobody gets it. */
export function getScreenString({ type, ...place }: Place = {}): string {
  // A key that is present but undefined has to go, or the spread below would overwrite the default
  // with it. A null stays.
  const given = Object.fromEntries(Object.entries(place).filter(([, value]) => value !== undefined))
  const filled = { issue: 'undefined', edition: 'undefined', ...EMPTY, ...given }
  const title = asSegment(filled.title)
  // Article 12 with the title 'A/B' becomes '12:A|B', and without a title '12'.
  const titled = title ? `${filled.article}:${title}` : String(filled.article)
  // The escaped title replaces the given one, so the gallery's path gets it without slashes. An
  // unknown type finds no function and ends as an empty text.
  const path = PATHS.get(type)?.({ ...filled, device: gaBreakout(), title, titled })
  return path ? `/${path.join('/')}` : ''
}

/**
 * The slash separates the segments of a path, so one within a text would add a segment:
 * 'Arts/Music' becomes 'Arts|Music'.
 */
export function asSegment(text: string): string {
  return text.replaceAll('/', '|')
}
