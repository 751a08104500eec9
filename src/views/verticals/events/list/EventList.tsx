/** The list of events, with what the events service knows of orders and pages. */
import { useCallback } from 'react'
import { strings } from '../../../../lib/core/Services'
import { JSUtils } from '../../../../lib/utils/JSUtils'
import { getClosestEventTimes } from '../../../../lib/verticals/events/eventDates'
import { type EventRecord, readEvents } from '../../../../lib/verticals/events/eventRecords'
import { type EventSearch, renewDays } from '../../../../lib/verticals/events/eventSearch'
import {
  type EventRow,
  getSortedSections,
  type Promotions,
} from '../../../../lib/verticals/events/eventSections'
import {
  getEventApi,
  getEventColor,
  hasEventsService,
  loginOf,
} from '../../../../lib/verticals/shared/services'
import { getVerticalsConfig } from '../../../../lib/verticals/VerticalsConfig'
import { EmptyComponent } from '../../../shared/input/EmptyComponent'
import { inkOf } from '../../shared/inkOf'
import { SectionTitle } from '../../shared/lists/SectionTitle'
import { type SortValue, VerticalList } from '../../shared/lists/VerticalList'
import { useToday } from '../../shared/useToday'
import type { EventsEntry } from '../VerticalTabNavigator'
import { EventAdRow, EventNotice } from './EventAdRow'
import { EventCustomCallout } from './EventCustomCallout'
import { EventListItem } from './EventListItem'
import { eventIcon } from './eventIcon'

/**
 * These numbers are the params of the orders below, and getFilterNames passes them on as sortBy.
 */
const SORT_POPULARITY = 0
const SORT_DATE = 1
const SORT_NAME = 2

type EventListProps = {
  entry: EventsEntry
  /** Empty while the reader has not searched. */
  filters: EventSearch
  promotions: Promotions
  onItemPress: (event: EventRecord) => void
  onMarkerPress: (event: EventRecord) => void
  /** There is nothing to show: the reader looks for something else. */
  onFiltersPress: () => void
}

/**
 * Decides which address is asked and with what, and leaves the loading, the orders and the map to
 * VerticalList. The rows come back through drawRow, by their kind.
 */
export function EventList({
  entry,
  filters: asked,
  promotions,
  onItemPress,
  onMarkerPress,
  onFiltersPress,
}: EventListProps) {
  // "This weekend" is another one by and by.
  useToday()
  // An empty search goes round renewDays, because isHome below tells by its emptiness that the
  // reader has not searched.
  const filters = JSUtils.isEmpty(asked) ? asked : renewDays(asked)
  const { startDate } = filters
  // The function stays the same until the promotions or the first day change. That day is taken
  // from the renewed search, so when it moves on, the sections are made anew.
  const getSections = useCallback(
    (events: readonly EventRecord[]) => getSortedSections(events, promotions, startDate),
    [promotions, startDate],
  )
  const { portal, apiHomeOverride } = entry
  // The entry's own address serves only the list without a search. It is then asked without params
  // and does not need the events service. With the first filter the list turns to getEventApi, and
  // without that service only the message is left.
  const isHome = JSUtils.isEmpty(filters) && !!apiHomeOverride
  const color = getEventColor()
  if (!isHome && !hasEventsService()) {
    const message = strings('err_module_unavailable', { module: strings('local_events') })
    return <EmptyComponent message={message} color={inkOf(color)} />
  }
  // The ids are compared as text, since eventId may be a number: 17 is found as "17". The rows get
  // the renewed filters, so their dates start from the same day as the sections.
  const drawRow = (row: EventRow) => {
    if (row.kind === 'notice') return <EventNotice />
    if (row.kind === 'ad') return <EventAdRow ad={row.ad} entry={entry} />
    return (
      <EventListItem
        item={row.event}
        portal={portal}
        search={filters}
        enhanced={promotions.enhancedIds.includes(String(row.event.eventId))}
        onItemPress={onItemPress}
      />
    )
  }
  // The list gets the search twice: renewed and with the portal in params, and as the reader gave
  // it in request. An error and an empty result both lead to the filters, where the reader can ask
  // for something else.
  return (
    <VerticalList<EventRecord, EventSearch, EventRow>
      color={color}
      api={isHome ? apiHomeOverride : getEventApi()}
      config={loginOf(entry)}
      params={isHome ? {} : { ...filters, includeLabels: true, portal }}
      request={asked}
      getFilterNames={getFilterNames}
      normalizeResults={body => ({ items: readEvents(body) })}
      serverSidePaging={false}
      skipDefaultParams
      searchVerticalManager={getVerticalsConfig().getEvents()}
      order={{ items: orders(), defaultSort: SORT_POPULARITY }}
      getSections={getSections}
      keyExtractor={({ key }) => key}
      renderItem={drawRow}
      renderSectionHeader={title => <SectionTitle title={title} color={color} />}
      map={{
        itemKey: 'eventId',
        titleKey: 'name',
        latitudeKey: 'location.latitude',
        longitudeKey: 'location.longitude',
        getMarkerIcon: eventIcon,
        // The date is reckoned from the first day of the search, as in the rows, so that map and
        // list name the same one for an event.
        renderCallout: event => (
          <EventCustomCallout title={event.name} date={getClosestEventTimes(event, filters.startDate)} />
        ),
        onItemPress: onMarkerPress,
      }}
      onErrorPress={onFiltersPress}
      onEmptyPress={onFiltersPress}
    />
  )
}

/**
 * They are made at each drawing, so the labels are read from strings afresh. Both orders by name
 * share one number and differ only in the direction behind the plus sign.
 */
const orders = () => [
  { label: strings('sort_by_popularity'), icon: 'star', param: SORT_POPULARITY },
  { label: strings('sort_by_date'), icon: 'calendar-alt', param: SORT_DATE },
  { label: strings('sort_by_name'), icon: 'sort-alpha-down', param: `${SORT_NAME}+asc` },
  { label: strings('sort_by_name_reverse'), icon: 'sort-alpha-up', param: `${SORT_NAME}+desc` },
]

/** An order can have a direction behind it: "2+desc". */
export function getFilterNames(limit: number, sort: SortValue, page: number) {
  // The number comes out as text, so 0 becomes "0". Only "desc" sets sortAsc, to false: "2+asc"
  // and a plain 1 both leave it undefined.
  const [sortBy, direction] = String(sort).split('+')
  return { limit, sortBy, page, sortAsc: direction === 'desc' ? false : undefined }
}
