/** The ad networks' own advertisements, which lie over the places that an article's document leaves for them. */
import { addDebugOperation } from '../../../../lib/core/debugOperations'
import { EventRegister } from '../../../../lib/core/EventRegister'
import { callInPage } from '../../../shared/webview/pageScripts'

/** As the document describes it: its place, its size, and whose advertisement it wants. */
type AdPlace = Record<string, unknown> & { key?: unknown; firstLoadTime?: unknown }

export class ArticleAds {
  readonly #loaded = new Set<unknown>()

  constructor(
    private readonly getArticleId: () => number,
    private readonly runInPage: (script: string) => void,
  ) {}

  load(places: readonly AdPlace[]): void {
    if (places.length === 0) return
    const nativeAds = places.map(place => ({
      ...place,
      onAdLoaded: this.onAdLoaded,
      onAdFailed: this.onAdFailed,
    }))
    EventRegister.emit('LOAD_NATIVE_ADS', { id: this.getArticleId(), nativeAds })
    // A document that has come anew leaves them no room yet.
    for (const { key } of places) if (this.#loaded.has(key)) this.#makeRoom(key)
  }

  clear(): void {
    this.#loaded.clear()
    EventRegister.emit('LOAD_NATIVE_ADS', { id: this.getArticleId(), nativeAds: [] })
  }

  readonly onAdLoaded = (ad: AdPlace): void => {
    report('loaded', ad, '')
    this.#loaded.add(ad.key)
    this.#makeRoom(ad.key)
  }

  readonly onAdFailed = (ad: AdPlace, error?: unknown): void => {
    report('failed', ad, `, ${error}`)
    this.#loaded.delete(ad.key)
    this.runInPage(callInPage('hideNativeAd', ad.key))
  }

  #makeRoom(key: unknown) {
    this.runInPage(callInPage('showNativeAd', key))
  }
}

function report(outcome: string, { key, firstLoadTime }: AdPlace, more: string) {
  if (typeof firstLoadTime !== 'number') return
  addDebugOperation(`Native ad ${outcome}: ${key}, in ${firstLoadTime / 1000}s${more}`, undefined, 'ads')
}
