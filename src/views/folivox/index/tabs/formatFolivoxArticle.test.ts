/*
 * Runs short pieces of article HTML through `summaryOf`, with 'Gulls' as the title in every case,
 * and compares the sentences that come out.
 */
import { expect, test } from 'vitest'
import { StringUtils } from '../../../../lib/utils/StringUtils'
import { summaryOf } from './formatFolivoxArticle'

/**
 * 249 characters without a full stop: this one sentence passes the limit of 200, so the loop stops
 * before the second.
 */
const LONG = 'word '.repeat(50).trim()

test.each([
  ['ends in one full stop', '<p>The gull came back.</p>', 'The gull came back.'],
  ['gets a full stop', '<p>The gull came back</p>', 'The gull came back.'],
  ['keeps paragraphs apart', '<p>One swan.</p><p>Two swans.</p>', 'One swan. Two swans.'],
  ['keeps words together', '<p><b>O</b>ne<br/>swan&nbsp;&amp; more.</p>', 'One swan & more.'],
  [
    'has no title and no author',
    '<h1>Gulls</h1><p class="byline">Ida Holloran</p><p>They left.</p>',
    'They left.',
  ],
  ['keeps a long sentence whole, and then ends', `<p>${LONG}. More.</p>`, `${LONG}.`],
  ['may be empty', '<p class="byline">Ida Holloran</p>', ''],
])('a summary %s', (_, html, summary) => {
  expect(summaryOf(StringUtils.parseFromString(html), 'Gulls')).toBe(summary)
})
