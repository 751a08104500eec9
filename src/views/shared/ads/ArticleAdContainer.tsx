/**
 * Advertisements of the ad networks over an article's text, where `LOAD_NATIVE_ADS` places them. They scroll with the text,
 * and are asked for when their places come into view.
 */
import { useEffect, useMemo, useRef, useState } from 'react'
import type { BannerModel } from '../../../lib/ads/adModels'
import { EventRegister } from '../../../lib/core/EventRegister'
import { JSUtils } from '../../../lib/utils/JSUtils'
import { InsideBanner, type InsideModel } from './InsideBanner'

type ArticleAdContainerProps = {
  articleId: string | number
  /** What the paper has set up for these places, in their order. */
  adModels?: readonly BannerModel[]
}

const NO_MODELS: readonly BannerModel[] = []

/** So much of a place can be in view before its advertisement is asked for. */
const UNSEEN_SHARE = 0.25

export function ArticleAdContainer({ articleId, adModels = NO_MODELS }: ArticleAdContainerProps) {
  const [places, setPlaces] = useState<readonly InsideModel[]>([])
  const shown = useRef(places)
  shown.current = places
  /** The lower edge of what the reader sees, as it was when the last place came into view or left it. */
  const [bottom, setBottom] = useState(0)
  const models = useMemo(
    () => places.map((place, index) => modelAt(place, index, adModels[index])),
    [places, adModels],
  )

  useEffect(() => {
    const view = { height: 0, offset: 0 }
    const look = (change: Partial<typeof view>) => {
      Object.assign(view, change)
      const now = view.offset + view.height
      setBottom(before =>
        shown.current.some(place => isBelow(place, before) !== isBelow(place, now)) ? now : before,
      )
    }
    const place = (nativeAds: unknown[]) => {
      setPlaces(places => (JSUtils.equals(places, nativeAds) ? places : (nativeAds as InsideModel[])))
      setBottom(view.offset + view.height)
    }
    const { on } = EventRegister
    const listeners = [
      on(
        'ARTICLE_SCROLL_LAYOUT',
        ({ id, scrollHeight }) => id === articleId && look({ height: scrollHeight }),
      ),
      on('ARTICLE_SCROLL', ({ id, scrollYOffset }) => id === articleId && look({ offset: scrollYOffset })),
      on('LOAD_NATIVE_ADS', ({ id, nativeAds }) => id === articleId && place(nativeAds)),
    ]
    return () => listeners.forEach(EventRegister.rm)
  }, [articleId])

  return models.map((model, index) => (
    <InsideBanner key={model.key} model={model} hidden={isBelow(places[index], bottom)} />
  ))
}

/** Places are judged by what stands in the text, whatever size their advertisements have. */
function isBelow(place: InsideModel | undefined, bottom: number): boolean {
  return !place || place.top + place.height * UNSEEN_SHARE > bottom
}

/** What the paper has set up goes before what stands in the text. */
function modelAt(place: InsideModel, index: number, model: Partial<BannerModel> = {}): InsideModel {
  const given = Object.entries(model).filter(([, value]) => value !== undefined)
  return { index, ...place, ...Object.fromEntries(given) }
}
