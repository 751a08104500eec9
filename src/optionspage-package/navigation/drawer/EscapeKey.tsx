import { KEY_GROUPS } from '../../../lib/shortcuts/keyGroups'
import type { ShortcutEntry } from '../../../lib/shortcuts/ShortcutManager'
import { Shortcut, type ShortcutProps } from '../../../views/shared/shortcuts/Shortcut'

/** Hosts take the keys of the reader below with a priority of up to 100. */
const ABOVE_HOST = 200

/** Escape goes one step back within the newsstand. Without this the host would close it. */
export function EscapeKey({ onPress }: { onPress: () => void }) {
  return <Key shortcutEnabled shortcutPriority={ABOVE_HOST} onPress={onPress} />
}

class Key extends Shortcut<ShortcutProps & { onPress: () => void }> {
  override handleShortcut(): readonly ShortcutEntry[] {
    return [{ keys: KEY_GROUPS.CLOSE, callback: () => this.props.onPress(), stopPropagation: true }]
  }

  override render() {
    return null
  }
}
