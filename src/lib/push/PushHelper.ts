/** The way to the one push service of this build. Before the start has reached it, each question has a neutral answer. */
import { app, initBaseValues, type LaunchProperties } from '../core/AppValues'
import { getUserSettings } from '../core/Services'
import { holdRestart } from '../navigation/holdRestart'
import { keys } from '../user/settings/keys'
import { Logger } from '../utils/Logger'
import { OurBridge } from '../utils/OurBridge'
import { PromiseTimeout } from '../utils/PromiseTimeout'
import { AmazonPush } from './providers/AmazonPush'
import { type BasePush, isNotAvailable, type OnOpen, type PendingPush } from './providers/BasePush'
import { FirebasePush } from './providers/FirebasePush'
import { HuaweiPush } from './providers/HuaweiPush'
import { MasPush } from './providers/MasPush'
import { OneSignalPush } from './providers/OneSignalPush'

/** The device's registration for push messages. */
export type PushRegistration = Partial<ReturnType<BasePush['getRegistrationInfo']>>

type Service = { create(): BasePush; appId?(): string | undefined }

/** By the launch property `pushService`; Firebase for all others. */
const SERVICES: Partial<Record<string, Service>> = {
  mas: { create: () => new MasPush(), appId: () => app.masAppId },
  onesignal: { create: () => new OneSignalPush(), appId: () => app.oneSignalAppId },
  adm: { create: () => new AmazonPush() },
  hcm: { create: () => new HuaweiPush(), appId: () => app.hcmAppId },
}
const FIREBASE: Service = { create: () => new FirebasePush() }

const ofBuild = (): Service => SERVICES[app.pushService ?? ''] ?? FIREBASE

/** Milliseconds. People leave the system's question open, and without a network no service answers. */
const PATIENCE = 250

export class PushHelper {
  static instance?: BasePush

  /** Once for each load of the app's logic. It goes on by itself when the reader or the service take their time. */
  static async init(isWanted = getUserSettings().pushNotificationsEnabled): Promise<void> {
    if (PushHelper.instance) return
    const provider = ofBuild().create()
    PushHelper.instance = provider
    provider.isWanted = isWanted
    if (isWanted) await PromiseTimeout(start(provider), PATIENCE)
    else provider.hearPresses()
  }

  /** The system has started the app's logic without a screen, to show a message. */
  static async onBackgroundMessage(message: unknown): Promise<void> {
    try {
      if (!app.initialized) initBaseValues((await OurBridge.initializeGlobals()) as LaunchProperties)
      // Only this one of the reader's settings: the others belong to a paper, which isn't there.
      await PushHelper.init((await getUserSettings().getValue(keys.push_notifications_enabled)) !== '0')
      await PushHelper.instance?.onBackgroundMessage(message)
    } catch (error) {
      Logger.error('background push notification error:', error)
    }
  }

  /** True when a notice has started the app: its screens are then on their way, and their navigator is told. */
  static async checkIfAppIsOpenedByNotification(onOpened: OnOpen): Promise<boolean> {
    if (!PushHelper.instance) return false
    return PushHelper.instance.checkIfAppIsOpenedByNotification(onOpened).then(
      () => true,
      () => false,
    )
  }

  /** Messages can come. */
  static isReceiving(): boolean {
    return PushHelper.instance?.isReceiving() ?? false
  }

  /** The reader wants push messages again. Fails when the service gives none. */
  static async registerDevice(): Promise<void> {
    const provider = PushHelper.instance
    if (!provider) return
    const wasWanted = provider.isWanted
    provider.isWanted = true
    try {
      await start(provider)
      if (provider.isModuleAvailable() && isNotAvailable(provider.token))
        throw new Error('The device gets no push messages')
    } catch (error) {
      provider.isWanted = wasWanted
      throw error
    }
  }

  /** He wants no more. Fails when the service goes on. */
  static async deleteRegistration(): Promise<unknown> {
    const provider = PushHelper.instance
    if (!provider) return true
    provider.isWanted = false
    provider.deleteRegistration()
    try {
      return await provider.deleteToken()
    } catch (error) {
      provider.isWanted = true
      throw error
    }
  }

  /** Tells the service on which subjects the reader wants messages. */
  static async updateTags(): Promise<void> {
    if (PushHelper.instance?.isWanted) await PushHelper.instance.updateTags()
  }

  /** Empty before the device has registered. */
  static getRegistrationInfo(): PushRegistration {
    return PushHelper.instance?.getRegistrationInfo() ?? {}
  }

  /** The number at the app's icon. */
  static resetBadge(): void {
    PushHelper.instance?.resetBadge().catch(ignore)
  }

  /** Only when the last one is old enough. */
  static async checkIfSendRegistration(): Promise<void> {
    await PushHelper.instance?.checkIfSendRegistration()
  }

  static unregisterListener(): void {
    PushHelper.instance?.unregisterListener()
  }

  /** What a notice that the reader has pressed asks for, until a screen takes it up. */
  static isTherePush(): boolean {
    return PushHelper.instance?.isTherePush() ?? false
  }
  static getPush(): Partial<PendingPush> | undefined {
    return PushHelper.instance ? PushHelper.instance.getPush() : {}
  }
  static clearPush(): void {
    PushHelper.instance?.clearPush()
  }
}

// Not every screen takes a notice up.
holdRestart({ isGoingOn: () => PushHelper.isTherePush(), mayNeverEnd: true })

/** Registers the device, and listens to messages from then on. */
async function start(provider: BasePush): Promise<void> {
  await provider.init(ofBuild().appId?.())
  provider.clearOldStoredNotifications().catch(ignore)
  provider.registerListener()
  provider.resetBadge().catch(ignore)
  await provider.createAndroidChannels()
}

function ignore(error: unknown): void {
  Logger.warn('The push service has failed:', error)
}
