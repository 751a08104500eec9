/** Writes values from outside into markup. */
import { escapeText, escapeUTF8 } from 'entities'
import { StringUtils } from '../../../../../lib/utils/StringUtils'
import { scriptLiteral } from '../../../../../lib/utils/scriptLiteral'

/** A call of a page function with these texts. */
export function callText(name: string, ...texts: (string | number)[]): string {
  return `${name}(${texts.map(text => scriptLiteral(String(text))).join(', ')})`
}

/** The same for an attribute such as "onclick". */
export const callAttribute = (name: string, ...texts: (string | number)[]): string =>
  attributeText(callText(name, ...texts))

export const attributeText = (value: string | number): string => escapeUTF8(String(value))

/** Some texts come with character references, others without. */
export const shownText = (text: string): string => escapeText(StringUtils.decodeHTML(text))
