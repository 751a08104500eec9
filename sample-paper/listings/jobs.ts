/** The paper's situations vacant: some sixty of them, with the filters of a job board. */
import { type Answer, failure, file, json, type Operation, type Question } from '../answers.ts'
import { newsPicture } from '../news/newsFiles.ts'
import { escapeHtml, sheet } from '../sheet.ts'

type Trade = {
  heading: string
  description: string
  /** Florins a year; some don't say. */
  price?: number
  /**
   * Left out, it means full time.
   */
  isPartTime?: boolean
  /** 1 permanent, 2 temporary, 3 internship. */
  type: 1 | 2 | 3
}

/**
 * Their order sets the ids of the jobs: one added anywhere but at the end makes links lead to
 * other jobs.
 */
const trades: Trade[] = [
  {
    heading: 'Deckhand',
    description: 'Ropes, tickets and dogs. You can swim, but need not.',
    price: 28_000,
    type: 1,
  },
  {
    heading: 'Night editor',
    description: 'You write down what the town says in its sleep.',
    price: 41_000,
    type: 1,
  },
  {
    heading: 'Baker',
    description: 'Four in the morning. The loaf weighs what it weighs.',
    price: 30_500,
    type: 1,
  },
  {
    heading: 'Bell founder’s apprentice',
    description: 'Nine castings a week, eight of them for practice.',
    price: 17_000,
    type: 3,
  },
  {
    heading: 'Librarian',
    description: 'Eleven thousand books have to find their way home.',
    price: 33_000,
    isPartTime: true,
    type: 1,
  },
  { heading: 'Gull chaser', description: 'Saucepan lid provided.', isPartTime: true, type: 2 },
  { heading: 'Tram driver', description: 'Line 4. It stops at the hospital again.', price: 35_000, type: 1 },
  {
    heading: 'Bridge painter',
    description: 'When you have finished, you begin again.',
    price: 29_000,
    type: 2,
  },
  { heading: 'Shepherd', description: 'Two hundred sheep, one opinion.', price: 24_500, type: 1 },
  {
    heading: 'Prompter',
    description: 'You know the play better than those who are in it, and have boots.',
    isPartTime: true,
    type: 2,
  },
  {
    heading: 'Clock winder',
    description: 'Eleven clocks, Mondays. No two agree.',
    price: 9_000,
    isPartTime: true,
    type: 1,
  },
  { heading: 'Reporter', description: 'You ask one question more than is polite.', price: 31_000, type: 1 },
]

/**
 * Their number goes into the ids as well: a sixth employer would move the ids of all jobs but
 * those of the first trade.
 */
const employers = [
  { make: 'Ellory Ferries', city: 'Port Ellory' },
  { make: 'Town of Port Ellory', city: 'Port Ellory' },
  { make: 'Wend Valley Railway', city: 'Great Marl' },
  { make: 'Rigg & Rigg', city: 'Staithby' },
  { make: 'The Ellory Tidings', city: 'Port Ellory' },
]

const FIRST_ID = 17

/**
 * Every trade with every employer, 12 * 5 = 60 jobs, made once when the module loads. The night
 * editor at Ellory Ferries has kind 1 and place 0, so number 5, id 22 and an age of 35 % 30 = 5
 * days. As 7 and 30 share no factor, the jobs spread evenly over the 30 ages, two to each.
 */
const jobs = trades.flatMap((trade, kind) =>
  employers.map((employer, place) => {
    const number = kind * employers.length + place
    return { ...trade, ...employer, id: FIRST_ID + number, daysAgo: (number * 7) % 30 }
  }),
)

type Job = (typeof jobs)[number]

/** Each leaves out what doesn't fit the value that was asked for. */
const filters: Record<string, (job: Job, value: string) => boolean> = {
  day_published: ({ daysAgo }, days) => daysAgo <= Number(days),
  // A job that names no pay counts as 0: any least above that leaves it out, while salary_max lets
  // it through.
  salary_min: ({ price = 0 }, least) => price >= Number(least),
  salary_max: ({ price = 0 }, most) => price <= Number(most),
  job_type: ({ type }, wanted) => `${type}` === wanted,
  // Any other word than these two finds nothing.
  job_status: ({ isPartTime }, wanted) => wanted === (isPartTime ? 'PARTTIME' : 'FULLTIME'),
  city: ({ city }, wanted) => city.toLowerCase().includes(wanted.toLowerCase()),
  term: ({ heading, make, description }, term) =>
    [heading, make, description].join(' ').toLowerCase().includes(term.toLowerCase()),
}

export const jobBoard: Operation = question => {
  const isLogo = question.query.get('view') === 'logo'
  return isLogo ? file('logo.png', newsPicture('jobs.png')) : listJobs(question)
}

function listJobs({ query }: Question): Answer {
  const found = jobs.filter(job =>
    Object.entries(filters).every(([key, fits]) => {
      const value = query.get(key)
      return !value || fits(job, value)
    }),
  )
  const rows = Number(query.get('rows') ?? 25)
  // "start" is the number of a page.
  const page = Number(query.get('start') ?? 1)
  // Past the last page this is empty, while total and pages still count all that was found: 60
  // jobs in rows of 25 make 3 pages, the last with 10.
  const items = found.slice((page - 1) * rows, page * rows).map(describeJob)
  return json({ result: { items, total: found.length, page, pages: Math.ceil(found.length / rows) } })
}

function describeJob({ id, heading, make, description, price, daysAgo }: Job) {
  const day = new Date()
  // Counted back from the day of the question, so a job keeps its age however long the server
  // runs. setDate crosses into the month before where it must, as for 5 days before the 3rd.
  day.setDate(day.getDate() - daysAgo)
  const dateentered = day.toLocaleDateString('en-US', { year: 'numeric', month: '2-digit', day: '2-digit' })
  return { id, heading, make, dateentered, description, price }
}

/** "/jobs/Job-US-17.aspx". */
export const jobPage: Operation = ({ path }) => {
  // The prefix and its slash make the id match as a whole: "/Job-US-117.aspx" isn't taken for job
  // 17.
  const job = jobs.find(({ id }) => path.endsWith(`/Job-US-${id}.aspx`))
  if (!job) return failure(404, 'There is no such job.')
  // "Rigg & Rigg" has an ampersand, which HTML wants escaped.
  return sheet(job.heading, `<p>${escapeHtml(job.make)}, ${job.city}</p><p>${job.description}</p>`)
}
