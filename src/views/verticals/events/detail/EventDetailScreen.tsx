import { HttpError } from '../../../../host/http/Http'
import { strings } from '../../../../lib/core/Services'
import { Logger } from '../../../../lib/utils/Logger'
import { type EventRecord, readEvent } from '../../../../lib/verticals/events/eventRecords'
import { fetchEvent } from '../../../../lib/verticals/events/eventRequests'
import { getEventColor } from '../../../../lib/verticals/shared/services'
import { getVerticalsConfig } from '../../../../lib/verticals/VerticalsConfig'
import { EmptyComponent } from '../../../shared/input/EmptyComponent'
import { getNavigationParams, type ScreenProps } from '../../../shared/screen/NavigationBaseScreen'
import { inkOf } from '../../shared/inkOf'
import { ListingScreen } from '../../shared/ListingScreen'
import { LoadingPage } from '../../shared/LoadingPage'
import { EventDetails } from './EventDetails'

type Params = Partial<{ id: string | number; user: string; pass: string; portal: string; isVirtual: boolean }>
/** `isGone`: the service no longer knows the event. */
type State = { event?: EventRecord; hasFailed: boolean; isGone: boolean }

const NOT_FOUND = 404

/** All about one event, as the service knows it now. One that the reader has kept is there at once, and without a network. */
export class EventDetailScreen extends ListingScreen<ScreenProps<Params>, State> {
  constructor(props: ScreenProps<Params>) {
    const { id = '' } = getNavigationParams(props)
    const kept = getVerticalsConfig().getEvents().getFavorite(id)
    super(props, { event: kept && readEvent(kept), hasFailed: false, isGone: false })
  }

  override componentDidMount(): void {
    super.componentDidMount()
    void this.firstLoad()
  }

  override getTag(): string {
    return 'Event Details'
  }

  readonly firstLoad = async (): Promise<void> => {
    this.setState({ hasFailed: false })
    const { id = '', user = '', pass = '', portal = '' } = getNavigationParams(this.props)
    try {
      this.setState({ event: await fetchEvent(id, { user, pass, portal }) })
    } catch (error) {
      Logger.debug('The event did not come:', error)
      const isGone = error instanceof HttpError && error.response?.status === NOT_FOUND
      this.setState({ hasFailed: true, isGone })
    }
  }

  override render() {
    const { event, hasFailed, isGone } = this.state
    const { portal = '', isVirtual = false } = getNavigationParams(this.props)
    const color = getEventColor()
    if (event) return <EventDetails {...{ event, portal, isVirtual, isGone }} />
    if (!hasFailed) return <LoadingPage color={color} />
    const message = strings(isGone ? 'msg_event_gone' : 'system_error')
    return <EmptyComponent message={message} color={inkOf(color)} onPress={this.firstLoad} />
  }
}
