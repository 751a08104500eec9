/** Spreads the advertisements of the chosen categories anew over the reader's own list. */
import type { Article } from '../../../../lib/news/content/Article'
import type { AdsPattern } from '../../../../lib/news/index/DrawerItem'

/** `gap`: how many entries lie between it and the one before. */
type PlacedAd = { ad: Article; gap: number }

/** Where there are fewer than the paper wants, some stand more than once. */
export function placeAds(
  items: readonly Article[],
  pattern: AdsPattern,
  numberOfCategories: number,
  random: () => number = Math.random,
): Article[] {
  const ads = items.filter(({ kind }) => kind === 'advertisement')
  const list = items.filter(({ kind }) => kind !== 'advertisement')
  const max = pattern.max * numberOfCategories
  const placed: PlacedAd[] = ads
    .slice(0, max)
    .map((ad, place) => ({ ad, gap: place === 0 ? pattern.first : randomGap(pattern, random) }))
  while (placed.length > 0 && placed.length < max) {
    const { ad } = placed[Math.floor(random() * placed.length)] as PlacedAd
    placed.push({ ad, gap: randomGap(pattern, random) })
  }

  let position = 0
  for (const { ad, gap } of placed) {
    position += gap
    if (position > list.length) continue
    list.splice(position, 0, ad)
    position += 1
  }
  return list
}

/** Never the usual one: somewhat more or somewhat less. */
function randomGap({ after, offset }: AdsPattern, random: () => number): number {
  const distance = Math.floor(random() * offset + 1)
  return after + (Math.floor(random() * 2) === 1 ? distance : -distance)
}
