/** Where the reader is, above the article: its section, then its place and its page. */
import { strings } from '../../../../lib/core/Services'
import { StringUtils } from '../../../../lib/utils/StringUtils'
import type { NavigationInfo } from '../mode/FolivoxArticleLayoutManager'

export function getHeaderInfoTexts(info: NavigationInfo | undefined): {
  leftText: string
  rightText: string
} {
  if (!info) return { leftText: '', rightText: '' }
  const place = strings('counter', { current: info.index + 1, total: info.counter })
  return {
    leftText: info.section,
    rightText: `${place} ${StringUtils.BULLET} ${strings('str_page')}: ${info.page}`,
  }
}
