/** The layouts of the news feed's lists. */
import { strings } from '../../core/Services'

export const LAYOUT_IDS = { CARD: 'card', GRID: 'grid', LIST: 'list' } as const

/** The news feed has a component for each `id`. */
export type ListLayout = {
  id: (typeof LAYOUT_IDS)[keyof typeof LAYOUT_IDS]
  /** For people. */
  text: string
  icon: string
}

export function allLayouts(): ListLayout[] {
  return [
    { id: LAYOUT_IDS.GRID, text: strings('grid'), icon: 'view-grid' },
    { id: LAYOUT_IDS.LIST, text: strings('list'), icon: 'view-list' },
    { id: LAYOUT_IDS.CARD, text: strings('card'), icon: 'cards' },
  ]
}
