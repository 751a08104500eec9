/** The lists out of the stored news: what is stored shows at once, what is new comes after. */
import { delay } from 'es-toolkit'
import type { ReactNode } from 'react'
import { getAdsConfig } from '../../../lib/ads/AdsConfig'
import { EventRegister, type ListenerId } from '../../../lib/core/EventRegister'
import { strings } from '../../../lib/core/Services'
import { newsUpdates } from '../../../lib/news/content/newsUpdates'
import { Logger } from '../../../lib/utils/Logger'
import { NetworkUtils } from '../../../lib/utils/NetworkUtils'
import { DatabaseHelper, type NewsUpdate } from './category/DatabaseHelper'
import { type HideRefresh, RssBaseScreen, type RssBaseScreenProps } from './RssBaseScreen'

/** In milliseconds, after which a reader would see that nothing comes. */
const MOMENT = 50

type Update = NewsUpdate & { forceUpdate?: boolean }

export abstract class RssNewsScreen<
  Props extends RssBaseScreenProps = RssBaseScreenProps,
  Own extends object = object,
> extends RssBaseScreen<Props, Own> {
  /** The list was read for a reader without advertisements. */
  protected userAdDisabled = getAdsConfig().isUserAdDisabled()
  /** There are no news on the device, and none could be had. */
  #isMissing = false
  #adsListener?: ListenerId

  /** Reads the list. */
  protected abstract _retrieveData(): Promise<void>

  override componentDidMount(): void {
    super.componentDidMount()
    if (this.props.item.disableAds === '1') return
    this.#adsListener = EventRegister.on('CHANGE_ADS_VISIBILITY', ({ hideAds }) => {
      if (Boolean(hideAds) !== this.userAdDisabled) this._manageDatabase({ forceUpdate: false })
    })
  }

  override componentWillUnmount(): void {
    super.componentWillUnmount()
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
    // Without a network nobody waits for the server.
    const shown = isOnline ? this.#showStored() : this._manageDatabase({ forceUpdate })
    await Promise.race([shown, delay(MOMENT)]).catch(() => undefined)
    if (this.hasScreenFocus()) super.comeIntoView()
    const isShown = await shown
    if (isOnline && (forceUpdate || !isShown)) await this._manageDatabase({ forceUpdate })
  }

  async #showStored(): Promise<boolean> {
    const hasNews = await DatabaseHelper.rssContentDatabaseExists()
    if (hasNews) {
      this.#isMissing = false
      await this._retrieveData()
    }
    return hasNews
  }

  override onRefresh(toastPriority: number, hideRefresh?: HideRefresh): Promise<void> {
    return this._manageDatabase({ forceUpdate: true, toastPriority, onAnswered: hideRefresh })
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
    await this._retrieveData()
  }

  override _getErrorView(): ReactNode {
    if (!this.#isMissing) return super._getErrorView()
    return this._getIconView('frown', `${strings('err_internet_connection')}\n\n${strings('retry')}`)
  }
}
