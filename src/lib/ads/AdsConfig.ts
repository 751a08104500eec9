/** The paper's advertising and notices. */
import type { ReactNode } from 'react'
import type { InStoryAd } from './InStoryAd'

export class AdsConfig {
  async init(): Promise<void> {}

  /** Above and below the printed pages. */
  getEpaperTopAd(): InStoryAd | undefined {
    return undefined
  }
  getEpaperBottomAd(): InStoryAd | undefined {
    return undefined
  }

  /** In the text of an article. Each call gives a new one. */
  getInStoryAdTop(): InStoryAd | undefined {
    return undefined
  }
  getInStoryAdMiddle(): InStoryAd | undefined {
    return undefined
  }
  getInStoryAdBottom(): InStoryAd | undefined {
    return undefined
  }

  /** Above the index. */
  getEpaperTopIndexAd(): InStoryAd | undefined {
    return undefined
  }

  getAdView(_ad: InStoryAd | undefined, _width: number): ReactNode {
    return null
  }
}
