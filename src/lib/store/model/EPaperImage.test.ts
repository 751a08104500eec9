/*
 * Checks that a file name gives an image its type, and that the type in turn decides which file is
 * fetched.
 */
import { expect, test } from 'vitest'
import { EPaperImage } from './EPaperImage'

test.each([
  ['low.jpg', 'LL', 'low.jpg'],
  ['graph.jpg', 'LG', 'graph.jpg'],
  ['text.gif', 'LT', 'pagetext.pdf'],
  ['pagetext.pdf', 'LT', 'pagetext.pdf'],
  ['text.png', 'PNG', 'pagetext.png'],
  ['archive.zipgraph', 'HR_ZIP', 'archive.zipgraph'],
  ['pag_12_3.gif', 'HR_pag_12_3.gif', 'pag_12_3.gif'],
  ['thumb.jpg', '', 'thumb.jpg'],
])('the file %s is of the type %j, which is fetched as %s', (name, type, fetched) => {
  const image = new EPaperImage()
  image.setTypeByName(name)
  // Tiles and unknown files have no fixed name for their type, so `getName` falls back on this
  // one.
  image.setName(name)
  expect(image.getType()).toBe(type)
  expect(image.getName(false)).toBe(fetched)
  // Only the text layer depends on saving data.
  expect(image.getName(true)).toBe(type === 'LT' ? 'text.gif' : fetched)
  expect(image.isHighRes()).toBe(type.startsWith('HR'))
})

test('the kind of a text layer is known by its path when it has no name', () => {
  const image = new EPaperImage()
  image.setBase64('./folivoxvol/smp/20240305/A01_0/text.gif')
  expect([image.isTextGIF(), image.isTextPDF()]).toEqual([true, false])
  // A name outweighs the path, which still ends in `text.gif`.
  image.setName('pagetext.pdf')
  expect([image.isTextGIF(), image.isTextPDF()]).toEqual([false, true])
})
