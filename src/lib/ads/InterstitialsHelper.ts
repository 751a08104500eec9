/** Brings notices to the screen once they are due: as pages over the app, or as advertisements of a network. */
import type { ReactElement } from 'react'
import type { Page } from '../store/model/Page'
import { NetworkUtils } from '../utils/NetworkUtils'
import { PromiseTimeout } from '../utils/PromiseTimeout'
import { getAdsConfig } from './AdsConfig'
import { adViews } from './adViews'
import type { NoticeAdOverPageModel } from './notices/NoticeAdOverPageModel'
import type { NoticeFullscreen } from './notices/NoticeFullscreen'
import { ScreenCover } from './notices/ScreenCover'

export type NoticeTimer = ReturnType<typeof setTimeout>
/** Gets the timer of a notice that waits, so that whoever has asked for it can end it. */
export type TimerCallback = (timer: NoticeTimer) => void

export class InterstitialsHelper {
  static #nativeCover?: ScreenCover
  /** The system shows one over the app, which looks to the app as if the reader had left it. */
  static get showingNativeInterstitial(): boolean {
    return InterstitialsHelper.#nativeCover !== undefined
  }
  static set showingNativeInterstitial(isShowing: boolean) {
    InterstitialsHelper.#nativeCover?.end()
    InterstitialsHelper.#nativeCover = isShowing ? new ScreenCover() : undefined
    InterstitialsHelper.#nativeCover?.open()
  }

  /** For which a notice was looked up last. */
  static #pagesInView: readonly Page[] = []
  /**
   * Until the reader goes on; undefined once he has closed it. A turned device draws the pages under them anew, and brings back
   * only what was open.
   */
  static readonly #overPages = new Map<Page, NoticeAdOverPageModel | undefined>()

  /** They wait for their time, or the paper is asked for them. */
  static readonly #coming = new Map<NoticeTimer | undefined, ScreenCover | undefined>()

  static resetTimer(timer?: NoticeTimer): void {
    clearTimeout(timer)
    InterstitialsHelper.#coming.get(timer)?.end()
    InterstitialsHelper.#coming.delete(timer)
  }

  /** The notice that greets the reader. */
  static getPrestitial(onTimer?: TimerCallback): void {
    const notice = getAdsConfig().getPrestitial()
    if (notice) InterstitialsHelper.getComponentFromModel(notice, onTimer)
  }

  /** The notice that is due between two articles of the news. */
  static getInterstitial(onTimer?: TimerCallback): void {
    const notice = getAdsConfig().getInterstitial()
    if (notice) InterstitialsHelper.getComponentFromModel(notice, onTimer)
  }

  /**
   * The notice that is due over a page; it calls back when it has opened and closed. It waits until no other one covers the
   * page. Its turn comes another time when nobody wants it any more by then.
   */
  static async getAdOverPage(
    page: Page | undefined,
    onOpen: () => void,
    onClose: () => void,
    isWanted: () => boolean,
  ): Promise<ReactElement | undefined> {
    if (page && InterstitialsHelper.#overPages.has(page)) {
      const open = InterstitialsHelper.#overPages.get(page)
      return open && adViews.getNotice?.(open, onOpen, onClose)
    }
    const findNotice = () => page && getAdsConfig().getAdOverPage({ page: page.getShownPage() })
    const due = findNotice()
    if (!due) return undefined
    await new Promise(resolve => setTimeout(resolve, due.getTimeToShowFirst()))
    await ScreenCover.untilNone()
    if (!(await mayShow(due))) return undefined
    // Its rules may have come anew.
    const notice = findNotice()
    if (!page || !notice || !isWanted()) return undefined
    // Only until the next start: no other notice takes its place meanwhile.
    notice.setCoolDown(Date.now())
    InterstitialsHelper.#overPages.set(page, notice)
    return adViews.getNotice?.(notice, onOpen, onClose)
  }

  static hasAdOverPage(page: Page): boolean {
    return InterstitialsHelper.#overPages.get(page) !== undefined
  }

  static endAdOverPage(page: Page): void {
    InterstitialsHelper.#overPages.set(page, undefined)
  }

  /**
   * Shows a notice that is due between the pages which the reader sees now and those before them. He hasn't gone on as long as
   * he still sees one of them, after a swipe that springs back as after a turn of the device.
   */
  static getInterstitialEpaper(
    pages: readonly Page[] | undefined,
    prevPages: readonly Page[] = [],
    isLastPage = false,
  ): void {
    if (!pages) return
    const before = InterstitialsHelper.#pagesInView
    InterstitialsHelper.#pagesInView = pages
    if (pages.some(page => before.includes(page))) return
    InterstitialsHelper.#overPages.clear()
    const notice = getAdsConfig().getInterstitialEpaper({ pages, prevPages, isLastPage })
    if (notice) InterstitialsHelper.getComponentFromModel(notice)
  }

  static getComponentFromModel(notice: NoticeFullscreen, onTimer?: TimerCallback): void {
    if (notice.isWeb()) InterstitialsHelper.showWebComponentFromModel(notice, onTimer)
    else InterstitialsHelper.showNativeComponentFromModel(notice, onTimer)
  }

  /**
   * It counts as shown from here on, even if its page never says that it is ready. Without a network there is no page: its turn
   * comes another time.
   */
  static showWebComponentFromModel(notice: NoticeFullscreen, onTimer?: TimerCallback): void {
    const show = async () => {
      const isDue = await mayShow(notice)
      if (!InterstitialsHelper.#coming.has(timer) || !isDue) return
      adViews.showNotice?.(notice)
      getAdsConfig().setNoticeCoolDown(notice.getId(), Date.now())
    }
    const timer = InterstitialsHelper.interstitialTimeout(notice.getTimeToShowFirst(), show, onTimer)
  }

  static async showNativeComponentFromModel(
    notice: NoticeFullscreen,
    onTimer?: TimerCallback,
  ): Promise<void> {
    const asked = Date.now()
    const cover = new ScreenCover()
    // Before the app is kept on the device, a bad line can cut it off.
    const networks = await import('./notices/networkNotices').catch(() => undefined)
    await networks?.showNetworkNotice(notice, show => {
      InterstitialsHelper.handleDelay(notice, asked, () => countShowing(notice, show), onTimer)
    })
    cover.end()
  }

  /** The delay counts from the request: what took longer to load shows at once. */
  static handleDelay(
    notice: NoticeFullscreen,
    setupTime: number,
    show: () => void,
    onTimer?: TimerCallback,
  ): void {
    const rest = notice.getTimeToShowFirst() - (Date.now() - setupTime)
    if (rest <= 0) show()
    else InterstitialsHelper.interstitialTimeout(rest, show, onTimer)
  }

  static interstitialTimeout(delay: number, callback?: () => unknown, onTimer?: TimerCallback): NoticeTimer {
    const timer = setTimeout(async () => {
      await callback?.()
      InterstitialsHelper.resetTimer(timer)
    }, delay)
    const cover = () => InterstitialsHelper.#coming.set(timer, new ScreenCover())
    if (delay <= SOON) cover()
    else {
      InterstitialsHelper.#coming.set(timer, undefined)
      setTimeout(() => InterstitialsHelper.#coming.has(timer) && cover(), delay - SOON)
    }
    onTimer?.(timer)
    return timer
  }
}

/** Milliseconds before one is due. What has opened until then can be seen, what comes later waits. */
const SOON = 5000
/** Milliseconds for the paper's server to say that it still has the notice: later he is in the midst of reading. */
const PATIENCE = 3000

async function mayShow(notice: NoticeFullscreen): Promise<boolean> {
  const isPossible = () => NetworkUtils.isOnline() && !getAdsConfig().isUserAdDisabled()
  const isThere = () => PromiseTimeout(getAdsConfig().hasNotice(notice.getId()), PATIENCE).catch(() => false)
  return isPossible() && (await isThere()) && isPossible()
}

function countShowing(notice: NoticeFullscreen, show: (onClosed: () => void) => void): void {
  if (getAdsConfig().isUserAdDisabled()) return
  InterstitialsHelper.showingNativeInterstitial = true
  show(() => {
    InterstitialsHelper.showingNativeInterstitial = false
  })
  getAdsConfig().setNoticeCoolDown(notice.getId(), Date.now())
  notice.incrementIndex()
}
