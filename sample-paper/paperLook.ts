/** What makes the app this paper's own: colours, letters and texts. */
import { readFileSync } from 'node:fs'
import { file, json, type Operation } from './answers.ts'

export const INK = '#1d2a35'
export const PAPER = '#f4f1ea'
/** For what is urgent, on white and in the dark. */
const RED = { light: '#a3271c', dark: '#ef9584' }
/** On which the printed pages lie. */
const TABLE = '#e9e6df'

/** Those in which the paper is printed, by the names that its styles use. What one uses is in the first two. */
const FONTS = [
  {
    name: 'LibreFranklin-Regular',
    file: 'libre-franklin-latin-400',
    family: 'Libre Franklin',
    weight: '400',
  },
  {
    name: 'LibreFranklin-SemiBold',
    file: 'libre-franklin-latin-600',
    family: 'Libre Franklin',
    weight: '600',
  },
  { name: 'Newsreader-SemiBold', file: 'newsreader-latin-600', family: 'Newsreader', weight: '600' },
]

/** They lie with the options page. */
export const paperFonts = (pagesOrigin: string) => ({
  fonts: FONTS.map(({ file, ...font }) => ({
    ...font,
    path: `${pagesOrigin}/tidings/fonts/${file}-normal.woff2`,
  })),
  regular: 'LibreFranklin-Regular',
  medium: 'LibreFranklin-SemiBold',
  bold: 'LibreFranklin-SemiBold',
})

const plain = { fontFamily: 'LibreFranklin-Regular' }
const strong = { fontFamily: 'LibreFranklin-SemiBold', fontWeight: '600' }
const headline = { fontFamily: 'Newsreader-SemiBold', fontWeight: '600' }
const bare = { backgroundColor: 'transparent' }
const onTable = { backgroundColor: TABLE }
/** Section names stand beside others that are no sections. */
const asWritten = { textTransform: 'none' }
const text = { color: '{foreground}' }
/** Page numbers stand in a column of their own. */
const pageColumn = { width: 50 }

/** By the app's classes. What is right in light themes alone stands in the light one. */
export const paperStyles = {
  base: {
    colors: { foreground: INK, alternateBackground: PAPER, search: RED.light },
    styles: {
      'tile-title': headline,
      'card-title': headline,
      'article-title': { ...headline, fontSize: 30, lineHeight: 35 },

      // The newsstand has the system's letters unless it is told otherwise.
      'opt-badge-text': strong,
      'opt-day-header-text': plain,
      'opt-drawer-header': strong,
      'opt-drawer-item-text': { ...plain, fontSize: 16 },
      'opt-error-text': plain,
      'opt-header-text': headline,
      'opt-secondary-modal-header-text': headline,

      'folivox-search-header-page': { ...text, ...pageColumn },
      'folivox-search-header-title': { ...text, marginStart: 1 },
      'folivox-search-result-page': { color: '{search}', ...pageColumn },
      'folivox-search-result-bullet': { display: 'none' },
      'folivox-search-result-title': text,

      'folivox-copyright-text': text,

      // White names stand on pictures of any kind.
      'my-home-config-line-parent-overlay': { backgroundColor: 'rgba(0, 0, 0, 0.45)' },

      // Arrows lie on the page's text for as long as it is read.
      'page-navigation-button': { opacity: 0.35 },
      // It fills its place, as the other icons don't.
      'folivox-footer-more-icon-openOptionPageEditions': { transform: [{ scale: 0.65 }] },
      'rss-button': bare,
      'navigation-button-parent': bare,

      'setting-line': { paddingHorizontal: 16 },
      'setting-button': { borderWidth: 0, height: 44, paddingHorizontal: 0 },
      'setting-button-text': { ...strong, textAlign: 'right', textTransform: 'upperFirst' },
      'settings-header-text': headline,

      // All that begins a line in the news' menu, and above it, begins 16 points from the edge.
      'drawer-item-parent': { paddingStart: 11 },
      'drawer-item-icon-parent': { display: 'none' },
      'drawer-item-text': asWritten,
      'drawer-header-logo': { width: 226, marginHorizontal: 12 },
      'rss-drawer-button': { width: 50, marginStart: 0 },
      'rss-drawer-button-icon': { marginStart: 0 },
      'my-home-config-section-text': asWritten,
      'my-home-config-line-parent-title': headline,
    },
  },
  // Where the app's own dark look would put them on grounds again.
  baseDark: { colors: { search: RED.dark }, styles: { 'rss-button': bare } },
  themes: {
    default: {
      styles: {
        'folivox-pages-container': onTable,
        'folivox-thumbnails-container': onTable,
        'folivox-thumbnails-section-content': onTable,
        // Its letters are white.
        'rss-custom-action-bar-button': { backgroundColor: INK },
      },
    },
    // Until the reader chooses, the device does.
    automatic: { default: 1 },
  },
}

/** The paper's name as on its front page: ink on nothing. */
export const nameplate = readFileSync(
  new URL('./files/application/code/images/article-banner.png', import.meta.url),
)

/**
 * What stands there while the app starts. It comes before any setting: on a dark device the ground behind it may change, so
 * its letters there can be read on both.
 */
export const launchPicture = (width: number, height: number): Operation => {
  const drawing = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}">
  <style>@media (prefers-color-scheme: dark) { image { filter: brightness(0) invert(0.55) } }</style>
  <image width="860" height="115" x="${(width - 860) / 2}" y="${(height - 115) / 2}" href="data:image/png;base64,${nameplate.toString('base64')}"/>
</svg>`
  return () => file('.svg', Buffer.from(drawing))
}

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
