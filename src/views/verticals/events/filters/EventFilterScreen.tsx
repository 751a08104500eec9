/*
 * Shows the filters for events, keeps what the reader changes, and turns it into a search for the
 * list. The filters begin with the stored default search and are narrowed to known categories and
 * labels once the service has answered. Changes from the fields and dialogs are merged into the
 * state, while the place remains in its own component and is read through a ref when a search is
 * made. A search or a reset writes to the store of events first and then opens the list. A second
 * copy of the filters is held so that cancelling has something to return to.
 */
import { createRef } from 'react'
import { strings } from '../../../../lib/core/Services'
import { NavigationService } from '../../../../lib/navigation/NavigationService'
import { isRecord, parseJson } from '../../../../lib/utils/json'
import { Logger } from '../../../../lib/utils/Logger'
import { type Category, categoryTree } from '../../../../lib/verticals/events/eventRecords'
import { fetchCategories } from '../../../../lib/verticals/events/eventRequests'
import {
  EMPTY_FILTERS,
  type EventFilters,
  type EventLabel,
  type EventSearch,
  firstFilters,
  onlyKnown,
  searchFor,
} from '../../../../lib/verticals/events/eventSearch'
import { getEventBackground, getEventColor } from '../../../../lib/verticals/shared/services'
import { getVerticalsConfig } from '../../../../lib/verticals/VerticalsConfig'
import type { ScreenProps } from '../../../shared/screen/NavigationBaseScreen'
import { FilterLocation } from '../../shared/filters/FilterLocation'
import { FilterParent } from '../../shared/filters/FilterParent'
import { FilterText } from '../../shared/filters/FilterText'
import { ListingScreen } from '../../shared/ListingScreen'
import { LoadingPage } from '../../shared/LoadingPage'
import type { EventsEntry } from '../VerticalTabNavigator'
import { EventModalCategories } from './EventModalCategories'
import { EventModalTimeRange } from './EventModalTimeRange'
import { EventRadiusSlider } from './EventRadiusSlider'

type EventFilterScreenProps = ScreenProps & { entry: EventsEntry }

type State = {
  /** Nothing until the service has answered. */
  categories?: readonly Category[]
  /**
   * What the reader sees and edits now. It differs from `held` until a search or a reset makes the
   * two equal again.
   */
  filters: EventFilters
  /** Those of the last search, or those with which the reader begins. */
  held: EventFilters
  /** With each reset the place begins anew. */
  resets: number
}

const MOST_MILES = 100

/** Where the reader says what he is looking for among events. */
export class EventFilterScreen extends ListingScreen<EventFilterScreenProps, State> {
  /**
   * The place is not part of `filters`. It is asked of the component only when a search is put
   * together, so whoever needs it goes through `#search`.
   */
  readonly #location = createRef<FilterLocation>()

  constructor(props: EventFilterScreenProps) {
    // Worked out from the parameter, as `this` can't be used before `super`. Both copies may begin
    // as the same object because a change makes a new one and never writes into the old.
    const labels = getLabels(props.entry.extraSearchField)
    const held = firstFilters(getVerticalsConfig().getEvents().getDefaultSearch(), labels)
    super(props, { held, filters: held, resets: 0 })
  }

  override componentDidMount(): void {
    super.componentDidMount()
    void this._loading()
  }

  override getTag(): string {
    return 'Event Filter'
  }

  /** Without categories readers still have the labels. */
  readonly _loading = async (): Promise<void> => {
    const { entry } = this.props
    try {
      const categories = categoryTree(await fetchCategories(entry))
      const labels = getLabels(entry.extraSearchField)
      const known = (filters: EventFilters) => onlyKnown(filters, categories, labels)
      // The reader may have changed something while the request was under way, so the current
      // state is narrowed, not the one from before the wait. `held` is narrowed too, or cancelling
      // would bring unknown categories back.
      this.setState(({ held, filters }) => ({ categories, held: known(held), filters: known(filters) }))
      this.tryUntilAnswered(this._loading)
    } catch (error) {
      Logger.debug('The categories of events did not come:', error)
      // An empty list ends the loading page, which stands only while there is no list at all. The
      // filters are not narrowed here, so chosen categories outlast the failure until a real
      // answer can judge them.
      this.setState({ categories: [] })
      this.tryUntilAnswered(this._loading, error)
    }
  }

  /** Nothing when the reader has left meanwhile. */
  async #search(): Promise<EventSearch | undefined> {
    // The ref is looked at again after the wait, because React clears it when the screen goes
    // away. If a reset has put a new place component there meanwhile, its value is the one that
    // counts.
    await this.#location.current?.untilKnown()
    if (!this.#location.current) return undefined
    const { latitude, longitude, useLocation } = this.#location.current.getValue()
    return searchFor(this.state.filters, { latitude, longitude, useLocation })
  }

  readonly #change = (changes: Partial<EventFilters>): void => {
    // Builds on the state at the time of the update, so two changes in quick succession don't undo
    // each other. Fields that are not named in `changes` stay.
    this.setState(({ filters }) => ({ filters: { ...filters, ...changes } }))
  }

  readonly _onSearchPress = async (): Promise<string[]> => {
    const search = await this.#search()
    if (!search) return []
    getVerticalsConfig().getEvents().toggleLastSearch(search)
    // From here on, cancelling a dialog leads back to this search and not to the filters from
    // before it.
    this.setState(({ filters }) => ({ held: filters }))
    this.#open('VerticalListScreen', { filters: search })
    return []
  }

  /**
   * Stores the search, place included, for the next time. It neither opens the list nor moves
   * `held`, so cancelling still goes back to the last search.
   */
  readonly _onSetAsDefaultPress = async (): Promise<void> => {
    const search = await this.#search()
    if (search) getVerticalsConfig().getEvents().toggleDefaultSearch(search, true)
  }

  readonly _onResetPress = (): void => {
    const held = firstFilters({}, getLabels(this.props.entry.extraSearchField))
    // Done before the state is set, since `render` reads the place from the stored default. The
    // higher count then changes the key of `FilterLocation`, and React replaces it, along with
    // whatever was typed there.
    getVerticalsConfig().getEvents().toggleDefaultSearch(EMPTY_FILTERS)
    this.setState(({ resets }) => ({ held, filters: held, resets: resets + 1 }))
    this.#open('VerticalListScreen', { filters: {} })
  }

  readonly _onSavedSearchesPress = (): void => {
    const { user, pass, portal, extraSearchField } = this.props.entry
    // Lays the tree out flat so that a number can be looked up at either level: one category with
    // two below it gives three entries.
    const categories = this.state.categories?.flatMap(category => [category, ...category.content])
    const labels = getLabels(extraSearchField)
    this.#open('VerticalSavedSearchScreen', { user, pass, portal, labels, categories })
  }

  /** Takes back what has been changed since the last search, too. */
  readonly _onResetLocation = (): void => {
    const { searchTerm, radius, labels } = this.state.held
    this.#change({ searchTerm, radius, labels })
  }

  #open(route: string, params: object): void {
    NavigationService.default.navigate(this.props.navigation, route, params)
  }

  override render() {
    const { categories, filters, held, resets } = this.state
    const color = getEventColor()
    if (!categories) return <LoadingPage color={color} />
    const { latitude, longitude, useLocation } = getVerticalsConfig().getEvents().getDefaultSearch() ?? {}
    const hasPlace = !!latitude && !!longitude
    return (
      <FilterParent
        color={color}
        backgroundUrl={getEventBackground()}
        onSearch={this._onSearchPress}
        buttons={[
          { label: strings('btn_set_as_default'), onPress: this._onSetAsDefaultPress },
          { label: strings('saved_searches'), onPress: this._onSavedSearchesPress },
          { label: strings('btn_reset'), onPress: this._onResetPress },
        ]}
      >
        <FilterText
          value={filters.searchTerm}
          hint={strings('vertical_job_text_hint')}
          borderColor={color}
          onChange={searchTerm => this.#change({ searchTerm })}
        />
        <FilterLocation
          key={resets}
          ref={this.#location}
          {...{ latitude, longitude, useLocation }}
          hint={strings(hasPlace ? 'change_location_hint' : 'vertical_job_location_hint')}
          borderColor={color}
          onDisableSwitch={this._onResetLocation}
        />
        <EventRadiusSlider
          label={strings('change_radius')}
          color={color}
          maxValue={MOST_MILES}
          value={filters.radius}
          onChange={radius => this.#change({ radius })}
        />
        <EventModalCategories
          value={filters}
          color={color}
          labels={getLabels(this.props.entry.extraSearchField)}
          categories={categories}
          onChange={this.#change}
          onCancel={() => this.#change({ labels: held.labels, categories: held.categories })}
        />
        <EventModalTimeRange value={filters} color={color} onChange={this.#change} />
      </FilterParent>
    )
  }
}

/** The publisher's own, and the editors' choice. */
function getLabels(extraSearchField: string): EventLabel[] {
  // Anything but an array counts as no labels, and entries that are not records are dropped. An
  // array with one record and the number 5 gives that record followed by the editors' choice,
  // which is added in every case.
  const own = parseJson(extraSearchField)
  return [
    ...((Array.isArray(own) ? own.filter(isRecord) : []) as EventLabel[]),
    { name: strings('str_editor_picks'), label: 'handPicked' },
  ]
}
