/** The layouts of the news feed's lists. */
import type { Translation } from '../../../locale/english'
import { strings } from '../../../locale/strings'

/** Each has a text of that name. */
export const LAYOUT_IDS = { CARD: 'card', GRID: 'grid', LIST: 'list' } as const satisfies Record<
  string,
  keyof Translation
>

/** The news feed has a component for each `id`. */
export type ListLayout = {
  id: (typeof LAYOUT_IDS)[keyof typeof LAYOUT_IDS]
  /** For people. */
  text: string
  icon: string
}

/** The menu of the news names those among which readers may choose, separated by commas. `RssIndexManager` knows it. */
export const paperLayouts = { offered: () => '' }

export function allLayouts(): ListLayout[] {
  return [
    layout(LAYOUT_IDS.GRID, 'view-grid'),
    layout(LAYOUT_IDS.LIST, 'view-list'),
    layout(LAYOUT_IDS.CARD, 'cards'),
  ]
}

/** The paper's language comes later than the settings. */
const layout = (id: ListLayout['id'], icon: string): ListLayout => ({
  id,
  icon,
  get text() {
    return strings(id)
  },
})
