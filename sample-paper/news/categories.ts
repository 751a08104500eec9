/** The lists of the news by their ids. Those from 7777 on hold what is no story. */
export const CATEGORIES = {
  News: 1,
  Football: 2,
  Sailing: 3,
  Town: 4,
  Harbour: 5,
  '~Archive': 6,
  Clips: 7,
  Advertisement: 7777,
  'Action Block': 8888,
  ePaper: 9999,
} as const

export type Category = keyof typeof CATEGORIES
