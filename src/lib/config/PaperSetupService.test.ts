import { expect, test } from 'vitest'
import { parse } from './PaperSetupService'

test.each([
  ['', {}],
  ['a=1&&b=%20x&=c&a=2&d=', { a: '2', b: ' x', d: '' }],
  ['a=%E0%A4%A&x=1=2&b%20c=+&e', { a: '%E0%A4%A', x: '1', 'b%20c': '+', e: '' }],
])('reads "%s"', (text, setup) => {
  expect(parse(text)).toEqual(setup)
})
