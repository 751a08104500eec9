/** The searches of one listing: the one with which it begins, the last one, and those that the reader has saved. */

import type { ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'
import { strings } from '../../../../lib/core/Services'
import type { VerticalConfig } from '../../../../lib/verticals/VerticalConfig'
import type { TextName } from '../../../../locale/english'
import { PressArea } from '../../../shared/buttons/PressArea'
import { Css } from '../../../shared/css/Css'
import { EmptyComponent } from '../../../shared/input/EmptyComponent'
import { VelmoraSectionList } from '../../../shared/scroll/VelmoraSectionList'
import { useRedrawAfter } from '../../../shared/useRedrawAfter'
import { inkOf } from '../inkOf'
import { SectionTitle } from './SectionTitle'
import { TotalBanner } from './TotalBanner'

/**
 * The items of the listing are plain `object` here, because only the searches of the store are
 * used.
 */
type VerticalSearchesListProps<Search extends object> = {
  searchVerticalManager: VerticalConfig<object, Search>
  color: string
  /** One part of it is the title of the press. */
  renderItem: (search: Search) => ReactNode
  onItemPress: (search: Search) => void
  onEmptyPress: () => void
  totalKey?: TextName
}

/**
 * Keeps no state of its own: the store is read during each render, and its `searchEvent` is tied
 * to the redraw.
 */
export function VerticalSearchesList<Search extends object>({
  searchVerticalManager: store,
  color,
  renderItem,
  onItemPress,
  onEmptyPress,
  totalKey,
}: VerticalSearchesListProps<Search>) {
  Css.use()
  useRedrawAfter(store.searchEvent)
  // Not memoized on purpose of the data flow: the store remains the same object when its searches
  // change, so a memo that depends on it would keep showing the former sections.
  const sections = sectionsOf(store)

  // The message appears only if there is neither a first, a last nor a saved search. The banner
  // counts the saved ones alone: with a first, a last and three saved searches, five rows stand
  // under a total of 3.
  return (
    <View style={[styles.full, { backgroundColor: Css.getDefaultBackgroundColor() }]}>
      {sections.length === 0 ? (
        <EmptyComponent
          enableIcon
          color={inkOf(color)}
          message={strings('msg_empty_searches')}
          onPress={onEmptyPress}
        />
      ) : (
        <>
          {totalKey && <TotalBanner color={color} totalKey={totalKey} total={store.getSearches().length} />}
          <VelmoraSectionList<Search, Section<Search>>
            sections={sections}
            keyExtractor={search => store._getKey(search)}
            renderSectionHeader={({ section }) => <SectionTitle title={section.title} color={color} />}
            renderItem={({ item }) => (
              <PressArea onPress={() => onItemPress(item)}>{renderItem(item)}</PressArea>
            )}
          />
        </>
      )}
    </View>
  )
}

type Section<Search> = { title: string; data: readonly Search[] }

/**
 * The order of the array is the order on the screen. A single search is wrapped into a list of
 * one, or of none if it is missing, so that all three sections have the same shape and the filter
 * can drop the empty ones along with their titles.
 */
function sectionsOf<Search extends object>(store: VerticalConfig<object, Search>): Section<Search>[] {
  const [first, last] = [store.getDefaultSearch(), store.getLastSearch()]
  return [
    { title: strings('default_search'), data: first ? [first] : [] },
    { title: strings('last_search'), data: last ? [last] : [] },
    { title: strings('saved_searches'), data: store.getSearches() },
  ].filter(({ data }) => data.length > 0)
}

const styles = StyleSheet.create({ full: { flex: 1 } })
