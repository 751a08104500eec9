/** Jobs, and what readers look for among them. The fields of a search are the keys that the paper's server knows. */
import { strings } from '../../core/Services'
import { isList, isRecord, listOf, recordOf, textOf } from '../../utils/json'
import type { City } from '../shared/cities'
import type { VerticalPage } from '../shared/foundPages'

/**
 * Fields that `readJob` doesn't name stay in the object as the server sent them; `dateentered` and
 * `url` are among these and aren't checked.
 */
export type JobItem = {
  id: string | number
  heading: string
  /** The employer. */
  make: string
  /** "MM/DD/YYYY". */
  dateentered?: string
  description: string
  price?: number
  /** The job's own page. */
  url?: string
}

export type JobSearch = {
  action: 'jobs'
  view: 'filtered'
  /** So many days ago at most. */
  day_published?: number
  salary_min?: number
  salary_max?: number
  job_type?: string
  job_status?: string
  city?: string
  term?: string
  state?: string
  zip?: string
}

export const ALL_JOBS: JobSearch = { action: 'jobs', view: 'filtered' }

export type JobOption = { text: string; value?: string }

/**
 * A function, so that the texts are looked up at each call; a constant would keep those of the
 * moment when the module was loaded.
 */
export const getJobDurations = (): JobOption[] => [
  { text: strings('all') },
  { text: strings('job_full_time'), value: 'FULLTIME' },
  { text: strings('job_part_time'), value: 'PARTTIME' },
]
export const getJobTypes = (): JobOption[] => [
  { text: strings('all') },
  { text: strings('job_permanent'), value: '1' },
  { text: strings('job_temporary'), value: '2' },
  { text: strings('job_internship'), value: '3' },
]

/**
 * The check of `value` matters: the option for all has no value either, so a search without one
 * would otherwise find it and be described by its text.
 */
const textFor = (options: readonly JobOption[], value?: string) =>
  (value && options.find(option => option.value === value)?.text) || ''
export const getJobDuration = (value?: string): string => textFor(getJobDurations(), value)
export const getJobType = (value?: string): string => textFor(getJobTypes(), value)

/**
 * `items` is undefined when the answer has no list, which callers can tell from an empty page.
 */
export function readJobsPage(body: unknown): VerticalPage<JobItem> {
  const { items, total, page, pages } = recordOf(recordOf(body).result)
  return {
    ...{ total: wholeNumber(total), page: wholeNumber(page), pages: wholeNumber(pages) },
    items: isList(items) ? listOf(items).filter(isRecord).map(readJob) : undefined,
  }
}

/**
 * A price of 0, or one that is no number, becomes undefined.
 */
function readJob({ id, heading, make, description, price, ...others }: Record<string, unknown>): JobItem {
  return {
    ...others,
    id: typeof id === 'number' ? id : textOf(id),
    heading: textOf(heading),
    make: textOf(make),
    description: textOf(description),
    price: Number(price) || undefined,
  }
}

/** What stands in the form. */
export type JobFilters = {
  term: string
  job_type: string
  job_status: string
  salaryMin: string
  salaryMax: string
  day_published?: number
}

/** Or what is wrong with the filters. */
export function searchForJobs(
  { salaryMin, salaryMax, day_published, job_type, job_status, term }: JobFilters,
  { city, input, state, zip }: City & { input: string },
): JobSearch | { error: string } {
  const [salary_min, salary_max] = [salaryMin, salaryMax].map(wholeNumber)
  // A bound of 0 or none at all isn't compared. Equal bounds are an error, too.
  if (salary_min && salary_max && salary_min >= salary_max) return { error: strings('err_max_min') }
  // The town that is held wins over the typed text. An empty state or zip becomes undefined and so
  // loses its key, while an empty term, type or status is kept as an empty text.
  return withValues({
    ...ALL_JOBS,
    ...{ day_published, salary_min, salary_max, job_type, job_status },
    ...{ city: city || input, term, state: state || undefined, zip: zip || undefined },
  })
}

/** Servers write numbers as texts, too. */
function wholeNumber(value: unknown): number | undefined {
  // Takes the leading digits: "30000.5" is 30000 and "12 000" is 12. Missing values become texts
  // without digits, and so undefined; 0 stays 0.
  const number = Number.parseInt(String(value), 10)
  return Number.isNaN(number) ? undefined : number
}

const withValues = (search: JobSearch) =>
  Object.fromEntries(Object.entries(search).filter(([, value]) => value !== undefined)) as JobSearch

export function getBaseSearchString({ city, job_status, job_type }: JobSearch): string {
  return [city, getJobDuration(job_status), getJobType(job_type)].filter(Boolean).join(' ')
}

/**
 * The space after the days parts them from the salary, as the two are joined with nothing between:
 * "from 7 with salary lower than 50000".
 */
export function getAdvanceSearchString({ day_published, salary_min, salary_max }: JobSearch): string {
  return [day_published && `from ${day_published} `, salaryText(salary_min, salary_max)]
    .filter(Boolean)
    .join('')
}

/**
 * 0 counts as no bound: 0 and 50000 give "with salary lower than 50000".
 */
function salaryText(least?: number, most?: number): string {
  if (least && most) return `with salary between ${least} and ${most}`
  if (least) return `with salary greater than ${least}`
  return most ? `with salary lower than ${most}` : ''
}
