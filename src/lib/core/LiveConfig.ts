/**
 * The state of the running app that is never stored: the side that is open, the news feed's start-up, and the keys held
 * down. Each start-up pass begins anew; the last side and category outlive it in the app's values.
 */
import type { KeyEventRecord } from '../../host/keys/Keys'
import type { AppEvents } from './AppEvents'
import { app } from './AppValues'
import { EventRegister } from './EventRegister'

export const APP_SIDE = { ePaper: 'ePaper', ePaperHTML5: 'ePaperHTML5', rss: 'rss' } as const
export type AppSide = (typeof APP_SIDE)[keyof typeof APP_SIDE]

/** A key's last press. */
export type HeldKey = KeyEventRecord & {
  /** The key's name, empty for one without a name. */
  getPressed(): string
}

/** Other parts of the app set and get these fields by their names over the event bus. */
export class LiveConfigSingleton {
  /** The news feed has not finished its first load. */
  rssStartingUp = true
  lastRssCategory: string | undefined = ''
  /** The navigator that the app started on. */
  startupNavigator = ''
  /** The news feed's articles were deleted, and its screens have not noticed yet. */
  deletedRssDatabase = false
  isDrawerOpen = false
  appSide: AppSide | undefined = undefined
  activeKeys = new Map<number, HeldKey>()

  readonly #listeners = [
    EventRegister.on('LIVE_CONFIG_SET_VALUE', request => {
      this.set(request.key, request.value)
      this.#answer(request)
    }),
    EventRegister.on('LIVE_CONFIG_GET_VALUE', request => this.#answer(request)),
  ]

  /** Does nothing for a name that is no field. */
  set(key: string, value: unknown): void {
    if (Object.hasOwn(this, key)) Object.assign(this, { [key]: value })
  }

  get(key: string): unknown {
    return Reflect.get(this, key)
  }

  /** Answers no more requests. */
  end(): void {
    for (const id of this.#listeners) EventRegister.rm(id)
  }

  #answer({ key, resolve, reject }: AppEvents['LIVE_CONFIG_GET_VALUE']): void {
    if (Object.hasOwn(this, key)) resolve?.(this.get(key))
    else reject?.(new Error(`${key} not found`))
  }
}

let holder: LiveConfigSingleton | undefined

export class LiveConfig {
  /** Begins with the initial values. */
  static init(): void {
    holder?.end()
    holder = new LiveConfigSingleton()
  }

  static getInstance(): LiveConfigSingleton {
    holder ??= new LiveConfigSingleton()
    return holder
  }

  static isDrawerOpen(): boolean {
    return LiveConfig.getInstance().isDrawerOpen
  }

  static setDrawerOpen(value: boolean): void {
    LiveConfig.getInstance().isDrawerOpen = value
  }

  static isRssDbDeleted(): boolean {
    return LiveConfig.getInstance().deletedRssDatabase
  }

  static setRssDbDeleted(value: boolean): void {
    LiveConfig.getInstance().deletedRssDatabase = value
  }

  static isRssStartingUp(): boolean {
    return LiveConfig.getInstance().rssStartingUp
  }

  static setRssStartingUp(value: boolean): void {
    LiveConfig.getInstance().rssStartingUp = value
  }

  static getLastRssCategory(): string | undefined {
    return LiveConfig.getInstance().lastRssCategory || app.lastRssCategory
  }

  static setLastRssCategory(value: string | undefined): void {
    app.lastRssCategory = value
    LiveConfig.getInstance().lastRssCategory = value
  }

  static resetLastRssCategory(): void {
    LiveConfig.setLastRssCategory(undefined)
  }

  static getStartUpNavigator(): string {
    return LiveConfig.getInstance().startupNavigator
  }

  static setStartUpNavigator(value: string): void {
    LiveConfig.getInstance().startupNavigator = value
  }

  static getAppSide(): AppSide | undefined {
    return LiveConfig.getInstance().appSide
  }

  static setSide(side: AppSide): void {
    app.lastAppSide = side
    LiveConfig.getInstance().appSide = side
  }

  static setEpaperSide(): void {
    LiveConfig.setSide(APP_SIDE.ePaper)
  }

  static setEpaperHTML5Side(): void {
    LiveConfig.setSide(APP_SIDE.ePaperHTML5)
  }

  static setRssSide(): void {
    LiveConfig.setSide(APP_SIDE.rss)
  }

  static isEpaperSide(side: string | undefined = LiveConfig.getAppSide()): boolean {
    return side === APP_SIDE.ePaper
  }

  static isRssSide(side: string | undefined = LiveConfig.getAppSide()): boolean {
    return side === APP_SIDE.rss
  }

  static getActiveKeys(): Map<number, HeldKey> {
    return LiveConfig.getInstance().activeKeys
  }

  static keyDown(event: HeldKey): void {
    LiveConfig.getActiveKeys().set(event.keyCode, event)
  }

  static keyUp({ keyCode }: { keyCode: number }): void {
    LiveConfig.getActiveKeys().delete(keyCode)
  }

  /** In the order in which they went down. */
  static getSortedKeys(): HeldKey[] {
    return [...LiveConfig.getActiveKeys().values()].sort(
      (a, b) => a.downTime - b.downTime || a.keyCode - b.keyCode,
    )
  }

  /** What keyboard shortcuts match, such as "CTRL_LEFT_A". */
  static getKeysCombo(): string {
    return keyNames().join('_')
  }

  /** The same for either side of the keyboard: "CTRL_A". */
  static getKeysComboNoRL(): string {
    return keyNames()
      .map(name => name.replace(/_LEFT|_RIGHT/g, ''))
      .join('_')
  }
}

const keyNames = () => LiveConfig.getSortedKeys().map(event => event.getPressed())
