/** Where the reader has scrolled among the small pages: he finds it again when they are laid out anew in a turned device. */

/** The list of all rows, or by its section a row that scrolls. */
type List = 'rows' | number

/** A row whose edge alone is in view has been left. */
const SEEN = { itemVisiblePercentThreshold: 50 }

export class SmallPagesView {
  /** The page that keys have marked. */
  focusedPageId?: number
  readonly #seen = new Map<List, readonly number[]>()

  /** The page to begin with: the given one unless the reader has left it. */
  startOf(list: List, pageId: number | undefined): number | undefined {
    const seen = this.#seen.get(list) ?? []
    return seen.some(id => id === pageId) ? pageId : (seen[0] ?? pageId)
  }

  /** Properties for the list. Until it has scrolled to its first row, it tells of others. */
  follow<Item>(list: List, pagesOf: (item: Item) => readonly number[]) {
    let hasScrolled = false
    return {
      viewabilityConfig: SEEN,
      onScroll: () => {
        hasScrolled = true
      },
      onViewableItemsChanged: ({ viewableItems }: { viewableItems: { item: Item }[] }) => {
        if (hasScrolled)
          this.#seen.set(
            list,
            viewableItems.flatMap(({ item }) => pagesOf(item)),
          )
      },
    }
  }
}
