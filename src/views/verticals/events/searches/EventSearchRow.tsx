/** What one search asks for, and where. */

import { StyleSheet, View } from 'react-native'
import { strings } from '../../../../lib/core/Services'
import { Type } from '../../../../lib/style/fonts'
import { GMapCircle } from '../../../../lib/verticals/events/eventMaps'
import type { CategoryRecord } from '../../../../lib/verticals/events/eventRecords'
import {
  type EventLabel,
  type EventSearch,
  formatCategories,
  formatLabels,
} from '../../../../lib/verticals/events/eventSearch'
import { getEventColor } from '../../../../lib/verticals/shared/services'
import { getTimeRangeString } from '../../../../lib/verticals/shared/timeRanges'
import { getVerticalsConfig } from '../../../../lib/verticals/VerticalsConfig'
import type { TextName } from '../../../../locale/english'
import { PressTitle } from '../../../shared/buttons/PressArea'
import { VelmoraButton } from '../../../shared/buttons/VelmoraButton'
import { Css } from '../../../shared/css/Css'
import { FontText } from '../../../shared/css/FontText'
import { VelmoraIcon, VelmoraIconType } from '../../../shared/icon/VelmoraIcon'
import { ImageComponent } from '../../../shared/image/ImageComponent'
import { inkOf } from '../../shared/inkOf'

/**
 * The categories and labels only lend their names to what the search holds. They may be empty, as
 * the screen draws its rows before the categories have come.
 */
type EventSearchRowProps = {
  search: EventSearch
  categories: readonly CategoryRecord[]
  labels: readonly EventLabel[]
}

/**
 * Shows a search as lines of text, with a map below if it has a place. The row itself takes no
 * press to search again: the list around it does that, and only the bin acts here.
 */
export function EventSearchRow({ search, categories, labels }: EventSearchRowProps) {
  Css.use()
  const store = getVerticalsConfig().getEvents()
  const color = Css.getDefaultForegroundColor()
  const { latitude, longitude, radius } = search
  const lines = describe(search, formatCategories(search, categories), formatLabels(search, labels))
  // A circle needs both coordinates and a radius. The empty text means that there is no map, and
  // the picture with its height of 280 is then left out.
  const map = latitude && longitude && radius ? GMapCircle(latitude, longitude, radius) : ''
  // The default search has a toggle of its own in the store. Which of the two is right is asked at
  // the press, not when the row is drawn.
  const remove = () =>
    store.searchIsDefault(search) ? store.toggleDefaultSearch(search) : store.toggleSearch(search)
  // The last search gets no bin. Each line begins with the name of its field, so two fields with
  // the same value still have different keys.
  return (
    <View style={{ backgroundColor: Css.getDefaultBackgroundColor() }}>
      <View style={styles.texts}>
        <PressTitle style={styles.lines}>
          {lines.map(line => (
            <FontText key={line} type={Type.medium} style={{ fontSize: 14, color }}>
              {line}
            </FontText>
          ))}
          {lines.length === 0 && (
            <FontText type={Type.medium} style={{ fontSize: 20, color }}>
              {strings('all_events')}
            </FontText>
          )}
        </PressTitle>
        {!store.searchIsLastSearch(search) && (
          <VelmoraButton aria-label={strings('unsave_search')} onPress={remove} style={styles.trash}>
            <VelmoraIcon
              type={VelmoraIconType.FONT_AWESOME_5}
              name="trash"
              size={18}
              color={inkOf(getEventColor())}
            />
          </VelmoraButton>
        )}
      </View>
      {map !== '' && <ImageComponent source={map} resizeMode="cover" style={styles.map} />}
    </View>
  )
}

/** Days are named only where the reader has chosen them one by one. */
function describe(search: EventSearch, categories: string, labels: string): string[] {
  const { timeRange, startDate, endDate, searchTerm } = search
  // Either the name of the range is shown or the two days, not both: "custom" turns the first line
  // off and the next two on.
  const isCustom = timeRange === 'custom'
  // The order here is the order on the screen. A value that is false, undefined or empty means
  // that the field gives no line.
  const lines: [key: TextName, value: string | false | undefined][] = [
    ['str_time_range', !isCustom && getTimeRangeString(timeRange)],
    ['str_from', isCustom && startDate],
    ['str_to', isCustom && endDate],
    ['categories', categories],
    ['labels', labels],
    ['search_term', searchTerm],
  ]
  // The filter must come first, else a missing value would be written out as "undefined" or
  // "false". If nothing is left, the row says that the search is for all events.
  return lines.filter(([, value]) => value).map(([key, value]) => `${strings(key)}: ${value}`)
}

/**
 * The texts take all the width that the bin leaves, so without a bin they reach to the edge.
 */
const styles = StyleSheet.create({
  texts: { flexDirection: 'row', alignItems: 'center', padding: 10 },
  lines: { flex: 1, gap: 3 },
  trash: { padding: 13 },
  map: { height: 280, margin: 10 },
})
