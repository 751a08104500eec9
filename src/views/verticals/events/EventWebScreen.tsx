/*
 * Shows the address in the `url` route parameter as a web page in the colour of events. Without
 * that parameter the page is given undefined.
 */
import { getEventColor } from '../../../lib/verticals/shared/services'
import { getNavigationParams, type ScreenProps } from '../../shared/screen/NavigationBaseScreen'
import { ListingScreen } from '../shared/ListingScreen'
import { ListingWebPage } from '../shared/ListingWebPage'

/** A page of the events service. */
export class EventWebScreen extends ListingScreen<ScreenProps<{ url?: string }>> {
  override getTag(): string {
    return 'Event WebView'
  }

  override render() {
    return <ListingWebPage url={getNavigationParams(this.props).url} color={getEventColor()} />
  }
}
