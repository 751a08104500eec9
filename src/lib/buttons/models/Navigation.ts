/** The buttons beside the pages. They lie on the side that their direction has in the paper's script. */
import { BaseModel, findButton } from './BaseModel'
import type { ArticleIcon } from './Icon'
import { Section } from './Section'

export class Navigation extends BaseModel {
  readonly back = new Section(this.json?.back)
  readonly forward = new Section(this.json?.forward)

  getBack(): Section {
    return this.back
  }
  getForward(): Section {
    return this.forward
  }
  getButtonByAction(action: string): ArticleIcon | undefined {
    return findButton(action, this.back.buttons, this.forward.buttons)
  }
}
