/**
 * The places of an article header's buttons. An article is shown as a text or as it was printed, and each way has buttons
 * of its own: two that are never seen together share a place.
 */
import type { ActionName } from '../../../../lib/buttons/ACTIONS'

const FIXED_ACTIONS = [
  'closeArticle',
  'closeAccessibility',
  'closeCarMode',
  'share',
  'shareFacebook',
  'shareTwitter',
  'shareReddit',
  'shareEmail',
  'print',
  'toggleFullScreen',
  'toggleGraphic',
  'goBack',
  'goUp',
  'goNext',
  'search',
  'clearSearch',
] as const satisfies ActionName[]

const TEXT_ACTIONS = [
  'toggleFont',
  'fontIncrease',
  'fontDecrease',
  'translate',
  'toggleTextToSpeech',
] as const satisfies ActionName[]

const GRAPH_ACTIONS = [
  'toggleArticleExtra',
  'toggleGraphZoom',
  'graphIncrease',
  'graphDecrease',
  'graphZoomUnfit',
] as const satisfies ActionName[]

/** Each button of such a header has its place above. */
export type ArticleAction = (typeof FIXED_ACTIONS | typeof TEXT_ACTIONS | typeof GRAPH_ACTIONS)[number]

type Button = { getAction(): string }

/** One button of each way at most. Buttons that have no place in such a header are left out. */
export function getButtonsInSlot<Item extends Button>(buttons: readonly Item[]): Item[][] {
  const slots: Item[][] = []
  const isOf = (actions: readonly string[]) => (button?: Item) =>
    !!button && actions.includes(button.getAction())
  for (const button of buttons) {
    const others = [TEXT_ACTIONS, GRAPH_ACTIONS].filter(actions => !isOf(actions)(button))
    if (others.length === 2 && !isOf(FIXED_ACTIONS)(button)) continue
    const partner = others.length === 1 && others[0]
    const slot = partner && slots.find(slot => slot.length === 1 && isOf(partner)(slot[0]))
    if (slot) slot.push(button)
    else slots.push([button])
  }
  return slots
}

/** At the other end of the header buttons find their partners from its edge inwards. */
export function getButtonsInSlotFromEnd<Item extends Button>(buttons: readonly Item[]): Item[][] {
  return getButtonsInSlot(buttons.toReversed()).reverse()
}
