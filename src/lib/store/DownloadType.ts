/** How much of an issue is fetched before the reader opens a page. */
export const DownloadType = {
  /** Each page as one small picture. */
  LOW_ONLY: '0',
  /** All parts of each page: the small picture, its graphics and its text. */
  MID_AND_LOW: '1',
  /** The high resolution besides. */
  FULL: '2',
} as const

export type DownloadType = (typeof DownloadType)[keyof typeof DownloadType]
