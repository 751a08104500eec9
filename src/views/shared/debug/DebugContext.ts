/*
 * Lets components read the debug store's state while they are drawn.
 */
import { debugStore } from '../../../lib/core/debugOperations'
import { shownValues } from '../shownValues'

export const DebugContext = shownValues(debugStore)

/** For function components. */
export const currentDebugContext = DebugContext.use
