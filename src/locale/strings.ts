/** The app's texts by their names: the paper's own ones first, then the built-in ones of the language in use. */
import type { TextName } from './english'
import { fillOnce, type TextParams, type Texts, translations } from './translations'

/** As the paper's server has sent them. */
export const paperTexts: { current: Texts } = { current: {} }

/** The text for a name, its placeholders filled. */
export function strings(name: TextName, params: TextParams = {}): string {
  return fillOnce(paperTexts.current[name] ?? '', params) || translations.translate(name, params)
}
