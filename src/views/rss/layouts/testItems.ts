/** Items of the news for tests, with the fields that matter there. */
import { Article } from '../../../lib/news/content/Article'
import { RssActionManager } from '../../../lib/news/content/RssActionManager'

let count = 0

/** `size` in cells, for all numbers of columns; `actions` as papers write them. */
export function newsItem({
  size = '1x1',
  actions = '',
  ...fields
}: Partial<Article> & { size?: string; actions?: string } = {}): Article {
  const action = new RssActionManager()
  action.initActions(actions)
  const entry = { D: size, d: size }
  const rows = size.split('x')[1] ?? size
  const priority = { 1: { D: rows, d: rows }, 2: entry, 3: entry, 4: entry }
  return Object.assign(new Article(), { feedId: ++count, category: 'Local', action, priority }, fields)
}
