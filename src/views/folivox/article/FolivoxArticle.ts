/** The styles that the texts of all articles share: the app's own for the paper's fonts, and the paper's. */
import { getFontsConfig } from '../../../lib/config/FontsManager'
import { onPaperFiles } from '../../../lib/core/epaperLayout'
import { getActivePSetup } from '../../../lib/core/Services'
import { Css } from '../../shared/css/Css'
import { familyOf } from '../../shared/webview/documentParts'
import { readCustomCss } from './text/articleFiles'
import type { ArticleCss } from './text/document/ArticleDocumentOptions'
import { DEFAULT_CSS } from './text/document/stylesheet'

export class FolivoxArticle {
  /** Changed as a whole, so that views see whether it has changed. */
  static #css: ArticleCss = { defaultCss: '', customCss: '' }
  /** The theme and the fonts for which the app's own styles were written. */
  static #look?: string

  /** Prepares the styles of article texts for the active paper. */
  static async initArticleTextCss(): Promise<void> {
    const customCss = await readCustomCss(getActivePSetup().cssFilesToAdd)
    FolivoxArticle.#css = {
      ...FolivoxArticle.#css,
      customCss: FolivoxArticle.fixFontFamilyRules(customCss),
    }
    // The paper's classes can have changed the colours of the same theme.
    FolivoxArticle.#look = ''
    FolivoxArticle.#writeDefaultCss()
  }

  /** In the colours of the theme in use, and the fonts that have come meanwhile. */
  static getCss(): ArticleCss {
    if (FolivoxArticle.#look !== undefined) FolivoxArticle.#writeDefaultCss()
    return FolivoxArticle.#css
  }

  /** The paper's own styles alone. Their font families win over all others. */
  static get customCss(): string {
    return FolivoxArticle.#css.customCss
  }

  /** Has every font family outside `@font-face` win over those of the app's own styles and of the texts. */
  static fixFontFamilyRules(css: string): string {
    const families = /font-family:[^;]+;/g
    if (css.search(families) < 0) return css
    const isForced = (rule: string) => rule.includes('!important;')
    return css
      .replace(families, rule => (isForced(rule) ? rule : `${rule.slice(0, -1)} !important;`))
      .replace(/@font-face ?\{[^}]+\}/g, face => face.replace(' !important;', ';'))
  }

  static #writeDefaultCss() {
    const { fontRegular, fontBold } = getFontsConfig()
    // Another paper's styles are better than none, until its own fonts are there.
    if (!fontRegular || !fontBold) return
    const { enableArticleTextSelection } = getActivePSetup()
    const [regular, bold] = [familyOf(fontRegular), familyOf(fontBold)]
    const look = [Css.getThemeInUse(), Css.isDarkTheme(), regular, bold, enableArticleTextSelection].join()
    if (look === FolivoxArticle.#look) return
    const defaultCss = DEFAULT_CSS(regular, bold, enableArticleTextSelection)
    FolivoxArticle.#css = { ...FolivoxArticle.#css, defaultCss }
    FolivoxArticle.#look = look
  }
}

onPaperFiles(() => FolivoxArticle.initArticleTextCss())
