/** Where a page of a fixed size goes in a tile or a card. */
import type { ViewStyle } from 'react-native'
import { HORIZONTAL_MARGIN } from '../../rssBaseStyle'
import { NATIVO_CARD_HEIGHT } from './measures'
import type { NativoLayout } from './nativoTemplates'

type Size = { width: number; height: number }

/** Rows make it as small as they need it; elsewhere it stands in the middle. `slotWidth` is what it takes of a row. */
export function placeDisplayAd(
  layout: NativoLayout,
  ad: Size,
  tile: Size,
): { slotWidth: number; style: ViewStyle } {
  if (layout !== 'list') {
    const room = layout === 'card' ? NATIVO_CARD_HEIGHT : tile.height
    return { slotWidth: ad.width, style: { alignSelf: 'center', marginTop: middle(room, ad.height) } }
  }
  const margins = 2 * HORIZONTAL_MARGIN
  const ratio = Math.min((tile.width - margins) / ad.width, (tile.height - margins) / ad.height)
  if (ratio >= 1) {
    return { slotWidth: ad.width, style: { marginTop: middle(tile.height - margins, ad.height) } }
  }
  const transform = [
    { scale: ratio },
    { translateX: ad.width * ratio - ad.width },
    { translateY: ad.height * ratio - ad.height },
    { translateX: HORIZONTAL_MARGIN },
    { translateY: HORIZONTAL_MARGIN },
  ]
  return { slotWidth: ad.width * ratio, style: { marginTop: 0, transform } }
}

const middle = (room: number, height: number) => Math.max((room - height) / 2, 0)
