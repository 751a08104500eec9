/**
 * Makes an operation of each thing that the printed edition tells of. What is on the screen goes with all of them. An
 * operation never fails: its callers are in the midst of their work.
 */
import { codeOnServer } from '../../config/paperCodes'
import type { Edition } from '../../store/model/Edition'
import type { EPaperArticle } from '../../store/model/EPaperArticle'
import type { Page } from '../../store/model/Page'
import { PageUtils } from '../../store/model/PageUtils'
import { Logger } from '../../utils/Logger'
import { StringUtils } from '../../utils/StringUtils'
import {
  trackCustomFirebaseEvent,
  trackCustomFirebaseScreen,
  trackEvent,
  trackRempAccount,
  trackScreen,
} from '../Analytics'
import { mapParamsToFirebaseCustomDimensions, type Report } from '../customDimensions'
import { gaBreakout, getScreenString } from '../screenPaths'
import { type FolivoxAnalyticsParams, screenKinds, screenMapping } from './screenMapping'
import { trackSessionAction } from './sessionEvents'

export type Place = [edition: Edition | undefined, page?: Page, article?: EPaperArticle]

type Screen = {
  place?: Place
  /** What its path has beside issue, edition and page. */
  path?: Parameters<typeof getScreenString>[0]
  params?: Report
  /** The article or page that counts as read. */
  remp?: string | number
}

type Deed = {
  /** For all trackers; the others are for those of Firebase. */
  event?: Report
  firebaseScreen?: Parameters<typeof trackCustomFirebaseScreen>
  /** `about` is what the paper's dimensions are filled from. */
  firebaseEvent?: { name: string; values?: Report; about: Report }
  session?: { name: string; params: Report }
}

/** Something is seen or opened. The kinds tell the event, what it needs, and the screen's name. */
export function show<Values extends unknown[]>(
  type: keyof typeof screenKinds,
  describe: (...values: Values) => Screen,
): (...values: Values) => void {
  return unfailing((...values) => {
    const { place: [edition, page] = [undefined], path, params, remp } = describe(...values)
    const defaults = getFolivoxAnalyticsDefaultParams(edition, page)
    const screen = getScreenString({
      type,
      issue: edition?.getIssue(),
      edition: StringUtils.decodeHTML(edition?.getEdition()),
      page: defaults.page,
      ...path,
    })
    const { event } = screenKinds[type]
    const counted = remp === undefined ? {} : { remp: StringUtils.encodeURIComponent(String(remp)) }
    sendFolivoxAnalytics({ ...defaults, event, action: type, screen, ...counted, ...params })
  })
}

function sendFolivoxAnalytics(params: FolivoxAnalyticsParams): void {
  const { screen, event, firebaseScreenView, remp } = screenMapping(params)
  if (firebaseScreenView) trackCustomFirebaseScreen(firebaseScreenView, screen, params)
  if (event) trackCustomFirebaseEvent(event)
  trackScreen(screen, params)
  if (event) trackSessionAction(event.customEvent, params)
  if (remp) trackRempAccount(remp)
}

/** The reader does something. */
export function act<Values extends unknown[]>(
  describe: (...values: Values) => Deed,
): (...values: Values) => void {
  return unfailing((...values) => {
    const { event, firebaseScreen, firebaseEvent, session } = describe(...values)
    if (event) trackEvent(event)
    if (firebaseScreen) trackCustomFirebaseScreen(...firebaseScreen)
    if (firebaseEvent) {
      const { name, values, about } = firebaseEvent
      const customParams = { ...values, ...mapParamsToFirebaseCustomDimensions(about) }
      trackCustomFirebaseEvent({ customEvent: name, customParams })
    }
    if (session) trackSessionAction(session.name, session.params)
  })
}

export function unfailing<Values extends unknown[]>(
  tell: (...values: Values) => void,
): (...values: Values) => void {
  return (...values) => {
    try {
      tell(...values)
    } catch (error) {
      Logger.debug('Nobody is told what the reader does:', error)
    }
  }
}

export function getFolivoxAnalyticsDefaultParams(
  edition?: Edition,
  page?: Page,
): {
  paper?: string
  issue?: string
  edition?: string
  page?: string
  section?: string
  isFirstPage?: boolean
} {
  if (!edition) return {}
  const issue = {
    paper: codeOnServer(edition.getPaper()),
    issue: edition.getIssue(),
    edition: edition.getEdition(),
  }
  if (!page) return issue
  const first = edition.getFirstPage()
  return {
    ...issue,
    page: PageUtils.removeZerosFromPageNumber(page.getPage()),
    section: page.getSection(),
    isFirstPage: first !== undefined && PageUtils.comparePages(page, first),
  }
}

/** The device and the app's side, then what is on the screen. */
export function commonParams(...[edition, page]: Place): Report {
  return { device: gaBreakout(), appMode: 'ePaper', ...getFolivoxAnalyticsDefaultParams(edition, page) }
}

export function articleParams(...[edition, page, article]: Place): Report {
  return { type: article?.getType() ?? '', title: titleOf(article), ...commonParams(edition, page) }
}

/** What isn't a text is named by its kind. One without a kind has no title. */
export function titleOf(article: EPaperArticle | undefined): string | undefined {
  if (!article) return ''
  const type = article.getType()
  return type.toLowerCase() === 'editorial'
    ? StringUtils.decodeURIComponent(article.getTitle())
    : type || undefined
}
