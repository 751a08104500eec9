/*
 * Shows jobs through VerticalList, for the search in the navigation parameters or for ALL_JOBS if
 * none came. The screen supplies the address of the paper's service, the names that a page request
 * uses, the row and the targets of presses, while readJobsPage turns answers into results. An
 * error and an empty result both lead to the filter form.
 */
import { API } from '../../../lib/core/API'
import { NavigationService } from '../../../lib/navigation/NavigationService'
import { ALL_JOBS, type JobItem, type JobSearch, readJobsPage } from '../../../lib/verticals/jobs/jobRecords'
import { getJobColor, getJobPage, paperInUse } from '../../../lib/verticals/shared/services'
import { getVerticalsConfig } from '../../../lib/verticals/VerticalsConfig'
import { getNavigationParams, type ScreenProps } from '../../shared/screen/NavigationBaseScreen'
import { ListingScreen } from '../shared/ListingScreen'
import { VerticalList } from '../shared/lists/VerticalList'
import { JobListItem } from './JobListItem'

/** All jobs, or those that the reader has searched for. */
export class JobListScreen extends ListingScreen<ScreenProps<{ filters?: JobSearch }>> {
  override getTag(): string {
    return 'Job List'
  }

  /**
   * The handlers are fields and not made in render, so the list gets the same functions at each
   * redraw.
   */
  readonly #open = (route: string, params?: object) =>
    NavigationService.default.navigate(this.props.navigation, route, params)
  readonly #openFilters = () => this.#open('VerticalFiltersScreen')
  readonly #openJob = (job: JobItem) => this.#open('VerticalDetailScreen', { url: getJobPage(job) })

  override render() {
    const { machine, pSetup } = paperInUse()
    // Just a missing parameter is replaced; a search whose fields are blank is kept as it is. The
    // one object serves as both params and request below, and the page number is sent under the
    // name start.
    const filters = getNavigationParams(this.props).filters ?? ALL_JOBS
    return (
      <VerticalList<JobItem, JobSearch, JobItem>
        color={getJobColor()}
        api={API.baseUrl(machine)}
        params={filters}
        request={filters}
        getFilterNames={(rows, sort, page) => ({ rows, sort, start: page, pSetup })}
        normalizeResults={readJobsPage}
        searchVerticalManager={getVerticalsConfig().getJob()}
        totalKey="total_jobs"
        getSections={inOneSection}
        keyExtractor={({ id }) => String(id)}
        renderItem={job => <JobListItem item={job} onItemPress={this.#openJob} />}
        onErrorPress={this.#openFilters}
        onEmptyPress={this.#openFilters}
      />
    )
  }
}

/**
 * The list works with sections, but jobs have no groups: three jobs become one section with three
 * rows. Render runs after the module has loaded, so this constant may stand below the class.
 */
const inOneSection = (jobs: readonly JobItem[]) => [{ title: '', data: jobs }]
