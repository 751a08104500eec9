/** Firebase Cloud Messaging, and any service that works like it. */
import { type ParsedPushEvent, parsePushEvent } from '../../../host/push/pushMessages'
import { Logger } from '../../utils/Logger'
import { OptionalPackages } from '../../utils/OptionalPackages'
import { PlatformUtils } from '../../utils/PlatformUtils'
import type { CloudMessaging, PushMessage, ReportedNotification } from '../../utils/packages/contracts'
import { StringUtils } from '../../utils/StringUtils'
import { BaseCustomModulePush, rememberSide } from './BaseCustomModulePush'

const GRANTED = 1

export class FirebasePush extends BaseCustomModulePush<CloudMessaging> {
  static readonly NAME: string = 'fcm'

  override module = OptionalPackages.getPushLibraries().CloudMessaging
  // Only on iOS, which lets the app show its notices by itself
  readonly pushNotificationModule = OptionalPackages.getPushLibraries().PushNotification
  readonly pushNotificationIOSModule = OptionalPackages.getPushLibraries().PushNotificationIOS
  hasPermission = false

  constructor(name = FirebasePush.NAME) {
    super(name)
  }

  /** False when nobody could ask the reader for his permission. */
  override async init(_appId?: string): Promise<boolean> {
    // The reader is asked only when the permission isn't there yet. A refusal doesn't end the
    // start, since retrievePermission answers true for it as well; false comes from a missing
    // package or a request that fails.
    if (!(await this.checkPermission()) && !(await this.retrievePermission())) return false
    // Must come before registerListener, which returns at once while this is false.
    this.hasPermission = true
    // A new token can take long, but earlier notices can be pressed by now.
    this.registerListener()
    await this.askForToken()
    return true
  }

  async checkPermission(): Promise<boolean> {
    // Without the package, or when the question fails, the state is undefined and so counts as not
    // granted.
    const state = await this.module?.hasPermission().catch(() => undefined)
    return state === GRANTED
  }

  /** Whether he has been asked, whatever he has said. */
  async retrievePermission(): Promise<boolean> {
    if (!this.module) return false
    return this.module.requestPermission().then(
      () => true,
      () => false,
    )
  }

  override registerListener(): void {
    if (!this.module || !this.hasPermission) return
    super.registerListener()
    this.#listenOnIOS()
  }

  protected override takeToken(token: string): void {
    // An empty token goes no further, so it can't take the place of one that came earlier.
    if (token) super.takeToken(token)
  }

  #listenOnIOS(): void {
    const { pushNotificationModule: service, pushNotificationIOSModule: center } = this
    if (!PlatformUtils.isIOS() || !service || !center) return
    service.configure({
      onNotification: notification => {
        if (notification.foreground) this.#openReported(notification)
        // Also for notices that weren't opened: iOS expects to hear that the app is done with a
        // remote notice.
        notification.finish(center.FetchResult.NoData)
      },
    })
  }

  #openReported({ title, message, data }: ReportedNotification): void {
    // A random id, as none is read from what iOS reports. `message` becomes `body`, the shape that
    // a pressed message has.
    const messageId = StringUtils.getRandomIdentifier()
    this.manageOpenedNotification({ messageId, data, notification: { title, body: message } }, rememberSide)
    this.resetBadge()
  }

  override async displayNotification(event: unknown): Promise<void> {
    if (PlatformUtils.isAndroid()) return super.displayNotification(event)
    const { title, body, messageId, data } = this.parsePushEvent(event as PushMessage)
    // iOS replaces a notice by a later one with the same id, so messages that bring none must each
    // get their own.
    const id = messageId ?? StringUtils.getRandomIdentifier()
    try {
      // The badge is set to 1, not counted up: after three such messages it still shows 1, until
      // resetBadge clears it.
      this.pushNotificationIOSModule?.addNotificationRequest({ id, title, body, badge: 1, userInfo: data })
    } catch (error) {
      Logger.warn('A message can’t be shown:', error)
    }
  }

  override parsePushEvent(event: PushMessage): ParsedPushEvent {
    return parsePushEvent(event)
  }

  override async resetBadge(): Promise<void> {
    if (!PlatformUtils.isIOS() || !this.module) return
    if ((await this.module.getBadge()) > 0) await this.module.setBadge(0)
  }
}
