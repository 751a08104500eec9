import { KEY_GROUPS } from '../../../lib/shortcuts/keyGroups'
import type { ShortcutEntry } from '../../../lib/shortcuts/ShortcutManager'
import { Shortcut, type ShortcutProps } from '../../../views/shared/shortcuts/Shortcut'

/** What lies further in is asked first. Hosts take the keys of the reader below with a priority of up to 100. */
const PRIORITIES = { screen: 200, folder: 201, drawer: 202 }

type EscapeKeyProps = { of: keyof typeof PRIORITIES; onPress: () => void }

/** Escape goes one step back within the newsstand. Without this the host would close it. */
export function EscapeKey({ of, onPress }: EscapeKeyProps) {
  return <Key shortcutEnabled shortcutPriority={PRIORITIES[of]} onPress={onPress} />
}

class Key extends Shortcut<ShortcutProps & { onPress: () => void }> {
  override handleShortcut(): readonly ShortcutEntry[] {
    return [{ keys: KEY_GROUPS.CLOSE, callback: () => this.props.onPress(), stopPropagation: true }]
  }

  override render() {
    return null
  }
}
