import { expect, test } from 'vitest'
import { sentAddress } from './sentAddress'

const [APP, LIVE] = ['https://app.example/', 'http://127.0.0.1:8080/']

test.each([
  ['http://paper.example:8080/a?b=c', APP, 'https://paper.example:8080/a?b=c'],
  ['http://paper.example/', LIVE, 'http://paper.example/'],
  ['http://localhost:8080/', APP, 'http://localhost:8080/'],
  ['https://reader:secret@paper.example/', APP, 'https://paper.example/'],
  // The browser reads the backslash as a slash: what stands behind it is no server.
  ['https://paper.example\\@stranger.example/', APP, 'https://paper.example/@stranger.example/'],
  ['/a', APP, 'https://app.example/a'],
])('%s, asked by %s, goes to %s', (address, page, sent) => {
  expect(sentAddress(address, page)).toBe(sent)
})
