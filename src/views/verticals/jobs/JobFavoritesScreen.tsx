/*
 * Hands VerticalFavoritesList what is particular to jobs: the colour, the manager that stores
 * them, the row and the targets of presses. A pressed row opens the detail screen with the job's
 * page as url, and a press on the empty list leads to the filter form.
 */
import { NavigationService } from '../../../lib/navigation/NavigationService'
import { getJobColor, getJobPage } from '../../../lib/verticals/shared/services'
import { getVerticalsConfig } from '../../../lib/verticals/VerticalsConfig'
import { ListingScreen } from '../shared/ListingScreen'
import { VerticalFavoritesList } from '../shared/lists/VerticalFavoritesList'
import { JobListItem } from './JobListItem'

/** The jobs that the reader has kept. */
export class JobFavoritesScreen extends ListingScreen {
  override getTag(): string {
    return 'Job Favorites'
  }

  override render() {
    // JobListItem may keep an older handler as long as its item is the same. That does no harm,
    // because the navigation prop is read at the press and not when the handler is made.
    const open = (route: string, params?: object) =>
      NavigationService.default.navigate(this.props.navigation, route, params)
    return (
      <VerticalFavoritesList
        color={getJobColor()}
        totalKey="total_favorites"
        searchVerticalManager={getVerticalsConfig().getJob()}
        renderItem={job => (
          <JobListItem
            item={job}
            onItemPress={job => open('VerticalDetailScreen', { url: getJobPage(job) })}
          />
        )}
        onEmptyPress={() => open('VerticalFiltersScreen')}
      />
    )
  }
}
