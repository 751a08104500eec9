/** What stands above a pane: logo, lines and buttons. */
import { recordOf } from '../../utils/json'
import { BaseModel, findButton } from './BaseModel'
import { Hr } from './Hr'
import type { ArticleIcon } from './Icon'
import { Logo } from './Logo'
import { Section } from './Section'

/**
 * The fields are filled after BaseModel's constructor has set `json`, which they all read. A
 * missing part still gives an object with its defaults, so callers needn't check for one.
 */
export class Header extends BaseModel {
  readonly header = new Logo(this.json?.header)
  /**
   * recordOf lets a layout without `hr` through; the line is then black and 1 high.
   */
  readonly hrTop = new Hr(recordOf(this.json?.hr).top)
  readonly hrBottom = new Hr(recordOf(this.json?.hr).bottom)
  readonly left = new Section(this.json?.left)
  readonly right = new Section(this.json?.right)
  /** In car mode these take the place of the others. */
  readonly carMode = new Section(this.json?.carMode)

  getHrBottom(): Hr {
    return this.hrBottom
  }
  getHrTop(): Hr {
    return this.hrTop
  }
  getLogo(): Logo {
    return this.header
  }
  getLeft(): Section {
    return this.left
  }
  getRight(): Section {
    return this.right
  }
  getCarMode(): Section {
    return this.carMode
  }
  /**
   * Left goes before right; the buttons of `carMode` aren't searched.
   */
  getButtonByAction(action: string): ArticleIcon | undefined {
    return findButton(action, this.left.buttons, this.right.buttons)
  }
}
