/*
 * Feeds both gallery parsers with plain data and compares the items that they return, without
 * drawing anything. The cases cover addresses given as text or in a record, entries without a
 * picture, and feeds of the wrong shape.
 */
import { expect, test } from 'vitest'
import type { EPaperArticleImage } from '../text/pictures/EPaperArticleImage'
import { folivoxArticleGallery, folivoxGallery } from './GalleryParsers'

test('a gallery shows the pictures that its feed names, however it names them', () => {
  const media = [
    { image: 'https://a.example/1.jpg', thumb: null, hd_summary: 'One' },
    { hd_summary: 'No picture' },
    null,
    { image: { url: 'http://a.example/2.jpg' }, thumb: { src: 'https://a.example/t.jpg' } },
    { image: {} },
  ]
  // Spreading the list gives a record with the keys 0 to 4, whose entries still count. Of the
  // outer list, the first feed alone is read.
  const items = folivoxGallery([
    // Its server has taken an entry out of the list.
    { title: 'Boats', media: { ...media } },
    { media: [{ image: 'https://a.example/other.jpg' }] },
  ])
  const common = { title: 'Boats', action: 'image', extension: 'jpg' }
  // The index counts skipped entries too: the second picture is the feed's fourth entry and gets
  // 3.
  expect(items).toEqual([
    { ...common, url: 'https://a.example/1.jpg', caption: 'One', thumbnail: '', index: 0 },
    { ...common, url: 'http://a.example/2.jpg', caption: '', thumbnail: 'https://a.example/t.jpg', index: 3 },
  ])
})

test.each([undefined, null, 'no gallery', [], {}, { media: 'none' }])('%o is an empty gallery', feed => {
  expect(folivoxGallery(feed)).toEqual([])
})

test("an article's gallery has the best of each picture", () => {
  const pictures = [
    { url: 'a', hrUrl: 'better', caption: 'Salt &amp; pepper' },
    { url: '', hrUrl: '' },
    { url: 'b', hrUrl: '' },
  ].map(fields => ({ caption: '', ...fields }) as EPaperArticleImage)
  expect(folivoxArticleGallery(pictures)).toMatchObject([
    { url: 'better', caption: 'Salt & pepper' },
    { url: 'b' },
  ])
})
