/*
 * Lists the searches stored by the job manager, with JobSearchRow drawing them. A pressed search
 * travels as the filters parameter to VerticalListScreen, where JobListScreen takes it as its
 * request. If nothing is saved, a press leads to the filter form.
 */
import { StyleSheet } from 'react-native'
import { strings } from '../../../lib/core/Services'
import { NavigationService } from '../../../lib/navigation/NavigationService'
import { Type } from '../../../lib/style/fonts'
import { colors } from '../../../lib/utils/colors'
import {
  getAdvanceSearchString,
  getBaseSearchString,
  type JobSearch,
} from '../../../lib/verticals/jobs/jobRecords'
import { getJobColor } from '../../../lib/verticals/shared/services'
import { getVerticalsConfig } from '../../../lib/verticals/VerticalsConfig'
import { PressTitle } from '../../shared/buttons/PressArea'
import { Css } from '../../shared/css/Css'
import { FontText } from '../../shared/css/FontText'
import { ListingScreen } from '../shared/ListingScreen'
import { VerticalSearchesList } from '../shared/lists/VerticalSearchesList'

/** The searches for jobs that the reader has saved. A press runs one again. */
export class JobSearchScreen extends ListingScreen {
  override getTag(): string {
    return 'Job Search'
  }

  override render() {
    const open = (route: string, params?: object) =>
      NavigationService.default.navigate(this.props.navigation, route, params)
    // The search is spread into a new object at each press. The stored one is thus not shared with
    // the navigation state, and the filters parameter is a different object even if the same
    // search is pressed twice.
    return (
      <VerticalSearchesList
        color={getJobColor()}
        totalKey="total_searches"
        searchVerticalManager={getVerticalsConfig().getJob()}
        renderItem={search => <JobSearchRow search={search} />}
        onItemPress={search => open('VerticalListScreen', { filters: { ...search } })}
        onEmptyPress={() => open('VerticalFiltersScreen')}
      />
    )
  }
}

/**
 * Shows the search term, or the text for all jobs if there is none, and under it up to two lines
 * that describe the rest. Together these texts are the name of the button, such as 'Deckhand Port
 * Ellory' in jobs.test.tsx.
 */
function JobSearchRow({ search }: { search: JobSearch }) {
  Css.use()
  const color = Css.getDefaultForegroundColor()
  // Blank descriptions are dropped, so that they leave no empty line: a search with a place and no
  // advanced filters gives one line. The line is its own key below, so the two descriptions must
  // not be equal.
  const lines = [getBaseSearchString(search), getAdvanceSearchString(search)].filter(Boolean)
  return (
    <PressTitle style={styles.row}>
      <FontText type={Type.bold} style={[styles.text, { color }]}>
        {search.term || strings('all_jobs')}
      </FontText>
      {lines.map(line => (
        <FontText key={line} type={Type.medium} style={[styles.text, { color }]}>
          {line}
        </FontText>
      ))}
    </PressTitle>
  )
}

const styles = StyleSheet.create({
  row: { padding: 10, borderBottomWidth: 0.5, borderColor: colors.grey400 },
  text: { fontSize: 20 },
})
