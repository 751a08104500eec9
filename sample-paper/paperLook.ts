/** What makes the app this paper's own: texts, fonts, the menu of the news. */
import { json, type Operation } from './answers.ts'

/** Texts that go before the app's own, by their keys. */
export const ownTexts: Operation = () =>
  json({
    paper_slogan: 'Good morning',
    btn_thumbnail: 'Sheets',
    msg_search_not_found: 'Nothing about {{text}}',
  })

export const ownFonts: Operation = ({ pagesOrigin }) => {
  const font = (name: string, weight: string) => {
    return { name, path: `${pagesOrigin}/fonts/${name}.ttf`, family: 'Liberation Sans', weight }
  }
  return json({
    fonts: [font('LiberationSans-Regular', '400'), font('LiberationSans-Bold', '700')],
    regular: 'LiberationSans-Regular',
    medium: '',
    bold: 'LiberationSans-Bold',
  })
}

/** The news have a style and no entries yet. */
export const newsMenu: Operation = () => json({ app_template_style: '3.0', Index: [] })

/** Whom the consent page names. */
export const consentVendors: Operation = () => json({ vendors: [] })

export const advertisements: Operation = () => json({ result: {} })
