/** The days on which to look for events: a range with a name, or two days of the reader's own. */
import { StyleSheet } from 'react-native'
import { strings } from '../../../../lib/core/Services'
import {
  type ChosenDays,
  getTimeRangeString,
  timeRangeNames,
} from '../../../../lib/verticals/shared/timeRanges'
import { VelmoraButton } from '../../../shared/buttons/VelmoraButton'
import { RangePickerComponent } from '../../../shared/calendar/RangePickerComponent'
import { Css } from '../../../shared/css/Css'
import { FontText } from '../../../shared/css/FontText'
import { CheckMark, Choice } from './Choice'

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
        <VelmoraButton
          key={name}
          role="radio"
          aria-checked={name === timeRange}
          // A second press on what is chosen takes it back.
          onPress={() => change(name === timeRange ? 'all' : name)}
          style={styles.row}
        >
          <FontText style={{ fontSize: 16, color: Css.getDefaultForegroundColor() }}>
            {getTimeRangeString(name)}
          </FontText>
          {name === timeRange && <CheckMark color={color} />}
        </VelmoraButton>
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

const styles = StyleSheet.create({
  row: {
    minHeight: 44,
    paddingHorizontal: 10,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
  },
})
