/** The app's texts by their names: the paper's own ones first, then the built-in ones of the language in use. */
import { createSharedValues } from '../lib/core/SharedValues'
import type { TextName } from './english'
import { fillOnce, type TextParams, type Texts, translations } from './translations'

/** As the paper's server has sent them. */
export const paperTexts = createSharedValues<{ current: Texts }>({ current: {} })

let onRead = () => {}

/** Called for each text, also while it is drawn. */
export function watchTexts(listener: () => void): void {
  onRead = listener
}

/** The text for a name, its placeholders filled. */
export function strings(name: TextName, params: TextParams = {}): string {
  onRead()
  return fillOnce(paperTexts.get().current[name] ?? '', params) || translations.translate(name, params)
}
