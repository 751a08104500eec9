/** OneSignal, whose package shows messages and keeps the registration by itself. The app tells it the reader's subjects. */
import { getAppPSetup } from '../../core/AppValues'
import { getMainPSetup, getUserSettings } from '../../core/Services'
import { Logger } from '../../utils/Logger'
import { OptionalPackages } from '../../utils/OptionalPackages'
import type { OneSignalClick, OneSignalNotification, Packages } from '../../utils/packages/contracts'
import { PushTags } from '../PushTags'
import { BasePush, type OnOpen } from './BasePush'

type Transport = Packages['OneSignal']['OneSignal']

const LOG_ALL = 6
const NO_ALERTS = 0

export class OneSignalPush extends BasePush<Transport> {
  static readonly NAME = 'onesignal'

  override module = OptionalPackages.getOneSignal()
  /** Pressed before the start has asked for it. */
  notificationToOpenDuringStartup?: OneSignalNotification
  /** The start has asked: from now on each press leads on at once. */
  initialized = false

  constructor() {
    super(OneSignalPush.NAME)
  }

  override async init(appId?: string): Promise<boolean> {
    const { module } = this
    if (!module || !appId) return false
    module.initialize(appId)
    module.Debug.setLogLevel(LOG_ALL)
    module.Debug.setAlertLevel(NO_ALERTS)
    module.setConsentRequired(false)
    const { pushSubscription } = module.User
    // The reader may have ended it before.
    pushSubscription.optIn()
    await this.updateTags()
    try {
      // No answer keeps 'n/a', or the id known so far. When the request for the token fails, the
      // id isn't asked for, yet the start counts as done.
      this.token = (await pushSubscription.getTokenAsync()) ?? this.token
      this.userId = (await pushSubscription.getIdAsync()) ?? this.userId
    } catch (error) {
      Logger.warn('The push service gives no token:', error)
    }
    return true
  }

  // Subjects, in a text "key:value" or just "key"

  override initTags(): void {
    // The constructor of BasePush calls this before the fields of this class are set, so `module`
    // is still undefined and the tags are only noted here. updateTags in init sends them.
    for (const { value: tag } of PushTags.parseTags(getUserSettings().userDefinedPushTags)) {
      // 'region:north' gives region = 'north', and 'news' gives news = '1'. With more than one
      // colon it is no pair: 'a:b:c' gives a = '1'.
      const [key = '', value = '', ...others] = tag.split(':')
      const isPair = tag.includes(':') && others.length === 0
      this.setTag(key, isPair ? value : '1')
    }
  }

  override setTag(key: string, value: string): void {
    super.setTag(key, value)
    // An empty key or value stays in `tags` and isn't sent.
    if (key && value) this.module?.User.addTag(key, value)
  }

  override resetTags(): void {
    if (!this.module) return
    // Before super.resetTags, which empties the `tags` whose keys are needed here. This is how a
    // subject that the reader has dropped leaves the service when updateTags runs.
    this.module.User.removeTags(Object.keys(this.tags))
    super.resetTags()
    this.setTag('pSetup', getAppPSetup())
    this.setTag('subLayout', getMainPSetup().layoutSubStyle)
  }

  override async updateTags(): Promise<void> {
    this.resetTags()
    this.initTags()
  }

  // Notices

  readonly onOpened = ({ notification }: OneSignalClick): void => {
    // An arrow function in a field, so that adding and removing the listener name the same
    // function. Before the start has asked, a second press replaces the first.
    if (this.initialized) this.manageOpenedNotification(notification)
    else this.notificationToOpenDuringStartup = notification
  }

  override registerListener(): void {
    // Turned on again, it would hear each press twice.
    this.module?.Notifications.removeEventListener('click', this.onOpened)
    this.module?.Notifications.addEventListener('click', this.onOpened)
  }

  override unregisterListener(): void {
    if (!this.module) return
    this.module.Notifications.removeEventListener('click', this.onOpened)
    // Presses heard after the next registerListener wait again until
    // checkIfAppIsOpenedByNotification.
    this.initialized = false
  }

  override async checkIfAppIsOpenedByNotification(onOpen?: OnOpen): Promise<void> {
    // Set even when nothing waits and the call fails, so that later presses open at once.
    this.initialized = true
    const notification = this.notificationToOpenDuringStartup
    if (!notification) return super.checkIfAppIsOpenedByNotification()
    // Taken out before it is opened, so a second call can't open it again.
    this.notificationToOpenDuringStartup = undefined
    this.manageOpenedNotification(notification, onOpen)
  }

  manageOpenedNotification({ notificationId, additionalData }: OneSignalNotification, onOpen?: OnOpen): void {
    this.openNotification(notificationId, additionalData, onOpen)
  }

  override async deleteRegistration(): Promise<boolean> {
    this.module?.User.pushSubscription.optOut()
    return true
  }
}
