/**
 * Browsers keep to themselves whether a screen reader runs: the launch setting tells. What it is to say stands in a place of
 * the page that it listens to.
 */
import type { AccessibilityInfo as NativeAccessibilityInfo } from 'react-native'
import { AccessibilityInfo as WebAccessibilityInfo } from 'react-native-web'
import { device } from '../../device/Device.ts'
import { onLaunchSettings } from '../../launch/LaunchSettings.ts'

const spoken = document.createElement('div')
spoken.ariaLive = 'polite'
spoken.style.cssText = 'position: absolute; width: 1px; height: 1px; overflow: hidden; clip-path: inset(50%);'
document.documentElement.insertBefore(spoken, document.body)
/** Closed: who searches the page for words shall find them only where they can be seen. */
const announcements = spoken.attachShadow({ mode: 'closed' })

/** Milliseconds until nobody can come upon the words any more. */
const READING_TIME = 5000

export const AccessibilityInfo: typeof NativeAccessibilityInfo = {
  ...WebAccessibilityInfo,
  isScreenReaderEnabled: async () => device.isScreenReaderOn(),
  announceForAccessibility(announcement) {
    // One of its own for each: the same words again, and several at once, are all said.
    const words = document.createElement('div')
    words.textContent = announcement
    announcements.append(words)
    setTimeout(() => words.remove(), READING_TIME)
  },
  addEventListener(name, handler) {
    if (name !== 'screenReaderChanged') return WebAccessibilityInfo.addEventListener(name, handler)
    let last = device.isScreenReaderOn()
    const remove = onLaunchSettings(() => {
      if (device.isScreenReaderOn() === last) return
      last = !last
      ;(handler as (isOn: boolean) => void)(last)
    })
    return { remove }
  },
}
