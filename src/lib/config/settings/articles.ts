/** What lies over a page, how the chosen article is marked, and how an article's text is shown. */
import {
  ARTICLE_TITLE_BOX_MODE,
  MERGE_ARTICLES_TYPES,
  SHOW_TYPES_ARTICLE,
  URL_TYPES,
} from '../paperSetupConstants'
import { keys } from './keys'
import { flag, flagOn, integer, type Setting, type SettingsTable, text } from './rules'

/** Colours are red, green and blue up to 255 and an alpha up to 1. */
const TRANSLUCENT_RED = '255,0,0,0.25'

/** The style sheet that comes with the app's resources, before the paper's own. */
const CUSTOM_STYLES = 'csscustom'

const backgroundColorArticleSelected = text(keys.background_color_article.selected, TRANSLUCENT_RED)

export const articleSettings = {
  urlType: text(keys.url_type, URL_TYPES.UNDERLINE),
  /** Links to web addresses, mail, telephone numbers and other pages. */
  showLinksHighlight: flagOn(keys.showLinksHighlight),
  showExtrasToLoggedUsersOnly: flag(keys.show_extras_to_logged_users_only),
  showExtrasInArticleGraphicMode: flag(keys.show_extras_in_article_graphic_mode),
  extraLinkColor: text(keys.extra_link_color, TRANSLUCENT_RED),
  /** Links light up for a moment when their page opens. */
  previewHighlightEnabled: flag(keys.preview_highlight_enabled),
  previewHighlightDurationSeconds: integer(keys.preview_highlight_duration_seconds, 2),

  backgroundColorArticleSelected,
  backgroundColorArticleToSelect: texts =>
    texts(keys.background_color_article.to_select) || backgroundColorArticleSelected(texts),
  /** Milliseconds until the mark begins to fade, or 0 to keep it, and how long it fades. */
  backgroundTimerArticleSelected: milliseconds(keys.background_timer_article_selected, 3000),
  backgroundDurationArticleSelected: milliseconds(keys.background_duration_article_selected, 1000),
  showOpenArticleExtraOnTitleBox: text(
    keys.show_open_article_extra_on_title_box,
    ARTICLE_TITLE_BOX_MODE.NEVER,
  ),

  showTypesArticle: text(keys.show_types_article, SHOW_TYPES_ARTICLE.TEXT_AND_GRAPH),
  articleModeDefaultFullscreenPortrait: text(keys.force_article_mode_fullscreen_portrait, '0'),
  articleModeDefaultFullscreenLandscape: text(keys.force_article_mode_fullscreen_landscape, '0'),
  enableArticleExtra: flag(keys.enable_article_extra),
  /** 0 never, 1 always, more only for articles without a text. */
  fitGraphicArticle: integer(keys.fit_graphic_article, 1),
  /** Names without ".css", separated by commas. */
  cssFilesToAdd: texts => [CUSTOM_STYLES, texts(keys.css_files_to_add)].filter(Boolean).join(','),
  enableArticleTextSelection: flag(keys.enable_article_text_selection),
  mergeArticles: integer(keys.merge_articles, MERGE_ARTICLES_TYPES.NORMAL),
  columnView: integer(keys.column_view, 1),
  /** An article that goes on over other pages opens at its beginning. */
  showArtComplete: flag(keys.show_art_complete),
  /** An advertisement moves to the middle of the text. */
  calculateMidAds: flag(keys.calculate_mid_ads),
  keepArticlePositionOnRotation: flagOn(keys.keep_article_position_on_rotation),
  enableArticleImageReposition: flag(keys.enable_article_image_reposition),
  /** Lines above and below the authors' names. */
  enableArticleBylineHRs: flagOn(keys.enable_article_byline_hrs),
  enablePhoneArticleLayoutOnTabletInLandscape: flag(keys.enable_phone_article_layout_on_tablet_in_landscape),
  enableDesktopArticleLayoutOnIPadProInLandscape: flag(
    keys.enable_desktop_article_layout_on_ipad_pro_in_landscape,
  ),
  /** The screen may go dark over an open article. */
  disableScreenIdleTimerDelay: flag(keys.disable_screen_idle_timer_delay),
} satisfies SettingsTable

/** 0 counts. */
function milliseconds(key: string, otherwise: number): Setting<number> {
  return texts => {
    const value = integer(key)(texts)
    return Number.isNaN(value) ? otherwise : value
  }
}
