/** The printed edition on the screen: its layout, gestures, zoom, thumbnails and special modes. */
import { app } from '../../core/AppValues'
import { PlatformUtils } from '../../utils/PlatformUtils'
import { FOLIVOX_START_MODE, PAGES_NAVIGATION_BUTTONS_LAYOUT } from '../paperSetupConstants'
import { keys } from './keys'
import { decimal, flag, flagOn, integer, integerFlag, json, type SettingsTable, text } from './rules'

type Angles = [horizontalBelow: number, verticalAbove: number]

const ANY_ANGLE: Angles = [0, 90]

const enableVmodeAndFitOrientation = integerFlag(keys.enable_vmode_and_fit_orientation, 1)
const enableAdvancedGesturesMode = flagOn(keys.enable_advanced_gestures_mode)
const offersTwoFingersTap = flag(keys.two_fingers_tap_to_article)
const offersSingleTap = flagOn(keys.single_tap_to_zoom)
const zoomingFactor = integer(keys.zooming_factor)

export const pageViewerSettings = {
  /** Pages without articles to open. */
  isLite: flag(keys.is_lite),
  /** Tablets on their side open the index, and only upright pages start fitted to the width. */
  enableVmodeAndFitOrientation,
  /** Fit to the width: 1 at the start, 2 upright, 4 on the side, added up. */
  fitPageType: texts => integer(keys.fit_page_type, enableVmodeAndFitOrientation(texts) ? 7 : 6)(texts),
  /** "1" on phones, "2" on tablets, "3" on both. */
  startInIndexMode: text(keys.start_in_index_mode, '0'),
  epaperStartMode: text(keys.epaper_start_mode, FOLIVOX_START_MODE.READ),
  disableEPaperModeSelectionPage: flag(keys.disable_epaper_mode_selection_page),
  pagesNavigationButtonsLayout: text(
    keys.pages_navigation_buttons_layout,
    PAGES_NAVIGATION_BUTTONS_LAYOUT.FIXED,
  ),
  /** The footer hides by itself. */
  animateLayoutFooter: flag(keys.animate_layout_footer),
  /** Also on the side. Phones have no room for it. */
  fixButtonsBarToBottom: texts => PlatformUtils.isTablet() && flag(keys.fix_buttons_bar_to_bottom)(texts),
  /** The paper's own labels of buttons. */
  relabel: texts => ({
    fitPageButton: texts(keys.relabel_fit_page_button),
    downloadButton: texts(keys.relabel_offline_button),
    helpButton: texts(keys.relabel_help_button),
    settingsButton: texts(keys.relabel_setting_button),
    editionsButton: texts(keys.relabel_option_button),
    specialSectionButton: texts(keys.relabel_special_sections_button),
    searchButton: texts(keys.relabel_search_button),
    indexButton: texts(keys.relabel_ebook_button),
    gBookButton: texts(keys.relabel_gbook_button),
    thumbnailButton: texts(keys.relabel_phodir_button),
    feedButton: texts(keys.relabel_feed_button),
  }),
  showXPaperNavigationCloseButton: flag(keys.show_xpaper_navigation_close_button),

  /** Readers choose the gestures themselves; where they can't, both are on. */
  enableAdvancedGesturesMode,
  twoFingersTapToArticle: texts => !enableAdvancedGesturesMode(texts) || offersTwoFingersTap(texts),
  singleTapToZoom: texts =>
    !enableAdvancedGesturesMode(texts) || (offersTwoFingersTap(texts) && offersSingleTap(texts)),
  twoFingersTapHintEnabled: flagOn(keys.two_fingers_tap_hint_enabled),
  twoFingersTapMaxHints: integer(keys.two_fingers_tap_max_hints, 5),
  /** Flatter than the first angle a page moves only sideways, steeper than the second only up and down. */
  lockPanIfNotZoomedByDegrees: json(keys.lock_pan_if_not_zoomed_by_degrees, areAngles, ANY_ANGLE),
  lockHorizontalPanIfNotZoomed: flag(keys.lock_horizontal_pan_if_not_zoomed),

  /** Of a double tap, in percent. */
  zoomingFactor: texts => (zoomingFactor(texts) > 0 ? zoomingFactor(texts) : 100),
  /** Against the page fitted to its place. */
  maxZoom: integer(keys.max_zoom, 5),
  /** The scale of pictures in low resolution. */
  pdfThumbnailRatio: decimal(keys.pdf_thumbnail_ratio, 0.5),
  /** From how much enlargement on a page shows its sharper pictures, and the PDF of its text. */
  hrFactor: integer(keys.hr_factor, 1),
  pdfFactor: decimal(keys.pdf_factor, 1.2),
  pdfFactorLandscape: decimal(keys.pdf_factor_landscape, 1),
  einkCompleteHrFactor: decimal(keys.eink_complete_hr_factor, 2.2),
  /** How many pages on each side of the open one are drawn. */
  lowPagesToRender: integer(keys.low_pages_to_render, 1),
  midPagesToRender: integer(keys.mid_pages_to_render, 1),
  loadMidResOnScroll: flagOn(keys.load_mid_res_on_scroll),

  /** Titles of sections over their thumbnails. */
  showEditionThumbs: flag(keys.show_edition_thumbs),
  /** 1 puts each section's thumbnails in a row, 2 only from three sections on; all else makes a grid. */
  scrollTiles: texts =>
    integer(PlatformUtils.isTablet() ? keys.scroll_tiles : keys.scroll_tiles_phone)(texts),

  useNativeAccessibility: texts => app.isDebug || flag(keys.use_native_accessibility)(texts),
  useCarMode: texts => app.isDebug || flag(keys.use_car_mode)(texts),
  /** The screen's density as the server knows it, 0 when it doesn't. */
  deviceDpi: integer(keys.device_dpi, 0),
} satisfies SettingsTable

function areAngles(value: unknown): value is Angles {
  return Array.isArray(value) && value.length === 2 && value.every(Number.isFinite)
}
