/**
 * One ad network puts its advertisement into a web view that it finds by a name. The name moves on to the article that is
 * read: to its text, or to the page below it that is meant for the advertisement.
 */
import { getAdsConfig } from '../../../lib/ads/AdsConfig'
import { AdsHelper } from '../../../lib/ads/AdsHelper'
import { values } from '../../../lib/ads/NoticeValues'
import { app } from '../../../lib/core/AppValues'
import { OptionalPackages } from '../../../lib/utils/OptionalPackages'
import type { ArticleContentBase } from './page/ArticleContentBase'

type Page = ArticleContentBase | undefined

const NAME = 'nativoMoapAdView'
/** Milliseconds until the web view can be found by its new name. */
const DELAY = 500
const TEST_MODE = 'ntv_tm=tout'

export class NativoAds {
  /** Addresses of the network's sections. */
  readonly inside?: string
  readonly extra?: string
  /** There is no page yet that could bear the name. */
  #isDelayed = true

  constructor(
    private readonly pages: readonly Page[],
    adUnitId: string | undefined,
    caller: string,
  ) {
    const unitAt = (position: 'inside' | 'extra') => {
      const { nativo: provider } = values.provider
      const model =
        adUnitId &&
        AdsHelper.getModelFromConfiguration(adUnitId, {
          screen: 'article',
          position,
          type: 'native',
          provider,
          caller,
        })
      return model && getAdsConfig().useNativo(model.provider) ? model.unitId : undefined
    }
    this.inside = unitAt('inside')
    this.extra = unitAt('extra')
  }

  /** The article in view has its page. */
  onPage(index: number): void {
    if (!this.#isDelayed) return
    this.#isDelayed = false
    this.moveTo(index)
  }

  async moveTo(index: number): Promise<void> {
    if (!OptionalPackages.isNativoSDKAvailable()) return
    const made = this.pages.filter(page => page !== undefined)
    this.#isDelayed = made.length === 0
    if (this.inside) await this.#name(index, this.inside, page => page)
    else if (this.extra) await this.#name(index, this.extra, page => page?.nativoMOAPWebView)
  }

  onLoaded(index: number): void {
    const page = this.pages[index]
    if (!page) return
    if (this.inside) place(this.inside)
    else if (this.extra && page.nativoMOAPWebView) place(this.extra)
  }

  async #name(
    index: number,
    unit: string,
    viewOf: (page: Page) => { setNativeID(id: string): Promise<void> } | null | undefined,
  ): Promise<void> {
    for (const [place, page] of this.pages.entries()) await viewOf(page)?.setNativeID(`article_${place}`)
    await viewOf(this.pages[index])?.setNativeID(NAME)
    if (this.pages[index]?.pageLoaded) setTimeout(() => place(unit), DELAY)
  }
}

function place(unit: string): void {
  const isTest = app.isDevelopmentBuild && !unit.includes(TEST_MODE)
  OptionalPackages.getNativoAds().NativoSDK?.placeAdInWebView(isTest ? `${unit}/?${TEST_MODE}` : unit)
}
