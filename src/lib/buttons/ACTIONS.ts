/**
 * All that buttons of the printed edition's bars and headers can do, by the names that the paper's layout uses. Whoever
 * acts on a button compares its `key`: some actions share one, and differ only in what they are called.
 */
import type { TextName } from '../../locale/english'
import { barIcons } from '../style/icons/barIcons'
import { circleIcons } from '../style/icons/circleIcons'
import type { PackagedPicture } from '../style/icons/drawn'
import { flags } from '../style/icons/flags'

/** A link is never shown as active. */
export const ACTIONS_TYPE = { layout: 'layout', link: 'link', toggle: 'toggle' } as const

/**
 * What a caller may count on, whichever entry of the table it holds. Only `key` is certain:
 * `showWith` has nothing else, so code that draws a button must cope without type, picture and
 * label. The table is checked against this type with `satisfies`, which rejects a wrong value but
 * keeps the exact names of the entries.
 */
export type Action = {
  /**
   * Not unique, and not always the name of the entry: `goBackArticle` and `goBackSection` both
   * carry "goBack". To look an action up again, keep its name, since the key may lead to another
   * entry with another label.
   */
  key: string
  /**
   * The entries for going back, on and up set none, nor do those for the panes' headers, so a
   * missing type must not be taken for one of the three.
   */
  type?: keyof typeof ACTIONS_TYPE
  /**
   * Can be missing, as in `showWith`.
   */
  icon?: PackagedPicture
  /**
   * The picture for the other state, such as `collapse` beside `expand` for the full screen. It
   * doesn't follow from the type: `downloadEdition` is a toggle without one, while
   * `toggleFullScreen` has one and no type.
   */
  activeIcon?: PackagedPicture
  /** Under this name the paper can have a label of its own. */
  pSetupRelabel?: string
  /**
   * The name of a text, not the text itself. Being a `TextName`, it fails to compile when the
   * English texts have no such entry. Some actions, such as `openArticle`, have neither this nor a
   * name for relabelling.
   */
  defaultLabelKey?: TextName
}

/**
 * These keep their literal types because `ACTIONS_TYPE` is declared `as const`; as plain strings
 * they would not fit `type` in the table.
 */
const { layout, link, toggle } = ACTIONS_TYPE

/**
 * Spread into three entries that differ only in their label. A handler that compares keys
 * therefore treats them alike, and a change of the key here reaches all three. The button in the
 * bar, `openBack`, stays apart: it has a key of its own, though it shares the label of `goBack`.
 */
const goBack = { key: 'goBack', icon: circleIcons.back }
/**
 * Also shared by three entries. `nextArticle` in the bars isn't one of them: its key is its own
 * name, whereas `goNextArticle` answers to "goNext".
 */
const goNext = { key: 'goNext', icon: circleIcons.next }
/**
 * Four entries use it, and only their labels tell where the way up leads.
 */
const goUp = { key: 'goUp', icon: circleIcons.up }
/**
 * Leaves out key and type, because its two users differ in both: `openAccessibility` is a layout,
 * `openOptionPageAccessibility` a link. `as const` is needed here, since a label widened to a
 * string would no longer pass as a `TextName` when the table is checked.
 */
const accessibility = {
  icon: barIcons.accessibility,
  pSetupRelabel: 'accessibilityButton',
  defaultLabelKey: 'btn_accessibility',
} as const
/**
 * Carries no key, unlike the parts for back, next and up: `openLink` and `openZentrel` look the
 * same, but each adds its own key and can be told apart by it.
 */
const webPage = { type: link, icon: barIcons.language, defaultLabelKey: 'btn_link' } as const

// biome-ignore format: a table reads best with one action a line
export const ACTIONS = {
  goBack: { ...goBack, defaultLabelKey: 'btn_go_back' },
  goBackArticle: { ...goBack, defaultLabelKey: 'btn_go_back_article' },
  goBackSection: { ...goBack, defaultLabelKey: 'btn_go_back_section' },
  goNext: { ...goNext, defaultLabelKey: 'btn_go_next' },
  goNextArticle: { ...goNext, defaultLabelKey: 'btn_go_next_article' },
  goNextSection: { ...goNext, defaultLabelKey: 'btn_go_next_section' },
  goUp: { ...goUp, defaultLabelKey: 'btn_go_up' },
  goUpChooseIssue: { ...goUp, defaultLabelKey: 'btn_go_up_choose_issue' },
  goUpGeneralIndex: { ...goUp, defaultLabelKey: 'btn_go_up_general_index' },
  goUpSection: { ...goUp, defaultLabelKey: 'btn_go_up_section' },

  // The bars
  openLink: { key: 'openLink', ...webPage },
  openZentrel: { key: 'openZentrel', ...webPage },
  openMore: { key: 'openMore', type: link, icon: barIcons.more, defaultLabelKey: 'btn_more' },
  openFeedora: { key: 'openFeedora', type: link, icon: barIcons.rss, pSetupRelabel: 'feedButton', defaultLabelKey: 'btn_feed' },
  openThumbnail: { key: 'openThumbnail', type: layout, icon: barIcons.thumbnail, pSetupRelabel: 'thumbnailButton', defaultLabelKey: 'btn_thumbnail' },
  openBrowse: { key: 'openBrowse', type: layout, icon: barIcons.browse, pSetupRelabel: 'gBookButton', defaultLabelKey: 'btn_g_book' },
  openRead: { key: 'openRead', type: layout, icon: barIcons.read, pSetupRelabel: 'readButton', defaultLabelKey: 'btn_read' },
  openSwipe: { key: 'openSwipe', type: layout, icon: barIcons.browse, pSetupRelabel: 'swipeButton', defaultLabelKey: 'btn_swipe' },
  openIndex: { key: 'openIndex', type: layout, icon: barIcons.index, pSetupRelabel: 'indexButton', defaultLabelKey: 'btn_index' },
  openArticle: { key: 'openArticle', type: layout, icon: barIcons.index },
  openAccessibility: { key: 'openAccessibility', type: layout, ...accessibility },
  openSearch: { key: 'openSearch', type: layout, icon: barIcons.search, pSetupRelabel: 'searchButton', defaultLabelKey: 'btn_search' },
  openSpecialSections: { key: 'openSpecialSections', type: link, icon: barIcons.supplements, pSetupRelabel: 'specialSectionButton', defaultLabelKey: 'btn_special_section' },
  openOptionPageEditions: { key: 'openOptionPageEditions', type: link, icon: barIcons.calendar, pSetupRelabel: 'editionsButton', defaultLabelKey: 'btn_editions' },
  openOptionPageContact: { key: 'openOptionPageContact', type: link, icon: barIcons.contact, defaultLabelKey: 'btn_contact' },
  openOptionPageLogin: { key: 'openOptionPageLogin', type: link, icon: barIcons.login, defaultLabelKey: 'btn_account' },
  openOptionPageSettings: { key: 'openOptionPageSettings', type: link, icon: barIcons.settings, pSetupRelabel: 'settingsButton', defaultLabelKey: 'btn_settings' },
  openOptionPageHelp: { key: 'openOptionPageHelp', type: link, icon: barIcons.help, pSetupRelabel: 'helpButton', defaultLabelKey: 'btn_help' },
  openOptionPagePublications: { key: 'openOptionPagePublications', type: link, icon: barIcons.store, pSetupRelabel: 'storeButton', defaultLabelKey: 'btn_publications' },
  openOptionPageAccessibility: { key: 'openOptionPageAccessibility', type: link, ...accessibility },
  openOptionPageArchive: { key: 'openOptionPageArchive', type: link, icon: barIcons.archive, pSetupRelabel: 'archiveButton', defaultLabelKey: 'btn_archive' },
  openCarMode: { key: 'openCarMode', type: layout, icon: barIcons.carMode, pSetupRelabel: 'carModeButton', defaultLabelKey: 'btn_car_mode' },
  openBack: { key: 'openBack', type: layout, icon: circleIcons.backInBar, pSetupRelabel: 'backButton', defaultLabelKey: 'btn_go_back' },
  downloadEdition: { key: 'downloadEdition', type: toggle, icon: barIcons.download, pSetupRelabel: 'downloadButton', defaultLabelKey: 'btn_download' },
  fitPageToggle: { key: 'fitPageToggle', type: toggle, icon: barIcons.fit, activeIcon: barIcons.unfit, pSetupRelabel: 'fitPageButton', defaultLabelKey: 'btn_fit_page' },
  openIndexAlt: { key: 'openIndexAlt', type: link, icon: barIcons.up },
  previousArticle: { key: 'previousArticle', type: link, icon: barIcons.prev },
  nextArticle: { key: 'nextArticle', type: link, icon: barIcons.next },
  shareAlt: { key: 'shareAlt', type: link, icon: barIcons.share },

  // The panes' headers
  closeCarMode: { key: 'closeCarMode', icon: circleIcons.carMode, defaultLabelKey: 'btn_close_car_mode' },
  closeAccessibility: { key: 'closeAccessibility', icon: circleIcons.accessibility, defaultLabelKey: 'btn_close_accessibility' },
  closeEditions: { key: 'closeAccessibility', icon: circleIcons.close, defaultLabelKey: 'btn_close_editions' },
  closeArticle: { key: 'closeArticle', icon: circleIcons.close },
  search: { key: 'search', icon: circleIcons.search },
  clearSearch: { key: 'clearSearch', icon: circleIcons.clearSearch },
  share: { key: 'share', icon: circleIcons.share },
  shareFacebook: { key: 'shareFacebook', icon: circleIcons.shareFacebook },
  shareTwitter: { key: 'shareTwitter', icon: circleIcons.shareTwitter },
  shareReddit: { key: 'shareReddit', icon: circleIcons.shareReddit },
  shareEmail: { key: 'shareEmail', icon: circleIcons.shareEmail },
  toggleFullScreen: { key: 'toggleFullScreen', icon: circleIcons.expand, activeIcon: circleIcons.collapse },
  toggleTextToSpeech: { key: 'toggleTextToSpeech', icon: circleIcons.ttsOn, activeIcon: circleIcons.ttsOff, defaultLabelKey: 'btn_tts' },
  toggleGraphic: { key: 'toggleGraphic', icon: circleIcons.toggleGraphic, activeIcon: circleIcons.toggleText },
  toggleFont: { key: 'toggleFont', icon: circleIcons.fontIncrease },
  fontDecrease: { key: 'fontDecrease', icon: circleIcons.fontDecrease },
  fontIncrease: { key: 'fontIncrease', icon: circleIcons.fontIncrease },
  toggleGraphZoom: { key: 'toggleGraphZoom', icon: circleIcons.graphIncrease },
  graphDecrease: { key: 'graphDecrease', icon: circleIcons.graphDecrease },
  graphIncrease: { key: 'graphIncrease', icon: circleIcons.graphIncrease },
  graphZoomUnfit: { key: 'graphZoomUnfit', icon: circleIcons.zoomFitOut },
  print: { key: 'print', icon: circleIcons.print },
  /** Does nothing: it is there as long as a button with the action in its value would be. */
  showWith: { key: 'showWith' },
  /** Holds the flags of the languages, by their codes. "none": the code itself is shown. */
  translate: { key: 'translate', icon: circleIcons.translate, ...flags, noneIcon: 'none' },
  /** Never pressed: others use its picture. */
  warning: { key: 'warning', icon: barIcons.warning },
  toggleArticleExtra: { key: 'toggleArticleExtra', icon: circleIcons.eyeOff, activeIcon: circleIcons.eye },
} as const satisfies Record<string, Action & { noneIcon?: string }>

/**
 * The names of the entries, not their keys: `goUpSection` belongs to it, although its key is
 * "goUp". It grows with the table by itself. That works because the table uses `satisfies`;
 * declared as a `Record<string, …>`, it would leave only `string` here.
 */
export type ActionName = keyof typeof ACTIONS

/** Layouts may name actions that nobody knows. */
export function actionOf(name: string): Action | undefined {
  // `hasOwn` keeps out names that every object inherits: "toString" gives undefined instead of a
  // function, and it is also what justifies the cast. A known name gives the entry itself, not a
  // copy, so callers share it and must not change it. For "goBackSection" that is an action with
  // the key "goBack" and the label "btn_go_back_section".
  return Object.hasOwn(ACTIONS, name) ? ACTIONS[name as ActionName] : undefined
}
