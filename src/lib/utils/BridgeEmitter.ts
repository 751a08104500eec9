/** Events that the device itself sends: hardware keys, addresses that the app is opened with, and signs of a person. */
import { type KeyEventRecord, keys } from '../../host/keys/Keys'
import { links } from '../../host/links/Links'
import { touch } from '../../host/touch/Touch'
import { PlatformUtils } from './PlatformUtils'

export type BridgeEvents = {
  onNewIntent: { url: string }
  onKeyDown: KeyEventRecord
  onKeyUp: KeyEventRecord
  onUserInteract: undefined
}

/** For a key, the answer true says that the press is used up. */
type Listener<Event> = (event: Event) => unknown
type End = () => void

const SOURCES: { [Name in keyof BridgeEvents]: (listener: Listener<BridgeEvents[Name]>) => End } = {
  onNewIntent: listener => links.onOpened(url => listener({ url })),
  onKeyDown: listener => keys.on('down', listener),
  onKeyUp: listener => keys.on('up', listener),
  onUserInteract: listener => touch.onInteraction(() => listener(undefined)),
}

const ANDROID_ONLY: readonly string[] = ['onNewIntent', 'onUserInteract']

export const BridgeEmitter = {
  NEW_INTENT: 'onNewIntent',
  ON_KEY_DOWN: 'onKeyDown',
  ON_KEY_UP: 'onKeyUp',
  ON_USER_INTERACT: 'onUserInteract',

  isIOS: (): boolean => PlatformUtils.isIOS(),

  addListener<Name extends keyof BridgeEvents>(
    name: Name,
    callback?: Listener<BridgeEvents[Name]>,
  ): { remove: End } {
    const isSent = !PlatformUtils.isIOS() || !ANDROID_ONLY.includes(name)
    return { remove: callback && isSent ? SOURCES[name](callback) : () => {} }
  },
} as const
