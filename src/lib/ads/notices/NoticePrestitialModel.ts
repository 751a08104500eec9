/** Greets the reader when he opens the app, or comes back to it. */
import { NoticeFullscreen } from './NoticeFullscreen'

export class NoticePrestitialModel extends NoticeFullscreen {
  static readonly TAG = 'prestitial'

  override validate(): boolean {
    return this.isCoolDownExpired()
  }
  override getScreenName(): string {
    return NoticePrestitialModel.TAG
  }
}
