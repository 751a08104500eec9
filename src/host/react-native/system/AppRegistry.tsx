/** The app's start, with its root laid out in the device's writing direction. */
import type { ReactNode } from 'react'
import { View, AppRegistry as WebAppRegistry } from 'react-native-web'
import { device } from '../../device/Device.ts'

export const AppRegistry = Object.assign(WebAppRegistry, {
  /** Browsers run nothing of an app that is closed, other than its service worker, which shows push messages by itself. */
  registerHeadlessTask() {},
})

AppRegistry.setWrapperComponentProvider(() => {
  // What is drawn above the app, as dialogs are, lies outside its root.
  document.documentElement.dir = direction()
  return WritingDirection
})

function WritingDirection({ children }: { children?: ReactNode }) {
  return <View {...({ dir: direction(), style: { flex: 1 } } as object)}>{children}</View>
}

const direction = () => (device.isRTL() ? 'rtl' : 'ltr')
