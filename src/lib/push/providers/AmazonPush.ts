/** Amazon Device Messaging. */
import type { ParsedPushEvent } from '../../../host/push/pushMessages'
import { recordOf, textOf } from '../../utils/json'
import { Logger } from '../../utils/Logger'
import { OptionalPackages } from '../../utils/OptionalPackages'
import type { Packages, PushMessage } from '../../utils/packages/contracts'
import { BaseCustomModulePush } from './BaseCustomModulePush'

type Transport = NonNullable<Packages['Push']['AmazonDeviceMessaging']>

export class AmazonPush extends BaseCustomModulePush<Transport> {
  static readonly NAME = 'adm'

  /**
   * Without the package this is undefined: `init()` then answers false, and `register()` does
   * nothing.
   */
  override module = OptionalPackages.getPushLibraries().AmazonDeviceMessaging

  constructor() {
    super(AmazonPush.NAME)
  }

  override async init(): Promise<boolean> {
    if (!this.module) return false
    await this.askForToken()
    return true
  }

  override registerListener(): void {
    super.registerListener()
    // Comes after the listeners are in place, because the token that it brings about arrives
    // through `onTokenRefresh`. It isn't awaited; a failure is only logged.
    this.register()
  }

  /** A new token comes as an event. */
  async register(): Promise<void> {
    await this.module?.register().catch(error => Logger.warn('The push service doesn’t register:', error))
  }

  /** What the message says beside its data wins over them. */
  override parsePushEvent(event: PushMessage): ParsedPushEvent {
    // All fields not named here go into the data: `{ data: { category: 'sport' }, url: 'x' }`
    // gives both `category` and `url`. The data are thus never undefined, and
    // `manageOpenedNotification()` takes each message as one that leads somewhere.
    const { title, body, sound, data, adm_message_md5, ...others } = event
    return {
      title: textOf(title),
      body: textOf(body),
      sound: textOf(sound),
      data: { ...recordOf(data), ...others },
      messageId: textOf(adm_message_md5) || undefined,
    }
  }

  override getNotificationId(event: PushMessage): string | undefined {
    // The hash comes first, as `displayNotification()` gives the notice that same id; the usual id
    // fields are the fallback.
    return this.parsePushEvent(event).messageId ?? super.getNotificationId(event)
  }
}
