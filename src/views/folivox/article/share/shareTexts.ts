/** What the paper says about an article that a reader shares: its templates, filled with the paper's name and the title. */
import { getActivePSetup } from '../../../../lib/core/Services'
import { StringUtils } from '../../../../lib/utils/StringUtils'

/** Templates and titles arrive encoded for an address, for HTML, or for both. */
export function decodeText(text: string): string {
  return StringUtils.decodeHTML(StringUtils.decodeURIComponent(text))
}

/** Of each placeholder only the first one is filled. */
export function fillTemplate(template: string, articleTitle: string): string {
  const title = decodeText(articleTitle)
  const { paperName } = getActivePSetup()
  return decodeText(template)
    .replace('<papername>', () => paperName)
    .replace('<title>', () => title)
    .replace('##paper##', () => paperName)
    .replace('##title##', () => title)
}

/** Names the article once, and ends in its link. */
export function shareMessage(template: string, articleTitle: string, link: string): string {
  const text = fillTemplate(template, articleTitle)
  const title = decodeText(articleTitle)
  return [text, ...(text.includes(title) ? [] : [title]), link].join('\n')
}
