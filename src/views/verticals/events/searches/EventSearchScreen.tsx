/*
 * Lists the searches that the events store holds, and runs one again when it is pressed. The names
 * of categories come with the navigation or, if none came, from a request after mounting; together
 * with the labels they go into each row. A press passes through apply, which first makes the
 * search the last one in the store and then opens the tab with the list. From an empty list the
 * reader gets to the filters.
 */
import { NavigationService } from '../../../../lib/navigation/NavigationService'
import { Logger } from '../../../../lib/utils/Logger'
import type { CategoryRecord } from '../../../../lib/verticals/events/eventRecords'
import { fetchCategories } from '../../../../lib/verticals/events/eventRequests'
import { type EventLabel, type EventSearch, renewDays } from '../../../../lib/verticals/events/eventSearch'
import { getEventColor } from '../../../../lib/verticals/shared/services'
import { getVerticalsConfig } from '../../../../lib/verticals/VerticalsConfig'
import { getNavigationParams, type ScreenProps } from '../../../shared/screen/NavigationBaseScreen'
import { ListingScreen } from '../../shared/ListingScreen'
import { VerticalSearchesList } from '../../shared/lists/VerticalSearchesList'
import { EventSearchRow } from './EventSearchRow'

type Categories = { categories: readonly CategoryRecord[] }
/**
 * Each param may be missing, so each place that reads them sets a default of its own.
 */
type Params = Partial<
  Categories & { user: string; pass: string; portal: string; labels: readonly EventLabel[] }
>

/** What the reader has looked for among events: it lies on his device. A press looks for it again. */
export class EventSearchScreen extends ListingScreen<ScreenProps<Params>, Categories> {
  /**
   * The params are read from the argument, because "this" cannot be used before super has run.
   */
  constructor(props: ScreenProps<Params>) {
    const { categories = [] } = getNavigationParams(props)
    super(props, { categories })
  }

  override componentDidMount(): void {
    super.componentDidMount()
    // The request is spared when the names came along with the navigation.
    if (this.state.categories.length === 0) void this.loadCategories()
  }

  override getTag(): string {
    return 'Event Search'
  }

  /** Their names; without them the rows say less. */
  async loadCategories(): Promise<void> {
    const { user = '', pass = '', portal = '' } = getNavigationParams(this.props)
    try {
      // The rows are already there with an empty list and are drawn again with the names. A
      // failure leaves the state as it was, and nothing here asks a second time.
      this.setState({ categories: await fetchCategories({ user, pass, portal }) })
    } catch (error) {
      Logger.debug('The categories of events did not come:', error)
    }
  }

  readonly apply = (search: EventSearch): void => {
    // The check keeps a search that already is the last one from being toggled again.
    const store = getVerticalsConfig().getEvents()
    // The saved one stays a record of its own, which can be removed.
    if (!store.searchIsLastSearch(search)) store.toggleLastSearch({ ...search })
    // The days are renewed only for the list. The store has been given the search with the days
    // that it was saved with.
    this.#openTab('VerticalListScreen', { filters: renewDays(search) })
  }

  /**
   * The tabs lie inside VerticalTabNavigator, so that one is the target, and the tab with its own
   * params travels as the params of the call.
   */
  #openTab(screen: string, params?: object): void {
    const { navigation } = this.props
    NavigationService.default.navigate(navigation, 'VerticalTabNavigator', { screen, params })
  }

  override render() {
    const { categories } = this.state
    const { labels = [] } = getNavigationParams(this.props)
    return (
      <VerticalSearchesList
        color={getEventColor()}
        searchVerticalManager={getVerticalsConfig().getEvents()}
        renderItem={search => <EventSearchRow search={search} categories={categories} labels={labels} />}
        onItemPress={this.apply}
        onEmptyPress={() => this.#openTab('VerticalFiltersScreen')}
      />
    )
  }
}
