/** What dark themes change in the classes. */
import { colors } from '../utils/colors'
import { DARK_COLORS } from './baseColors'
import type { ClassEntry, ClassStyle } from './classTable'

/**
 * These small styles are shared objects that many classes below point to, so a change in one
 * reaches all the classes that name it. The braces leave the colour open: a paper that changes its
 * foreground changes these texts with it.
 */
const text: ClassStyle = { color: '{foreground}' }
/**
 * For what stands on a ground in the foreground colour. The active footer text uses it, while the
 * active footer element takes its ground from line below, so the two swap roles together.
 */
const textOnForeground: ClassStyle = { color: '{alternateBackground}' }
/**
 * A fixed grey and no base colour: it stays as it is when a paper changes its own colours.
 */
const textOnPicture: ClassStyle = { color: colors.grey300 }
/**
 * Both attributes are set because color acts on text and font glyphs, while tintColor acts on
 * images.
 */
const icon: ClassStyle = { color: '{foreground}', tintColor: '{foreground}' }
/**
 * The deeper of the two grounds; panel takes the other one. Entries that need more spread one of
 * them together with text or outline.
 */
const page: ClassStyle = { backgroundColor: '{background}' }
const panel: ClassStyle = { backgroundColor: '{alternateBackground}' }
/**
 * A separator is a filled view, so its colour is a background and not a border.
 */
const line: ClassStyle = { backgroundColor: '{foreground}' }
/**
 * Gives only the colour. The width has to come from another layer, as in the app's own table,
 * where the line beside an article on tablets is 1 wide.
 */
const outline: ClassStyle = { borderColor: '{foreground}' }
/** A logo drawn for white paper. What is white there becomes the grey on which it stands here. */
const lightLogoOn = (grey: string): ClassStyle => {
  // Reads the two digits after "#", which is enough for a grey, as its three channels are equal.
  // For "#333333" that is 51 / 255 = 0.2, and the contrast becomes 1 - 0.4 = 0.6. White is
  // inverted to 0, and the contrast moves it to (0 - 0.5) * 0.6 + 0.5 = 0.2, just the ground's
  // level; black ends at 0.8. The order of the filters matters, and the grey has to be written in
  // hexadecimal digits.
  const level = Number.parseInt(grey.slice(1, 3), 16) / 255
  return {
    filters: [{ filter: 'grayscale' }, { filter: 'invert' }, { filter: 'contrast', params: [1 - 2 * level] }],
  }
}

/**
 * Goes over the styles for all themes attribute by attribute, so an entry names only what differs
 * in the dark: the header of a search, for one, changes its ground from "{search}" to
 * "{alternateBackground}" and keeps the rest. The logos take their grey from DARK_COLORS and not
 * from a name in braces, because lightLogoOn computes with its digits when the module loads. The
 * ground given there has to be the one on which the logo stands.
 */
export const darkStyles: Record<string, ClassEntry> = {
  spinner: text,
  'folivox-article-mode-sub-header-info': text,
  'folivox-article-mode-sub-header-section': text,
  'folivox-article-zoom-level-text': text,
  'folivox-copyright-text': text,
  'folivox-footer-more-menu-text': text,
  'folivox-footer-text': text,
  'folivox-index-first-level-page': text,
  'folivox-index-first-level-section': text,
  'folivox-index-second-level-text': text,
  'folivox-index-second-level-bullet': text,
  'folivox-index-second-level-page': text,
  'folivox-index-second-level-title': text,
  'folivox-index-text': text,
  'folivox-navigation-text': text,
  'folivox-search': text,
  'folivox-thumbnail-download-icon': text,
  'folivox-thumbnails-section-text': text,
  'rss-tab-item-text-inactive': text,
  'tile-title': text,
  'tile-card-title-epaper': text,
  'tile-summary': text,
  'tile-header-text-part': text,
  'tile-halfbox-text': text,
  'article-header-image-date': text,
  'article-title': text,
  'drawer-item-text-inactive': text,
  'folivox-article-caption': text,
  'navigation-icon': text,
  'rss-button-icon': text,

  'hint-progress-spinner': textOnForeground,
  'hint-progress-spinner-text': textOnForeground,
  'folivox-footer-more-menu': textOnForeground,
  'folivox-footer-text-active': textOnForeground,

  'folivox-article-container': panel,
  'folivox-article-mode-sub-header': panel,
  'folivox-download-circle': panel,
  'folivox-navigation-text-parent': panel,
  'folivox-article-mode-header-search': panel,
  'folivox-search-container': panel,
  'folivox-search-header-container': panel,
  'folivox-thumbnails-container': panel,
  'folivox-thumbnails-section-container': panel,
  'system-folivox-navigation-bar': panel,
  optionspage: panel,
  'rss-content-parent': panel,
  'rss-content': panel,
  'article-pager': panel,
  'article-container': panel,
  'article-header': panel,
  'article-top-content': panel,
  'settings-screen': panel,

  'folivox-article-text': page,
  'folivox-article-zoom-level-parent': page,
  'folivox-copyright-footer': page,
  'folivox-index-container': page,
  'folivox-pages-container': page,
  'folivox-search-list': page,
  'folivox-thumbnails-section-content': page,
  'system-folivox-status-bar': page,
  'rss-tab-item': page,
  'rss-footer-element': page,
  'article-body-parent': page,
  'rss-drawer': page,
  'drawer-item-parent-inactive': page,
  'rss-button': page,

  'folivox-article-footer-separator': line,
  'folivox-article-header-separator': line,
  'folivox-footer-element-active': line,
  'rss-footer-element-active': line,
  'folivox-separator': line,

  'folivox-article-container-splitscreen': outline,
  'folivox-index-item-image': outline,
  'folivox-thumbnails-pages': outline,

  'tts-player-parent': { ...panel, ...outline },
  'tts-player-icon': icon,
  'tts-player-spinner-parent': { backgroundColor: colors.md_grey_600 },

  'folivox-index-item-focused': { backgroundColor: colors.md_grey_700 },
  'folivox-thumbnails-pages-selected': { borderColor: '{alternateBackground}' },

  'folivox-article-refresh-control': { ...panel, ...text },
  'folivox-screen': { ...panel, ...text },
  'folivox-thumbnails-page-text': { ...panel, ...text },
  'article-body': { ...panel, ...text },
  'folivox-footer': { ...panel, ...outline },
  'folivox-footer-element-inactive': icon,
  'folivox-footer-icon': icon,
  'folivox-footer-more-icon': icon,
  'folivox-footer-icon-active': { color: '{alternateBackground}', tintColor: '{alternateBackground}' },
  'folivox-search-input': { ...page, ...text, borderColor: '{alternateBackground}' },
  'folivox-thumbnails-page-text-selected': {
    backgroundColor: colors.md_grey_400,
    color: '{alternateBackground}',
    borderWidth: 1,
    borderColor: '{alternateBackground}',
  },
  'folivox-download-circle-text': { ...text, textShadowOffset: { height: 0, width: 0 }, textShadowRadius: 0 },

  'folivox-article-header-icon': { src: 'default' },
  'folivox-index-header-icon': { src: 'default' },

  'tile-grid-image-title': textOnPicture,
  'tile-grid-title-epaper': textOnPicture,
  'tile-grid-image-header-text': textOnPicture,
  'icon-gallery': { tintColor: colors.grey300 },

  'epaper-logo-image': lightLogoOn(DARK_COLORS.alternateBackground),
  'navigation-header-logo': lightLogoOn(DARK_COLORS.background),
  'opt-logo': lightLogoOn(DARK_COLORS.background),
  'drawer-header-logo': lightLogoOn(DARK_COLORS.background),
  'drawer-item-icon': { ...lightLogoOn(DARK_COLORS.background), image: 'inherit' },
}
