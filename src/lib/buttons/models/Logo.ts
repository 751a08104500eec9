/** The line with the paper's logo above a pane. */
import { BaseModel } from './BaseModel'

export class Logo extends BaseModel {
  /** Without one, the edition's own logo is shown. */
  readonly url: string | undefined = this.textByKey('url') || undefined
  readonly action = this.textByKey('function', 'openIndex')
  /** "left", "center"; anything else is right. */
  readonly alignment = this.textByKey('alignment', 'left')

  getUrl(): string | undefined {
    return this.url
  }
  getAction(): string {
    return this.action
  }
  getAlignment(): string {
    return this.alignment
  }
}
