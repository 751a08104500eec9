/** What an article's document tells the app, by the types of its messages. */
import { EventRegister } from '../../../../lib/core/EventRegister'
import { isRecord, listOf, recordOf, textOf } from '../../../../lib/utils/json'
import type { WebViewMessage } from '../../../shared/webview/WebViewMessage'
import { keepPicture } from '../text/articleFiles'
import type { ArticleText } from './ArticleText'
import { showImageOptions } from './imageOptions'

type Values = Record<string, unknown>

/** Most messages have all that they tell in their content; a few have it beside their type. */
type Answer = (view: ArticleText, content: unknown, message: Values) => void

/**
 * A message without a type, or with one that has no entry below, is dropped silently. What a
 * handler returns is ignored too.
 */
export function answerPage(view: ArticleText, message: WebViewMessage): void {
  if (message.type) answers.get(message.type)?.(view, message.content, message)
}

/**
 * Keys must match the types that the page sends, letter for letter. Content arrives as unknown, so
 * handlers convert it before using it as text, number or record.
 */
const answers = new Map<string, Answer>([
  ['ART_ADD_TOP', (view, top) => view.showExtras(numberOf(top))],
  ['INNER_TEXT', (view, text) => view.takeShownText(textOf(text))],
  ['LONG_PRESS', view => view.props.onLongPress?.()],

  // Other articles
  ['JUMP', (_, __, message) => jump(message)],
  ['SCROLL_TO_PAGE', (_, content) => jump(recordOf(content))],

  // Pictures
  ['OPEN_GALLERY', (view, url) => view.openGallery(textOf(url))],
  [
    'SHOW_IMAGE_OPTIONS',
    (view, content) => {
      // Both values are read now, but the gallery opens only once the reader picks that option.
      const { link, url } = recordOf(content)
      showImageOptions(textOf(link), () => view.openGallery(textOf(url)))
    },
  ],
  [
    'SAVE_IMAGE',
    (view, content) => {
      // The bytes are split off, and what remains names the picture. Without bytes nothing is
      // written.
      const { base64, ...picture } = textsOf(content)
      if (base64) keepPicture(view.props.newspaper, picture, base64)
    },
  ],
  ['RETRIEVE_IMAGE', (view, content) => view.restorePicture(textsOf(content))],

  // Places in the text
  ['GET_POSITION_ID', (view, content) => view.props.onPositionId?.(textOf(recordOf(content).positionId))],
  ['PLACE', (view, top) => view.place.onMoved(Number(top))],
  ['HRS_POSITION', (view, tops) => view.props.onHrsPosition?.(listOf(tops).map(numberOf))],
  ['SCROLLED_BY_FRAME', view => view.bringBack()],
  ['GET_NATIVE_ADS_PLACEHOLDER', (view, places) => view.ads.load(listOf(places).filter(isRecord))],
])

/**
 * JUMP hands over the whole message and SCROLL_TO_PAGE its content. Both are cut down to these
 * four fields, and one that the page left out is undefined in the event.
 */
function jump(target: Values): void {
  const { page, issue, filename, xmlId } = textsOf(target)
  EventRegister.emit('FOLIVOX_ARTICLE_JUMP', { page, issue, filename, xmlId })
}

/**
 * '12' gives 12, while undefined or words, which would be NaN, give 0.
 */
const numberOf = (value: unknown): number => Number(value) || 0

/** Without those that the page doesn't name. */
export function textsOf(value: unknown): Record<string, string | undefined> {
  // Null has to go before the conversion to text. From { page: 3, issue: null } only page remains;
  // an empty string stays.
  const entries = Object.entries(recordOf(value)).filter(([, text]) => text !== undefined && text !== null)
  return Object.fromEntries(entries.map(([key, text]) => [key, textOf(text)]))
}
