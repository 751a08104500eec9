/*
 * Pins down with plain tables where texts are cut for the voice and where an interrupted reading
 * goes on.
 */
import { expect, test } from 'vitest'
import { getChunkedString, getIndexForNonWordCharacter } from './TTSUtils'

// A quarter of the size decides: with 20, "Hi." (3 characters, not over 5) waits for the next
// sentence; with 40, "A short one." (12, over 10) stands alone.
test.each<[size: number, text: string, chunks: string[]]>([
  [20, 'Hi. Hello there. This is it.', ['Hi. Hello there.', ' This is it.']],
  [
    40,
    'A short one. Then a much longer sentence follows here.',
    ['A short one.', ' Then a much longer sentence follows her', 'e.'],
  ],
  [1000, 'Title\nBody text one. Two!', ['Title.\nBody text one. Two!']],
  [1000, 'Wait...\n\nNext', ['Wait.\nNext']],
  [-1, 'One, two, three. Four, five.', ['One,', ' two,', ' three.', ' Four,', ' five.']],
  [
    40,
    'Nobody knew what Mr. Crewe had said; now they do.',
    ['Nobody knew what Mr. Crewe had said;', ' now they do.'],
  ],
  [4, 'Up 3.5', ['Up 3', '.5']],
])('with a size of %i, %j is read in chunks', (size, text, chunks) => {
  expect(getChunkedString(text, size)).toEqual(chunks)
})

// `\w` knows only ASCII letters, so the accented letter in the last row counts as a separator.
test.each([
  ['one two three', 9, 7],
  ['one two three', 7, 7],
  ['one two', 2, 0],
  ['caf\u00e9s', 4, 3],
])('a reading of %j that goes on at %i begins at the separator at %i', (text, from, index) => {
  expect(getIndexForNonWordCharacter(text, from)).toBe(index)
})
