import type { KeyEventRecord } from '../../../host/keys/Keys'
import { PlatformUtils } from '../../../lib/utils/PlatformUtils'
import { ANDROID_KEY_NAMES, IOS_KEY_NAMES } from './keyNames'

/** One press or release of a hardware key. */
export class KeyEvent implements KeyEventRecord {
  readonly keyCode: number
  readonly downTime: number

  constructor({ keyCode, downTime }: KeyEventRecord) {
    this.keyCode = keyCode
    this.downTime = downTime
  }

  /** The key's name, empty for one without a name. */
  getPressed(): string {
    return (PlatformUtils.isIOS() ? IOS_KEY_NAMES : ANDROID_KEY_NAMES)[this.keyCode] ?? ''
  }
}
