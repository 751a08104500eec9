/** Rows of a further page can join days above: the one that is being read stays where it is. */
import { useEffect, useLayoutEffect, useState } from 'react'
import type { ScrollViewInstance, SectionList, ViewInstance } from 'react-native'
import type { FoundPages } from '../../../../lib/verticals/shared/foundPages'
import { KeptTile } from '../../../rss/layouts/scroll/KeptTile'

/** The rows have texts as keys, in which the list's memory of places counts by numbers. */
class RowPlaces {
  rows: readonly { feedId: number }[] = []
  readonly kept = new KeptTile({ stories: () => this.rows, offsetOf: () => undefined })
  readonly #numbers = new Map<string, number>()
  readonly #takers = new Map<string, (row: ViewInstance | null) => (() => void) | undefined>()

  #numberOf(key: string): number {
    const number = this.#numbers.get(key) ?? this.#numbers.size + 1
    this.#numbers.set(key, number)
    return number
  }

  setRows(keys: readonly string[]): void {
    this.rows = keys.map(key => ({ feedId: this.#numberOf(key) }))
  }

  takerOf(key: string) {
    const taker = this.#takers.get(key) ?? (row => this.kept.register(this.#numberOf(key), row))
    this.#takers.set(key, taker)
    return taker
  }
}

export function useKeptRow(pages: Pick<FoundPages<unknown>, 'subscribe'>, keys: readonly string[]) {
  const [places] = useState(() => new RowPlaces())
  const { kept } = places
  // While the former rows are still drawn.
  useEffect(() => pages.subscribe(() => kept.beforeStories(places.rows)), [pages, places, kept])
  useLayoutEffect(() => {
    places.setRows(keys)
    kept.onStories()
  }, [places, kept, keys])
  useEffect(() => () => kept.leave(undefined), [kept])
  return {
    takerOf: (key: string) => places.takerOf(key),
    list: {
      ref: (list: Pick<SectionList, 'getScrollableNode'> | null) =>
        kept.setScroller(() => list?.getScrollableNode() as ScrollViewInstance | undefined),
      onScroll: () => void kept.onScroll(),
      onLayout: kept.onLayout,
      onTouchStart: kept.letGo,
      onWheel: kept.letGo,
    },
  }
}
