/** Which paper a setup is, on which server it lives, and what it is called. Lists are texts separated by commas. */
import { keys } from './keys'
import { flag, type SettingsTable, text } from './rules'

const layoutStyle = text(keys.layout_style)
const layoutSubStyle = text(keys.layout_sub_style)
const machine = text(keys.machine)

export const identitySettings = {
  /** Family and variant of the paper's layout: two segments of the path of its resources. */
  layoutStyle,
  layoutSubStyle,
  /** The paper's server, which gets all requests of this setup. */
  machine,
  /** The badge of articles for subscribers. */
  premiumIconURL: texts =>
    `${machine(texts)}/eeLayout/${layoutStyle(texts)}/${layoutSubStyle(texts)}/images/webapp/velmora_premium_article.png`,
  /** The paper's code: names its folders, its rows in the index of issues, and the reader's choices for it. */
  paper: text(keys.paper),
  /** The code of the extra paper that this setup shows. */
  xpaper: text(keys.xpaper),
  paperName: text(keys.paper_name),
  language: text(keys.language),
  /** The printed edition as a web page. */
  siteDomain: text(keys.site_domain),

  /** Setups of special sections, of extra papers from elsewhere, and of the paper's own extra papers. */
  specials: text(keys.init_x_paper_not_in_view),
  externalXPapers: text(keys.external_xpapers),
  xPapers: text(keys.xpapers),
  /** The app is one of several papers, which are chosen on a page. */
  isGenericApp: flag(keys.generic_app_enabled),
  publicationsPageURL: text(keys.store_url),

  /** A code, see `DateUtils.getPatternByDateFormat`. */
  dateFormat: text(keys.date_format),
  showWeekAfterDate: flag(keys.show_week),
  poweredBy: text(keys.powered_by),
  poweredByURL: text(keys.powered_by_url),
  /** Its "$$year" and "$$edition" are filled where it is shown. */
  copyright: text(keys.copyright),
  copyrightURL: text(keys.copyright_url),
  addDisclaimer: text(keys.add_disclaimer),
} satisfies SettingsTable
