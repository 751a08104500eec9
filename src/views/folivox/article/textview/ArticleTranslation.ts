/** An article's text in the reader's language: one request at a time. */
import { getFolivoxConfig } from '../../../../lib/core/Services'
import { TranslationManager } from '../../../../lib/issues/translation/TranslationManager'
import type { EPaperArticle } from '../../../../lib/store/model/EPaperArticle'
import type { Page } from '../../../../lib/store/model/Page'
import type { NewspaperIssue } from '../../../../lib/store/NewspaperIssue'
import { values } from '../../../../lib/user/folivox/keys'

type Translatable = { newspaper: NewspaperIssue; page: Page; article: EPaperArticle }

export type Translation = {
  /** For which it was asked. */
  article: EPaperArticle
  language: string
  text?: string
  /** There should be a text, and there is none. */
  hasFailed: boolean
  /** Another request is under way: its text will follow. */
  isLate: boolean
}

export class ArticleTranslation {
  /** Of the text that is shown, or that will be: empty for the paper's own, absent while nobody has asked. */
  language?: string
  isRunning = false

  /** At once when nobody has to be asked. */
  find(
    place: Translatable,
    language = getFolivoxConfig().currentTranslationLanguage,
  ): Translation | Promise<Translation> {
    this.language = language
    const isWanted = !!language && language !== values.translation_disabled
    const answer = { article: place.article, language, hasFailed: false, isLate: isWanted && this.isRunning }
    return isWanted && !this.isRunning ? this.#request(place, answer) : answer
  }

  async #request({ newspaper, page, article }: Translatable, answer: Translation): Promise<Translation> {
    this.isRunning = true
    const text = await TranslationManager.translate(newspaper, page, article, answer.language).catch(
      () => undefined,
    )
    this.isRunning = false
    return { ...answer, text, hasFailed: !text }
  }

  /** The reader has changed his mind since, or turned to another article. */
  isOutdated({ article, language }: Translation, current: EPaperArticle): boolean {
    return article !== current || language !== this.language
  }
}
