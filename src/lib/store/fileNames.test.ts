/*
 * Pins the exact texts that the server and the device get as names, times and checksums, since a
 * single differing character would make another name or digest.
 */
import { expect, test } from 'vitest'
import { setupWith } from '../config/settings/paperSettings'
import { editionFileName, encryptFilenames, getCDNChecksum, mtime2Unix, normalizeEdition } from './fileNames'

// Eight characters are read as MS-DOS time, any other length as decimal seconds. All zeros mean
// month -1 and day 0 of 1980, which Date.UTC carries back to 30 November 1979. Only decimal times
// are padded to six digits.
test.each([
  ['00000000', '312768000'],
  ['58654b86', '1709630892'],
  ['1709630281', '1709630280'],
  ['4294967297', '4294967296'],
  ['0', '000000'],
  ['', '000000'],
])('the file time %j is %s in even seconds', (mtime, seconds) => {
  expect(mtime2Unix(mtime)).toBe(seconds)
})

test('only the CDN wants a checksum of the file times', () => {
  const paper = setupWith({ cdnEnabled: true })
  expect(getCDNChecksum(paper, ['0', '1709630281'])).toBeUndefined()
  // The digest of ",000000,1709630280"
  expect(getCDNChecksum({ ...paper, cdnServer: 'cdn.example' }, ['0', '1709630281'])).toBe(
    '69e82b830fa5c13deece4831b97b84f9',
  )
})

test('names stay legible without both parts of a secret, and further parts change nothing', () => {
  const names = ['A01_0', 'A02_0']
  for (const secret of ['key', 'key|', '|iv']) expect(encryptFilenames(names, secret)).toBe('A01_0,A02_0')
  expect(encryptFilenames(names, 'key|iv')).toBe('SjQyeDhJbzVXblV1YzhWV1ZhUlliZz09')
  // Only the first two parts of the secret are taken.
  expect(encryptFilenames(names, 'key|iv|more')).toBe(encryptFilenames(names, 'key|iv'))
})

test('an edition has the same name in all file names', () => {
  // The numeric entity goes as a whole, but "&amp;" has no "#" and leaves its letters "amp".
  expect(normalizeEdition('L&#039;Edition du Soir &amp; 2')).toBe('leditiondusoiramp2')
})

test('on the device editions are told apart by all of their letters and signs', () => {
  const letters = ['الطبعة 1', 'מהדורה 1', 'Αθήνα 1', '&#1575;&#1604; 1', '1']
  const editions = [...letters, 'Sport', 'Sport+', 'Edition 1.2', 'Edition 12', 'Edition12', '+', '']
  // A digest of the full name is added whenever normalizing drops a sign: "Edition12" stays plain,
  // "Edition 12" gets one. "+" and the empty name consist of the digest alone.
  expect(new Set(editions.map(editionFileName)).size).toBe(editions.length)
  expect(editionFileName('Main')).toBe('main')
})
