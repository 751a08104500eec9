/** One event in a list: over its picture, or in a plain box. */
import { memo } from 'react'
import { StyleSheet, View } from 'react-native'
import { LinearGradient } from '../../../../host/gradient/LinearGradient'
import { strings } from '../../../../lib/core/Services'
import { Type } from '../../../../lib/style/fonts'
import { colors } from '../../../../lib/utils/colors'
import { PlatformUtils } from '../../../../lib/utils/PlatformUtils'
import { getClosestEventTimes } from '../../../../lib/verticals/events/eventDates'
import { distanceTo } from '../../../../lib/verticals/events/eventMaps'
import type { EventRecord } from '../../../../lib/verticals/events/eventRecords'
import type { EventSearch } from '../../../../lib/verticals/events/eventSearch'
import { getEventColor } from '../../../../lib/verticals/shared/services'
import { getVerticalsConfig } from '../../../../lib/verticals/VerticalsConfig'
import { BlurImage } from '../../../rss/layouts/pictures/BlurImage'
import { overPicture, SHADE } from '../../../rss/layouts/tiles/overPicture'
import { PressArea, PressTitle } from '../../../shared/buttons/PressArea'
import { Css } from '../../../shared/css/Css'
import { FontText } from '../../../shared/css/FontText'
import { FavoriteIcons } from '../../shared/FavoriteIcons'
import { useToday } from '../../shared/useToday'

/**
 * A row may stand without search and enhanced: the dates then have no first day to start from, and
 * the row does not stand out.
 */
type EventListItemProps = {
  item: EventRecord
  /** For the link that readers hand on. */
  portal: string
  onItemPress: (event: EventRecord) => void
  /** From which day and place on it is seen: those of the search. */
  search?: EventSearch
  /** It stands out. */
  enhanced?: boolean
}

const PICTURE_HEIGHT = { phone: 300, tablet: 500 }

/**
 * A row is drawn again when its item, its search or its enhanced flag is another one. The
 * comparison leaves out portal and onItemPress, so a row may go on with those of an earlier
 * drawing. It goes by identity: a changed event must be a new object to be seen. The hooks inside
 * can still redraw the row, as memo weighs props alone.
 */
export const EventListItem = memo(
  ({ item, portal, onItemPress, search, enhanced = false }: EventListItemProps) => {
    Css.use()
    useToday()
    const { name, primaryImage, eventId } = item
    const color = getEventColor()
    const isTablet = PlatformUtils.isTablet()
    // Each kind of device asks for one size only. If that one is lacking, the row becomes a plain
    // box, even if the other size is there.
    const picture = isTablet ? primaryImage?.largeImageUrl : primaryImage?.mediumImageUrl
    const height = isTablet ? PICTURE_HEIGHT.tablet : PICTURE_HEIGHT.phone
    // A row that stands out has the colour of events behind it, so its texts take the style for
    // pictures even when it has none.
    const isOnDark = !!picture || enhanced
    const textStyle = isOnDark ? overPicture.details : { color: Css.getDefaultForegroundColor() }
    // Both forms of the row use the same texts. Over a picture they are laid on its foot; in the
    // box they take part in the layout and give it its height.
    const texts = (
      <View style={picture ? styles.foot : undefined}>
        <PressTitle>
          <FontText type={picture ? Type.medium : Type.bold} style={[styles.name, textStyle]}>
            {name}
          </FontText>
        </PressTitle>
        <FontText style={textStyle}>{placeLine(item, search)}</FontText>
        <FontText style={textStyle}>{getClosestEventTimes(item, search?.startDate)}</FontText>
      </View>
    )
    // Inside the card the order counts: the shade lies over the picture and the texts over both.
    // The shade lets presses through to the area that opens the event.
    return (
      <PressArea
        onPress={() => onItemPress(item)}
        style={enhanced && [styles.enhanced, { backgroundColor: color }]}
      >
        {picture ? (
          <View style={[styles.card, { height }]}>
            <BlurImage image={picture} height={height} />
            <LinearGradient colors={SHADE} pointerEvents="none" style={StyleSheet.absoluteFill} />
            {texts}
          </View>
        ) : (
          <View style={styles.box}>{texts}</View>
        )}
        <FavoriteIcons
          item={item}
          idKey="eventId"
          manager={getVerticalsConfig().getEvents()}
          color={color}
          link={{ text: name, url: strings('share_event_url', { portal, id: eventId }) }}
          style={styles.icons}
        />
      </PressArea>
    )
  },
  (before, now) =>
    before.item === now.item && before.search === now.search && before.enhanced === now.enhanced,
)

/** Readers who have not searched yet get no distance. */
function placeLine(event: EventRecord, search?: EventSearch): string {
  // Each part may be missing. An event without a location gives no place at all, and the line then
  // holds the distance or nothing.
  const { locationName, city = '', state = '' } = event.location ?? {}
  // Without a last search this is undefined, and distanceTo is not called. The test below is for
  // undefined, not for zero, so an event at the very place still says "0.0 mi".
  const miles = getVerticalsConfig().getEvents().getLastSearch() && distanceTo(event, search)
  // Empty parts go before joining, so no separator stands alone: "Town Hall", no city, "IL" and
  // 3.24 miles give "Town Hall | IL | 3.2 mi".
  const place = [locationName, [city, state].filter(Boolean).join(', ')].filter(Boolean)
  return [...place, ...(miles === undefined ? [] : [`${miles.toFixed(1)} mi`])].join(' | ')
}

/**
 * The box leaves 90 free at its end, for the icons that are set in the upper corner there. The
 * card needs no such room, since its texts lie at the foot.
 */
const styles = StyleSheet.create({
  enhanced: { opacity: 0.9 },
  card: { margin: 5, borderRadius: 5, overflow: 'hidden' },
  foot: { position: 'absolute', start: 0, end: 0, bottom: 0, padding: 10 },
  box: {
    margin: 5,
    padding: 10,
    paddingEnd: 90,
    borderWidth: 0.5,
    borderRadius: 5,
    borderColor: colors.grey400,
  },
  name: { fontSize: 25 },
  icons: { top: 15, end: 10, bottom: undefined },
})
