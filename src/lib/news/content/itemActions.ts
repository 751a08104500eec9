/** What the news' items can do when they are pressed, and the marks that they bear, by the names that the papers' servers use. */
import { PlatformUtils } from '../../utils/PlatformUtils'

export type ItemAction = {
  action?: string
  /** To open, of a link to a category. */
  category?: string
  /** To open, of an outside link. */
  url?: string
  issue?: string
  edition?: string
  /** The address of a picture that stands for the action. */
  icon?: string
}

export const ACTION_OPEN_GALLERY = 'openGallery'
export const ACTION_LOAD_EXTERNAL_URL = 'loadExternalURL'
export const ACTION_LINK_TO_CATEGORY = 'link_to_category'
export const ACTION_OPEN_E_EDITION = 'openEedition'
export const ACTION_SHARE = 'share'
export const ACTION_SAVE_FOR_LATER = 'saveForLater'
export const ACTION_LIVE_STREAM = 'isLiveStream'
export const ACTION_HTML5_STREAM = 'isHtml5VideoStream'

/** Those that lists joined by commas can name. */
export const ACTIONS: readonly string[] = [
  ACTION_OPEN_GALLERY,
  ACTION_LOAD_EXTERNAL_URL,
  ACTION_LINK_TO_CATEGORY,
  ACTION_OPEN_E_EDITION,
  ACTION_SHARE,
  ACTION_SAVE_FOR_LATER,
  ACTION_LIVE_STREAM,
]

export const PROPERTY_HIDE_DATE = '<hideDate>'
export const PROPERTY_PREMIUM_ARTICLE = 'premiumArticle'
export const PROPERTY_DISABLE_OPEN_IMAGE = '<disable_open_image>'
export const PROPERTY_DISABLE_COLUMNIZER = 'disableColumnizer'
export const PROPERTY_LOAD_URL_IN_ARTICLE = 'loadUrlInArticle'
export const PROPERTY_LOAD_NATIVE_AD = 'loadNativeAd'
export const PROPERTY_HIDE_ITEM_IN_FULL_SCREEN = 'hideItemInFullScreen'
export const PROPERTY_HIDE_IMAGE_IN_CARD_MODE = 'hideImageInCardMode'
export const PROPERTY_HIDE_SUMMARY_IN_CARD_MODE = 'hideSummaryInCardMode'
export const PROPERTY_TITLE_ON_IMAGE_IN_CARD_MODE = 'titleOnImageInCardMode'
export const PROPERTY_IS_SCHEDULE = 'isSchedule'
/** The article reader passes it over. */
export const PROPERTY_NOT_CLICKABLE = 'notClickable'
/** A link to a category without a picture borrows that of its newest text. */
export const PROPERTY_LATEST_ARTICLE_IMAGE = 'latestArticleImage'

/** Those that lists joined by commas can name. */
export const PROPERTIES: readonly string[] = [
  PROPERTY_HIDE_DATE,
  PROPERTY_PREMIUM_ARTICLE,
  PROPERTY_DISABLE_OPEN_IMAGE,
  PROPERTY_DISABLE_COLUMNIZER,
  PROPERTY_LOAD_URL_IN_ARTICLE,
  PROPERTY_LOAD_NATIVE_AD,
  PROPERTY_HIDE_ITEM_IN_FULL_SCREEN,
  PROPERTY_HIDE_IMAGE_IN_CARD_MODE,
  PROPERTY_HIDE_SUMMARY_IN_CARD_MODE,
  PROPERTY_TITLE_ON_IMAGE_IN_CARD_MODE,
  PROPERTY_IS_SCHEDULE,
  PROPERTY_NOT_CLICKABLE,
]

export const hasActionOpenGallery = isAction(ACTION_OPEN_GALLERY)
export const hasActionOpenLinkToCategory = isAction(ACTION_LINK_TO_CATEGORY)
export const hasActionLiveStream = isAction(ACTION_LIVE_STREAM)
export const hasActionHtml5Stream = isAction(ACTION_HTML5_STREAM)

export const hasPropertyHideDate = holds(PROPERTY_HIDE_DATE)
export const hasPropertyPremiumArticle = holds(PROPERTY_PREMIUM_ARTICLE)
export const hasPropertyDisableColumnizer = holds(PROPERTY_DISABLE_COLUMNIZER)
export const hasPropertyLoadUrlInArticle = holds(PROPERTY_LOAD_URL_IN_ARTICLE)
export const hasPropertyLoadNativeAd = holds(PROPERTY_LOAD_NATIVE_AD)
export const hasPropertyHideImageInCardMode = holds(PROPERTY_HIDE_IMAGE_IN_CARD_MODE)
export const hasPropertyHideSummaryInCardMode = holds(PROPERTY_HIDE_SUMMARY_IN_CARD_MODE)
export const hasPropertyTitleOnImageInCardMode = holds(PROPERTY_TITLE_ON_IMAGE_IN_CARD_MODE)
export const hasPropertyIsSchedule = holds(PROPERTY_IS_SCHEDULE)
export const hasPropertyNotClickable = holds(PROPERTY_NOT_CLICKABLE)
export const hasPropertyLatestArticleImage = holds(PROPERTY_LATEST_ARTICLE_IMAGE)

export function hasPropertyLoadNativeAdProvider(
  properties: readonly string[] | undefined,
  provider: string,
): boolean {
  return holds(`${PROPERTY_LOAD_NATIVE_AD}-${provider}`)(properties)
}

/** False when the item is meant for the other system. Only the first mark of a system counts. */
export function hasPropertyOS(properties: readonly string[] = []): boolean {
  const [system] = properties.flatMap(property => property.match(/os-([a-z]+)/i)?.[1] ?? [])
  return system === undefined || system === (PlatformUtils.isIOS() ? 'ios' : 'android')
}

function isAction(name: string) {
  return (item?: ItemAction): boolean => item?.action === name
}

function holds(name: string) {
  return (properties?: readonly string[]): boolean => properties?.includes(name) ?? false
}
