/** The notices of the paper that is being read, and which of them is due. */
import type { AppSide } from '../../core/LiveConfig'
import { LiveConfig } from '../../core/LiveConfig'
import type { PSetup } from '../../core/Services'
import { DeviceUtils } from '../../utils/DeviceUtils'
import { isRecord, isYes } from '../../utils/json'
import { PlatformUtils } from '../../utils/PlatformUtils'
import { InStoryAdType } from '../InStoryAd'
import { type NoticeType, types, values } from '../NoticeValues'
import { KEYS, type Notice, type NoticeJson } from './Notice'
import { NoticeAdOverPageModel } from './NoticeAdOverPageModel'
import { NoticeFullscreen } from './NoticeFullscreen'
import { NoticeHelper } from './NoticeHelper'
import { NoticeInstoryAdModel } from './NoticeInstoryAdModel'
import { NoticeInterstitialModel } from './NoticeInterstitialModel'
import { NoticePrestitialModel } from './NoticePrestitialModel'
import { getNoticeBaseURI } from './NoticeService'

/** What each lookup gives. */
export type NoticeOf = {
  [types.prestitial]: NoticePrestitialModel
  [types.interstitial]: NoticeInterstitialModel
  [types.adOverPage]: NoticeAdOverPageModel
  [types.instoryAd]: NoticeInstoryAdModel
}
export type NoticeKind = keyof NoticeOf

type NoticeClass = new (number: string, json: NoticeJson) => Notice

const CLASSES: { [Type in NoticeType]?: NoticeClass } = {
  [types.prestitial]: NoticePrestitialModel,
  [types.interstitial]: NoticeInterstitialModel,
  [types.adOverPage]: NoticeAdOverPageModel,
  [types.instoryAd]: NoticeInstoryAdModel,
}

const IN_STORY: readonly unknown[] = Object.values(InStoryAdType).flat()

export class NoticesManager {
  /** In the order of the paper's own list. Missing until they are read. */
  notices?: Notice[]

  /** The paper, and its list as it came. */
  constructor(
    readonly setup: PSetup,
    readonly json?: unknown,
  ) {}

  /** Those that are read already can be looked up meanwhile. */
  async parse(): Promise<void> {
    const notices: Notice[] = []
    this.notices = notices
    for (const [key, json] of Object.entries(isRecord(this.json) ? this.json : {})) {
      const [, number] = key.split('_')
      if (number === undefined || !isRecord(json) || isYes(json[KEYS.IS_DISABLED])) continue
      const Kind = this.#kindOf(json)
      if (!Kind) continue
      const notice = new Kind(number, json)
      notice.setUri(this.getUriFromNotice(notice))
      if (notice instanceof NoticeFullscreen) notice.setCoolDown(await this.getCoolDown(number))
      notices.push(notice)
    }
  }

  /** Rules that have come anew don't change what the reader has seen since the start. */
  continueFrom(before: NoticesManager): void {
    for (const notice of this.notices ?? []) {
      const known = before.getNoticeById(notice.getId())
      if (!known) continue
      notice.index = known.index
      if (!(notice instanceof NoticeFullscreen && known instanceof NoticeFullscreen)) continue
      notice.setCoolDown(Math.max(notice.getCoolDown(), known.getCoolDown()))
      notice.setCallsCount(known.getCallsCount())
    }
  }

  getCoolDown(id: string | number): Promise<number | undefined> {
    return NoticeHelper.getCoolDown(this.setup, id)
  }
  /** The next start knows it too. */
  setCoolDown(id: number, timestamp: number): void {
    const notice = this.getNoticeById(id)
    if (notice instanceof NoticeFullscreen) notice.setCoolDown(timestamp)
    NoticeHelper.setCoolDown(this.setup, id, timestamp)
  }

  getNoticeById(id: number): Notice | undefined {
    return this.notices?.find(notice => notice.getId() === id)
  }

  /** The first one that is due. Asking counts, for those that show every so many times. */
  getNoticeByType<Kind extends NoticeKind>(
    type: Kind,
    config?: object,
    appSide?: AppSide,
  ): NoticeOf[Kind] | undefined {
    try {
      return this.isEmpty()
        ? undefined
        : this.getNotices(type, appSide).find((notice: Notice) => notice.validate(config))
    } catch {
      return undefined
    }
  }

  /** All that are meant for this side of the app and this device, held as it is. */
  getNotices<Kind extends NoticeKind>(type: Kind, appSide?: AppSide): NoticeOf[Kind][] {
    const [side, device] = [this.getAppSideKey(appSide), this.getDeviceKey()]
    if (!this.notices) throw new Error('notices are not initialized or empty')
    const Kind = CLASSES[type]
    if (!Kind) throw new Error(`the type is not managed: ${type}`)
    return this.notices.filter(
      (notice): notice is NoticeOf[Kind] => notice instanceof Kind && notice.isValid(side, device),
    )
  }

  /** Empty for an advertisement of a network. */
  getUriFromNotice(notice: Notice): string {
    if (!notice.isWeb()) return ''
    return (notice.isUseCustomUrl() && notice.getCustomUrl()) || getNoticeBaseURI(this.setup)
  }

  getDeviceKey(): string {
    const device = PlatformUtils.isTablet() ? 'tablet' : 'phone'
    const orientation = DeviceUtils.getScreenDimensions().isPortrait ? 'Portrait' : 'Landscape'
    return `is_device_${device}${orientation}_${PlatformUtils.isIOS() ? 'Apple' : 'Android'}`
  }
  getAppSideKey(appSide?: AppSide): string {
    return LiveConfig.isEpaperSide(appSide ?? 'rss')
      ? KEYS.DISPLAY_ON_APP_TYPE_NEWSPAPER
      : KEYS.DISPLAY_ON_APP_TYPE_FEEDORA
  }

  // What a notice is

  isPrestitial(json: NoticeJson): boolean {
    return isBetweenPages(json) && numberIn(json[KEYS.TIME_TO_SHOW_FIRST]) >= 0
  }
  isInterstitial(json: NoticeJson): boolean {
    const { SHOW_AFTER_X_ARTICLES, SHOW_AFTER_SECTION, SHOW_AFTER_PAGE, TIME_TO_SHOW_FIRST } = KEYS
    const hasRule =
      numberIn(json[SHOW_AFTER_X_ARTICLES]) >= 0 || !!json[SHOW_AFTER_SECTION] || !!json[SHOW_AFTER_PAGE]
    return isBetweenPages(json) && hasRule && Number.isNaN(numberIn(json[TIME_TO_SHOW_FIRST]))
  }
  isAdOverPage(json: NoticeJson): boolean {
    return isBetweenPages(json) && json[KEYS.SHOW_OVER_PAGE] != null
  }
  isInstoryAd(json: NoticeJson): boolean {
    const type = json[KEYS.TYPE]
    const isWanted = type !== values.type.bottom || isYes(json[KEYS.DISPLAY_ON_APP_TYPE_NEWSPAPER])
    return IN_STORY.includes(type) && isWanted
  }

  isEmpty(): boolean {
    return !this.notices?.length
  }

  #kindOf(json: NoticeJson): NoticeClass | undefined {
    if (this.isAdOverPage(json)) return NoticeAdOverPageModel
    if (this.isInterstitial(json)) return NoticeInterstitialModel
    if (this.isInstoryAd(json)) return NoticeInstoryAdModel
    return this.isPrestitial(json) ? NoticePrestitialModel : undefined
  }
}

const isBetweenPages = (json: NoticeJson) => json[KEYS.TYPE] === values.type.between_pages

/** The whole value has to be one; an empty text is 0. */
const numberIn = (value: unknown) =>
  typeof value === 'object' && value !== null ? Number.NaN : Number(value)
