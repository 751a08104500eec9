/** What a page's design says: its place in the paper, and the stories and other blocks that fill it. */
import type { Article } from '../articles.ts'
import type { Block } from '../layout/blocks.ts'
import type { Frame } from '../layout/frame.ts'

export type PageDesign = {
  label: string
  section: string
  accent: string
  isDoubleTruck?: boolean
  front?: Frame['front']
  extras?: Extra[]
  body: (article: (id: string) => Article) => Block
}

/**
 * Something to open on the page: an icon at the article's picture, or the whole article. Addresses begin with
 * "{site}" for web pages, and with "{pages}" for what the app reads by itself.
 */
export type Extra = { type: string; article: string; content: string }
