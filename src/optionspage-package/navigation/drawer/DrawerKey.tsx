import { KEY_GROUPS } from '../../../views/shared/shortcuts/keyGroups'
import { Shortcut, type ShortcutProps } from '../../../views/shared/shortcuts/Shortcut'
import type { ShortcutEntry } from '../../../views/shared/shortcuts/ShortcutManager'

/** Escape closes the open drawer. Without it the host would close the newsstand. */
export class DrawerKey extends Shortcut<ShortcutProps & { onClose: () => void }> {
  override handleShortcut(): readonly ShortcutEntry[] {
    return [{ keys: KEY_GROUPS.CLOSE, callback: this.props.onClose, stopPropagation: true }]
  }

  override render() {
    return null
  }
}
