/*
 * Holds the search form for jobs and turns it into a request. The controlled fields write their
 * part of the filters through #change, the publishing date lies beside them in the state, and the
 * place stays inside FilterLocation, which is asked for it by ref. A search waits for the place,
 * joins the three with searchForJobs, and then either returns an error text to FilterParent or
 * opens the list with the result.
 */
import { createRef } from 'react'
import { strings } from '../../../lib/core/Services'
import { NavigationService } from '../../../lib/navigation/NavigationService'
import { DateUtils } from '../../../lib/utils/DateUtils'
import {
  getJobDurations,
  getJobTypes,
  type JobFilters,
  searchForJobs,
} from '../../../lib/verticals/jobs/jobRecords'
import { getJobBackground, getJobColor } from '../../../lib/verticals/shared/services'
import { DatePicker } from '../../shared/calendar/DatePicker'
import type { ScreenProps } from '../../shared/screen/NavigationBaseScreen'
import { FilterLocation } from '../shared/filters/FilterLocation'
import { FilterParent } from '../shared/filters/FilterParent'
import { FilterText } from '../shared/filters/FilterText'
import { filterStyles, MARGIN } from '../shared/filters/filterStyles'
import { ListingScreen } from '../shared/ListingScreen'
import { FilterMinMax } from './FilterMinMax'
import { FilterRadioButton } from './FilterRadioButton'

/**
 * The date stands apart from the filters because the request takes a number of days, which
 * onSearch works out when the search begins.
 */
type State = { filters: JobFilters; publishedAfter?: Date }

const NO_FILTERS: JobFilters = { term: '', job_type: '', job_status: '', salaryMin: '', salaryMax: '' }

/** Where the reader says what job he is looking for. */
export class JobFilterScreen extends ListingScreen<ScreenProps, State> {
  readonly #location = createRef<FilterLocation>()

  constructor(props: ScreenProps) {
    super(props, { filters: NO_FILTERS })
  }

  override getTag(): string {
    return 'Job Filter'
  }

  /**
   * Merges into the filters as they are at the update, not as they were last drawn. Two changes in
   * one batch therefore both survive: { term } followed by { job_type } keeps the two.
   */
  readonly #change = (changes: Partial<JobFilters>): void => {
    this.setState(({ filters }) => ({ filters: { ...filters, ...changes } }))
  }

  /**
   * Returns the messages to show: one if searchForJobs refuses the input, and none if the list was
   * opened or the form has gone.
   */
  readonly onSearch = async (): Promise<string[]> => {
    await this.#location.current?.untilKnown()
    // The form may be unmounted during the wait, which empties the ref. Nobody should then be
    // moved to the list from a form that he has left.
    if (!this.#location.current) return []
    // Read after the wait, so that what was typed in the meantime still counts.
    const { filters, publishedAfter } = this.state
    const day_published = DateUtils.getDaysFromDateToToday(publishedAfter)
    const place = this.#location.current.getValue()
    const search = searchForJobs({ ...filters, day_published }, place)
    // The result is either a search or an object with an error. A salary from 30000 to 20000 gives
    // an error, and the list stays closed.
    if ('error' in search) return [search.error]
    // JobListScreen reads this parameter and uses it in place of ALL_JOBS.
    NavigationService.default.navigate(this.props.navigation, 'VerticalListScreen', { filters: search })
    return []
  }

  override render() {
    const { filters, publishedAfter } = this.state
    const color = getJobColor()
    return (
      <FilterParent
        color={color}
        backgroundUrl={getJobBackground()}
        onSearch={this.onSearch}
        advanceFilters={
          <>
            <FilterRadioButton
              options={getJobDurations()}
              value={filters.job_status}
              color={color}
              onChange={job_status => this.#change({ job_status })}
            />
            <FilterRadioButton
              options={getJobTypes()}
              value={filters.job_type}
              color={color}
              onChange={job_type => this.#change({ job_type })}
            />
            <FilterMinMax
              min={filters.salaryMin}
              max={filters.salaryMax}
              hints={[strings('min_salary'), strings('max_salary')]}
              borderColor={color}
              onChange={(salaryMin, salaryMax) => this.#change({ salaryMin, salaryMax })}
            />
            <DatePicker
              startEmpty
              date={publishedAfter}
              maxDate={new Date()}
              hint={strings('str_published_after_date')}
              color={color}
              style={[filterStyles.field, { borderColor: color }]}
              textStyle={{ color: filterStyles.field.color }}
              containerStyle={{ margin: MARGIN, marginBottom: 0 }}
              onDateChange={publishedAfter => this.setState({ publishedAfter })}
            />
          </>
        }
      >
        <FilterText
          value={filters.term}
          hint={strings('vertical_job_text_hint')}
          borderColor={color}
          onChange={term => this.#change({ term })}
        />
        <FilterLocation
          takesWords
          ref={this.#location}
          hint={strings('vertical_job_location_hint')}
          borderColor={color}
        />
      </FilterParent>
    )
  }
}
