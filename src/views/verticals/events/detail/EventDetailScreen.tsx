/*
 * Shows one event, starting from the copy among the favourites if there is one, while firstLoad
 * asks the service for the current record. The answer replaces the copy; a failure leaves it in
 * the state, so it stays in sight. Both outcomes are passed to tryUntilAnswered together with
 * firstLoad itself. Without any event, the screen shows the loading page or a message that can be
 * pressed to load again.
 */
import { strings } from '../../../../lib/core/Services'
import { Logger } from '../../../../lib/utils/Logger'
import { type EventRecord, readEvent } from '../../../../lib/verticals/events/eventRecords'
import { fetchEvent, isUnknown } from '../../../../lib/verticals/events/eventRequests'
import { getEventColor } from '../../../../lib/verticals/shared/services'
import { getVerticalsConfig } from '../../../../lib/verticals/VerticalsConfig'
import { EmptyComponent } from '../../../shared/input/EmptyComponent'
import { getNavigationParams, type ScreenProps } from '../../../shared/screen/NavigationBaseScreen'
import { inkOf } from '../../shared/inkOf'
import { ListingScreen } from '../../shared/ListingScreen'
import { LoadingPage } from '../../shared/LoadingPage'
import { EventDetails } from './EventDetails'

type Params = Partial<{ id: string | number; user: string; pass: string; portal: string; isVirtual: boolean }>
/** What the screen says when there is no event. */
type Failure = 'system_error' | 'msg_event_gone'
/**
 * An event outranks the other two in render, and `failure` is looked at last.
 */
type State = { event?: EventRecord; isLoading: boolean; failure?: Failure }

/** All about one event, as the service knows it now. One that the reader has kept is there at once, and without a network. */
export class EventDetailScreen extends ListingScreen<ScreenProps<Params>, State> {
  /**
   * The favourite is looked up before super, so that the very first drawing has it. This works as
   * long as nothing here touches `this` earlier.
   */
  constructor(props: ScreenProps<Params>) {
    const { id = '' } = getNavigationParams(props)
    const kept = getVerticalsConfig().getEvents().getFavorite(id)
    super(props, { event: kept && readEvent(kept), isLoading: true })
  }

  override componentDidMount(): void {
    super.componentDidMount()
    void this.firstLoad()
  }

  override getTag(): string {
    return 'Event Details'
  }

  /**
   * An arrow function in a field, because it is passed on as a callback and needs its `this`
   * there.
   */
  readonly firstLoad = async (): Promise<void> => {
    this.setState({ isLoading: true })
    const { id = '', user = '', pass = '', portal = '' } = getNavigationParams(this.props)
    try {
      // Both change in one step, so the new event is never drawn as still loading.
      this.setState({ event: await fetchEvent(id, { user, pass, portal }), isLoading: false })
      this.tryUntilAnswered(this.firstLoad)
    } catch (error) {
      Logger.debug('The event did not come:', error)
      // An event that the service does not know gets its own message; every other error counts as
      // a system error.
      this.setState({ isLoading: false, failure: isUnknown(error) ? 'msg_event_gone' : 'system_error' })
      this.tryUntilAnswered(this.firstLoad, error)
    }
  }

  override render() {
    // A failure stays in the state during the next attempt, but isLoading is asked before it, so
    // the old message does not show.
    const { event, isLoading, failure = 'system_error' } = this.state
    const { portal = '', isVirtual = false } = getNavigationParams(this.props)
    const color = getEventColor()
    if (event) return <EventDetails {...{ event, portal, isVirtual, isLoading }} />
    if (isLoading) return <LoadingPage color={color} />
    return <EmptyComponent message={strings(failure)} color={inkOf(color)} onPress={this.firstLoad} />
  }
}
