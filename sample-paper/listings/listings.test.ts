/** The calendar of events and the jobs answer as their services do: to those who may ask, filtered, page by page. */
import { afterAll, beforeAll, expect, it } from 'vitest'
import { ENDPOINT, type SamplePaper, startSamplePaper } from '../server.ts'

let paper: SamplePaper

beforeAll(async () => {
  // Port 0 lets the system choose free ones, so the tests read the addresses from the paper.
  paper = await startSamplePaper({ port: 0, pagesPort: 0 })
})
afterAll(() => paper.close())

/**
 * Another password can be given, so that a test may be turned away.
 */
const askService = (path: string, password = 'morning') =>
  fetch(`${paper.pagesOrigin}/events/v1/${path}`, {
    headers: { Authorization: `Basic ${btoa(`events:${password}`)}` },
  })
const eventsWith = async (query: string): Promise<{ eventId: number; name: string }[]> =>
  (await (await askService(`events?${query}`)).json()).events

it('tells what is on only to those who log in', async () => {
  expect((await askService('events', 'evening')).status).toBe(401)
  expect((await fetch(`${paper.pagesOrigin}/events/v1/categories`)).status).toBe(401)
  expect((await askService('event/41')).status).toBe(200)
})

it('finds events by what they are, and hands them out in pages', async () => {
  const all = await eventsWith('')
  // Three pages of 25 hold up to 75 events, and the calendar has 7 + 7 * 9 = 70. With more than 75
  // a fourth page would be needed here.
  const pages = await Promise.all([1, 2, 3].map(page => eventsWith(`limit=25&page=${page}`)))
  expect(pages.flat()).toEqual(all)
  // A plus stands for a space in a query.
  const [concert] = await eventsWith('searchTerm=lost+property&radius=5&categories=5,6')
  expect(concert).toMatchObject({ name: 'The orchestra of lost property' })
  expect((await eventsWith('radius=5')).length).toBeLessThan(all.length)
})

it('finds jobs by what they pay, and says how many there are', async () => {
  const query = 'action=jobs&view=filtered&salary_min=30000&rows=10&start=2&pSetup=sample'
  const { result } = await (await fetch(`${paper.origin}${ENDPOINT}?${query}`)).json()
  // Worked out from the total, so that more jobs don't break it.
  expect(result).toMatchObject({ page: 2, pages: Math.ceil(result.total / 10) })
  // The negation catches a missing price too: undefined < 30_000 is false, and would let such a
  // job pass unnoticed.
  expect(result.items.filter(({ price }: { price: number }) => !(price >= 30_000))).toEqual([])
})
