/**
 * The lists out of the stored news: what is stored shows at once, or after a pause what is new, if that comes soon. While the
 * reader looks at a list, newer stories wait until he scrolls or asks for them: no tile moves away under the finger that is
 * about to press it.
 */
import { delay } from 'es-toolkit'
import type { ReactNode } from 'react'
import { visits } from '../../../host/animation/visits'
import { patience } from '../../../host/patience'
import { lastSignOfReader } from '../../../host/webview/ReaderTouch'
import { getAdsConfig } from '../../../lib/ads/AdsConfig'
import { EventRegister, type ListenerId } from '../../../lib/core/EventRegister'
import { strings } from '../../../lib/core/Services'
import type { Article } from '../../../lib/news/content/Article'
import { DbDownloadPriority } from '../../../lib/news/content/downloadResults'
import { newsUpdates } from '../../../lib/news/content/newsUpdates'
import { DateUtils } from '../../../lib/utils/DateUtils'
import { Logger } from '../../../lib/utils/Logger'
import { NetworkUtils } from '../../../lib/utils/NetworkUtils'
import { DatabaseHelper, type NewsUpdate } from './category/DatabaseHelper'
import { type HideRefresh, type ListState, RssBaseScreen, type RssBaseScreenProps } from './RssBaseScreen'

/** In milliseconds, after which a reader would see that nothing comes. */
const MOMENT = 50
/** In milliseconds, for which today's news are waited for after a pause. */
const PATIENCE = 2000

type Update = NewsUpdate & { forceUpdate?: boolean }

export type ShowList<Own extends object> = (list: Partial<ListState & Own>) => Promise<void>

const today = () => DateUtils.getTodayString('YYYYMMDD')

/** Lists that are alike in it have their tiles in the same places. */
const placesOf = (items: readonly Article[] = []) =>
  JSON.stringify(items.map(({ feedId, adIndex, priority }) => [feedId, adIndex, priority]))

export abstract class RssNewsScreen<
  Props extends RssBaseScreenProps = RssBaseScreenProps,
  Own extends object = object,
> extends RssBaseScreen<Props, Own> {
  /** The list was read for a reader without advertisements. */
  protected userAdDisabled = getAdsConfig().isUserAdDisabled()
  /** There are no news on the device, and none could be had. */
  #isMissing = false
  #adsListener?: ListenerId
  #endVisits?: () => void
  /** On which the list was drawn. */
  #day = ''
  /** What waits for the reader. */
  #newer?: Partial<ListState & Own>

  /** Reads the list, and hands it on to be drawn. */
  protected abstract _retrieveData(show?: ShowList<Own>): Promise<void>

  /** Resolves once it is drawn. */
  protected readonly draw: ShowList<Own> = list =>
    new Promise(resolve => {
      this.#newer = undefined
      this.#day = today()
      if (this.isScreenMounted()) this.setState(list as ListState & Own, resolve)
      else resolve()
    })

  readonly #drawUnseen: ShowList<Own> = async list => {
    const { items = [], loading, error, clearViews } = this.state
    const isLookedAt = this.hasScreenFocus() && !clearViews && !loading && !error && items.length > 0
    if (isLookedAt && placesOf(items) !== placesOf(list.items)) this.#newer = list
    else await this.draw(list)
  }

  async #drawNewer(): Promise<void> {
    if (this.#newer) await this.draw(this.#newer)
  }

  protected override onReaderScroll(): void {
    this.#drawNewer()
  }

  override componentDidMount(): void {
    super.componentDidMount()
    this.#endVisits = visits.onBegin(() => this.#comeBack())
    if (this.props.item.disableAds === '1') return
    this.#adsListener = EventRegister.on('CHANGE_ADS_VISIBILITY', ({ hideAds }) => {
      if (Boolean(hideAds) !== this.userAdDisabled) this._manageDatabase({ forceUpdate: false })
    })
  }

  override componentWillUnmount(): void {
    super.componentWillUnmount()
    this.#endVisits?.()
    EventRegister.rm(this.#adsListener)
  }

  forceUpdateCheck(): boolean {
    return newsUpdates.isDue()
  }

  protected override comeIntoView(): void {
    this.#show().catch(error => Logger.warn('The list can’t be shown:', error))
  }

  /** What is stored is mostly read within a moment: then the list is drawn once, and not first as it was. */
  async #show(): Promise<void> {
    const forceUpdate = this.forceUpdateCheck()
    const isOnline = NetworkUtils.isOnline()
    // What an article has covered he has seen just now.
    const isFirst = forceUpdate && this.state.clearViews && newsUpdates.areOfLastVisit()
    if (isOnline && isFirst) this.#limitWait()
    // Without a network nobody waits for the server.
    const beginsWithStored = isOnline && !isFirst
    const shown = beginsWithStored ? this.#showStored() : this._manageDatabase({ forceUpdate })
    await Promise.race([shown, delay(MOMENT)]).catch(() => undefined)
    if (this.hasScreenFocus()) super.comeIntoView()
    const isShown = await shown
    if (beginsWithStored && (forceUpdate || !isShown)) await this._manageDatabase({ forceUpdate })
  }

  /** Yesterday's front page makes way for today's before the reader sees it, unless that takes too long. */
  async #limitWait(): Promise<void> {
    this.setBase({ loading: true })
    await delay(PATIENCE * patience.factor)
    if (this.state.loading) await this.#showStored().catch(() => undefined)
  }

  /**
   * What is new is asked for on every return, and on a new day the list makes way for it, unless he has gone on reading. Within a
   * day it stays, with the focus and whatever plays in it.
   */
  #comeBack(): void {
    const isReading = performance.now() - lastSignOfReader() < PATIENCE
    const canWait = this.hasScreenFocus() && !this.state.error && NetworkUtils.isOnline()
    if (canWait && !isReading && this.#day !== today()) this.#limitWait()
  }

  async #showStored(): Promise<boolean> {
    const hasNews = await DatabaseHelper.rssContentDatabaseExists()
    if (hasNews) {
      this.#isMissing = false
      await this._retrieveData(this.#drawUnseen)
    }
    return hasNews
  }

  override async onRefresh(toastPriority: number, hideRefresh?: HideRefresh): Promise<void> {
    await this._manageDatabase({ forceUpdate: true, toastPriority, onAnswered: hideRefresh })
    // The app doesn't ask in the reader's name: it tells him less.
    if (toastPriority === DbDownloadPriority.LOW) await this.#drawNewer()
  }

  /** Who finds no news waits for those that are on their way, or has them sent. */
  async _manageDatabase({ forceUpdate = false, ...update }: Update): Promise<void> {
    const hasNews = await DatabaseHelper.rssContentDatabaseExists()
    if (!hasNews) this.setBase({ loading: true })
    const asksServer = forceUpdate || !hasNews || !NetworkUtils.isOnline()
    const message = asksServer ? await DatabaseHelper.update(update) : undefined

    this.#isMissing = asksServer && !(await DatabaseHelper.rssContentDatabaseExists())
    if (this.#isMissing) {
      this.setBase({ loading: false, error: true })
      return
    }
    this._displayToast(message)
    await this._retrieveData(asksServer ? this.#drawUnseen : this.draw)
  }

  override _getErrorView(): ReactNode {
    if (!this.#isMissing) return super._getErrorView()
    return this._getIconView('frown', `${strings('err_internet_connection')}\n\n${strings('retry')}`)
  }
}
