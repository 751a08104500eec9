/** The list of every listing: a search, page after page, as rows or on a map, with its orders and the way to save it. */

import {
  type ReactNode,
  useEffect,
  useEffectEvent,
  useMemo,
  useRef,
  useState,
  useSyncExternalStore,
} from 'react'
import {
  AccessibilityInfo,
  type HostInstance,
  type SectionList,
  type SectionListData,
  StyleSheet,
  View,
} from 'react-native'
import { steadyRows } from '../../../../host/animation/steadyRows'
import { useNetworkReturn } from '../../../../host/network/useNetworkReturn'
import { EventRegister } from '../../../../lib/core/EventRegister'
import { strings } from '../../../../lib/core/Services'
import type { RequestOptions } from '../../../../lib/core/server/requests'
import { colors } from '../../../../lib/utils/colors'
import { NetworkUtils } from '../../../../lib/utils/NetworkUtils'
import { askService } from '../../../../lib/verticals/shared/askService'
import { FoundPages, ROWS, type VerticalPage } from '../../../../lib/verticals/shared/foundPages'
import type { VerticalConfig } from '../../../../lib/verticals/VerticalConfig'
import type { TextName } from '../../../../locale/english'
import { Css } from '../../../shared/css/Css'
import { EmptyComponent } from '../../../shared/input/EmptyComponent'
import { Error as ErrorLine } from '../../../shared/progress/Error'
import { ProgressCircle } from '../../../shared/progress/ProgressCircle'
import { VelmoraSectionList } from '../../../shared/scroll/VelmoraSectionList'
import { useHeld } from '../../../shared/useHeld'
import { inkOf } from '../inkOf'
import { useToday } from '../useToday'
import { type ActionButtonGroup, ActionButtonList } from './ActionButtonList'
import { TotalBanner } from './TotalBanner'
import { VerticalMap, type VerticalMapSettings } from './VerticalMap'

export type SortValue = string | number
/** `icon`: a glyph of Font Awesome 5. */
export type SortOption = { label: string; icon: string; param: SortValue }
export type ListSection<Row> = { title: string; data: readonly Row[] }

/**
 * `Item` is what the server finds, `Search` what the reader asks for and `Row` what a section
 * draws. They are apart because `getSections` may make rows of another shape, while the map takes
 * the items themselves.
 */
type VerticalListProps<Item extends object, Search extends object, Row> = {
  color: string
  api: string
  config?: RequestOptions
  params: Search
  /** Another one each time that the reader searches, also for the same. */
  request: object
  /** The names that the service has for the page and the order. */
  getFilterNames: (rows: number, sort: SortValue, page: number) => object
  normalizeResults: (body: unknown) => VerticalPage<Item>
  /** The server counts the pages. */
  serverSidePaging?: boolean
  skipDefaultParams?: boolean
  /** The same function as long as its answer is. */
  getSections: (items: readonly Item[]) => ListSection<Row>[]
  /**
   * A row has to keep its key when further pages come, as React tells rows apart by it.
   */
  keyExtractor: (row: Row) => string
  renderItem: (row: Row) => ReactNode
  renderSectionHeader?: (title: string) => ReactNode
  /** Of the text that tells how many there are. */
  totalKey?: TextName
  map?: VerticalMapSettings<Item>
  order?: { items: readonly SortOption[]; defaultSort: SortValue }
  onErrorPress: () => void
  onEmptyPress: () => void
  /** Keeps searches. */
  searchVerticalManager: VerticalConfig<Item, Search>
}

/** In heights of the list. */
const END_REACHED = 3

/**
 * Picks one screen by the phase of the search: a spinner, a message, or the rows or map with the
 * buttons. The early returns need all hooks above them, since React counts on the same hooks in
 * the same order at each render.
 */
export function VerticalList<Item extends object, Search extends object, Row>(
  props: VerticalListProps<Item, Search, Row>,
) {
  const { color, map, order, getSections, totalKey, searchVerticalManager: manager } = props
  Css.use()
  // The same object goes into the search and into the button that saves it, so what is saved is
  // what was asked for.
  const params = useHeld(props.params)
  // `defaultSort` is read on the first render only. After that the sort buttons alone change the
  // value, and another value makes `useFound` search anew.
  const [sortValue, setSortValue] = useState<SortValue>(order?.defaultSort ?? '')
  const [isMapVisible, setMapVisible] = useState(false)
  const [height, setHeight] = useState(0)
  const found = useFound(props, params, sortValue)
  const { phase, items, total, isLoadingMore, failures } = found.state
  // Tells the result to those who don't see the rows appear. As `items` is no dependency, a
  // further page stays silent while the total remains the same: 45 found are announced once, not
  // again with page 2.
  useEffect(() => {
    if (phase !== 'shown') return
    const text = total > 0 ? strings(totalKey ?? 'total_events', { total }) : strings('msg_empty_list')
    AccessibilityInfo.announceForAccessibility(text)
  }, [phase, total, totalKey])
  // Grouping is repeated only for other items or another function. A `getSections` written inline
  // by the caller would group everything again at each render, even when only the map is toggled.
  const sections = useMemo(() => getSections(items), [items, getSections])
  // A new object never equals the former one, so each call draws anew, and the render then asks
  // `searchIsStored` again for the save button.
  const [, redraw] = useState({})
  // Searches are also removed elsewhere.
  useEffect(() => {
    const listener = EventRegister.on(manager.searchEvent, () => redraw({}))
    return () => EventRegister.rm(listener)
  }, [manager])

  // The list is out of the tree while this is drawn, so the rows that come after it begin at the
  // top.
  if (phase === 'loading') return <ProgressCircle spinnerColor={inkOf(color)} />
  // The two messages differ in their press as well: online the caller decides what follows,
  // offline the same search is simply asked again.
  if (phase === 'failed')
    return NetworkUtils.isOnline() ? (
      <Message text={strings('msg_error_list')} color={color} onPress={props.onErrorPress} />
    ) : (
      <Message text={strings('err_offline')} color={color} onPress={found.search} />
    )
  // Covers a search without items. Items of which `getSections` leaves no rows get past this line
  // and meet `ListEmptyComponent` instead, where the order and map buttons stay within reach.
  if (items.length === 0)
    return <Message text={strings('msg_empty_list')} color={color} onPress={props.onEmptyPress} />

  return (
    <View
      style={[styles.full, { backgroundColor: Css.getAlternateDefaultBackgroundColor() }]}
      onLayout={({ nativeEvent }) => setHeight(nativeEvent.layout.height)}
    >
      {totalKey && total > 0 && <TotalBanner color={color} totalKey={totalKey} total={total} />}
      {map && isMapVisible ? (
        <VerticalMap {...map} data={items} style={styles.full} />
      ) : (
        <VelmoraSectionList
          ref={steadyList}
          sections={sections as SectionListData<Row, ListSection<Row>>[]}
          stickySectionHeadersEnabled
          removeClippedSubviews
          keyExtractor={props.keyExtractor}
          renderItem={({ item }) => <>{props.renderItem(item)}</>}
          renderSectionHeader={({ section }) => <>{props.renderSectionHeader?.(section.title)}</>}
          // Further pages have rows for the sections above: they would push those in view out of the part that is drawn.
          initialNumToRender={items.length > ROWS ? Infinity : undefined}
          onEndReachedThreshold={END_REACHED}
          onEndReached={() => found.loadMore()}
          // The end is reached only once: the reader asks again by scrolling on.
          onMomentumScrollEnd={() => failures > 0 && found.loadMore()}
          // Of all that was found, nothing goes on.
          ListEmptyComponent={
            <Message text={strings('msg_empty_list')} color={color} onPress={props.onEmptyPress} />
          }
          contentContainerStyle={styles.content}
        />
      )}
      <ActionButtonList
        color={color}
        availableHeight={height}
        bgColor={colors.transparent200}
        buttons={[
          ...sortGroups(order?.items, sortValue, setSortValue),
          ...(map ? [mapGroup(isMapVisible, setMapVisible)] : []),
          saveGroup(manager.searchIsStored(params), () => manager.toggleSearch(params)),
        ]}
      />
      {failures > 0 && (
        <ErrorLine key={failures} autoHide errors={[strings('error_on_load_more')]} style={styles.foot} />
      )}
      {isLoadingMore && <LoadingMore color={color} />}
    </View>
  )
}

/** Further pages can have rows for the sections above. */
function steadyList(list: Pick<SectionList, 'getScrollableNode'> | null) {
  // The function stands outside the component to be the same at each render; a new one each time
  // would be detached and attached again. Its result goes back to the `ref`, and a `null` list
  // gives nothing to follow.
  const scroller = list?.getScrollableNode() as HostInstance | null | undefined
  return scroller ? steadyRows(scroller) : undefined
}

/**
 * The part of the props that a search needs. `never` fills the places of types that the hook
 * doesn't touch, so it depends on `Item` alone.
 */
type Asked<Item extends object> = Pick<
  VerticalListProps<never, object, never>,
  'api' | 'config' | 'request' | 'getFilterNames' | 'serverSidePaging' | 'skipDefaultParams'
> &
  Pick<VerticalListProps<Item, never, never>, 'normalizeResults'> & {
    searchVerticalManager: Pick<VerticalConfig<Item>, 'renewFavorites'>
  }

/** Asks anew when the reader looks for something else, or wants another order. */
function useFound<Item extends object>(props: Asked<Item>, params: object, sortValue: SortValue) {
  const { serverSidePaging = true } = props
  // One instance lives as long as the list, because it holds the pages and the subscription.
  // `serverSidePaging` is therefore read only once, and a later change of it has no effect.
  const [pages] = useState(() => new FoundPages<Item>({ rows: ROWS, serverSidePaging }))
  const state = useSyncExternalStore(pages.subscribe, pages.getState)
  // The function given to `firstLoad` carries the props, order and params of its render.
  // `loadMore` passes nothing of the kind, so further pages belong to the search that was begun.
  const search = (isSame = false) =>
    void pages.firstLoad(page => doAjaxCall(props, params, sortValue, page), isSame)
  // Sees the latest props without being a dependency. Otherwise a new `config` object or an inline
  // `normalizeResults` would start a search at each render.
  const searchNow = useEffectEvent(search)
  const today = useToday()
  // A ref, since noting the last search must not draw anew. It starts empty, so the first run is
  // never the same. If later only `today` differs, `isSame` is true; another order or a new
  // `request` makes it false.
  const last = useRef<{ request?: object; sortValue?: SortValue }>({})
  // biome-ignore lint/correctness/useExhaustiveDependencies: what is asked for follows from them
  useEffect(() => {
    // The reader has asked for nothing else: it is another day.
    const isSame = last.current.request === props.request && last.current.sortValue === sortValue
    // Noted only after the comparison: the other way round, each run would find itself the same.
    last.current = { request: props.request, sortValue }
    searchNow(isSame)
    // React runs this before the next search begins as well as when the list goes, so one search
    // is ended before another starts.
    return pages.end
  }, [pages, params, sortValue, props.api, props.request, today])
  // What is still shown stays until then.
  useNetworkReturn(state.isMissing, pages.tryAgain)
  // `search` takes no argument here, so nothing that a press hands over can pass for `isSame`: a
  // press always counts as a new search.
  return { state, loadMore: () => void pages.loadMore(), search: () => search() }
}

/**
 * Brings one page from the request to its items. A failure in asking or in `normalizeResults`
 * isn't caught here but rejects the promise, which leaves it to `FoundPages`.
 */
async function doAjaxCall<Item extends object>(
  {
    api,
    config,
    getFilterNames,
    normalizeResults,
    skipDefaultParams = false,
    searchVerticalManager,
  }: Asked<Item>,
  params: object,
  sortValue: SortValue,
  page: number,
): Promise<VerticalPage<Item>> {
  // The names for page and order come last and win over params of the same name: `{ page: 1 }` in
  // `params` and `{ page: 3 }` from `getFilterNames` ask for page 3.
  const filter = { ...params, ...getFilterNames(ROWS, sortValue, page) }
  const found = normalizeResults(await askService(api, config, filter, skipDefaultParams))
  // Runs for first and further pages alike, before the page is handed on. A page may come without
  // `items`, hence the empty list.
  searchVerticalManager.renewFavorites(found.items ?? [])
  return found
}

/**
 * Each order is a group with a single value, so the callback needs no argument and uses its own
 * `param`. Without options there are no groups.
 */
const sortGroups = (
  options: readonly SortOption[] = [],
  current: SortValue,
  onChoose: (value: SortValue) => void,
): ActionButtonGroup[] =>
  options.map(({ label, icon, param }) => ({
    values: [{ value: param, title: label, icon, isActive: param === current }],
    current,
    callback: () => onChoose(param),
  }))

const mapGroup = (isVisible: boolean, onChoose: (isVisible: boolean) => void): ActionButtonGroup => ({
  values: [
    { value: false, title: strings('toggle_list'), icon: 'list-ul' },
    { value: true, title: strings('toggle_map'), icon: 'map' },
  ],
  current: isVisible,
  // The comparison gives a boolean, whatever type the values of a group may have.
  callback: value => onChoose(value === true),
})

const saveGroup = (isStored: boolean, onToggle: () => void): ActionButtonGroup => ({
  values: [
    { value: false, title: strings('unsave_search'), icon: 'bookmark', solid: true },
    { value: true, title: strings('save_search'), icon: 'bookmark' },
  ],
  current: isStored,
  callback: onToggle,
})

function Message({ text, color, onPress }: { text: string; color: string; onPress: () => void }) {
  return <EmptyComponent message={text} color={inkOf(color)} onPress={onPress} />
}

function LoadingMore({ color }: { color: string }) {
  return (
    <View style={[styles.foot, styles.loading]}>
      <ProgressCircle showText text={strings('msg_loading_more')} spinnerColor={color} />
    </View>
  )
}

/**
 * `foot` takes the error line and the spinner out of the layout, so the rows don't move when these
 * come and go.
 */
const styles = StyleSheet.create({
  full: { flex: 1 },
  content: { flexGrow: 1, paddingVertical: 5 },
  foot: { position: 'absolute', start: 0, end: 0, bottom: 0 },
  loading: { height: 50, justifyContent: 'center', backgroundColor: colors.white },
})
