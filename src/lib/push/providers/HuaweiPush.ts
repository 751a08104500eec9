/** Huawei's push service. */
import type { ParsedPushEvent } from '../../../host/push/pushMessages'
import { recordOf, textOf } from '../../utils/json'
import { OptionalPackages } from '../../utils/OptionalPackages'
import type { PushMessage } from '../../utils/packages/contracts'
import { BaseCustomModulePush } from './BaseCustomModulePush'

export class HuaweiPush extends BaseCustomModulePush {
  static readonly NAME = 'hcm'

  override module = OptionalPackages.getPushLibraries().HcmDeviceMessaging
  /** The service gives out tokens for it. */
  appId?: string

  constructor() {
    super(HuaweiPush.NAME)
  }

  override async init(appId?: string): Promise<boolean> {
    // Kept before anything else, because getToken and deleteToken hand it to the service.
    this.appId = appId
    if (!this.module) return false
    await this.askForToken()
    return true
  }

  override async getToken(): Promise<string> {
    // Empty when there is no package or no token comes.
    return (await this.module?.getToken(this.appId)) ?? ''
  }
  override async deleteToken(): Promise<unknown> {
    return this.module?.deleteToken(this.appId)
  }

  override parsePushEvent(event: PushMessage): ParsedPushEvent {
    // What isn't named here stays as data: `{ title: 'Flood', android: { sound: 'bell' }, page:
    // '2' }` leaves `{ page: '2' }`, with the sound 'bell'. As soon as `android` is there its
    // sound counts, and one beside it is ignored.
    const { title, body, sound, android, ...data } = recordOf(event.data)
    return {
      title: textOf(title),
      body: textOf(body),
      sound: textOf(android ? recordOf(android).sound : sound),
      data,
      messageId: textOf(event.messageId) || undefined,
    }
  }
}
