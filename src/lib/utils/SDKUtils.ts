/**
 * Tells the app that holds the reader what happens in it, and asks it to take things over. Without such an app nothing is
 * done, and every answer is false.
 */
import { isVmAddon } from '../core/AppValues'
import { OptionalPackages } from './OptionalPackages'
import { OurBridge } from './OurBridge'

export type TrackAction = { trackType: 'screen' | 'event'; data: Record<string, unknown> }

/** Milliseconds that the reader waits for an answer. */
const WILL_OPEN_URL_TIMEOUT = 2000
const TOKEN_EXPIRED_TIMEOUT = 2000
const RELOAD_TIMEOUT = 2000

export const SDKUtils = {
  WILL_OPEN_URL_TIMEOUT,
  TOKEN_EXPIRED_TIMEOUT,

  async close(): Promise<void> {
    if (isVmAddon()) await (iosHost()?.close() ?? OurBridge.onClose())
  },
  /** True when the host app opens the address itself. */
  async willOpenURL(url: string): Promise<boolean> {
    if (!isVmAddon()) return false
    return inTime(iosHost()?.willOpenURL(url) ?? OurBridge.willOpenURL(url), WILL_OPEN_URL_TIMEOUT)
  },
  async onTrackAction(action: TrackAction): Promise<void> {
    if (isVmAddon()) await (iosHost()?.onTrackAction(action) ?? OurBridge.onTrackAction(action))
  },
  /** The reader's logic starts anew. It doesn't wait long for a host app, nor for one that fails. */
  async onReload(): Promise<void> {
    if (isVmAddon())
      await inTime(iosHost()?.onReload() ?? Promise.resolve(false), RELOAD_TIMEOUT).catch(() => {})
  },
  /** True when the host app takes over the login. */
  async onTokenExpired(): Promise<boolean> {
    if (!isVmAddon()) return false
    return inTime(iosHost()?.onTokenExpired() ?? OurBridge.onTokenExpired(), TOKEN_EXPIRED_TIMEOUT)
  },
}

const iosHost = () => OptionalPackages.getIOSFolivoxSDK()

/** False when the answer is late. */
function inTime(answer: Promise<boolean>, milliseconds: number): Promise<boolean> {
  return Promise.race([answer, new Promise<false>(resolve => setTimeout(resolve, milliseconds, false))])
}
