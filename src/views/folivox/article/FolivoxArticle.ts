/** The styles that the texts of all articles share: the app's own for the paper's fonts, and the paper's. */
import { getActivePSetup, getFontsConfig } from '../../../lib/core/Services'
import { Css } from '../../shared/css/Css'
import { readCustomCss } from './text/articleFiles'
import type { ArticleCss } from './text/document/ArticleDocumentOptions'
import { DEFAULT_CSS } from './text/document/stylesheet'

export class FolivoxArticle {
  /** Changed as a whole, so that views see whether it has changed. */
  static #css: ArticleCss = { defaultCss: '', customCss: '' }
  /** For which the app's own styles have their colours. */
  static #theme?: string

  /** Prepares the styles of article texts for the active paper. */
  static async initArticleTextCss(): Promise<void> {
    const customCss = await readCustomCss(getActivePSetup().cssFilesToAdd)
    FolivoxArticle.#css = {
      ...FolivoxArticle.#css,
      customCss: FolivoxArticle.fixFontFamilyRules(customCss),
    }
    FolivoxArticle.#writeDefaultCss()
  }

  /** In the colours of the theme in use. */
  static getCss(): ArticleCss {
    if (FolivoxArticle.#theme !== undefined && FolivoxArticle.#theme !== themeInUse()) {
      FolivoxArticle.#writeDefaultCss()
    }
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
    const { enableArticleTextSelection } = getActivePSetup()
    const [regular = '', bold = ''] = [fontRegular?.fontWeb, fontBold?.fontWeb]
    FolivoxArticle.#css = {
      ...FolivoxArticle.#css,
      defaultCss: DEFAULT_CSS(regular, bold, enableArticleTextSelection),
    }
    FolivoxArticle.#theme = themeInUse()
  }
}

const themeInUse = () => `${Css.getThemeInUse()} ${Css.isDarkTheme()}`
