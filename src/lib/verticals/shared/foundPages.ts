/** What a search has found, page after page. Only the newest search counts: answers to earlier ones are dropped. */

export type VerticalPage<Item> = {
  items?: readonly Item[]
  /** Of all that was found. */
  total?: number
  page?: number
  pages?: number
}

export type FoundState<Item> = {
  phase: 'loading' | 'failed' | 'shown'
  items: readonly Item[]
  total: number
  isLoadingMore: boolean
  /** Further pages that did not come, since the last one that did. */
  failures: number
  /** What is shown has been asked for anew, and hasn't come yet. */
  isOld: boolean
  /** The search has failed, whatever is still shown. So it stays while the same one is tried again. */
  isMissing: boolean
}

/** A full page. */
export const ROWS = 25

type Options = {
  rows: number
  /** The server tells how many pages there are. Otherwise a short page is the last one. */
  serverSidePaging: boolean
}

type Request<Item> = (page: number) => Promise<VerticalPage<Item>>

const BEGINNING = {
  phase: 'loading',
  items: [],
  total: 0,
  isLoadingMore: false,
  failures: 0,
  isOld: false,
  isMissing: false,
} as const

export class FoundPages<Item> {
  state: FoundState<Item> = BEGINNING
  #request?: Request<Item>
  #currentPage = 1
  #totalPages = 1
  #hasEnded = false
  #isAsking = false
  readonly #listeners = new Set<() => void>()

  constructor(readonly options: Options) {}

  readonly subscribe = (listener: () => void) => {
    this.#listeners.add(listener)
    return () => {
      this.#listeners.delete(listener)
    }
  }
  readonly getState = () => this.state

  #change(changes: Partial<FoundState<Item>>): void {
    this.state = { ...this.state, ...changes }
    for (const listener of this.#listeners) listener()
  }

  /** A new search, or the same one anew: then what is shown stays until there is something newer. */
  async firstLoad(request: Request<Item>, isSame = false): Promise<void> {
    this.#request = request
    this.#currentPage = 1
    this.#totalPages = 1
    this.#hasEnded = false
    this.#isAsking = true
    const isOld = isSame && this.state.phase === 'shown'
    const isMissing = isSame && this.state.isMissing
    this.#change({ ...(isOld ? { isOld, isLoadingMore: false, failures: 0 } : BEGINNING), isMissing })
    const { serverSidePaging } = this.options
    const page = await request(1).catch(() => undefined)
    if (this.#request !== request) return
    this.#isAsking = false
    const items = page?.items ?? (serverSidePaging && page?.total === 0 ? [] : undefined)
    if (!page || !items) return this.#change({ isMissing: true, ...(!isOld && { phase: 'failed' }) })
    this.#currentPage = page.page ?? this.#currentPage
    this.#totalPages = page.pages ?? this.#totalPages
    const total = serverSidePaging ? (page.total ?? 0) : items.length
    this.#change({ phase: 'shown', items, total, isOld: false, isMissing: false })
  }

  /** The newest search anew, unless something of it is on its way. */
  readonly tryAgain = () => {
    if (this.#request && !this.#isAsking) void this.firstLoad(this.#request, true)
  }

  /** The next page, if there is one and nobody asks for it yet. One that fails is asked for again the next time. */
  async loadMore(): Promise<void> {
    const { rows, serverSidePaging } = this.options
    const hasMore = serverSidePaging ? this.#currentPage < this.#totalPages : !this.#hasEnded
    const request = this.#request
    if (!request || !hasMore || this.#isAsking || this.state.phase !== 'shown' || this.state.isOld) return
    this.#isAsking = true
    this.#change({ isLoadingMore: true })
    const page = await request(this.#currentPage + 1).catch(() => undefined)
    if (this.#request !== request) return
    this.#isAsking = false
    if (!page) return this.#change({ isLoadingMore: false, failures: this.state.failures + 1 })
    const { items = [] } = page
    this.#hasEnded = items.length < rows
    if (page.items) this.#currentPage = page.page ?? this.#currentPage + 1
    this.#change({
      isLoadingMore: false,
      failures: 0,
      items: [...this.state.items, ...items],
      total: this.state.total + (serverSidePaging ? 0 : items.length),
    })
  }

  /** Nobody waits for answers any more. */
  readonly end = () => {
    this.#request = undefined
  }
}
