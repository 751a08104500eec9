/*
 * Runs each reading rule on raw setup texts and compares what comes out. The keys of a row's last
 * object are the texts fed to the rule and its values are the expected results, so a new case is
 * one more entry there.
 */
import { expect, test } from 'vitest'
import { isRecord } from '../../utils/json'
import {
  decimal,
  decimalOr,
  flag,
  flagOn,
  flagUnlessZero,
  integer,
  integerFlag,
  integerOr,
  json,
  pairs,
  type Setting,
  text,
} from './rules'

const { NaN: NO_NUMBER } = Number

// In the integerOr row the unit applies to the default too: "12px" parses to 12 and gives 12 *
// 1000 = 12_000, while "0" is falsy, so 5 * 1000 = 5000.
test.each<[name: string, rule: Setting<unknown>, results: Record<string, unknown>]>([
  ['text', text('key', 'd'), { '': 'd', '0': '0' }],
  ['flag', flag('key'), { '': false, '1': true, '0': false, '01': false, true: true }],
  ['flagOn', flagOn('key'), { '': true, '1': true, '0': false, true: true, no: false }],
  ['flagUnlessZero', flagUnlessZero('key'), { '': true, '0': false, false: false, true: true }],
  ['integer', integer('key', 5), { '': 5, '0': 0, '12px': 12, '3.7': 3, ' -4': -4, abc: NO_NUMBER }],
  ['integer without a default', integer('key'), { '': NO_NUMBER, '2': 2, true: 1, false: 0 }],
  ['integerOr', integerOr('key', 5, 1000), { '': 5000, '0': 5000, abc: 5000, '12px': 12_000 }],
  ['integerFlag', integerFlag('key', 1), { '': true, '01': true, '0': false, '2': false, yes: false }],
  ['decimal', decimal('key', 1.8), { '': 1.8, '0': 0, '.5x': 0.5, '2e3': 2000, abc: NO_NUMBER }],
  ['decimalOr', decimalOr('key', 1.5), { '': 1.5, '0': 1.5, abc: 1.5, '0.2': 0.2 }],
  ['json', json('key', isRecord, {}), { '': {}, '{': {}, null: {}, '[1]': {}, '{"a":1}': { a: 1 } }],
  ['pairs', pairs('key'), { '': {}, 'a=b%20c=d&e': { a: 'b c=d', e: '' } }],
])('%s', (_, rule, results) => {
  // Any other key reads as "other", so a rule that ignores its key argument can't pass unnoticed.
  const read = Object.keys(results).map(value => [value, rule(key => (key === 'key' ? value : 'other'))])
  expect(Object.fromEntries(read)).toEqual(results)
})
