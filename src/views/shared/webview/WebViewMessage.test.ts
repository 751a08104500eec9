/*
 * Gives parseWebViewMessage texts as pages may post them, and expects the same record back or an
 * empty one, never an error.
 */
import { expect, test } from 'vitest'
import { parseWebViewMessage } from './WebViewMessage'

const file = { paper: 'smp', issue: '20240105', filename: 'A01_0', image: 'a.jpg', base64: '' }

test.each([
  ['no JSON', {}],
  ['null', {}],
  ['[1]', {}],
  ['{"type":5}', {}],
  ['{"remember":true}', { remember: true }],
  ['{"type":"JUMP","page":"A02"}', { type: 'JUMP', page: 'A02' }],
  ['{"type":"ASK","asyncKey":"k","content":null}', { type: 'ASK', asyncKey: 'k', content: null }],
])('the text %s is the message %o', (text, message) => {
  expect(parseWebViewMessage(text)).toEqual(message)
})

// One bad name among the four empties the whole message, its type included.
test.each([
  [file, true],
  [{ ...file, image: '../../other/a.jpg' }, false],
  [{ ...file, issue: '..' }, false],
  [{ ...file, filename: 'a\\b' }, false],
  [{ ...file, paper: '' }, false],
  [{ ...file, paper: undefined }, false],
  [{ ...file, image: ['a.jpg'] }, false],
  [undefined, false],
])('a picture named %o may be kept: %s', (content, isKept) => {
  for (const type of ['SAVE_IMAGE', 'RETRIEVE_IMAGE']) {
    // JSON leaves out undefined values, so those rows arrive as a missing name and as a message
    // without content.
    const message = { type, content }
    expect(parseWebViewMessage(JSON.stringify(message))).toEqual(isKept ? message : {})
  }
})
