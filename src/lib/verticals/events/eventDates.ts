/**
 * When an event takes place, as lists and pages say it. The service writes the times of the place, which is why days are
 * compared as they are written, whatever the device's own clock says.
 */
import { strings } from '../../core/Services'
import { DateUtils } from '../../utils/DateUtils'
import { dayText } from '../shared/timeRanges'
import type { EventInstance, EventRecord } from './eventRecords'

type Dated = Pick<EventRecord, 'instances' | 'isGone'>

const MOST_DATES = 7

/** Both begin with the year. */
const isFrom = (day: string, time: string): boolean => time >= day
const startsFrom =
  (day = dayText()) =>
  ({ startDateTime }: EventInstance): boolean =>
    isFrom(day, startDateTime)

/** The title of the section in which a list has the event; empty when it is over. */
export function getClosestEventDate({ instances }: Dated, start?: string): string {
  const next = instances.find(startsFrom(start))
  const weekdayAndDay = DateUtils.getOwnPattern('LLLL', 'dddd, MMMM D').replace(/( \[de\])? YYYY.*/, '')
  return next ? DateUtils.getUTCDateString(next.startDateTime, weekdayAndDay) : ''
}

/** The line below the event's name. One that has begun before the day still counts until it ends. */
export function getClosestEventTimes({ instances, isGone }: Dated, start?: string): string {
  if (isGone) return strings('msg_event_gone')
  const next = instances.find(startsFrom(start))
  if (next) return timesOf(next, 'LLLL', DateUtils.getOwnPattern('LT', 'hh:mm A'))
  const last = instances.at(-1)
  if (!last) return ''
  const isOn = !!last.endDateTime && isFrom(start ?? dayText(), last.endDateTime)
  return isOn ? timesOf(last, 'YYYY MM DD, hh:mm a', 'hh:mm a') : strings('msg_event_over')
}

/** From today on. */
export function getNextDates({ instances }: Dated): string[] {
  return instances
    .filter(startsFrom())
    .slice(0, MOST_DATES)
    .map(date =>
      timesOf(
        date,
        DateUtils.getOwnPattern('LLLL', 'dddd, MMMM D, YYYY: hh-mmA'),
        DateUtils.getOwnPattern('LT', 'h:mmA'),
      ),
    )
}

function timesOf({ startDateTime, endDateTime }: EventInstance, pattern: string, endPattern: string): string {
  const start = DateUtils.getUTCDateString(startDateTime, pattern)
  return endDateTime ? `${start} - ${DateUtils.getUTCDateString(endDateTime, endPattern)}` : start
}
