/** What draws advertisements. App logic knows no views: they hand themselves in, and until then there is nothing to see. */
import type { ComponentType, ReactElement } from 'react'
import type { AdCallbacks, AdModel } from './adModels'
import type { NoticeFullscreen } from './notices/NoticeFullscreen'

export type WebAdProps = Pick<AdCallbacks, 'onShow' | 'onHide'> & {
  model: Pick<AdModel, 'width' | 'height' | 'useAutoHeight'>
  source: { uri?: string; html?: string; baseUrl?: string }
  caller?: string
}

export type NativeAdProps = {
  model: AdModel
  /** For the networks whose advertisements look like the items around them. */
  nativo: { grid: boolean; card: boolean; headerText?: string }
  /** Names the place to a network. */
  tag: string
  fallback?: string
  caller?: string
  onAdLoaded(ad: AdModel): void
  onAdFailed(ad: AdModel, error?: unknown, skipHide?: boolean): void
}

/** What the network Nativo draws its advertisements with, by the names that its package has for them. */
export type NativoTemplates = Record<
  'nativeAdTemplate' | 'videoAdTemplate' | 'stdDisplayAdTemplate',
  ComponentType<Record<string, unknown>>
>

export type AdViews = {
  WebAd: ComponentType<WebAdProps>
  NativeAd: ComponentType<NativeAdProps>
  /** The label over an advertisement. */
  AdMarker: ComponentType
  /** Both in one place. */
  MarkedAd: ComponentType<{ children?: ReactElement }>
  /** Lets a notice fill the screen. */
  showNotice(notice: NoticeFullscreen): void
  /** A notice in a place of the caller's. */
  getNotice(notice: NoticeFullscreen, onOpen: () => void, onClose: () => void): ReactElement
  nativoTemplates: NativoTemplates
  /** An advertisement of the system's own has gone: the bars above and below the app take its colours again. */
  colorStatusBar(): void
}

export const adViews: Partial<AdViews> = {}
