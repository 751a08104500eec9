/** All components of the kit on one page, to look at and to try; `npm run dev` shows it under `/?showcase=true`. */
import { type ComponentType, useEffect } from 'react'
import { Button, ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native'
import { launchScreen } from '../../../host/launch/LaunchScreen'
import { EventRegister } from '../../../lib/core/EventRegister'
import { colors } from '../../../lib/utils/colors'
import { DeviceUtils } from '../../../lib/utils/DeviceUtils'
import { Css } from '../css/Css'
import { FontText } from '../css/FontText'
import { ButtonsShowcase } from './buttons'
import { CssShowcase } from './css'
import { HintShowcase } from './hint'
import { IconShowcase } from './icon'
import { ImageShowcase } from './image'
import { InputShowcase } from './input'
import { ModalShowcase } from './modal'
import { PagerShowcase } from './pager'
import { ProgressShowcase } from './progress'
import { ScrollShowcase } from './scroll'
import { ShortcutsShowcase } from './shortcuts'
import { TabsShowcase } from './tabs'
import { ToastShowcase } from './toast'
import { WebViewShowcase } from './webview'

/**
 * The page follows the order of these entries. Each name serves as key, as heading and as the
 * region's label, so it must be unique.
 */
const FAMILIES: Record<string, ComponentType> = {
  'Texts and classes': CssShowcase,
  Icons: IconShowcase,
  Buttons: ButtonsShowcase,
  'Search and empty lists': InputShowcase,
  'Alerts, dialogs and sheets': ModalShowcase,
  Toasts: ToastShowcase,
  Hints: HintShowcase,
  Progress: ProgressShowcase,
  'Colour filters': ImageShowcase,
  Pages: PagerShowcase,
  Tabs: TabsShowcase,
  'Pull to refresh': ScrollShowcase,
  'Keys and spoken commands': ShortcutsShowcase,
  'Web documents': WebViewShowcase,
}

/** A paper whose looks follow the device's colour scheme, which the page's button changes. */
const PAPER_STYLES = { themes: { automatic: { default: 1 } } }

/**
 * Joins the device's state to the looks of the page: size and scheme are written to DeviceUtils,
 * then an event announces them. The effects run in the order in which they stand, so the paper's
 * styles are applied before the first announcement.
 */
export function Showcase() {
  const { width, height } = useWindowDimensions()
  // With void the effect returns nothing, whatever hide gives back; React would take a returned
  // value for a clean-up.
  useEffect(() => void launchScreen.hide(), [])
  useEffect(() => Css.applyCustomStyles(PAPER_STYLES), [])
  useEffect(() => {
    // The size has to be stored first, because announceScreen reads it back from DeviceUtils.
    DeviceUtils.setScreenDimensions({ width, height })
    announceScreen()
  }, [width, height])

  Css.use()
  // The button offers the other scheme: on a dark page its title is Light and a press asks for
  // light.
  const isDark = Css.isDarkTheme()
  const color = Css.getDefaultForegroundColor()
  return (
    <ScrollView role="main" style={{ backgroundColor: Css.getDefaultBackgroundColor() }}>
      <View style={styles.bar}>
        <Button
          color={colors.md_blue_800}
          title={isDark ? 'Light' : 'Dark'}
          onPress={() => showInScheme(isDark ? 'light' : 'dark')}
        />
      </View>
      {Object.entries(FAMILIES).map(([name, Family]) => (
        <View key={name} role="region" aria-label={name} style={styles.family}>
          <FontText role="heading" aria-level={2} type="bold" style={[styles.name, { color }]}>
            {name}
          </FontText>
          <Family />
        </View>
      ))}
    </ScrollView>
  )
}

/**
 * A change of scheme sends the same event as a turn of the device. The scheme must be set before
 * the event, so that listeners who ask for it find the new one.
 */
function showInScheme(scheme: 'light' | 'dark') {
  DeviceUtils.setAppearance(scheme)
  announceScreen()
}

/** Looks are chosen anew whenever the device is turned. */
function announceScreen() {
  const orientation = DeviceUtils.getCurrentOrientation() ?? ''
  // The orientation stands after the spread, so it wins over a field of the same name among the
  // dimensions.
  EventRegister.emit('ON_ORIENTATION_CHANGE', { ...DeviceUtils.getScreenDimensions(), orientation })
}

const styles = StyleSheet.create({
  bar: { padding: 16, alignItems: 'flex-end' },
  family: { paddingVertical: 16 },
  name: { fontSize: 20, paddingHorizontal: 16 },
})
