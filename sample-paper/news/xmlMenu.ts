/** The menu in its older form, a property list. */
import type { Answer } from '../answers.ts'
import { escapeHtml } from '../sheet.ts'
import type { MenuValue } from './menu.ts'

/**
 * Writes the menu as a property list, with element calling itself for each value inside another.
 */
export function menuAsXml(menu: Record<string, MenuValue>): Answer {
  return {
    type: 'text/xml; charset=utf-8',
    body: `<?xml version="1.0" encoding="UTF-8"?>\n<plist version="1.0">${element(menu)}</plist>`,
  }
}

function element(value: MenuValue): string {
  // This has to come before the test for arrays, as pairs are arrays too: [['a', 'b']] becomes a
  // dict with the key a.
  if (isPairs(value)) return element(Object.fromEntries(value))
  if (Array.isArray(value)) return `<array>\n${value.map(element).join('\n')}\n</array>`
  if (typeof value !== 'object') return `<string>${escapeHtml(`${value}`)}</string>`
  const pairs = Object.entries(value).map(
    ([key, inner]) => `<key>${escapeHtml(key)}</key>\n${element(inner)}`,
  )
  return `<dict>\n${pairs.join('\n')}\n</dict>`
}

/**
 * every() holds for an empty array, so the length is checked too: an empty list stays an array.
 */
const isPairs = (value: MenuValue): value is [string, MenuValue][] =>
  Array.isArray(value) && value.length > 0 && value.every(pair => Array.isArray(pair) && pair.length === 2)
