/** What a reader can choose from for his own list: the categories that have texts, in the order of the menu. */
import type { MyHomeCategory } from '../../../../lib/news/content/RssContentHelper'
import type { DrawerItem } from '../../../../lib/news/index/DrawerItem'
import { parseExtra } from '../../../../lib/news/index/drawerRoutes'
import { firstParam } from '../../../../lib/news/index/drawerTree'

export type CategoryItem = {
  itemKey: string
  parentKey: string
  /** Others lie beneath it. */
  hasChildren: boolean
  /** It lies beneath another category: a row rather than a card. */
  isNested: boolean
  articlesCount: number
  image?: string
  depth: number
  feedUrl?: string
}

export type CategorySection = {
  title: string
  itemKey: string
  data: CategoryItem[]
  depth: number
  /** The section in which it lies. */
  parentKey?: string
}

export type Categories = {
  sections: CategorySection[]
  /** How many sections of the menu follow on one with categories: headings show from two on. */
  populatedSections: number
}

/**
 * Goes once through the flat menu. Each entry is measured against the section added last, so the
 * order of `drawerItems` decides where a category lands.
 */
export function mergeDbCategoriesWithDrawerItems(
  contents: readonly MyHomeCategory[],
  drawerItems: readonly DrawerItem[],
): Categories {
  const byName = new Map(contents.map(content => [content.name, content]))
  const sections: CategorySection[] = []
  let populatedSections = 0

  const addSection = (item: DrawerItem) => {
    const isOffered = (child: DrawerItem) =>
      child.type === 'section' || (child.type === 'feed' && byName.has(firstParam(child)))
    // A section within this one is enough, whatever it holds; a feed must have stored texts.
    if (!item.items?.some(isOffered)) return
    const previous = sections.at(-1)
    // Looks at the section before, since the new one is still without categories.
    if (previous && previous.data.length > 0) populatedSections += 1
    const { drawerItemKey: title, depth = 0 } = item
    sections.push({ title, itemKey: title, data: [], depth, parentKey: parentOf(depth, previous) })
  }

  const addCategory = (item: DrawerItem, next?: DrawerItem) => {
    const { drawerItemKey: itemKey, feedUrl, parent = '', depth = 0 } = item
    const content = byName.get(itemKey)
    // Key and `feedUrl` together make a duplicate: the same key with another address is a category
    // in its own right.
    const isKnown = sections.some(({ data }) =>
      data.some(known => known.itemKey === itemKey && known.feedUrl === feedUrl),
    )
    if (!content || isKnown) return
    const previous = sections.at(-1)
    // `hasChildren` asks just the next entry of the menu, which must name this one as its parent
    // and lie deeper.
    const category: CategoryItem = {
      itemKey,
      parentKey: parent,
      hasChildren: next?.type === 'feed' && next.parent === itemKey && (next.depth ?? 0) > depth,
      isNested: previous?.title !== parent,
      articlesCount: content.count,
      image: pictureOf(item, content),
      depth,
      feedUrl,
    }
    // Deeper than the last section means inside it: feeds at depth 1 and 2 both join a section at
    // depth 0.
    if (previous && depth > previous.depth) previous.data.push(category)
    else {
      // The feed becomes a section with itself as first category. From depth 0 come a section at 0
      // and a category at 1, so that a following feed at depth 1 joins them.
      const data = [{ ...category, isNested: false, depth: depth + 1 }]
      sections.push({ title: itemKey, itemKey, data, depth })
    }
  }

  for (const [place, item] of drawerItems.entries()) {
    if (item.type === 'section') addSection(item)
    else if (item.type === 'feed') addCategory(item, drawerItems[place + 1])
  }
  return { sections, populatedSections }
}

/**
 * After Sport at depth 0, a section at depth 1 gets Sport as its parent, and the next one at depth
 * 1 takes over the same parent. At depth 0, or higher up than the one before, there is none.
 */
function parentOf(depth: number, previous?: CategorySection): string | undefined {
  if (!previous || depth === 0 || depth < previous.depth) return undefined
  return depth > previous.depth ? previous.title : previous.parentKey
}

function pictureOf({ extra }: DrawerItem, { image }: MyHomeCategory): string | undefined {
  // An empty `image` counts as none, hence `||` and not `??`.
  return image || String(parseExtra(extra, 'myHomeFallbackImageURL', '')) || undefined
}
