/*
 * Fixes how loosely typed JSON values are read as flags, lists, records, numbers and texts, with
 * one table of inputs for each kind of reading.
 */
import { expect, test } from 'vitest'
import { givenRecord, isNo, isSet, isYes, listOf, numberOf, settingOf, textOf } from './json'

const { NaN: NO_NUMBER } = Number

// Yes and no are not opposites: a value can be neither, so negating one does not give the other.
test.each<[value: unknown, isYes: boolean, isNo: boolean, isSet: boolean]>([
  [1, true, false, true],
  ['1', true, false, true],
  [true, true, false, true],
  [' True', true, false, true],
  [0, false, true, false],
  ['0', false, true, false],
  [false, false, true, false],
  ['false', false, true, false],
  // Neither yes nor no
  ['_blank', false, false, true],
  ['', false, false, false],
  [null, false, false, false],
  [undefined, false, false, false],
])('the flag %j', (value, ...expected) => {
  expect([isYes(value), isNo(value), isSet(value)]).toEqual(expected)
})

// A record counts as a list only if its keys are numbers; gaps close up, so keys 0 and 2 give two
// entries.
test.each([
  [
    ['a', 'b'],
    ['a', 'b'],
  ],
  [{ 0: 'a', 2: 'b' }, ['a', 'b']],
  [{}, []],
  [{ 0: 'a', name: 'b' }, []],
  ['ab', []],
  [null, []],
])('the list %j', (value, expected) => {
  expect(listOf(value)).toEqual(expected)
})

// An empty array passes as an empty record, but one with entries does not.
test.each([
  [{ a: 1 }, { a: 1 }],
  [[], {}],
  [['a'], undefined],
  [null, undefined],
  ['a', undefined],
])('the record %j', (value, expected) => {
  expect(givenRecord(value)).toEqual(expected)
})

// A setting differs from a text for null, which it keeps, and for true, which becomes "1" instead
// of an empty text.
test.each([
  [7, 7, '7', '7'],
  ['7.5', 7.5, '7.5', '7.5'],
  ['', undefined, '', ''],
  [NO_NUMBER, undefined, 'NaN', 'NaN'],
  ['7 days', undefined, '7 days', '7 days'],
  [null, undefined, '', null],
  [true, undefined, '', '1'],
])('%j as a number, a text and a setting', (value, ...expected) => {
  expect([numberOf(value), textOf(value), settingOf(value)]).toEqual(expected)
})
