/** The app's one style store, and the look that its current state comes to. */
import { createSharedValues } from '../core/SharedValues'
import { Look, type StyleState } from './Look'

export const styleStore = createSharedValues<StyleState>({})

let latest = { state: styleStore.get(), look: new Look({}) }
let onRead = () => {}

/** Called at each look into the store, also while something is drawn with it. */
export function watchLooks(listener: () => void): void {
  onRead = listener
}

export function currentLook(): Look {
  onRead()
  const state = styleStore.get()
  if (state !== latest.state) latest = { state, look: new Look(state) }
  return latest.look
}
