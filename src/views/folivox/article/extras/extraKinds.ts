/** What each kind of extra looks like, and which readers see it. */
import { URL_TYPES } from '../../../../lib/config/paperSetupConstants'
import { getActivePSetup } from '../../../../lib/core/Services'
import { ApplicationManager } from '../../../../lib/store/ApplicationManager'
import type { Edition } from '../../../../lib/store/model/Edition'
import { type ExtraLink, PageExtraType } from '../../../../lib/store/model/ExtraLink'
import { PageUtils } from '../../../../lib/store/model/PageUtils'
import { StringUtils } from '../../../../lib/utils/StringUtils'

type Kind = {
  /** Without one it is a rectangle, or a marker of its own. */
  icon?: string
  /** Papers can keep such links out of their pages. */
  isLink?: true
  /** Papers can keep these for readers with a login. */
  isForMembers?: true
}

const { MAIL, URL, PAGE, PHONE, EXTERNAL_URL, GALLERY } = PageExtraType
const { VIDEO, VIDEO_WEB, BRIGHT_COVE, YOUTUBE } = PageExtraType
const FILM: Kind = { icon: 'cinema2.png', isForMembers: true }

/** All others are plain rectangles that everybody sees. */
const KINDS: Record<string, Kind | undefined> = {
  [MAIL]: { isLink: true, isForMembers: true },
  [URL]: { isLink: true, isForMembers: true },
  [PAGE]: { isLink: true },
  [PHONE]: { isLink: true },
  [VIDEO]: FILM,
  [VIDEO_WEB]: FILM,
  [BRIGHT_COVE]: FILM,
  [YOUTUBE]: FILM,
  [GALLERY]: { icon: 'camera.png', isForMembers: true },
  [EXTERNAL_URL]: { icon: 'go.png', isForMembers: true },
}

const kindOf = (type: string): Kind => (Object.hasOwn(KINDS, type) && KINDS[type]) || {}

export function getExtraIconByType(type: string): string | undefined {
  const { icon } = kindOf(type)
  return icon && `${ApplicationManager.getDefaultIconsDirectory()}/${icon}`
}

/** Kinds with an icon can bring one of their own. */
export function getExtraImageUrl(extra: ExtraLink): string | undefined {
  const icon = getExtraIconByType(extra.getType())
  return icon && StringUtils.isUrl(extra.getImageURL()) ? extra.getImageURL() : icon
}

/** Filled boxes are seen at all times. */
export function extraSupportsHighlight(urlType: string): boolean {
  return urlType === URL_TYPES.UNDERLINE || urlType === URL_TYPES.NONE
}

/** By the type as it is stored. */
export function canShowExtras(type: string): boolean {
  const { showLinksHighlight, showExtrasToLoggedUsersOnly, loginStatus } = getActivePSetup()
  const { isLink, isForMembers } = kindOf(type)
  if (isLink && !showLinksHighlight) return false
  return !isForMembers || !showExtrasToLoggedUsersOnly || (loginStatus?.isLoggedIn() ?? false)
}

/** False for a way to a page that the edition lacks. */
export function isExtraValid(extra: ExtraLink | undefined, edition: Edition | undefined): boolean {
  if (extra?.getType() !== PageExtraType.PAGE) return extra !== undefined
  return PageUtils.getPageByPageNumber(edition?.getPages() ?? [], extra.getContent()) !== undefined
}
