/** What makes the app this paper's own: texts, fonts, buttons, the menu of the news. */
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

/** The printed paper's buttons, by the names of their actions. The app knows their icons and labels. */
const PHONE_BAR = ['openIndex', 'openThumbnail', 'openBrowse', 'openFeedora', 'openMore']
const TABLET_BAR = [
  'openRead',
  'openBrowse',
  'openThumbnail',
  'openIndex',
  'openFeedora',
  'downloadEdition',
  'openMore',
]
const MORE = [
  'openSearch',
  'openOptionPageEditions',
  'openOptionPageLogin',
  'openOptionPageHelp',
  'openOptionPageSettings',
]
const ARTICLE = [
  'search',
  'fontDecrease',
  'fontIncrease',
  'toggleTextToSpeech',
  'toggleGraphic',
  'closeArticle',
]

export const buttonLayout: Operation = ({ query }) => {
  const buttons = (actions: string[]) =>
    actions.map((action, place) => ({ id: `${place + 1}`, function: action }))
  const bar = (actions: string[]) => ({
    backgroundColor: '#1d2a35',
    textColor: '#ffffff',
    buttons: buttons(actions),
    more: buttons(MORE),
  })
  const header = (left: string[], right: string[]) => ({
    hr: { top: { color: '#1d2a35', height: '1' }, bottom: { color: '#1d2a35', height: '1' } },
    left: { size: '20', buttons: buttons(left) },
    right: { buttons: buttons(right) },
    footer: bar(['openBrowse', 'previousArticle', 'openIndexAlt', 'nextArticle', 'openMore']),
  })
  return json({
    main: bar(query.get('isPhone') === '0' ? TABLET_BAR : PHONE_BAR),
    article: header(['print', 'share'], ARTICLE),
    index: {
      firstLevel: header([], ['goUp', 'closeArticle']),
      secondLevel: header([], ['goBack', 'goUp', 'goNext', 'closeArticle']),
    },
    navigation: {
      back: { buttons: buttons(['backPage', 'backSection']) },
      forward: { buttons: buttons(['forwardPage', 'forwardSection']) },
    },
  })
}

/** The news have a style and no entries yet. */
export const newsMenu: Operation = () => json({ app_template_style: '3.0', Index: [] })

/** Whom the consent page names. */
export const consentVendors: Operation = () => json({ vendors: [] })

export const advertisements: Operation = () => json({ result: {} })
