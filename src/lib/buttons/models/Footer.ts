/** A bar with its more menu. */
import { colors } from '../../utils/colors'
import { BaseModel, findButton } from './BaseModel'
import { FooterIcon, type Icon, MoreIcon } from './Icon'

export class Footer extends BaseModel {
  /**
   * Kept as it came, without conversion; a missing or falsy value becomes false.
   */
  enableHighlighting: unknown
  backgroundColor!: string
  textColor!: string
  buttonHighlightColor!: string
  defaultButtonHighlightColor!: string
  /**
   * Not a fixed list: _addPublicationsButton pushes into this and `more` after construction, so
   * they can hold more than `json` does.
   */
  buttons!: FooterIcon[]
  more!: MoreIcon[]

  /**
   * The values are read from `json`, so super has to run first. Without any json the bar is black
   * with white text and has no buttons.
   */
  constructor(json?: unknown) {
    super(json)
    this.setEnableHighlighting(this.getValueByKey('enableHighlighting', false))
    this.setBackgroundColor(this.textByKey('backgroundColor', colors.black))
    this.setTextColor(this.textByKey('textColor', colors.white))
    this.setButtonHighlightColor(this.textByKey('buttonHighlightColor', colors.md_light_blue_300))
    this.setDefaultButtonHighlightColor(this.textByKey('defaultButtonHighlightColor', colors.white))
    this.setButtons(this.getArrayByKey('buttons'))
    this.setMore(this.getArrayByKey('more'))
  }

  setEnableHighlighting(enableHighlighting: unknown): void {
    this.enableHighlighting = enableHighlighting
  }
  setBackgroundColor(color: string): void {
    this.backgroundColor = color
  }
  setTextColor(color: string): void {
    this.textColor = color
  }
  setButtonHighlightColor(color: string): void {
    this.buttonHighlightColor = color
  }
  setDefaultButtonHighlightColor(color: string): void {
    this.defaultButtonHighlightColor = color
  }
  /**
   * Replaces the whole list, including buttons pushed since. An entry that isn't a record still
   * becomes an icon, with an empty action, so the others keep their places.
   */
  setButtons(buttons: readonly unknown[]): void {
    this.buttons = buttons.map(button => new FooterIcon(button))
  }
  setMore(more: readonly unknown[]): void {
    this.more = more.map(entry => new MoreIcon(entry))
  }

  /**
   * The bar goes before the menu when both have the action.
   */
  getButtonByAction(action: string): Icon | undefined {
    return findButton<Icon>(action, this.buttons, this.more)
  }
}
