/*
 * Checks how the words of a template are filled from a report and from the app's state, and which
 * path a screen gets. The tests write into shared state, such as the active setup's login and file
 * source and the app's side, so the paper is opened and the side set before each of them. Expected
 * values like the platform and machine number rest on that surrounding setup, not on the reports.
 */
import { beforeEach, expect, inject, test } from 'vitest'
import { LiveConfig } from '../core/LiveConfig'
import { getActivePSetup } from '../core/Services'
import { openPaper } from '../core/testPaper'
import { DateUtils } from '../utils/DateUtils'
import {
  mapParamsToFirebaseCustomDimensions,
  parseCustomDimensionsString,
  replaceCustomDimensionsPlaceholders,
} from './customDimensions'
import { getScreenString } from './screenPaths'

beforeEach(async () => {
  await openPaper(inject('paper'), 'sample')
  LiveConfig.setEpaperSide()
})

const yesterday = DateUtils.getYesterdayString('YYYYMMDD')

// "202601" has no day, so $issueDate falls back to the report's own value. The template is gone
// through once: a filled-in "$issue" stays as it is.
test.each([
  ['$issueYear-$issueMonth-$issueDate', { issue: '20260105' }, '2026-01-05'],
  ['$issueMonth, $issueDate', { issue: '202601', issueDate: 'any day' }, '01, any day'],
  ['$daysAgo', { issue: yesterday }, '-1'],
  ['$daysAgo', { issue: DateUtils.getTodayString('YYYYMMDD') }, ''],
  ['$title', { action: 'read', type: 'Advertisement', title: 'Bread' }, 'Advertisement'],
  ['$title', { action: 'read', type: 'EDITORIAL', title: 'Bread' }, 'Bread'],
  ['$title', { action: 'gallery', gallery_id: 'harbour', title: 'Bread' }, 'harbour'],
  ['$page/$page $missing.', { page: '$issue' }, '$issue/$issue .'],
  ['$machineId', {}, 'vice-1'],
  ['$platform $appSide $deviceType', {}, 'Android ePaper AndroidPhone'],
])('%s, filled from %o, is “%s”', (template, params, expected) => {
  expect(replaceCustomDimensionsPlaceholders(template, params)).toBe(expected)
})

test('a reader is known by the numbers of his login', () => {
  Object.assign(getActivePSetup().loginStatus ?? {}, { VMUID: '1001', extid: 'x-1' })
  expect(replaceCustomDimensionsPlaceholders('$VMUID $extId')).toBe('1001 x-1')
  // "-1" is no valid number and the report has none, so only the template's space comes before
  // "none".
  Object.assign(getActivePSetup().loginStatus ?? {}, { VMUID: '-1', extid: undefined })
  expect(replaceCustomDimensionsPlaceholders('$VMUID $extId', { extId: 'none' })).toBe(' none')
})

test('issues of a preview are told apart, and the news have a name of their own', () => {
  // Only the setup's main part is looked at: the whole string ends in "north", not in "_preview".
  getActivePSetup().fileSource = { dbDownloadPSetup: 'sample_preview-xp-north' }
  expect(replaceCustomDimensionsPlaceholders('$ePaperAccess')).toBe('ePaper-preview')
  LiveConfig.setRssSide()
  expect(replaceCustomDimensionsPlaceholders('$appSide $ePaperAccess')).toBe('Feedora ')
})

test('values keep what has a meaning in a query; those without one are left out', () => {
  const params = { title: 'Bread & butter = 100 %', edition: 'Main' }
  expect(mapParamsToFirebaseCustomDimensions(params)).toMatchObject(params)
  expect(mapParamsToFirebaseCustomDimensions(params)).not.toHaveProperty('page')
  // An empty value stays here, while the Firebase mapping drops it.
  expect(parseCustomDimensionsString('dimension3=$title&own=$page', params)).toEqual({
    3: params.title,
    own: '',
  })
})

const place = { issue: '20260105', edition: 'Main', page: 'A1' }

// A slash within a value becomes "|", or it would add a part to the path. A missing issue leaves
// "undefined", by which trackScreen knows to send nothing.
test.each([
  [{ type: 'read', ...place, article: 7, title: 'Half 1/2' }, '/20260105/Main/read/A1/7:Half 1|2'],
  [{ type: 'read', ...place, article: 7 }, '/20260105/Main/read/A1/7'],
  [{ type: 'gallery', ...place, index: 2, id: 'sea.jpg' }, '/20260105/Main/A1/gallery//2/sea.jpg'],
  [{ type: 'section_index', ...place, section: 'A/B' }, '/20260105/Main/index/A|B'],
  [{ type: 'index', edition: 'Main' }, '/undefined/Main/index'],
])('the screen %o has a path', (fields, expected) => {
  expect(getScreenString(fields)).toBe(`/AndroidPhone${expected}`)
})

test('a start has no path', () => {
  expect([getScreenString({ type: 'launch' }), getScreenString()]).toEqual(['', ''])
})
