/** Stands in the text of an article, or above and below what the reader looks at. */
import { InStoryAdAlign } from '../InStoryAd'
import { leadingInteger } from './leadingInteger'
import { KEYS, Notice } from './Notice'

export class NoticeInstoryAdModel extends Notice {
  static readonly TAG = 'instory_ad'

  getAlignment(): string {
    return this.getValueByKey(KEYS.ALIGN) || InStoryAdAlign.UNSET
  }
  getSize(): { width?: number; height?: number } {
    return { width: leadingInteger(this.json[KEYS.WIDTH]), height: leadingInteger(this.json[KEYS.HEIGHT]) }
  }

  /** Gets the types that fit the place. */
  override validate({ positions = [] }: { positions?: readonly string[] } = {}): boolean {
    return positions.includes(this.getType() ?? '')
  }
  getScreenName(): string {
    return NoticeInstoryAdModel.TAG
  }
}
