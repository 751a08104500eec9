/** What the content database can hold of an item, before it has a number, a time and its place in a list. */
import type { Category } from '../categories.ts'

export type NewsItem = {
  title: string
  category: Category
  /** The line above the title. */
  kicker?: string
  /** An address, or the name of a drawing in `pictures/` without its ending. */
  picture?: string
  byline?: string
  summary?: string
  html?: string
  /** What a press does, what marks the item, and the buttons on it: words parted by commas, or JSON. {today} is the newest issue. */
  action?: string
  gallery?: Medium[]
  /** The web page that the item leads to, where it isn't its own one. */
  source?: string
  /** It was changed an hour after it had appeared. */
  isUpdated?: boolean
  isBreaking?: boolean
  /** Web pages that belong to the text, by their kind. */
  resources?: Record<string, string>
}

export type Medium = { URL: string; [member: string]: string }

type Action = { action: string; [detail: string]: string }

export const actions = (all: {
  mainAction?: Action
  icons?: Action[]
  fullpage_icons?: Action[]
  properties?: string[]
}): string => JSON.stringify(all)
