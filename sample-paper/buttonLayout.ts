/** Which buttons the printed paper's bars and headers have. The app knows the icons of their actions, and most labels. */
import { json, type Operation } from './answers.ts'

/**
 * The two named fields are required, and the Record part lets a button carry further ones, such as
 * forceText or iconUrlOff. Their values are strings too, so a flag is written '1' and not true.
 */
type Button = { function: string; text: string } & Record<string, string>

/** By what they do. On phones the labels of the article's buttons are found nowhere else. */
const LABELS = {
  openIndex: 'Contents',
  openThumbnail: 'Pages',
  openBrowse: 'Browse',
  openRead: 'Read',
  openSwipe: 'Swipe',
  openFeedora: 'News',
  openMore: 'More',
  openSearch: 'Search',
  openSpecialSections: 'Specials',
  openOptionPageEditions: 'Issues',
  openOptionPageLogin: 'Account',
  openOptionPageHelp: 'Help',
  openOptionPageSettings: 'Settings',
  openCarMode: 'Car mode',
  downloadEdition: 'Download',
  fitPageToggle: 'Fit',
  previousArticle: 'Previous article',
  openIndexAlt: 'Contents',
  nextArticle: 'Next article',
  print: 'Print',
  share: 'Share',
  search: 'Search',
  clearSearch: 'Clear search',
  fontDecrease: 'Smaller text',
  fontIncrease: 'Larger text',
  translate: 'Translate',
  toggleTextToSpeech: 'Read aloud',
  toggleGraphic: 'As printed',
  closeArticle: 'Close',
  closeCarMode: 'Leave car mode',
  goUp: 'Up',
  goBack: 'Previous section',
  goNext: 'Next section',
  backPage: 'Previous page',
  backSection: 'Previous section',
  forwardPage: 'Next page',
  forwardSection: 'Next section',
} as const

/**
 * Taken from the keys of LABELS, so an action without a label does not compile.
 */
type Action = keyof typeof LABELS

/**
 * Keeps the order of its arguments and makes new objects on each call: does('print') gives [{
 * function: 'print', text: 'Print' }]. Functions that carry an argument, such as openLink:…, are
 * no keys of LABELS and have to be written out by hand.
 */
const does = (...actions: Action[]): Button[] =>
  actions.map(action => ({ function: action, text: LABELS[action] }))

const PHONE_BAR = does('openIndex', 'openThumbnail', 'openBrowse', 'openSearch', 'openMore')
const TABLET_BAR = does(
  'openRead',
  'openSwipe',
  'openBrowse',
  'openThumbnail',
  'openIndex',
  'openOptionPageEditions',
  'openSearch',
  'downloadEdition',
  'openSpecialSections',
  'openMore',
  'fitPageToggle',
)

/** Labels, icons and a link of the paper's own. The last button is there as long as the news are. */
const OWN_BAR = ({ origin, site }: { origin: string; site: string }): Button[] => [
  {
    function: 'openIndex',
    text: 'Contents &amp; more',
    loggedInText: 'My contents',
    forceText: '1',
    iconLibrary: 'MaterialIcons',
    iconUrlOff: 'toc',
  },
  ...does('openThumbnail', 'openBrowse', 'openSearch'),
  {
    function: `openLink:${encodeURIComponent(`${site}/advertisement.html`)}`,
    text: 'Shop',
    forceText: '1',
    iconUrlOff: `${origin}/eeLayout/sample/base/images/webapp/velmora_premium_article.png`,
  },
  { function: 'showWith:openFeedora', text: 'With the news' },
  ...does('openMore'),
]

/**
 * Built once and shared by all answers. Add to it by copying, as bar does: a push for a paper with
 * car mode would show up in the answers for other papers.
 */
const MORE = [
  ...does('fitPageToggle', 'downloadEdition'),
  // Elsewhere the app has a name of its own for them.
  ...does('openFeedora').map(button => ({ ...button, forceText: '1' })),
  ...does(
    'openSpecialSections',
    'openOptionPageEditions',
    'openOptionPageLogin',
    'openOptionPageHelp',
    'openOptionPageSettings',
  ),
]

const LINE = { color: '#1d2a35', height: '1' }

export const buttonLayout: Operation = question => {
  const isOwnLook = question.paper.is('own-look')
  const hasCarMode = question.paper.setup.useCarMode === '1'
  // Ids are places within one list, counted from '1', so they recur in other lists and shift when
  // a button is put in. does('print', 'share') gets '1' and '2'. As the button is spread last, an
  // id of its own would win.
  const section = (buttons: Button[]) => ({
    buttons: buttons.map((button, place) => ({ id: `${place + 1}`, ...button })),
  })
  // The list under more is numbered apart from the bar's own buttons. MORE has eight entries, so
  // openCarMode, when added, gets the id '9'.
  const bar = (buttons: Button[]) => ({
    backgroundColor: '#1d2a35',
    textColor: '#ffffff',
    ...section(buttons),
    more: section(hasCarMode ? [...MORE, ...does('openCarMode')] : MORE).buttons,
  })
  // Without own look and car mode the condition is false, and spreading false adds nothing, so the
  // key carMode is absent rather than empty. closeCarMode is appended here: a header called with
  // [] still gets that one button.
  const header = (left: Button[], right: Button[], carMode: Button[]) => ({
    hr: { top: LINE, bottom: LINE },
    left: { size: '20', ...section(left) },
    right: section(right),
    ...((isOwnLook || hasCarMode) && {
      carMode: { size: '26', ...section([...carMode, ...does('closeCarMode')]) },
    }),
    footer: bar(does('openBrowse', 'previousArticle', 'openIndexAlt', 'nextArticle', 'openMore')),
  })
  // Only an exact '0' means a tablet. A request without the parameter is answered as one from a
  // phone.
  const isTablet = question.query.get('isPhone') === '0'
  const usualBar = isTablet ? TABLET_BAR : PHONE_BAR
  // On a tablet, translate takes the id '5' on the article's right side and moves the buttons
  // after it up by one: closeArticle is '8' there and '7' on a phone. This holds for the own look
  // too, although its main bar is the same on both.
  return json({
    main: bar(isOwnLook ? OWN_BAR(question) : usualBar),
    article: header(
      does('print', 'share'),
      does(
        'search',
        'clearSearch',
        'fontDecrease',
        'fontIncrease',
        // A phone has no room for one more.
        ...(isTablet ? (['translate'] as const) : []),
        'toggleTextToSpeech',
        'toggleGraphic',
        'closeArticle',
      ),
      does('toggleTextToSpeech', 'goUp'),
    ),
    index: {
      firstLevel: header([], does('goUp', 'closeArticle'), []),
      secondLevel: header([], does('goBack', 'goUp', 'goNext', 'closeArticle'), does('goUp')),
    },
    navigation: {
      back: section(does('backPage', 'backSection')),
      forward: section(does('forwardPage', 'forwardSection')),
    },
  })
}
