/** A group of buttons: one end of a pane's header, or one side of the pages. */
import { colors } from '../../utils/colors'
import { BaseModel } from './BaseModel'
import { ArticleIcon } from './Icon'

export class Section extends BaseModel {
  buttons!: ArticleIcon[]
  color!: string
  hoverText!: string
  /** Of the header's title. */
  textSize!: number

  constructor(json?: unknown) {
    super(json)
    this.setButtons(this.getArrayByKey('buttons'))
    this.setColor(this.textByKey('color', colors.black))
    this.setHoverText(this.textByKey('hoverText'))
    this.setSize(this.integerByKey('size', 20))
  }

  getButtons(): ArticleIcon[] {
    return this.buttons
  }
  getReverseButtons(): ArticleIcon[] {
    return this.buttons.toReversed()
  }
  getColor(): string {
    return this.color
  }
  getHoverText(): string {
    return this.hoverText
  }
  getTextSize(): number {
    return this.textSize
  }

  setHoverText(hoverText: string): void {
    this.hoverText = hoverText
  }
  setSize(size: number): void {
    this.textSize = size
  }
  setColor(color: string): void {
    this.color = color
  }
  setButtons(buttons: readonly unknown[]): void {
    this.buttons = buttons.map(button => new ArticleIcon(button))
  }
}
