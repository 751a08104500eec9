/*
 * Checks how a server's answer becomes a setup: parse() splits it, faultOf() words what is wrong
 * with it, and getJson() turns down one past the size limits. No server is needed, as the request
 * is replaced where getJson() runs.
 */
import { expect, test, vi } from 'vitest'
import { API } from '../core/API'
import { takeLogs } from '../utils/testLogs'
import { faultOf, PaperSetupService, parse } from './PaperSetupService'

// Pairs without a name are dropped, the last of two equal names wins, and a broken escape stays as
// it came. Names aren't decoded, nor is "+" turned into a space.
test.each([
  ['', {}],
  ['a=1&&b=%20x&=c&a=2&d=', { a: '2', b: ' x', d: '' }],
  ['a=%E0%A4%A&x=1=2&b%20c=+&e', { a: '%E0%A4%A', x: '1', 'b%20c': '+', e: '' }],
])('reads "%s"', (text, setup) => {
  expect(parse(text)).toEqual(setup)
})

test.each([
  ['layoutStyle=a&rssIsEnable=2&lastIssue=20240305&lastEdition=Main', ''],
  ['layoutStyle=a&rssIsEnable=1', ''],
  ['{"layoutStyle": "a"}', 'is JSON'],
  ['\n<!doctype html>', 'is a web page'],
  ['rssIsEnable=2&lastIssue=20240305&lastEdition=Main', 'has no "layoutStyle"'],
  ['layoutStyle=a&rssIsEnable=3', 'has no "lastIssue", and no "lastEdition"'],
  ['layoutStyle=a&rssIsEnable=2&lastIssue=31.12.2026&lastEdition=Main', 'has "31.12.2026" as "lastIssue"'],
  ['layoutStyle=a', 'has "" as "rssIsEnable"'],
])('whoever runs the server is told what is wrong with %s', (answer, fault) => {
  const told = faultOf(answer, parse(answer))
  // An empty fault compares the whole text, since slice(0, 0) would let any message pass.
  expect(told.slice(0, fault.length || undefined)).toBe(fault)
})

test('a setup far above what papers need is none', async () => {
  takeLogs(/is far too large/)
  const setup = 'layoutStyle=mine&rssIsEnable=1'
  const answer = vi.spyOn(API, 'requestWithRetry').mockResolvedValue(setup)
  const params = { pSetup: 'sample', machine: 'https://stranger.example' }
  expect(await PaperSetupService.getJson(params)).toEqual({ layoutStyle: 'mine', rssIsEnable: '1' })
  // About 7.1 million characters, above MAX_LENGTH, and 800,002 settings with the two in front,
  // above MAX_SETTINGS.
  const names = Array.from({ length: 800_000 }, (_, index) => `&a${index}=`)
  answer.mockResolvedValue(setup + names.join(''))
  expect(await PaperSetupService.getJson(params)).toEqual({})
  answer.mockRestore()
})
