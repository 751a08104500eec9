/** What is on in and around Port Ellory: some seventy events within eight weeks, dated anew each day. */
import { SITE } from '../answers.ts'

/** Where the paper's readers are, in degrees. */
export const HOME = { latitude: 41.9, longitude: 12.5 }

export const categories = [
  { categoryId: 5, name: 'Music', parentCategoryId: 0 },
  { categoryId: 6, name: 'Jazz', parentCategoryId: 5 },
  { categoryId: 7, name: 'Singing', parentCategoryId: 5 },
  { categoryId: 2, name: 'Stage', parentCategoryId: 0 },
  { categoryId: 3, name: 'Markets', parentCategoryId: 0 },
  { categoryId: 4, name: 'On the water', parentCategoryId: 0 },
  { categoryId: 8, name: 'Walks', parentCategoryId: 0 },
  { categoryId: 10, name: 'For children', parentCategoryId: 0 },
] as const

type CategoryName = (typeof categories)[number]['name']

/** Miles to the north and to the east of the town's middle. */
const places = {
  pier: { name: 'Old Pier', address: '1 Quay Street', city: 'Port Ellory', north: 0.2, east: 0.4 },
  cellar: {
    name: 'The Cellar Theatre',
    address: '14 Quay Street',
    city: 'Port Ellory',
    north: 0.1,
    east: 0.3,
  },
  market: { name: 'Market Hall', address: '2 Tallow Lane', city: 'Port Ellory', north: -0.3, east: 0 },
  library: {
    name: 'Town Library',
    address: '9 Lamplighter Lane',
    city: 'Port Ellory',
    north: -0.5,
    east: -0.4,
  },
  lighthouse: { name: 'Gull Point', address: 'The causeway', city: 'Gull Point', north: 3, east: 4 },
  mill: { name: 'The mill', address: '1 Weir Road', city: 'Great Marl', north: 9, east: -6 },
  chapel: { name: 'Chapel', address: 'Church Row', city: 'Brackenby', north: 22, east: -9 },
  ram: { name: 'The Ram', address: 'The green', city: 'Staithby', north: 27, east: -14 },
  hut: { name: 'The hut', address: 'Scarrow Pass', city: 'Tarnhead', north: 41, east: -20 },
} as const

type Happening = {
  name: string
  about: string
  in: CategoryName
  at: keyof typeof places
  /** Days from today; one that began yesterday has -1. */
  days: readonly number[]
  hour: number
  hours?: number
  /** Florins, from and to; nothing is free. */
  price?: readonly [number, number]
  picture?: string
  labels?: readonly string[]
}

const weekly = (first: number) => Array.from({ length: 8 }, (_, week) => first + 7 * week)

const single: Happening[] = [
  {
    name: 'The orchestra of lost property',
    about: 'Nineteen instruments that were left on trains.\nOne of them may be yours.',
    in: 'Music',
    at: 'pier',
    days: [2, 9, 16],
    hour: 19,
    hours: 2,
    price: [10, 25],
    picture: 'orchestra',
    labels: ['handPicked'],
  },
  {
    name: 'The play goes on',
    about: 'A tragedy, up to its knees. Boots at the door.',
    in: 'Stage',
    at: 'cellar',
    days: [-1, 1, 4, 5, 11, 12],
    hour: 20,
    hours: 3,
    price: [8, 18],
    picture: 'stage',
    labels: ['handPicked'],
  },
  {
    name: 'Rowing for beginners, at their own risk',
    about: 'The boats know the way.',
    in: 'On the water',
    at: 'pier',
    days: weekly(3),
    hour: 9,
    price: [5, 5],
    picture: 'racingEight',
  },
  {
    name: 'A reading from eight hundred pages',
    about: 'The author reads, the library sends everybody home at ten.',
    in: 'Stage',
    at: 'library',
    days: [6],
    hour: 18,
    labels: ['csVirtual'],
    picture: 'books',
  },
  {
    name: 'Forty fiddles in a barn',
    about: 'One tune for all of them.',
    in: 'Music',
    at: 'ram',
    days: [10],
    hour: 19,
    price: [6, 6],
    labels: ['handPicked'],
  },
  {
    name: 'Up to the hut for soup',
    about: 'Six hours there, a bowl, five hours back.',
    in: 'Walks',
    at: 'hut',
    days: [5, 19, 33],
    hour: 6,
    hours: 12,
    price: [4, 4],
    picture: 'hut',
  },
  {
    name: 'Wave to the keeper',
    about: 'Eighty-eight steps, and a saucepan lid for everybody.',
    in: 'For children',
    at: 'lighthouse',
    days: weekly(4),
    hour: 14,
    picture: 'lighthouse',
  },
]

/** The same in several places, each on a day of its own. */
const everywhere: (Omit<Happening, 'at' | 'days'> & { every: number })[] = [
  {
    name: 'Market day',
    about: 'Cheese, wool and a word with everybody.',
    in: 'Markets',
    hour: 8,
    every: 5,
    hours: 5,
    picture: 'marketHall',
  },
  {
    name: 'Singing for those who sing badly',
    about: 'The good ones may listen.',
    in: 'Singing',
    hour: 19,
    every: 6,
  },
  {
    name: 'Jazz after the last ferry',
    about: 'Until the first one.',
    in: 'Jazz',
    hour: 22,
    every: 4,
    hours: 5,
    price: [7, 12],
    picture: 'nightBus',
  },
  {
    name: 'A walk with somebody who knows the birds',
    about: 'Silence is provided.',
    in: 'Walks',
    hour: 6,
    every: 7,
  },
  {
    name: 'Puppets against bedtime',
    about: 'Ends when the first spectator sleeps.',
    in: 'For children',
    hour: 17,
    every: 3,
    price: [2, 4],
    picture: 'swanRide',
  },
  {
    name: 'Swap a book',
    about: 'Bring one that you have finished, or have given up.',
    in: 'Markets',
    hour: 15,
    every: 8,
    picture: 'books',
  },
  {
    name: 'Swimming in cold water',
    about: 'Short.',
    in: 'On the water',
    hour: 7,
    every: 2,
    picture: 'swimmer',
  },
]

const happenings: Happening[] = [
  ...single,
  ...everywhere.flatMap(({ every, name, ...event }, kind) =>
    (Object.keys(places) as (keyof typeof places)[]).map((at, place) => {
      const first = (kind + place * every) % 50
      const days = place % 3 ? [first] : [first, first + 7, first + 14]
      return { ...event, name: `${name}, ${places[at].city}`, at, days: days.filter(day => day < 56) }
    }),
  ),
]

const FIRST_ID = 41
export const MILES_IN_A_DEGREE = 69

export type Event = ReturnType<typeof describeEvent>

/** In the order of how many readers go there. */
export const events = (today = new Date()): Event[] =>
  happenings.map((happening, place) => describeEvent(happening, FIRST_ID + place, today))

function describeEvent(happening: Happening, eventId: number, today: Date) {
  const { name, about, at, days, hour, hours = 2, price, picture, labels = [] } = happening
  const place = places[at]
  const category = categories.find(category => category.name === happening.in)
  const instances = days.map(day => ({
    startDateTime: localTime(today, day, hour),
    endDateTime: localTime(today, day, hour + hours),
  }))
  const image = picture && `${SITE}/news/pictures/${picture}.jpg`
  return {
    eventId,
    name,
    description: about,
    instances,
    seriesStart: instances[0]?.startDateTime ?? '',
    location: {
      ...{ locationName: place.name, address: place.address, city: place.city, state: 'EL' },
      latitude: (HOME.latitude + place.north / MILES_IN_A_DEGREE).toFixed(4),
      longitude: (HOME.longitude + place.east / MILES_IN_A_DEGREE).toFixed(4),
    },
    primaryImage: image ? { smallImageUrl: image, mediumImageUrl: image, largeImageUrl: image } : undefined,
    categories: category ? [{ categoryId: category.categoryId as number, name: category.name }] : [],
    labels: [...labels],
    price: { free: !price, lowerPrice: price?.[0], upperPrice: price?.[1] },
    links: price ? [{ name: 'Tickets', linkUrl: `${SITE}/events/${eventId}.html` }] : [],
    media: [],
    contact: {
      organization: place.name,
      name: 'A. Reed',
      email: 'events@tidings.example',
      phone: '555 0142',
    },
  }
}

/** The service writes local times as if they were those of UTC. */
function localTime(today: Date, day: number, hour: number): string {
  const time = new Date(Date.UTC(today.getFullYear(), today.getMonth(), today.getDate() + day, hour))
  return time.toISOString().replace('.000', '')
}
