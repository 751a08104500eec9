/** Of a card with an advertisement of the network Nativo, in points. */
export const NATIVO_CARD_HEIGHT = 550
