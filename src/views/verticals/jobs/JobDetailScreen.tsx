/*
 * Shows the web page whose address came as the url navigation parameter, with the job colour for
 * its progress. The parameter is optional; without it ListingWebPage uses its own default.
 */
import { getJobColor } from '../../../lib/verticals/shared/services'
import { getNavigationParams, type ScreenProps } from '../../shared/screen/NavigationBaseScreen'
import { ListingScreen } from '../shared/ListingScreen'
import { ListingWebPage } from '../shared/ListingWebPage'

/** A job's page on the job board. */
export class JobDetailScreen extends ListingScreen<ScreenProps<{ url?: string }>> {
  override getTag(): string {
    return 'Job Details'
  }

  override render() {
    return <ListingWebPage url={getNavigationParams(this.props).url} color={getJobColor()} />
  }
}
