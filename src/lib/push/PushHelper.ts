/** The device's registration for push messages. */
export type PushRegistration = { token?: string; userId?: string; serverMessage?: string; service?: string }

export type PushAction = { action: string; value: unknown }

export class PushHelper {
  /** Once for each load of the app's logic. */
  static async init(): Promise<void> {}

  /** True when a notification has opened the app: its screens are then on their way, and their navigator is told. */
  static async checkIfAppIsOpenedByNotification(_onOpened: (navigator: string) => void): Promise<boolean> {
    return false
  }

  /** The reader wants push messages again, or no more. Both fail when the service doesn't answer. */
  static async registerDevice(): Promise<void> {}
  static async deleteRegistration(): Promise<void> {}

  /** Tells the service on which subjects the reader wants messages. */
  static async updateTags(): Promise<void> {}

  /** Empty before the device has registered. */
  static getRegistrationInfo(): PushRegistration {
    return {}
  }

  /** The number at the app's icon. */
  static resetBadge(): void {}

  /** Only when the last one is old enough. */
  static checkIfSendRegistration(): void {}

  static unregisterListener(): void {}

  /** What a notification that the reader has pressed asks for, until a screen takes it up. */
  static isTherePush(): boolean {
    return false
  }
  static getPush(): PushAction | undefined {
    return undefined
  }
  static clearPush(): void {}
}
