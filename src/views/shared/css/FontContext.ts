/*
 * Lets components draw with the font store's values and follow changes.
 */
import { fontStore } from '../../../lib/style/fonts'
import { shownValues } from '../shownValues'

export const FontContext = shownValues(fontStore)

/** For function components. */
export const currentFonts = FontContext.use
