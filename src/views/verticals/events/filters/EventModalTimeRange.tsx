/** The days on which to look for events: a range with a name, or two days of the reader's own. */
import { strings } from '../../../../lib/core/Services'
import {
  type ChosenDays,
  getTimeRangeString,
  timeRangeNames,
} from '../../../../lib/verticals/shared/timeRanges'
import { RangePickerComponent } from '../../../shared/calendar/RangePickerComponent'
import { Choice, ChoiceLine } from './Choice'

type EventModalTimeRangeProps = {
  value: ChosenDays
  color: string
  onChange: (days: ChosenDays) => void
}

const CUSTOM = 'custom'

export function EventModalTimeRange({ value, color, onChange }: EventModalTimeRangeProps) {
  const { timeRange = 'all', startDate, endDate } = value
  const change = (timeRange: string) => onChange({ timeRange, startDate: undefined, endDate: undefined })
  return (
    <Choice
      label={strings('selected_time_range')}
      value={getTimeRangeString(timeRange)}
      color={color}
      onCancel={() => change('all')}
    >
      {timeRangeNames.map(name => (
        <ChoiceLine
          key={name}
          isSingle
          text={getTimeRangeString(name)}
          isChecked={name === timeRange}
          color={color}
          // A second press on what is chosen takes it back.
          onPress={() => change(name === timeRange ? 'all' : name)}
        />
      ))}
      {timeRange === CUSTOM && (
        <RangePickerComponent
          start={startDate}
          end={endDate}
          showText={false}
          color={color}
          onRangeChange={(startDate, endDate) => onChange({ timeRange: CUSTOM, startDate, endDate })}
        />
      )}
    </Choice>
  )
}
