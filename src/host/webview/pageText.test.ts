/*
 * Feeds the same word in different encodings to pageText, with and without a named character set,
 * and expects the same text each time.
 */
import { expect, test } from 'vitest'
import { pageText } from './pageText.ts'

const OLD = Uint8Array.from('<meta charset="iso-8859-1"><p>M\xfcller', letter => letter.charCodeAt(0))
/**
 * Without the meta element only the header, or failing UTF-8 decoding, can lead to the right
 * letters.
 */
const NAMELESS = OLD.slice(OLD.indexOf(62) + 1)

test.each([
  ['names its character set', 'text/html', OLD],
  ['has it named by the server', 'text/html; charset=windows-1252', NAMELESS],
  ['is old and says nothing', 'text/html', NAMELESS],
  ['is new and says nothing', 'text/html', new TextEncoder().encode('<p>Müller')],
  ['names one that nobody knows', 'text/html; charset=none', new TextEncoder().encode('<p>Müller')],
])('a page that %s is read as it was written', async (_, type, body) => {
  expect(await pageText(new Response(body, { headers: { 'Content-Type': type } }))).toContain('<p>Müller')
})
