/** What goes with each report to Adobe: the properties that the paper has listed, filled in from report, reader and setup. */
import type { AdobeAnalyticsConfig } from '../../config/trackers/AdobeAnalyticsConfig'
import { getActivePSetup } from '../../core/Services'
import { StringUtils } from '../../utils/StringUtils'
import { analyticsEventTypes, analyticsScreenTypes, FolivoxArticleModes } from '../analyticsNames'
import { type Replacement, type Report, replaceCustomDimensionsPlaceholders } from '../customDimensions'

const { SCROLLED, ZOOM, READ, INDEX, SECTION_INDEX, OPTIONSPAGE, SHARE } = analyticsScreenTypes

/**
 * Undefined or null means that the rule has nothing to say. An empty string counts as an answer
 * and is kept.
 */
type Rule = (params: Report, config: AdobeAnalyticsConfig) => unknown

/** A word that has no value here keeps the one that it has for all trackers. */
const VALUES = new Map<string, Rule>([
  [
    'section',
    ({ isFirstPage, section }, { firstPageSectionPrefix: prefix }) =>
      isFirstPage && prefix ? `${prefix}${section ?? ''}` : undefined,
  ],
  ['deviceType', (_, { deviceType }) => deviceType],
  [
    'userType',
    (_, { userTypeSubscriber, userTypeUnknown }) =>
      getActivePSetup().loginStatus?.VMUID ? userTypeSubscriber : userTypeUnknown,
  ],
  ['medium', mediumOf],
  ['contentType', contentTypeOf],
  ['editionType', (_, { editionType }) => editionType],
])

/** "eu12" is the twelfth of what the paper's server tells of its reader. */
const EXTRA_USER_INFO = /eu(\d+)/

/**
 * Gives the filled-in properties by name, or nothing at all for a paper without a configuration.
 * Properties with an empty template are left out. The extra user info is awaited once, before the
 * templates are filled, because a replacement has to answer at once.
 */
export async function getContextData(params: Report): Promise<Record<string, string>> {
  const { adobeAnalyticsConfig: config, loginStatus } = getActivePSetup()
  if (!config) return {}
  const extraUserInfo = (await loginStatus?.getExtraUserInfo()) ?? {}
  // "$platform" is the device's system.
  const { platform, ...others } = params
  // For a share, `platform` names where the article went: it moves to `socialPlatform`, or it
  // would be taken for the device's system. Other reports pass unchanged.
  const report = params.action === SHARE ? { ...others, socialPlatform: platform } : params

  const replacement: Replacement = (name, value) => {
    const [, number = ''] = name.match(EXTRA_USER_INFO) ?? []
    // The rule comes first, then the reader's info, then the common value. "eu12" has no rule and
    // looks up "12"; if that is missing or empty, `value` stays.
    return VALUES.get(name)?.(report, config) ?? (extraUserInfo[number] || value)
  }
  const properties = Object.entries(StringUtils.parseQuerystring(config.propsList))
  return Object.fromEntries(
    properties
      .filter(([, template]) => template !== '')
      .map(([name, template]) => [
        name,
        replaceCustomDimensionsPlaceholders(template, report, false, replacement),
      ]),
  )
}

function mediumOf(
  { action, category, mode, isZoomed }: Report,
  { printMedium, digitalMedium, zoomedMediumSuffix }: AdobeAnalyticsConfig,
): string | undefined {
  switch (action) {
    case SCROLLED:
    case ZOOM:
    case INDEX:
    case SECTION_INDEX:
      // With "print" and the suffix "-zoomed", a zoom gives "print-zoomed", and so does scrolling
      // on a zoomed page. An index stays "print" even if the report says `isZoomed`.
      return action === ZOOM || (action === SCROLLED && isZoomed)
        ? printMedium + zoomedMediumSuffix
        : printMedium
    case READ:
      return mode === FolivoxArticleModes.GRAPHIC ? printMedium : digitalMedium
    case OPTIONSPAGE:
      // Leaves the word to its common value, as the options page is neither print nor digital.
      return undefined
    default:
      return category === analyticsEventTypes.TOGGLE_TO_PRINT ? printMedium : digitalMedium
  }
}

/**
 * The first page has a type of its own, but only for scrolling and zooming; an article read from
 * it is still an article. Actions that aren't listed give undefined, and so the common value.
 */
function contentTypeOf({ action, isFirstPage }: Report, config: AdobeAnalyticsConfig): string | undefined {
  const page = isFirstPage ? config.firstPageContentType : config.pageContentType
  const types = new Map<unknown, string>([
    [SCROLLED, page],
    [ZOOM, page],
    [READ, config.articleContentType],
    [INDEX, config.indexContentType],
    [SECTION_INDEX, config.indexContentType],
    [OPTIONSPAGE, config.optionspageContentType],
  ])
  return types.get(action)
}
