/**
 * Services whose package only brings messages and tokens. The app itself shows the messages, opens what they ask for, and tells
 * the paper's push server where to send them.
 */
import type { ParsedPushEvent } from '../../../host/push/pushMessages'
import { API } from '../../core/API'
import { app } from '../../core/AppValues'
import { EventRegister } from '../../core/EventRegister'
import { getMainPSetup, getUserSettings } from '../../core/Services'
import { DateUtils } from '../../utils/DateUtils'
import { recordOf, textOf } from '../../utils/json'
import { Logger } from '../../utils/Logger'
import { Notification } from '../../utils/Notification'
import { PlatformUtils } from '../../utils/PlatformUtils'
import type { PushMessage, PushTransport } from '../../utils/packages/contracts'
import { PushTags } from '../PushTags'
import { BasePush, isNotAvailable, NOT_AVAILABLE, type OnOpen } from './BasePush'

/**
 * They follow one another without a pause.
 */
export const ATTEMPTS = 3

/** As Android rates them. */
const IMPORTANCE = { default: 3, low: 2 } as const

/**
 * A subclass supplies `module` and its own `parsePushEvent()`; with the one from here a notice
 * would be shown empty and lead nowhere. Where there is no module, the listening methods leave
 * nothing connected.
 */
export class BaseCustomModulePush<
  Transport extends PushTransport = PushTransport,
> extends BasePush<Transport> {
  readonly channelId = app.pushChannel
  readonly channelSilentId = app.pushChannelSilent
  /** Milliseconds since 1970. */
  lastSendRegistrationTime?: number
  /**
   * The functions that end what is being listened to.
   */
  protected listeners: (() => void)[] = []
  /** The push server doesn't know yet what has changed here. */
  #isServerBehind = false

  /**
   * Enough for a reader who wants no messages: old notices still open. Earlier listeners are ended
   * first, so that a second call doesn't handle a press twice.
   */
  override hearPresses(): void {
    this.unregisterListener()
    const { module } = this
    if (!module) return
    this.listeners = [
      module.onNotificationOpenedApp(message => this.manageOpenedNotification(message, rememberSide)),
    ]
  }

  override registerListener(): void {
    // Has to come first, since it empties and refills the list that is added to below. That also
    // keeps a repeated start, as from `registerDevice()`, from doubling the listeners.
    this.hearPresses()
    const { module } = this
    if (!module) return
    const network = EventRegister.on('ON_CONNECTIVITY_CHANGE', ({ online }) => {
      if (online && this.#isServerBehind) this.tellServer()
    })
    this.listeners.push(
      () => EventRegister.rm(network),
      module.onMessage(message =>
        this.displayNotification(message).catch(error => Logger.warn('A message can’t be shown:', error)),
      ),
      module.onTokenRefresh(token => this.takeToken(token)),
    )
  }

  override unregisterListener(): void {
    // `splice(0)` empties the list before the first function runs, so each is called once, however
    // often this method is.
    for (const end of this.listeners.splice(0)) end()
  }

  protected takeToken(token: string): void {
    this.token = token
    this.tellServer()
  }

  /** Now, or when there is a network again. */
  protected async tellServer(): Promise<void> {
    // Cleared before the sending, not after it: an event about the network in the meantime then
    // starts no second one, and a success can't wipe out the mark of another call that failed.
    this.#isServerBehind = false
    if (!(await this.sendRegistration())) this.#isServerBehind = true
  }

  /** A token that can't be had leaves the one that is known. */
  protected async askForToken(): Promise<void> {
    try {
      this.token = (await this.getToken()) ?? this.token
    } catch (error) {
      Logger.warn('The push service gives no token:', error)
    }
    // Not awaited: the start waits for the token, but not for the paper's server.
    if (this.token && !isNotAvailable(this.token)) this.tellServer()
  }

  override async getToken(): Promise<string> {
    return (await this.module?.getToken()) ?? ''
  }
  override async deleteToken(): Promise<unknown> {
    return this.module?.deleteToken()
  }
  override async clearOldStoredNotifications(): Promise<unknown> {
    return this.module?.clearOldStoredNotifications() ?? false
  }

  // Subjects

  hasTags(): boolean {
    return Boolean(getMainPSetup().pushTags)
  }

  override initTags(): void {
    // Without this, subjects that the reader has given up would stay among the tags and go out
    // again.
    this.resetTags()
    for (const { value, label } of PushTags.parseTags(getUserSettings().userDefinedPushTags))
      this.setTag(value, label)
  }

  override async updateTags(): Promise<void> {
    this.initTags()
    // The caller doesn't learn whether the server was reached; a failure is kept in
    // `#isServerBehind` until the network returns.
    this.tellServer()
  }

  // Notices

  override async createAndroidChannels(): Promise<void> {
    await this.createAndroidChannel(this.channelId, 'Breaking News', 'daily push notification')
    await this.createAndroidChannel(
      this.channelSilentId,
      'Silent Breaking News',
      'daily push notification silent',
      IMPORTANCE.low,
    )
  }

  async createAndroidChannel(
    id = '',
    name = '',
    description = '',
    importance: number = IMPORTANCE.default,
  ): Promise<void> {
    if (PlatformUtils.isIOS()) return
    // A failure is only logged, so that the second channel is still tried and the start goes on.
    await Notification.createChannel({ id, name, description, importance }).catch(error =>
      Logger.warn(`There is no channel "${name}" for notices:`, error),
    )
  }

  parsePushEvent(_event: PushMessage): ParsedPushEvent {
    return {}
  }

  getNotificationId({ messageId, message_id }: PushMessage): string | undefined {
    return textOf(messageId) || textOf(message_id) || undefined
  }

  override async displayNotification(event: unknown): Promise<void> {
    const { title = '', body = '', sound, messageId, data } = this.parsePushEvent(recordOf(event))
    // A missing or empty sound picks the silent channel, the one created with low importance.
    const channelId = sound ? this.channelId : this.channelSilentId
    // `message_id` is one of the two names that `getNotificationId()` reads.
    await Notification.displayNotification({ title, body, data, channelId, sound, message_id: messageId })
  }

  async removeNotificationById(id?: string): Promise<void> {
    if (!id || PlatformUtils.isIOS()) return
    await Notification.removeDeliveredNotification(id).catch(error =>
      Logger.warn('An opened notice stays in the system’s list:', error),
    )
  }

  async getInitialNotification(): Promise<PushMessage | null | undefined> {
    return this.module?.getInitialNotification()
  }

  /**
   * The answer lies in how the promise ends: `PushHelper` takes a resolved one as true and a
   * rejected one as false.
   */
  override async checkIfAppIsOpenedByNotification(onOpen?: OnOpen): Promise<void> {
    const message = await this.getInitialNotification()
    // Without data it leads nowhere: the start goes on as usual.
    if (!message || !this.manageOpenedNotification(message, onOpen))
      return super.checkIfAppIsOpenedByNotification()
  }

  /** Whether it leads anywhere. */
  manageOpenedNotification(event: PushMessage, onOpen?: OnOpen): boolean {
    const id = this.getNotificationId(event)
    // Neither this nor the opening is awaited. The result says only that there were data, not that
    // a screen has opened.
    this.removeNotificationById(id)
    const { data } = this.parsePushEvent(event)
    if (data) this.openNotification(id, data, onOpen)
    return data !== undefined
  }

  // The paper's push server

  /** Servers forget devices that they haven't heard of for long. */
  override async checkIfSendRegistration(): Promise<void> {
    // Without an earlier success there is nothing to renew.
    if (!this.lastSendRegistrationTime || !this.token) return
    const patience = getMainPSetup().hoursToSendPushRegistration * DateUtils.HOUR_IN_MILLS
    // With 6 hours set, a registration that is 5 hours old stays and one of 7 is renewed. A
    // failure leaves the old time, so the next check tries again.
    if (Date.now() - this.lastSendRegistrationTime > patience) await this.sendRegistration()
  }

  /** Nothing changes when the server can't be reached. */
  override async sendRegistration(token = this.token, service = this.service): Promise<boolean> {
    // The one gate for new tokens, changed subjects and a returning network: after the reader's
    // "off" none of them registers the device again.
    if (!this.isWanted || isNotAvailable(token)) return false
    for (let attempt = 0; attempt < ATTEMPTS; attempt++) {
      try {
        // Tags for sport and local give 'sport,local'. An empty text says that the reader wants
        // none, undefined that the paper offers none.
        const segments = this.hasTags() ? Object.keys(this.tags).join(',') : undefined
        const { data } = await API.registerDeviceToPushServer({ ...deviceKeys(token, service), segments })
        // An answer without a message still counts as a success.
        this.serverMessage = textOf(recordOf(data).message) || NOT_AVAILABLE
        this.lastSendRegistrationTime = Date.now()
        return true
      } catch (error) {
        Logger.warn('The push server doesn’t take the registration:', error)
      }
    }
    return false
  }

  override async deleteRegistration(): Promise<boolean> {
    // Kept from before the request, because a new registration may replace the token while the
    // server takes its time.
    const { token } = this
    try {
      const { data } = await API.deleteDeviceToPushServer(deviceKeys(token, this.service))
      // The reader may want messages again by now.
      if (this.token === token) this.token = NOT_AVAILABLE
      return recordOf(data).success === true
    } catch (error) {
      Logger.warn('The push server still knows the device:', error)
      return false
    }
  }
}

/**
 * Registering and deleting name the device by the same three values.
 */
const deviceKeys = (token: string, service: string) => ({ token, machineId: app.machineId, service })

/** The app counts as started on the side that a notice has opened. */
export function rememberSide(navigator: string): void {
  EventRegister.emit('LIVE_CONFIG_SET_VALUE', { key: 'startupNavigator', value: navigator })
}
