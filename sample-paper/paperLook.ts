/** What makes the app this paper's own: texts and fonts. */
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

/** Whom the consent page names. */
export const consentVendors: Operation = () => json({ vendors: [] })
