/** The menu in its older form, a property list. */
import type { Answer } from '../answers.ts'
import { escapeHtml } from '../sheet.ts'
import type { MenuValue } from './menu.ts'

export function menuAsXml(menu: Record<string, MenuValue>): Answer {
  return {
    type: 'text/xml; charset=utf-8',
    body: `<?xml version="1.0" encoding="UTF-8"?>\n<plist version="1.0">${element(menu)}</plist>`,
  }
}

/** Readers take a list of one text for that text only when no blank but one before the next key stands around it. */
function element(value: MenuValue): string {
  if (isPairs(value)) return element(Object.fromEntries(value))
  if (Array.isArray(value)) return `<array>${value.map(element).join('')}</array>`
  if (typeof value !== 'object') return `<string>${escapeHtml(`${value}`)}</string>`
  const pairs = Object.entries(value).map(([key, inner]) => `<key>${escapeHtml(key)}</key>${element(inner)}`)
  return `<dict>${pairs.join(' ')}</dict>`
}

const isPairs = (value: MenuValue): value is [string, MenuValue][] =>
  Array.isArray(value) && value.length > 0 && value.every(pair => Array.isArray(pair) && pair.length === 2)
