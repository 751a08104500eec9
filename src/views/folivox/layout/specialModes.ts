/** Reading with a screen reader, or an imitation of one, and in the car. Both begin in the index. */
import { tabs } from '../../../lib/config/OptionspageUtils'
import { EventRegister } from '../../../lib/core/EventRegister'
import { getAudio, getMainPSetup } from '../../../lib/core/Services'
import { PlatformUtils } from '../../../lib/utils/PlatformUtils'
import type { FolivoxLayoutManager } from './FolivoxLayoutManager'
import { SimulateAccessibilityAlert } from './SimulateAccessibilityAlert'

export function openAccessibility(reader: FolivoxLayoutManager, open: boolean): void {
  const { layoutFlexManager } = reader
  // Without this setting both opening and closing end here: a hidden tab of the options page is
  // asked for, and neither the audio nor the panes are touched.
  if (!getMainPSetup().useNativeAccessibility) {
    EventRegister.emit('OPEN_OPTIONSPAGE', { tab: tabs.accessibility, hidden: true })
    return
  }
  if (!open) {
    getAudio().srStop()
    layoutFlexManager.setAccessibilityModeEnabled(false)
    layoutFlexManager.reset()
    reader.showLayout()
    return
  }
  // This runs outside `start`, so the index is asked for even when the alert is not confirmed. The
  // mode itself waits for `start`.
  reader.place.openIndex(1)
  const start = () => {
    layoutFlexManager.setAccessibilityModeEnabled(true)
    layoutFlexManager.openAccessibility()
    reader.showLayout()
  }
  if (PlatformUtils.isSystemAccessibilityEnabled()) start()
  else SimulateAccessibilityAlert.show({ onConfirm: start })
}

export function openCloseCarMode(reader: FolivoxLayoutManager, open: boolean): void {
  const { layoutFlexManager } = reader
  if (!getMainPSetup().useCarMode) return
  if (open) getAudio().srStart(true)
  else getAudio().srStop()
  // Audio and flag change before the panes are arranged or reset; `showLayout` comes last, so that
  // it draws the outcome.
  layoutFlexManager.setCarModeEnabled(open)
  if (open) layoutFlexManager.openCarMode()
  else layoutFlexManager.reset()
  reader.showLayout()
}
