/** Links out of the app and into it. */
import type { Linking as NativeLinking } from 'react-native'
import { links } from '../../links/Links.ts'

type Members = 'canOpenURL' | 'openURL' | 'getInitialURL' | 'addEventListener'

export const Linking: Pick<typeof NativeLinking, Members> = {
  canOpenURL: async url => links.canOpen(url),
  openURL: url => links.open(url),
  getInitialURL: async () => links.initial(),
  // The listener expects an event object, so the bare address is wrapped in one. `remove` is the
  // function that `onOpened` gives back.
  addEventListener: (_type, listener) => ({ remove: links.onOpened(url => listener({ url })) }),
}
