/**
 * Pages and their labels. A label is a section's letters and a number, such as "A01"; the number may have zeros before
 * it, which mostly don't count, and the label a stop symbol.
 */
import { PlatformUtils } from '../../utils/PlatformUtils'
import { type Page, SYMBOL_PAGE_STOP } from './Page'

const MIRRORED: Record<string, string> = { start: 'end', end: 'start', left: 'right', right: 'left' }

export const PageUtils = {
  getSectionLetterFromPage: (label: string): string => label.match(/^[a-z]+/i)?.[0] ?? '',
  /** Not a number without a digit. */
  getPageNumberFromPage: (label: string): number => Number.parseInt(label.replace(/\D/g, ''), 10),
  splitLettersAndNumbersFromPageNumber(label: string | number): { letters: string; numbers: string } {
    const text = String(label).trim()
    const letters = text.match(/^[^\d\s]*/)?.[0] ?? ''
    return { letters, numbers: text.slice(letters.length) }
  },
  removeZerosFromPageNumber(label: string | number): string {
    const { letters, numbers } = PageUtils.splitLettersAndNumbersFromPageNumber(label)
    const shown = letters.startsWith(SYMBOL_PAGE_STOP) ? letters.slice(1) : letters
    return shown + numbers.replace(/^0+/, '')
  },
  /** The order of pages. The numbers in their labels count as numbers, with or without zeros before them: "A2" comes before "A10". */
  compareLabels(label: string, other: string): number {
    const [parts, others] = [label.split(/(\d+)/), other.split(/(\d+)/)]
    const place = parts.findIndex((part, index) => order(part, others[index] ?? '', index) !== 0)
    if (place >= 0) return order(parts[place] ?? '', others[place] ?? '', place)
    return parts.length - others.length || compareTexts(label, other)
  },
  comparePageNumber: (label: string | number, other: string | number): boolean =>
    PageUtils.removeZerosFromPageNumber(label) === PageUtils.removeZerosFromPageNumber(other),
  /** As wide as the given label, if zeros can make room: "A099" is followed by "A100". */
  getNextPageNumber(label: string): string {
    const [, before = '', digits] = label.match(/^([^1-9]*)(\d*)/) ?? []
    const letters = before.replaceAll('0', '')
    const zeros = '0'.repeat(before.length - letters.length)
    if (!digits) return letters + zeros
    const next = String(Number(digits) + 1)
    return letters + zeros.slice(next.length - digits.length) + next
  },

  getPageByPageNumber: (pages: readonly Page[], label: string | number): Page | undefined =>
    pages.find(page => PageUtils.comparePageNumber(page.getPage(), label)),
  getNextPage(page: Page, pages: readonly Page[]): Page | undefined {
    const place = pages.findIndex(other => PageUtils.comparePages(other, page))
    return place < 0 ? undefined : pages[place + 1]
  },
  /** The same in all that the paper's index tells of a page, apart from its pictures and articles. */
  comparePages: (page: Page, other: Page): boolean =>
    page.getModifyTime() === other.getModifyTime() &&
    page.getSection() === other.getSection() &&
    page.getPage() === other.getPage() &&
    page.getShownPage() === other.getShownPage() &&
    page.getEdition() === other.getEdition() &&
    page.getExtraMd5() === other.getExtraMd5() &&
    Object.is(page.getType(), other.getType()),

  /** A style, or a list of them, for a layout that runs the way of the reader's language. */
  traverseStyleForRTL: <Style>(style: Style): Style =>
    PlatformUtils.isRTL() ? (mirror(style) as Style) : style,
}

/** Every second part is a number. */
function order(part: string, other: string, place: number): number {
  return place % 2 === 1 ? Number(part) - Number(other) : compareTexts(part, other)
}

function compareTexts(text: string, other: string): number {
  return text < other ? -1 : text > other ? 1 : 0
}

function mirror(style: unknown): unknown {
  if (Array.isArray(style)) return style.map(mirror)
  if (typeof style !== 'object' || style === null) return style
  return Object.fromEntries(Object.entries(style).map(([name, value]) => [MIRRORED[name] ?? name, value]))
}
