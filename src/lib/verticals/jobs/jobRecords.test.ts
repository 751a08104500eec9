/*
 * Checks both directions of the jobs code: what the form holds becomes a search with the server's
 * keys or an error, and the server's answer becomes a typed page. The last test turns a saved
 * search into words.
 */
import { expect, test } from 'vitest'
import {
  getAdvanceSearchString,
  getBaseSearchString,
  type JobFilters,
  readJobsPage,
  searchForJobs,
} from './jobRecords'

const filters: JobFilters = { term: '', job_type: '', job_status: '', salaryMin: '', salaryMax: '' }
const ERROR = { error: 'Invalid filter, min must be less than max' }

// Equal bounds are refused like reversed ones. Zeros aren't compared, so "0" to "0" passes.
// Reading stops at the first character that is no digit: "12 000 a year" is 12, and "much" gives
// no bound.
test.each([
  ['30000', '20000', ERROR],
  ['20000', '20000', ERROR],
  ['20000', '', { salary_min: 20000 }],
  ['0', '0', { salary_min: 0, salary_max: 0 }],
  ['12 000 a year', 'much', { salary_min: 12 }],
])('a salary from "%s" to "%s"', (salaryMin, salaryMax, expected) => {
  const search = searchForJobs({ ...filters, salaryMin, salaryMax }, { input: '' })
  const base = { action: 'jobs', view: 'filtered', job_type: '', job_status: '', city: '', term: '' }
  expect(search).toEqual('error' in expected ? expected : { ...base, ...expected })
})

test('the server’s numbers are numbers, however it writes them', () => {
  const result = { page: '1', pages: '3', total: '61', items: [] }
  expect(readJobsPage({ result })).toEqual({ page: 1, pages: 3, total: 61, items: [] })
  // A missing number is undefined, not NaN.
  expect(readJobsPage({ result: {} }).page).toBeUndefined()
})

test('the town that is held goes before what was typed', () => {
  const place = { city: 'Rome', state: '', zip: '00118' }
  const search = searchForJobs(filters, { ...place, input: 'Rom' })
  expect(search).toMatchObject({ city: 'Rome', zip: '00118' })
  // The empty state must be absent as a key, not merely empty.
  expect(search).not.toHaveProperty('state')
  expect(searchForJobs(filters, { input: 'Rom' })).toMatchObject({ city: 'Rom' })
})

test('a saved search says what it asks for', () => {
  const search = { action: 'jobs', view: 'filtered' } as const
  // The codes are turned into the texts of the form's options.
  expect(getBaseSearchString({ ...search, city: 'Rome', job_status: 'FULLTIME', job_type: '2' })).toBe(
    'Rome Full Time Temporary',
  )
  const advanced = { ...search, day_published: 7, salary_min: 30000, salary_max: 50000 }
  expect(getAdvanceSearchString(advanced)).toBe('from 7 with salary between 30000 and 50000')
  expect(getBaseSearchString(search) + getAdvanceSearchString(search)).toBe('')
})
