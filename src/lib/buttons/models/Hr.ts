/** The line between a pane's parts. */
import { colors } from '../../utils/colors'
import { BaseModel } from './BaseModel'

export class Hr extends BaseModel {
  color!: string
  height!: number

  constructor(json?: unknown) {
    super(json)
    this.setColor(this.textByKey('color', colors.black))
    // The text "1" is read as 1. A height of 0 sent as a number counts as missing and gives 1,
    // while the text "0" stays 0.
    this.setHeight(this.integerByKey('height', 1))
  }

  setHeight(height: number): void {
    this.height = height
  }
  setColor(color: string): void {
    this.color = color
  }
  getHeight(): number {
    return this.height
  }
  getColor(): string {
    return this.color
  }
}
