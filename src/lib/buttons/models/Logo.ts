/** The line with the paper's logo above a pane. */
import { BaseModel } from './BaseModel'

export class Logo extends BaseModel {
  /** Without one, the edition's own logo is shown. */
  url: string | undefined = this.textByKey('url') || undefined
  readonly action = this.textByKey('function', 'openIndex')
  readonly padding = this.textByKey('padding')
    .split(',')
    .map(part => Number.parseInt(part, 10))
    .filter(part => !Number.isNaN(part))
  /** "left", "center"; anything else is right. */
  readonly alignment = this.textByKey('alignment', 'left')

  getUrl(): string | undefined {
    return this.url
  }
  setUrl(url: string | undefined): void {
    this.url = url
  }
  getAction(): string {
    return this.action
  }
  getPadding(): number[] {
    return this.padding
  }
  getAlignment(): string {
    return this.alignment
  }
}
