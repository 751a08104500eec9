/**
 * What a paper wants to know with each report, as it has written it down in its setup: "device=$deviceType&issue=$issue".
 * Words after "$" are filled in from the report, and from what the app knows of device, reader and paper.
 */
import { LoginStatus } from '../config/LoginStatus'
import { app } from '../core/AppValues'
import { LiveConfig } from '../core/LiveConfig'
import { getActivePSetup } from '../core/Services'
import { FolivoxUtils } from '../store/FolivoxUtils'
import { DateUtils } from '../utils/DateUtils'
import { DeviceUtils } from '../utils/DeviceUtils'
import { NetworkUtils } from '../utils/NetworkUtils'
import { PlatformUtils } from '../utils/PlatformUtils'
import { StringUtils } from '../utils/StringUtils'
import type { QueryMap } from '../utils/strings/addresses'
import { analyticsScreenTypes } from './analyticsNames'
import { gaBreakout } from './screenPaths'

export type Report = Record<string, unknown>
/** Gets what stands in a word's place otherwise. */
export type Replacement = (name: string, value: unknown, params: Report) => unknown

const PLACEHOLDER = /\$([A-Za-z\d]+)/g
const ISSUE_FORM = 'YYYYMMDD'
const MONTH_LENGTH = 'YYYYMM'.length
const MACHINE_ID_LENGTH = 6

/** The app's name on its news side, as the trackers know it. */
const NEWS_SIDE = 'Feedora'

/** Without a value of its own, a word stands for the report's value of that name. */
const VALUES = new Map<string, (params: Report) => unknown>([
  ['device', () => PlatformUtils.model],
  ['deviceType', gaBreakout],
  ['deviceCategory', () => (PlatformUtils.isTablet() ? 'Tablet' : 'Phone')],
  ['platform', () => (PlatformUtils.isAndroid() ? 'Android' : 'iOS')],
  ['os', systemText],
  ['domain', () => NetworkUtils.addDefaultProtocol(getActivePSetup().machine ?? '')],
  ['appVersion', () => DeviceUtils.getAppVersion()],
  ['appName', () => app.appName],
  ['appSide', () => (LiveConfig.isRssSide() ? NEWS_SIDE : LiveConfig.getAppSide())],
  ['paperName', () => getActivePSetup().paperName],
  ['issueYear', ({ issue }) => (issue ? String(issue).slice(0, 4) : undefined)],
  ['issueMonth', ({ issue }) => (issue ? String(issue).slice(4, MONTH_LENGTH) : undefined)],
  ['issueDate', ({ issue }) => (hasDay(issue) ? issue.slice(MONTH_LENGTH) : undefined)],
  ['daysAgo', ({ issue }) => (hasDay(issue) ? daysAgo(issue) : undefined)],
  ['articleId', ({ article_id }) => article_id ?? ''],
  ['extId', () => getActivePSetup().loginStatus?.extid],
  ['VMUID', readerId],
  ['machineId', () => app.machineId?.slice(-MACHINE_ID_LENGTH) || undefined],
  ['title', title],
  ['ePaperAccess', () => (LiveConfig.isRssSide() ? undefined : epaperAccess())],
])

export function replaceCustomDimensionsPlaceholders(
  value: string,
  params: Report = {},
  encodeValue = false,
  customReplacement?: Replacement,
): string {
  return value.replace(PLACEHOLDER, (_, name: string) => {
    const known = VALUES.get(name)?.(params) ?? params[name]
    const final = (customReplacement ? customReplacement(name, known, params) : known) ?? ''
    return encodeValue ? StringUtils.encodeURIComponent(String(final)) : String(final)
  })
}

/** By their numbers: "dimension3=$issue" gives the issue under 3. */
export function parseCustomDimensionsString(rawCustomDimensions = '', params: Report = {}): QueryMap {
  const dimensions = Object.entries(fillQuery(rawCustomDimensions, params))
  return Object.fromEntries(dimensions.map(([name, value]) => [name.replace('dimension', ''), value]))
}

/** By the paper's own names. */
export function mapParamsToFirebaseCustomDimensions(params: Report = {}): QueryMap {
  const dimensions = Object.entries(fillQuery(getActivePSetup().firebaseAnalyticsCustomDimensions, params))
  return Object.fromEntries(dimensions.filter(([, value]) => value !== ''))
}

/** The values may hold all that has a meaning in a query. */
export function fillQuery(template: string, params: Report, customReplacement?: Replacement): QueryMap {
  if (!template) return {}
  return StringUtils.parseQuerystring(
    replaceCustomDimensionsPlaceholders(template, params, true, customReplacement),
  )
}

export function systemText(): string {
  return `${PlatformUtils.getSystemName()} ${PlatformUtils.getSystemVersion()}`
}

function hasDay(issue: unknown): issue is string {
  return typeof issue === 'string' && issue.length > MONTH_LENGTH
}

/** "-1" for yesterday's issue; empty for today's. */
function daysAgo(issue: string): string {
  const today = DateUtils.toDate(DateUtils.getTodayString(ISSUE_FORM), ISSUE_FORM)
  // Days differ in length where clocks are changed.
  const days = Math.round((+today - +DateUtils.toDate(issue, ISSUE_FORM)) / DateUtils.DAY_IN_MILLS)
  return days > 0 ? String(-days) : ''
}

function readerId(): unknown {
  const VMUID = getActivePSetup().loginStatus?.VMUID
  return LoginStatus.isValidVMUID(VMUID) ? VMUID : undefined
}

/** What isn't an article is named by its kind. */
function title({ action, type, gallery_id, title }: Report): unknown {
  if (action === analyticsScreenTypes.READ && type && String(type).toLowerCase() !== 'editorial') return type
  return (action === analyticsScreenTypes.GALLERY && gallery_id) || title
}

function epaperAccess(): string {
  const { mainpSetup = '' } = FolivoxUtils.parseXpSetup(getActivePSetup().fileSource?.dbDownloadPSetup ?? '')
  if (mainpSetup.endsWith('_preview')) return 'ePaper-preview'
  return mainpSetup.endsWith('_issuedemo') ? 'ePaper-demo' : 'ePaper'
}
