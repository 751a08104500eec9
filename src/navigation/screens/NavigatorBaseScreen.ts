/** What the two sides of the app share: the printed edition's and the news feed's. Each is a screen of the root. */
import { HintOverlay } from '../../views/shared/hint/HintOverlay'
import type { ScreenProps } from '../../views/shared/screen/NavigationBaseScreen'
import { ScreenInView } from '../../views/shared/screen/ScreenInView'

/** Milliseconds. */
const HINT_TIME = 3000

export class NavigatorBaseScreen<
  Props extends ScreenProps = ScreenProps,
  State = object,
> extends ScreenInView<Props, State> {
  /** Of the derived class. Built code has other names. */
  protected readonly className: string = 'NavigatorBaseScreen'

  getTag(): string {
    return 'NavigatorBaseScreen'
  }

  log(_message: string): void {}

  /** Over the whole app, also when the reader has seen it before. */
  showHint(hint: string, onHide: () => void): void {
    const config = { hint, key: `hint_${this.className}`, autoHideTime: HINT_TIME, showAlways: true }
    HintOverlay.show({ config, onHide })
  }
}
