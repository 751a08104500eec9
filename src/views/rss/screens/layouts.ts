/** The list that stands for each layout of the reader's choice. */
import type { ListLayout } from '../../../lib/user/settings/listLayouts'
import { RssCardComponent } from '../layouts/RssCardComponent'
import { RssGridComponent } from '../layouts/RssGridComponent'
import { RssListComponent } from '../layouts/RssListComponent'

export const LAYOUTS = {
  grid: RssGridComponent,
  list: RssListComponent,
  card: RssCardComponent,
} satisfies Record<ListLayout['id'], unknown>
