/** What frames an article on paper: the issue above it, the paper's disclaimer and its credits below. */
import { escapeAttribute, escapeText } from 'entities'
import { getActivePSetup, strings } from '../../../../lib/core/Services'
import type { FooterItem } from '../frame/footer'

/** The print styles know the blocks by these names. */
const block = (id: string, content: string) =>
  `<div id="${id}" style="display: flex; flex-direction: row">${content}</div>`

/** Without a page's label it stays away. */
export function getHeaderHtml(formattedIssue: string, pageLabel?: string): string {
  const page = pageLabel === undefined ? '' : `${strings('str_page')}: ${pageLabel}`
  return block(
    'header_info',
    `<div style="flex: 1">${escapeText(formattedIssue)}</div><div style="text-align: end">${escapeText(page)}</div>`,
  )
}

export function getDisclaimerHTML(): string {
  const { addDisclaimer } = getActivePSetup()
  return addDisclaimer && block('footer_disclaimer', addDisclaimer)
}

/** The credits' texts are the paper's own markup. */
export function copyrightHTML(items: readonly FooterItem[] | undefined): string | undefined {
  if (!items) return undefined
  const links = items.map(({ text, url }, place) => {
    const style = place % 2 ? 'text-align: end' : 'flex: 1; min-width: 30%'
    return `<div style="${style}"><a href="${escapeAttribute(url)}">${text}</a></div>`
  })
  return block('footer_copyright', links.join(''))
}
