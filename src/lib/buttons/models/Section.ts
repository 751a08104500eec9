/** A group of buttons: one end of a pane's header, or one side of the pages. */
import { BaseModel } from './BaseModel'
import { ArticleIcon } from './Icon'

export class Section extends BaseModel {
  buttons!: ArticleIcon[]
  /** Of the header's title. */
  textSize!: number

  constructor(json?: unknown) {
    super(json)
    this.setButtons(this.getArrayByKey('buttons'))
    this.setSize(this.integerByKey('size', 20))
  }

  getButtons(): ArticleIcon[] {
    return this.buttons
  }
  getTextSize(): number {
    return this.textSize
  }

  setSize(size: number): void {
    this.textSize = size
  }
  setButtons(buttons: readonly unknown[]): void {
    this.buttons = buttons.map(button => new ArticleIcon(button))
  }
}
