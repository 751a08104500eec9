/** The app's own class table. A paper's table goes over it. */
import { omit } from 'es-toolkit'
import { strings } from '../../locale/strings'
import { colors } from '../utils/colors'
import { PlatformUtils } from '../utils/PlatformUtils'
import { DARK_COLORS, LIGHT_COLORS } from './baseColors'
import type { ClassEntry, ClassTable } from './classTable'
import { darkStyles } from './darkStyles'

/** Between the pages and a text beside them. On phones it takes their place. */
const paneLine: ClassEntry = {
  borderColor: colors.articleContainerBorderColor,
  landscape: { borderLeftWidth: 1 },
  portrait: { borderTopWidth: 1 },
}

const styles: Record<string, ClassEntry> = {
  'folivox-thumbnail-download-icon-disabled': { color: colors.md_grey_400 },
  'drawer-item-icon-publications': { tintColor: colors.black, width: 32.5, height: 25 },
  'folivox-article-header-icon-toggleArticleExtra': { tintColor: colors.white },
  'folivox-article-mode-header-search': { backgroundColor: '{search}' },
  'folivox-index-accessibility-text': { color: colors.md_blue_600 },
}

/** The themes have their names in the language of the moment. */
export function getDefaultStyles(): ClassTable {
  return {
    base: {
      colors: LIGHT_COLORS,
      styles: PlatformUtils.isTablet()
        ? { ...styles, 'folivox-article-container-splitscreen': paneLine }
        : styles,
    },
    // A paper's colour for what was searched holds in dark themes too.
    baseDark: { colors: omit(DARK_COLORS, ['search']), styles: darkStyles },
    themes: {
      default: { name: strings('theme_light'), dark: 0, default: 1, automatic: 1, styles: {} },
      darkTheme: { name: strings('theme_dark'), dark: 1, default: 0, automatic: 1, styles: {} },
      automatic: { name: strings('theme_auto') },
    },
  }
}

/** Goes over all others: a place to try styles out. */
export function getDebugStyles(): ClassTable {
  return {}
}
