/**
 * What all push services share: what is known of the device's registration, and the notice that the reader has pressed, which
 * waits until a screen has opened what it asks for.
 */
import { isVisited } from '../../config/loadedSetups'
import { PaperSetupConfig } from '../../config/PaperSetupConfig'
import { getActivePSetup, getMainPSetup, getRSSActivePSetup } from '../../core/Services'
import { NavigationService } from '../../navigation/NavigationService'
import { hasNewsAlone, SIDES } from '../../navigation/sides'
import { Logger } from '../../utils/Logger'

/** What a message carries for the app. */
export type PushData = Record<string, unknown>

/** Where a notice leads: an action that the screens know, and what it concerns. */
export type PendingPush = { action: PushActionName; value: unknown }

export type PushActionName = keyof typeof SIDE_OF_ACTION

/** Hears which navigator opens. */
export type OnOpen = (navigator: string) => void

/** Pages open on the news side where there is one. */
const SIDE_OF_ACTION = {
  openRss: SIDES.news,
  openArticle: SIDES.news,
  openArticleBySource: SIDES.news,
  openCategory: SIDES.news,
  openUrl: undefined,
  openEpaperCoordinates: SIDES.printedEdition,
  openEpaper: SIDES.printedEdition,
} as const

/** By the first of these texts that the message has. */
const ACTION_OF_TEXT = [
  ['feedId', 'openArticle'],
  ['source', 'openArticleBySource'],
  ['category', 'openCategory'],
  ['url', 'openUrl'],
] as const

/** In place of a token, or of the server's words. */
export const NOT_AVAILABLE = 'n/a'
export const isNotAvailable = (text: string): boolean => text === NOT_AVAILABLE

export class BasePush<Transport = unknown> {
  /** Only some services know one. */
  userId = ''
  token = NOT_AVAILABLE
  /** What the push server has said last. */
  serverMessage = NOT_AVAILABLE
  /** The subjects on which the reader wants messages, by their keys. */
  tags: Record<string, string> = {}
  /** Missing when the build lacks the service's package. */
  module?: Transport
  readonly service: string
  pushToConsume?: PendingPush
  /** Else nothing registers the device. */
  isWanted = true

  constructor(service: string) {
    this.service = service
    this.initTags()
  }

  /** Messages can come: the reader wants them, and the device is known to the service. */
  isReceiving(): boolean {
    return this.isWanted && !isNotAvailable(this.token)
  }

  isModuleAvailable(): boolean {
    return this.module !== undefined
  }

  async init(_appId?: string): Promise<boolean> {
    return false
  }

  registerListener(): void {}
  /** Only to notices that the reader presses: those from before may still be there when he wants no more. */
  hearPresses(): void {}
  unregisterListener(): void {}

  // Subjects

  initTags(): void {
    this.resetTags()
  }
  resetTags(): void {
    this.tags = {}
  }
  setTag(key: string, value: string): void {
    this.tags[key] = value
  }
  async updateTags(): Promise<void> {}

  // The notice that waits for a screen

  isTherePush(): boolean {
    return this.pushToConsume !== undefined
  }
  getPush(): PendingPush | undefined {
    return this.pushToConsume
  }
  clearPush(): void {
    this.pushToConsume = undefined
  }
  storePushToConsume(action: PushActionName, value: unknown): void {
    this.pushToConsume = { action, value }
  }

  /** Fails when no notice has started the app. Otherwise its screens are on their way. */
  async checkIfAppIsOpenedByNotification(_onOpen?: OnOpen): Promise<void> {
    throw new Error('No notice has started the app')
  }

  /** Opens the side on which a screen will take the notice up. */
  async openNotification(_id: string | undefined, data?: PushData, onOpen?: OnOpen): Promise<void> {
    const { action, value } = this.parsePushData(data)
    const sideOfPages = (await hasNewsSide()) ? SIDES.news : SIDES.printedEdition
    this.storePushToConsume(action, value)
    // It is never a stranger's: his visit ends there.
    const own = isVisited(getActivePSetup()) ? getMainPSetup() : getActivePSetup()
    const side = hasNewsAlone(own) ? SIDES.news : (SIDE_OF_ACTION[action] ?? sideOfPages)
    onOpen?.(side)
    NavigationService.main.reset(side)
  }

  parsePushData(data: PushData = {}): PendingPush {
    if (data.type === 'breakingnews') return { action: 'openRss', value: '' }
    for (const [key, action] of ACTION_OF_TEXT) {
      const value = data[key]
      if (typeof value === 'string' && value) return { action, value }
    }
    const { edition, issue, page, article } = data
    return edition || issue || page || article
      ? { action: 'openEpaperCoordinates', value: { edition, issue, page, article } }
      : { action: 'openEpaper', value: '' }
  }

  // Notices

  /** A message has come while no screen runs. */
  async onBackgroundMessage(message: unknown): Promise<void> {
    await this.displayNotification(message)
  }
  async displayNotification(_message: unknown): Promise<void> {}
  async createAndroidChannels(): Promise<void> {}
  async clearOldStoredNotifications(): Promise<unknown> {
    return undefined
  }
  /** The number at the app's icon. */
  async resetBadge(): Promise<void> {}

  // Registration

  getRegistrationInfo() {
    const { token, userId, serverMessage, service } = this
    return { token, userId, serverMessage, service }
  }
  async getToken(): Promise<string | undefined> {
    return undefined
  }
  async deleteToken(): Promise<unknown> {
    return undefined
  }
  async checkIfSendRegistration(): Promise<void> {}
  async sendRegistration(_token?: string, _service?: string): Promise<boolean> {
    return true
  }
  async deleteRegistration(): Promise<boolean> {
    return true
  }
}

async function hasNewsSide(): Promise<boolean> {
  const open = isVisited(getActivePSetup()) ? getMainPSetup() : getRSSActivePSetup()
  const setup = [open, getMainPSetup()].find(config => config instanceof PaperSetupConfig)
  try {
    return (await setup?.checkIfRssIsEnabled?.()) ?? false
  } catch (error) {
    Logger.warn('Whether the paper has news can’t be read:', error)
    return false
  }
}
