/** The addresses and phone numbers in a plain text. */
import { find } from 'linkifyjs'

export type TextPart = { text: string; url?: string }

/** No dates, prices or book numbers. */
const PHONE = /(?<![\w@/.-])(?!\d\d[./-]\d\d[./-]\d{4})\(?[+0](?:[ ()./-]{0,3}\d){7,14}(?![\w@])/g

export function splitAtLinks(text: string): TextPart[] {
  const found = find(text).map(({ start, end, href }) => ({ start, end, url: href }))
  // Digits within an address that has been found are no phone number: overlapping links would
  // repeat a piece of the text.
  const phones = [...text.matchAll(PHONE)]
    .map(({ index, 0: number }) => ({
      start: index,
      end: index + number.length,
      url: `tel:${number.replace(/[^\d+]/g, '')}`,
    }))
    .filter(phone => !found.some(link => phone.start < link.end && link.start < phone.end))
  const parts: TextPart[] = []
  let end = 0
  // `end` only moves forward, so both kinds must be in the order of the text.
  for (const link of [...found, ...phones].sort((a, b) => a.start - b.start)) {
    parts.push(
      { text: text.slice(end, link.start) },
      { text: text.slice(link.start, link.end), url: link.url },
    )
    end = link.end
  }
  // Drops the empty pieces between neighbouring links; joined, the parts still give the whole
  // text.
  return [...parts, { text: text.slice(end) }].filter(part => part.text)
}
