/**
 * Articles of the printed edition in the reader's language. What the paper's server has translated once stays in memory,
 * and on the device with the article's page: it shows without a network, and goes when the page goes.
 */
import { sendFolivoxTranslate } from '../../analytics/FolivoxAnalytics'
import { ACTIONS } from '../../buttons/ACTIONS'
import { FolivoxAJAX } from '../../core/FolivoxAJAX'
import { getFolivoxConfig } from '../../core/Services'
import type { EPaperArticle } from '../../store/model/EPaperArticle'
import type { Page } from '../../store/model/Page'
import type { NewspaperIssue } from '../../store/NewspaperIssue'
import type { PackagedPicture } from '../../style/icons/drawn'
import { flags } from '../../style/icons/flags'
import { values } from '../../user/folivox/keys'
import { NetworkUtils } from '../../utils/NetworkUtils'
import { StringUtils } from '../../utils/StringUtils'
import { translations } from './translations'

/** Languages whose flag has another name. */
const FLAG_OF: Record<string, string> = { zh: 'cn', 'zh-TW': 'cn' }

export class TranslationManager {
  /** Once for each opening of the printed edition. */
  static init(): void {
    translations.clear()
  }

  /** The article's text as markup; nothing when there is no translation of it. Never fails. */
  static async translate(
    newspaper: NewspaperIssue,
    page: Page,
    article: EPaperArticle,
    language = getFolivoxConfig().currentTranslationLanguage,
  ): Promise<string | undefined> {
    const edition = newspaper.getEditionModel()
    if (!edition || !isLanguage(language)) return undefined
    sendFolivoxTranslate(language, edition, page, article)
    const place = { edition, page, article, language }
    const kept = await translations.find(place)
    if (kept) return kept
    if (!NetworkUtils.isOnline() || translations.hasJustFailed(place)) return undefined

    const { text } = await FolivoxAJAX.translateArticle(newspaper.setup, {
      target: language,
      issue: edition.getIssue(),
      edition: edition.getEdition(),
      filename: page.getFilename(),
      artid: article.getXmlId(),
      filetime: page.getModifyTime(),
      secret: newspaper.getSecret(),
    }).catch(() => ({ text: undefined }))
    if (typeof text !== 'string' || !text) {
      translations.rememberFailure(place)
      return undefined
    }
    translations.keep(place, text)
    return text
  }

  /** The reader has chosen a language, or the network is back: each article is asked for again. */
  static forgetFailures(): void {
    translations.forgetFailures()
  }

  /** Forgets what is translated of an issue that is fetched anew. */
  static resetTranslationsForIssue(newspaper: NewspaperIssue | undefined): void {
    const edition = newspaper?.getEditionModel()
    if (edition) translations.forget(edition)
  }

  /** Forgets what is translated of a page that has gone. */
  static resetTranslationsForPage(newspaper: NewspaperIssue | undefined, page: Page): void {
    const edition = newspaper?.getEditionModel()
    if (edition) translations.forget(edition, page)
  }

  /** For when all issues are deleted. */
  static resetAllTranslations(): void {
    translations.clear()
  }

  /** The language's flag; "none" when it has none, and nothing without a language. */
  static getTranslationBadgeIcon(
    language = getFolivoxConfig().currentTranslationLanguage,
  ): PackagedPicture | typeof ACTIONS.translate.noneIcon | undefined {
    if (!isLanguage(language)) return undefined
    const flag = language === 'en' && StringUtils.isUSVelmoraDomain() ? 'us' : (FLAG_OF[language] ?? language)
    return (
      new Map<string, PackagedPicture>(Object.entries(flags)).get(`${flag}Icon`) ?? ACTIONS.translate.noneIcon
    )
  }
}

const isLanguage = (language: string) => !['', values.translation_disabled].includes(language)
