/*
 * Checks which pictures of an article are listed, which one may stand above the text, which words
 * become its caption, and what markup is left once they have moved up. Stories are built from
 * short markup strings that `readStory` parses. Results are compared either as image data or as
 * markup written back by `changed`, so the expected strings must be spelled just as the story is
 * serialized.
 */
import { expect, test } from 'vitest'
import { strings } from '../../../../../lib/core/Services'
import { elementsNamed } from '../markup/nodes'
import { readStory } from '../markup/story'
import { changed } from '../testStory'
import { getAllImages, getBiggestImage, removeTagBySrc } from './articlePictures'
import { addCaptionToImages } from './captions'
import { describePictures } from './pictureTexts'

const image = (src: string, size = '300x200', more = '') => {
  const [width, height] = size.split('x')
  return `<p class="imgContainer"><img src="${src}" width="${width}" height="${height}"${more}/></p>`
}

// Each address is the picture's index, so the last two columns name the listed pictures and the
// winner. Of two equal 300x300 pictures the earlier wins. A width of 40 or a height of 30 keeps a
// plain picture off the list; one 180 wide is listed but too narrow for the top, while 181 is
// enough.
test.each([
  ['the largest', ['300x200', '300x300', '300x300'], [0, 1, 2], 1],
  ['none that is narrow', ['180x900', '40x300'], [0], undefined],
  ['one that fills the width', ['181x50', '400x30'], [0], 0],
])('%s of the pictures may stand above the text', (_, sizes, listed, biggest) => {
  const images = getAllImages(readStory(sizes.map((size, i) => image(`${i}`, size)).join('')))
  expect(images.map(({ url }) => Number(url))).toEqual(listed)
  expect(getBiggestImage(images)?.url).toBe(biggest?.toString())
})

test('codes, and pictures of other articles or within a line, never stand above the text', () => {
  const images = getAllImages(
    readStory(
      image('code', '30x30', ' qrcode') +
        image('child', '900x900', ' isChildArt') +
        image('inline', '900x900', ' class="a imgInline"'),
    ),
  )
  // Marked pictures stay on the list with their flags, even the code at 30x30. It is the choice of
  // the biggest that passes them over, though two measure 900x900.
  expect(images.map(({ url, qrCode, childArt, inline }) => [url, qrCode, childArt, inline])).toEqual([
    ['code', true, false, false],
    ['child', false, true, false],
    ['inline', false, false, true],
  ])
  expect(getBiggestImage(images)).toBeUndefined()
})

const long = (length: number) => 'x'.repeat(length)
const text = (content: string) => `<p class="abody">${content}</p>`
/**
 * The inline tag and the entity show that a caption comes out as plain text.
 */
const marked = '<p class="paragraph">The <i>bridge</i> &amp; boats</p>'

// An `undefined` in the last column falls back to the unchanged markup: in those rows no word may
// leave the text.
test.each([
  ['its own', image('a') + marked + text('Text'), 'The bridge & boats', image('a') + text('Text')],
  [
    'a short text that names a photographer, with all its words, and no other one',
    text('One') + image('a') + text('At noon. Photo: <b>Ann</b>') + text('The bridge is open.'),
    'At noon. Photo: Ann',
    text('One') + image('a') + text('The bridge is open.'),
  ],
  ['no other words of the story', image('a') + text('The bridge is open.') + text(long(400)), '', undefined],
  ['no photo of which it tells', image('a') + text('Photo by photo he told of the town.'), '', undefined],
  [
    'all that belong to it',
    image('a') + marked + marked + text('Text'),
    'The bridge & boats The bridge & boats',
    image('a') + text('Text'),
  ],
  ['no long text', image('a') + text(long(360)) + text('Short'), '', undefined],
  [
    'nothing of the paragraph in which it stood',
    text('The mayor <img src="a" width="300" height="200"/>said no.'),
    '',
    undefined,
  ],
  [
    'no paragraph from the midst of a story',
    text('One') + image('a') + text('Two') + text('Three'),
    '',
    undefined,
  ],
  [
    'none of the next picture',
    `${image('a')}${text(long(360))}<a><img src="b"/></a>${marked}`,
    '',
    undefined,
  ],
  ['none of the next article', `${image('a')}<hr/>${marked}`, '', undefined],
  [
    'no author of the story’s first part',
    `${image('a')}<p class="byline">By Ann Reed</p>${text('Text')}<br/><hr/>${text('More')}`,
    '',
    undefined,
  ],
  [
    'words that also stand in the title',
    `<p class="maintitle">Photo: Ann Reed</p>${image('a')}${text('Photo: Ann Reed')}`,
    'Photo: Ann Reed',
    `<p class="maintitle">Photo: Ann Reed</p>${image('a')}`,
  ],
])('a picture above the text takes along %s', (_, html, caption, rest = changed(html)) => {
  const images = getAllImages(readStory(html))
  expect(changed(html, story => addCaptionToImages(story, images))).toBe(changed(html))
  // With 1 the first picture's caption is cut out of the text; without that argument, as above,
  // captions are found but the markup stays whole.
  expect(changed(html, story => addCaptionToImages(story, images, 1))).toBe(rest)
  expect(images[0]?.caption).toBe(caption)
})

test('a picture that stands twice in a text has a caption of its own each time', () => {
  const caption = (words: string) => `<p class="paragraph">${words}</p>`
  const story = readStory(
    image('a') + caption('In May') + text(long(400)) + image('b') + image('a') + caption('In June'),
  )
  const images = getAllImages(story)
  addCaptionToImages(story, images)
  // Picture `a` has one address but two captions, so a lookup by address alone would give both
  // places the same words.
  expect(images.map(image => image.caption)).toEqual(['In May', '', 'In June'])
})

test('who hears a caption in the text does not hear it as the name of its picture, too', () => {
  const story = readStory(
    image('a', '300x200', ' alt="The bridge"') + marked + image('b', '300x200', ' alt="A map"'),
  )
  const images = getAllImages(story)
  addCaptionToImages(story, images)
  describePictures(story, images)
  // Either attribute may carry the name. The picture with a caption gives up its `alt` for the
  // general label, while the one without keeps "A map".
  const names = elementsNamed(story, 'img').map(({ attribs }) => attribs.alt || attribs['aria-label'])
  expect(names).toEqual([strings('action_open_gallery'), 'A map'])
})

test('a picture that is shown above the text leaves the paragraph whole in which it stood', () => {
  const html = text('The mayor <img src="a" width="300" height="200"/>said no.')
  expect(changed(html, story => removeTagBySrc(story, 'a'))).toBe(text('The mayor said no.'))
})

test('a picture that is shown above the text leaves it, with the line over it', () => {
  const block = (content: string) => `<div class="imgArt dontsplit">${content}</div>`
  const html = `<p class="quote">Words</p><div class="hr"></div> ${block(image('a'))}`
  // The picture's own paragraph and the line before it go, but the outer block stays, empty.
  expect(changed(html, story => removeTagBySrc(story, 'a'))).toBe(`<p class="quote">Words</p> ${block('')}`)
})
