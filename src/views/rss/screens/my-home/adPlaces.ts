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

/**
 * For a list that is read again and again: all readings get the same numbers, so that each advertisement stays where it is.
 * Elsewhere it would move the stories under the reader's finger, and be asked for once more.
 */
export function keptChance(): () => () => number {
  const numbers: number[] = []
  return () => {
    let next = 0
    return () => {
      const number = numbers[next] ?? Math.random()
      numbers[next++] = number
      return number
    }
  }
}

/** Never the usual one: somewhat more or somewhat less. */
function randomGap({ after, offset }: AdsPattern, random: () => number): number {
  const distance = Math.floor(random() * offset + 1)
  return after + (Math.floor(random() * 2) === 1 ? distance : -distance)
}
