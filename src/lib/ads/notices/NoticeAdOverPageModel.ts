/** Lies over one printed page until the reader takes it away. */
import { PageUtils } from '../../store/model/PageUtils'
import { KEYS } from './Notice'
import { NoticeFullscreen } from './NoticeFullscreen'

export class NoticeAdOverPageModel extends NoticeFullscreen {
  static readonly TAG = 'ad_over_page'

  getShowOverPage(): string {
    return this.getValueByKey(KEYS.SHOW_OVER_PAGE)
  }

  /** Gets the label of the page. */
  override validate({ page }: { page?: string } = {}): boolean {
    const wanted = this.getShowOverPage()
    const isThere = !!wanted && !!page && PageUtils.comparePageNumber(page, wanted)
    return isThere && this.isCoolDownExpired()
  }
  override getScreenName(): string {
    return NoticeAdOverPageModel.TAG
  }
}
