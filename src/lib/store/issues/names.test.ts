/*
 * Checks how labels, setups, edition names, dates and links are taken apart or worded. What
 * depends on the paper is put into the active setup first, since the functions read it at each
 * call.
 */
import { expect, test } from 'vitest'
import { parseXpSetup } from '../../config/extraPapers'
import { setSettings } from '../testSettings'
import {
  getArticleId,
  getFormattedIssue,
  getFullEditionNameWithArticle,
  getStatusFromStartupParams,
  isXPaperActive,
  parsePageInfo,
} from './names'

// Reading stops at the first character that is neither letter nor digit, so "C-3" has no number.
// Digits on both sides of a letter are joined: "A1B2" gives 12.
test.each([
  ['A12', 'A', 12],
  ['12BC', 'B', 12],
  ['A1B2', 'A', 12],
  ['C-3', 'C', undefined],
  ['007', '', 7],
  ['', '', undefined],
])('the page %j lies in the section %j and has the number %j', (label, section, number) => {
  expect(parsePageInfo(label)).toEqual({ section, number })
})

test.each([
  ['paper-xp-sports', 'paper', 'sports'],
  ['paper-xp-sports-xp-more', 'paper', 'sports'],
  ['paper-xp-', 'paper', ''],
  ['paper', 'paper', undefined],
])('the setup %s belongs to the paper %s, in which it is %j', (pSetup, mainpSetup, xpSetup) => {
  expect(parseXpSetup(pSetup)).toEqual({ mainpSetup, xpSetup })
})

test('an extra paper is told from its main paper', () => {
  setSettings({ pSetup: 'sample-xp-north' })
  expect(isXPaperActive()).toBe(true)
  // An empty name after the mark is still parsed as a name, but doesn't count as an extra paper.
  setSettings({ pSetup: 'sample-xp-' })
  expect(isXPaperActive()).toBe(false)
})

// An Italian article needs its space or apostrophe: "Laguna" begins with "la" and still gets "di",
// while "Di Sera" already has its preposition.
test.each([
  ['0', false, ['the Main', 'The Guardian', 'the Il Sole']],
  ['1', false, ['Main', 'The Guardian', 'Il Sole']],
  ['1', true, ['di Main', 'di The Guardian', 'de Il Sole', "de L'Unione", 'di Laguna', 'Di Sera']],
  ['2', true, ['Main', 'The Guardian', 'Il Sole']],
])('editions in sentences of the language %s, with a preposition: %s', (language, preposition, expected) => {
  setSettings({ language })
  // Shorter rows check only the first names.
  const names = ['Main', 'The Guardian', 'Il Sole', "L'Unione", 'Laguna', 'Di Sera'].slice(0, expected.length)
  expect(names.map(name => getFullEditionNameWithArticle(name, preposition))).toEqual(expected)
})

test('a numbered issue has its number before the date', () => {
  setSettings({ dateFormat: '98' })
  expect(getFormattedIssue('20240305')).toBe('Numero 5 March 2024')
})

test('of several names for the same thing in a link, the first that says something counts', () => {
  // The empty "selDate" is skipped, and "date" goes before "issue".
  const link = { issue: '20240303', date: '20240304', selDate: '', edition: 'Main', goTo: 'A12' }
  expect(getStatusFromStartupParams(link)).toEqual({
    lastIssue: '20240304',
    lastEdition: 'Main',
    lastPageNumber: 'A12',
  })
})

test('an article has its number from the name of its file', () => {
  // Without a file name the answer is the number -1, not a string.
  expect([getArticleId('art_12.xml'), getArticleId('')]).toEqual(['12', -1])
})
