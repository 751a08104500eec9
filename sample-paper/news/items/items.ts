/** Every item of the news by its name, with its number: that of its row, and with 1000 added, of its feed. */
import { clips } from './clips.ts'
import type { NewsItem } from './newsItem.ts'
import { others } from './others.ts'
import { stories } from './stories.ts'

export type ItemName = keyof typeof stories | keyof typeof others | keyof typeof clips

export type NumberedItem = NewsItem & { number: number }

export const items: ReadonlyMap<string, NumberedItem> = new Map([
  ...numbered(stories, 1),
  ...numbered(others, 101),
  ...numbered(clips, 201),
])

/** Comes while the reader watches, with the switch "news-flash". */
export const newsFlash: NumberedItem = {
  number: 61,
  title: 'Ferry back in service',
  category: 'News',
  kicker: 'Harbour',
  byline: 'A. Reed',
  summary: 'The first boat left at six.',
  picture: 'ferryman',
  html: '<p>The ferry between the quays is running again. The first boat left at six with nineteen passengers and a cello, and was back at ten past with the cello.</p><p>The rowing boats go on until the bridge is down. “Somebody has to take the dogs,” said the pilot.</p>',
}

function numbered(named: Record<string, NewsItem>, first: number): [string, NumberedItem][] {
  return Object.entries(named).map(([name, item], place) => [name, { ...item, number: first + place }])
}
