/** A notice that fills the screen, or a page. Its times are in milliseconds here. */
import { leadingInteger } from './leadingInteger'
import { KEYS, Notice } from './Notice'

export class NoticeFullscreen extends Notice {
  /** How often it was due since it showed, where it shows every so many times. */
  callsCount = 0
  /** When it showed last; 0 = never. */
  coolDown = 0

  isRemoveAfterSeconds(): boolean {
    return this.isOn(KEYS.IS_REMOVE_AFTER_X_SECONDS)
  }
  /** Nothing for one that stays until the reader closes it. */
  getRemoveAfterSeconds(): number | undefined {
    return this.#time(KEYS.REMOVE_AFTER_X_SECONDS) || undefined
  }
  getShowButtonAfterSeconds(): number {
    return this.#time(KEYS.SHOW_BUTTON_AFTER_X_SECONDS)
  }
  shouldWaitForLocal(): boolean {
    return this.isOn(KEYS.SHOULD_WAIT_FOR_LOCAL)
  }
  getTimeToShowAfterFirst(): number {
    return this.#time(KEYS.TIME_TO_SHOW_AFTER_FIRST)
  }
  getTimeToShowFirst(): number {
    return this.#time(KEYS.TIME_TO_SHOW_FIRST)
  }

  setCoolDown(time?: number): void {
    this.coolDown = time || 0
  }
  getCoolDown(): number {
    return this.coolDown
  }
  setCallsCount(count?: number): void {
    this.callsCount = count || 0
  }
  getCallsCount(): number {
    return this.callsCount
  }

  isCoolDownExpired(): boolean {
    const pause = this.getTimeToShowAfterFirst()
    return this.coolDown === 0 || pause === 0 || Date.now() > this.coolDown + pause
  }

  // What trackers call it

  getScreenType(): string {
    return 'notice_fullscreen'
  }
  getScreenName(): string {
    return 'generic'
  }

  #time(key: string): number {
    return (leadingInteger(this.json[key]) ?? 0) * 1000
  }
}
