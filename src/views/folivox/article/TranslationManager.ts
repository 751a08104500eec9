/** Articles of the printed edition in the reader's language. */

import type { Page } from '../../../lib/store/model/Page'
import type { NewspaperIssue } from '../../../lib/store/NewspaperIssue'

export class TranslationManager {
  /** Forgets what is translated of an issue that is fetched anew. */
  static resetTranslationsForIssue(_newspaper: NewspaperIssue | undefined): void {}

  /** Forgets what is translated of a page that has gone. */
  static resetTranslationsForPage(_newspaper: NewspaperIssue | undefined, _page: Page): void {}

  /** For when all issues are deleted. */
  static resetAllTranslations(): void {}
}
