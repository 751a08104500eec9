/** Puts the place for an advertisement into the middle of each article of a chain. */
import { StringUtils } from '../../../../../lib/utils/StringUtils'
import { REGEX_TAGS } from '../markup/patterns'

const NEW_SLOT = '<p id="articleAds_mid" style="display:none;"/>'

export function calculateMidAdsPosition(html: string): string {
  return html.split(REGEX_TAGS.HR).map(moveToMiddle).join('<hr/>')
}

function moveToMiddle(part: string): string {
  const nodes = StringUtils.parseFromString(part, 'text/html')
    .children.map(StringUtils.nodeToMarkup)
    .filter(node => node.trim() !== '')
  const isText = (node: string) => REGEX_TAGS.CLASS_ABODY.test(node)
  const isSlot = (node: string) => !isText(node) && REGEX_TAGS.ID_ADS_MID.test(node)
  const slot = nodes.findLast(isSlot) ?? NEW_SLOT
  const others = nodes.filter(node => !isSlot(node))

  const texts = others.flatMap((node, place) => (isText(node) ? [place] : []))
  const middle = texts[Math.floor(texts.length / 2)]
  return middle === undefined ? others.join('') : others.toSpliced(Math.max(0, middle - 1), 0, slot).join('')
}
