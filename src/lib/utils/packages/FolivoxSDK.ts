/** Speaks with the app that holds the reader on iOS. It never fails. */
import { hostApp } from '../../../host/host-app/HostApp'
import { Logger } from '../Logger'
import { messageOf } from '../messageOf'
import { PlatformUtils } from '../PlatformUtils'
import type { HostSDK } from './contracts'

export const FolivoxSDK: HostSDK & { isIOS(): boolean } = {
  isIOS: () => PlatformUtils.isIOS(),

  async close() {
    if (!FolivoxSDK.isIOS()) return
    await hostApp.ask('onClose').catch(error => Logger.warn(messageOf(error)))
  },
  willOpenURL: url => answer(() => hostApp.ask('willOpenURL', url)),
  onTokenExpired: () => answer(() => hostApp.ask('onTokenExpired')),

  // True once the host has been told, whatever it answers
  onTrackAction: action => answer(async () => (await hostApp.ask('onTrackAction', action)) !== false),
  onReload: () => answer(async () => (await hostApp.ask('onReload')) !== false),
}

async function answer(ask: () => Promise<unknown>): Promise<boolean> {
  return FolivoxSDK.isIOS() && (await ask().catch(() => false)) === true
}
