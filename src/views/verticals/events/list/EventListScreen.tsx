/** The first tab: the events that are shown off, and the list of all, or of those that the reader has searched for. */
import { View } from 'react-native'
import { NavigationService } from '../../../../lib/navigation/NavigationService'
import { Logger } from '../../../../lib/utils/Logger'
import { isVirtual } from '../../../../lib/verticals/events/eventRecords'
import { fetchPromotions } from '../../../../lib/verticals/events/eventRequests'
import type { EventSearch } from '../../../../lib/verticals/events/eventSearch'
import { NO_PROMOTIONS, type Promotions } from '../../../../lib/verticals/events/eventSections'
import { getEventColor } from '../../../../lib/verticals/shared/services'
import { Css } from '../../../shared/css/Css'
import { getNavigationParams, type ScreenProps } from '../../../shared/screen/NavigationBaseScreen'
import { ListingScreen } from '../../shared/ListingScreen'
import { LoadingPage } from '../../shared/LoadingPage'
import type { EventsEntry } from '../VerticalTabNavigator'
import { EventFeaturedComponent } from './EventFeaturedComponent'
import { EventList } from './EventList'

type EventListScreenProps = ScreenProps<{ filters?: EventSearch }> & { entry: EventsEntry }

/**
 * One object for all drawings. A new {} each time would be another search to the rows, and all of
 * them would be drawn again.
 */
const NO_FILTERS: EventSearch = {}

/**
 * The state has three stages: no promotions yet, which shows the loading page; NO_PROMOTIONS after
 * a failure; and those that came. The last two both show the list.
 */
export class EventListScreen extends ListingScreen<EventListScreenProps, { promotions?: Promotions }> {
  override componentDidMount(): void {
    super.componentDidMount()
    void this.loadPromotions()
  }

  /** Without them the list shows events alone. */
  readonly loadPromotions = async (): Promise<void> => {
    try {
      // The state is set before the success is reported. The function hands itself on to be called
      // again, and as an arrow function it keeps its "this" there.
      this.setState({ promotions: await fetchPromotions(this.props.entry) })
      this.tryUntilAnswered(this.loadPromotions)
    } catch (error) {
      Logger.debug('No events are shown off:', error)
      // Only a first failure puts NO_PROMOTIONS here. When a repeated request fails, the
      // promotions that are already on the screen stay.
      this.setState(({ promotions = NO_PROMOTIONS }) => ({ promotions }))
      this.tryUntilAnswered(this.loadPromotions, error)
    }
  }

  override render() {
    const { entry, navigation } = this.props
    const { promotions } = this.state
    const { user, pass, portal } = entry
    const background = { flex: 1, backgroundColor: Css.getDefaultBackgroundColor() }
    // The list waits for the first answer, good or bad, so that it is not drawn without
    // advertisements and then moved by them.
    if (!promotions) return <LoadingPage color={getEventColor()} />
    const open = (route: string, params?: object) =>
      NavigationService.default.navigate(navigation, route, params)
    // The account goes along in the params, so the detail screen gets it with the id. What is in
    // "more" comes last and would win over a param of the same name.
    const openEvent = (id: string | number, more?: object) =>
      open('VerticalDetailScreen', { id, user, pass, portal, ...more })
    // The joined ids are the key of the strip, because it reads its ids only once: other ids make
    // a new strip that starts from the first event, while the same ids let the old one run on.
    // Only a press on a row says whether the event is virtual; the strip and the markers pass the
    // id alone.
    return (
      <View style={background}>
        <EventFeaturedComponent
          key={promotions.featuredIds.join()}
          featuredEvents={promotions.featuredIds}
          account={entry}
          onEventPress={openEvent}
        />
        <EventList
          entry={entry}
          filters={getNavigationParams(this.props).filters ?? NO_FILTERS}
          promotions={promotions}
          onItemPress={event => openEvent(event.eventId, { isVirtual: isVirtual(event) })}
          onMarkerPress={event => openEvent(event.eventId)}
          onFiltersPress={() => open('VerticalFiltersScreen')}
        />
      </View>
    )
  }
}
