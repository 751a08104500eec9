/** A service that knows what is on, under "/events/" on the second port. It answers only those who log in. */
import { type Answer, failure, file, json, type Operation, type Question, SITE } from '../answers.ts'
import { newsPicture } from '../news/newsFiles.ts'
import { sheet } from '../sheet.ts'
import { entry } from '../switches.ts'
import { categories, type Event, events, HOME, MILES_IN_A_DEGREE } from './eventCalendar.ts'

/** How a paper logs in, with the portal that it has there. */
export const EVENTS_ACCOUNT = { username: 'events', password: 'morning', portal: 'ellory' }

const operations: Record<string, Operation> = {
  'v1/events': listEvents,
  'v1/Promotions/Flat': () => json(promotions()),
  'v1/categories': () => json(categories),
}

const pages: Record<string, () => Answer> = {
  '': () => sheet('What is on', '<p>Everything that happens between Tarnhead and the sea.</p>'),
  'new.html': () => sheet('Tell us what you are planning', '<p>The desk is open from eight to four.</p>'),
  'logo.png': () => file('logo.png', newsPicture('compass.png')),
}

/**
 * The order decides who has to log in: pages and paths that end in ".html" are answered before
 * isKnown is asked, all else after it. So "/events/41.html" opens for everybody, while
 * "/events/v1/event/41" needs the header, and an unknown path without it gets 401, not 404.
 */
export const eventService: Operation = question => {
  const path = question.path.replace('/events/', '')
  const page = entry(pages, path)
  if (page) return page()
  if (path.endsWith('.html')) return eventPage(path)
  if (!isKnown(question)) return failure(401, 'Who are you?')
  const operation = entry(operations, path)
  return operation ? operation(question) : oneEvent(path)
}

function isKnown({ authorization }: Question): boolean {
  const { username, password } = EVENTS_ACCOUNT
  return authorization === `Basic ${btoa(`${username}:${password}`)}`
}

const findEvent = (path: string) =>
  events().find(({ eventId }) => path.match(/(?:^|\/)(\d+)/)?.[1] === `${eventId}`)

function oneEvent(path: string): Answer {
  const event = path.startsWith('v1/event/') && findEvent(path)
  return event ? json(event) : failure(404, 'There is no such event.')
}

/** What a shared link opens: "/event/41/*". */
export const sharedEvent: Operation = ({ path }) => eventPage(path)

function eventPage(path: string): Answer {
  const event = findEvent(path)
  if (!event) return failure(404, 'There is no such event.')
  return sheet(
    event.name,
    `<p>${event.description}</p><p>${event.location.locationName}, ${event.location.city}</p>`,
  )
}

/** Each leaves out what doesn't fit the value that was asked for. */
const filters: Record<string, (event: Event, value: string, query: URLSearchParams) => boolean> = {
  // ISO dates sort as text. The end counts, so jazz from 22 to 3 o'clock is still found by those
  // who ask from its second day on.
  startDate: ({ instances }, day) => instances.some(({ endDateTime }) => endDateTime.slice(0, 10) >= day),
  endDate: ({ instances }, day, query) =>
    instances.some(({ startDateTime, endDateTime }) => {
      // One and the same date has to fit both ends. An event on days 2 and 9 would otherwise pass
      // for days 4 to 6: day 9 satisfies startDate, and day 2 endDate.
      return startDateTime.slice(0, 10) <= day && endDateTime.slice(0, 10) >= (query.get('startDate') ?? '')
    }),
  // An event carries only its own category, not the parent: 5 finds Music but no Jazz, "5,6" finds
  // both.
  categories: (event, ids) => {
    const wanted = new Set(ids.split(',').map(Number))
    return event.categories.some(({ categoryId }) => wanted.has(categoryId))
  },
  labels: ({ labels }, wanted) => wanted.split(',').some(label => labels.includes(label)),
  searchTerm: ({ name, description, location }, term) =>
    [name, description, location.locationName].join(' ').toLowerCase().includes(term.toLowerCase()),
  radius: (event, miles, query) => distance(event, query) <= Number(miles),
}

const [BY_POPULARITY, BY_DATE, BY_NAME] = ['0', '1', '2']

/**
 * Sorting is stable, so a comparison that always gives 0 keeps the calendar's order.
 */
const orders: Record<string, (a: Event, b: Event) => number> = {
  [BY_POPULARITY]: () => 0,
  [BY_DATE]: (a, b) => a.seriesStart.localeCompare(b.seriesStart),
  [BY_NAME]: (a, b) => a.name.localeCompare(b.name),
}

function listEvents({ query }: Question): Answer {
  const found = events().filter(event =>
    Object.entries(filters).every(([key, fits]) => {
      // A filter whose value is missing or empty lets everything pass.
      const value = query.get(key)
      return !value || fits(event, value, query)
    }),
  )
  found.sort(entry(orders, query.get('sortBy') ?? '') ?? orders[BY_POPULARITY])
  // Turned round before the page is cut, so page 1 begins with the last of the whole list.
  if (query.get('sortAsc') === 'false') found.reverse()
  // Without a limit, page 1 holds everything found. With 25, page 3 starts at 25 * 2 = 50.
  const limit = Number(query.get('limit') ?? found.length)
  const start = limit * (Number(query.get('page') ?? 1) - 1)
  return json({ events: found.slice(start, start + limit) })
}

/** In miles, on a world that is flat enough here. */
function distance({ location }: Event, query: URLSearchParams): number {
  const [latitude, longitude] = [
    Number(query.get('latitude') ?? HOME.latitude),
    Number(query.get('longitude') ?? HOME.longitude),
  ]
  const north = Number(location.latitude) - latitude
  // Degrees of longitude shrink away from the equator: at 41.9 north, 0.1 degrees count as 0.0744,
  // some 5.1 miles.
  const east = (Number(location.longitude) - longitude) * Math.cos((latitude * Math.PI) / 180)
  return MILES_IN_A_DEGREE * Math.hypot(north, east)
}

function promotions() {
  // Taken by position: the calendar has to keep these five first and in this order, or the
  // promotions go to other events.
  const [concert, play, rowing, reading, fiddles] = events().map(({ eventId }) => eventId)
  return [
    { eventId: concert, type: 'Premium' },
    { eventId: play, type: 'Featured' },
    { eventId: reading, type: 'Featured' },
    { eventId: fiddles, type: 'Featured' },
    { eventId: rowing, type: 'Enhanced' },
    {
      type: 'Display Ad',
      promoImage: `${SITE}/news/pictures/adtheatre.jpg`,
      destinationUrl: `${SITE}/advertisement.html`,
    },
  ]
}
