/** What readers look for among events. Its fields are the keys that the events service knows. */
import type { Coordinate } from '../shared/cities'
import { type ChosenDays, daysOf, dayText, getTimeRange } from '../shared/timeRanges'
import type { Category, CategoryRecord } from './eventRecords'

export type EventSearch = ChosenDays & {
  latitude?: Coordinate
  longitude?: Coordinate
  useLocation?: boolean
  /** In miles. */
  radius?: number
  categories?: readonly number[]
  labels?: readonly string[]
  searchTerm?: string
  includeLabels?: boolean
  portal?: string
}

/** What stands in the form, apart from the place. */
export type EventFilters = ChosenDays &
  Required<Pick<EventSearch, 'searchTerm' | 'radius' | 'categories' | 'labels'>>

/** A mark that publishers give their events. Readers begin with those that are selected. */
export type EventLabel = { name: string; label: string; selected?: unknown }

export const EMPTY_FILTERS: EventFilters = { searchTerm: '', radius: 35, categories: [], labels: [] }

/** What the form begins with: the default search, if there is one, and the labels that the publisher has selected. */
export function firstFilters(search: EventSearch = {}, known: readonly EventLabel[] = []): EventFilters {
  const { searchTerm, radius, categories, labels } = { ...EMPTY_FILTERS, ...search }
  const selected = known.filter(({ selected }) => selected).map(({ label }) => label)
  return {
    searchTerm,
    radius,
    categories,
    labels: [...new Set([...labels, ...selected])],
    ...daysLeft(search),
  }
}

/** Days of the reader's own that have passed mean nothing any more. */
function daysLeft({ timeRange, startDate = '', endDate = '' }: EventSearch): ChosenDays {
  const today = dayText()
  if (timeRange !== 'custom') return { timeRange }
  return endDate < today ? {} : { timeRange, startDate: startDate < today ? today : startDate, endDate }
}

/** What the reader has chosen: neither the order counts, nor the days that follow from the name of their range. */
export function choiceOf({ categories = [], labels = [], startDate, endDate, ...search }: EventSearch) {
  return {
    ...search,
    ...(search.timeRange === 'custom' && { startDate, endDate }),
    categories: [...categories].sort((one, other) => one - other),
    labels: [...labels].sort(),
  }
}

/** What the form doesn't show can't be taken back there: it goes. */
export function onlyKnown(
  filters: EventFilters,
  tree: readonly Category[],
  known: readonly EventLabel[],
): EventFilters {
  const ids = tree.flatMap(({ categoryId, content }) => [
    categoryId,
    ...content.map(({ categoryId }) => categoryId),
  ])
  return {
    ...filters,
    categories: ids.filter(id => filters.categories.includes(id)),
    labels: filters.labels.filter(label => known.some(one => one.label === label)),
  }
}

export function searchFor(
  { searchTerm, radius, categories, labels, ...days }: EventFilters,
  place: Pick<EventSearch, 'latitude' | 'longitude' | 'useLocation'>,
): EventSearch {
  return { startDate: dayText(), ...daysOf(days), ...place, radius, categories, searchTerm, labels }
}

/** A saved search, with the days that it means today. */
export function renewDays(search: EventSearch): EventSearch {
  const { timeRange, startDate } = search
  if (getTimeRange(timeRange)) return { ...search, ...daysOf(search) }
  const isPast = !timeRange && startDate !== undefined && startDate < dayText()
  return isPast ? { ...search, startDate: dayText() } : { ...search }
}

export function formatCategories({ categories = [] }: EventSearch, known: readonly CategoryRecord[]): string {
  return known
    .filter(({ categoryId }) => categories.includes(categoryId))
    .map(({ name }) => name)
    .join(',')
}

export function formatLabels({ labels = [] }: EventSearch, known: readonly EventLabel[]): string {
  return known
    .filter(({ label }) => labels.includes(label))
    .map(({ name }) => name)
    .join(',')
}
