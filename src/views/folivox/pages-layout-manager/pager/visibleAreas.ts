import type { PageVisibleArea } from '../../../../lib/store/geometry/pager'

/** `pageId` is the page's place in the list. */
type PageArea = PageVisibleArea & { pageId: number }

/** What is seen of both halves of a double truck becomes one area on the whole of it. Areas come from left to right. */
export function joinAreas(areas: readonly PageArea[], slotWidth: number): PageArea[] {
  const joined: PageArea[] = []
  for (const area of areas) {
    const left = joined.find(({ pageId }) => pageId === area.pageId)
    if (!left) {
      joined.push({ ...area })
      continue
    }
    const y = Math.min(left.y, area.y)
    const right = Math.max(left.x + left.width, area.x + area.width + slotWidth)
    const bottom = Math.max(y + left.height, area.y + area.height)
    Object.assign(left, { y, width: right - left.x, height: bottom - y })
  }
  return joined
}
