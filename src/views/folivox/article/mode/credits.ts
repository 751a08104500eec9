/** The paper's credits, which end each article and the index: its copyright, then who made the edition. */
import { getActivePSetup } from '../../../../lib/core/Services'
import type { Edition } from '../../../../lib/store/model/Edition'
import type { FooterItem } from '../frame/footer'

/** For papers that give no address of their own. */
const PRODUCT_WEB_SITE: string = import.meta.env.VITE_PRODUCT_WEB_SITE || 'https://www.papers.example'

const YEAR_DIGITS = 4

export function getCopyright(edition: Edition | undefined): [FooterItem, FooterItem] {
  const { copyright, copyrightURL, poweredBy, poweredByURL, paperName } = getActivePSetup()
  const year = edition?.getIssue().slice(0, YEAR_DIGITS) || String(new Date().getFullYear())
  const text = copyright
    .replace('$$year', () => year)
    .replace('$$edition', () => edition?.getEdition() || paperName)
  return [
    { text, url: copyrightURL || PRODUCT_WEB_SITE },
    { text: poweredBy, url: poweredByURL },
  ]
}
