/** Markers for the map, by what an event is. The numbers are the events service's. */
import {
  mdiBasket,
  mdiCalendarStar,
  mdiDramaMasks,
  mdiMicrophone,
  mdiMusic,
  mdiPalette,
  mdiSailBoat,
  mdiSaxophone,
  mdiSilverwareForkKnife,
  mdiTeddyBear,
  mdiTrophy,
  mdiWalk,
} from '@mdi/js'
import type { EventRecord } from '../../../../lib/verticals/events/eventRecords'
import { getEventColor } from '../../../../lib/verticals/shared/services'

/**
 * Stands for events without a category, and for those whose number has no glyph.
 */
const OTHERS = 390

const GLYPHS: Record<number, string> = {
  2: mdiDramaMasks,
  3: mdiBasket,
  4: mdiSailBoat,
  5: mdiMusic,
  6: mdiSaxophone,
  7: mdiMicrophone,
  8: mdiWalk,
  10: mdiTeddyBear,
  14: mdiSilverwareForkKnife,
  15: mdiPalette,
  76: mdiTrophy,
  [OTHERS]: mdiCalendarStar,
}

/** The address of a picture. */
export function eventIcon({ categories }: EventRecord): string {
  // Only the first category counts. An event without any looks up 390 at once; a number that is
  // not in the table, such as 9, gets there by the second step.
  const glyph = GLYPHS[categories[0]?.categoryId ?? OTHERS] ?? GLYPHS[OTHERS]
  // The glyphs are drawn on a field of 24. Moved by 6, their middle comes to 18, 18, the middle of
  // the pin's round head.
  const picture = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 36 44"><path fill="${getEventColor()}" stroke="#fff" d="M18 43.5C15 36 1 29 1 18a17 17 0 0 1 34 0c0 11-14 18-17 25.500Z"/><path fill="#fff" transform="translate(6 6)" d="${glyph}"/></svg>`
  // The encoding is needed: a bare "#" from a colour would end the address there.
  return `data:image/svg+xml,${encodeURIComponent(picture)}`
}
