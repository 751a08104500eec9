/*
 * Lists the kept events out of the events manager, and has them renewed each time the screen gets
 * the focus. A press on an event opens its details, and a press on the empty list leads to the
 * search tab. The account comes in as a prop and travels on in the route parameters, where the
 * detail screen reads it.
 */
import { NavigationService } from '../../../lib/navigation/NavigationService'
import { renewKeptEvents } from '../../../lib/verticals/events/eventRequests'
import { type EventsAccount, getEventColor } from '../../../lib/verticals/shared/services'
import { getVerticalsConfig } from '../../../lib/verticals/VerticalsConfig'
import type { ScreenProps } from '../../shared/screen/NavigationBaseScreen'
import { ListingScreen } from '../shared/ListingScreen'
import { VerticalFavoritesList } from '../shared/lists/VerticalFavoritesList'
import { EventListItem } from './list/EventListItem'

/** The events that the reader has kept. */
export class EventFavoritesScreen extends ListingScreen<ScreenProps & { account: EventsAccount }> {
  override getTag(): string {
    return 'Event Favorites'
  }

  override didFocus(): void {
    super.didFocus()
    // Not waited for. The focus is handed over as a function, so that whoever asks later gets the
    // answer of that moment.
    void renewKeptEvents(this.props.account, () => this.hasScreenFocus())
  }

  override render() {
    const { navigation, account } = this.props
    const { user, pass, portal } = account
    const open = (route: string, params?: object) =>
      NavigationService.default.navigate(navigation, route, params)
    return (
      <VerticalFavoritesList
        color={getEventColor()}
        searchVerticalManager={getVerticalsConfig().getEvents()}
        renderItem={event => (
          <EventListItem
            item={event}
            portal={portal}
            onItemPress={({ eventId: id }) => open('VerticalDetailScreen', { id, user, pass, portal })}
          />
        )}
        onEmptyPress={() => open('VerticalFiltersScreen')}
      />
    )
  }
}
