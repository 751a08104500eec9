/** What came of bringing the news up to date. */

/** How much an outcome matters to readers: the smaller, the more. */
export const DbDownloadPriority = { HIGH: 1, MEDIUM: 2, LOW: 3 } as const

export const DOWNLOAD_CODES = { ERROR: -1, NO_NEW_ITEMS_AVAILABLE: 0, NEW_ITEMS_AVAILABLE: 1 } as const

type Value<Table> = Table[keyof Table]

export type DownloadResult = {
  /** What readers are told; after a failure it is in `error`. */
  msg?: string
  error?: string
  code: Value<typeof DOWNLOAD_CODES>
  priority: Value<typeof DbDownloadPriority>
}
