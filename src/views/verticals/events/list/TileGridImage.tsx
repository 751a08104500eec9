/** One of the events that are shown off. */
import { StyleSheet, View } from 'react-native'
import { LinearGradient } from '../../../../host/gradient/LinearGradient'
import { Type } from '../../../../lib/style/fonts'
import { getClosestEventDate } from '../../../../lib/verticals/events/eventDates'
import type { EventRecord } from '../../../../lib/verticals/events/eventRecords'
import { getEventColor } from '../../../../lib/verticals/shared/services'
import { overPicture, SHADE } from '../../../rss/layouts/tiles/overPicture'
import { TileParent } from '../../../rss/layouts/tiles/TileParent'
import { PressArea, PressTitle } from '../../../shared/buttons/PressArea'
import { FontText } from '../../../shared/css/FontText'
import { ImageComponent } from '../../../shared/image/ImageComponent'

/**
 * A longer title is cut off after these lines, so that it cannot grow over the whole of a low
 * tile.
 */
const NUMBER_OF_TITLE_LINES = 3

type TileGridImageProps = { event: EventRecord; onEventPress: (id: string | number) => void }

/**
 * The tile has no size of its own: it fills what its parent gives it, and the strip sets the
 * height. A press hands on the id alone, not the event.
 */
export function TileGridImage({ event, onEventPress }: TileGridImageProps) {
  const { eventId, name, primaryImage } = event
  // Phones get the large picture too, unlike in the list. Without one, the colour given to
  // TileParent stays visible behind the texts.
  const image = primaryImage?.largeImageUrl
  // Later parts lie over earlier ones, so picture, shade and texts must keep this order. The first
  // two fill the tile without taking room in the layout.
  return (
    <TileParent bgColor={getEventColor()} hideBottomLine>
      <PressArea onPress={() => onEventPress(eventId)} style={styles.tile}>
        {image && (
          <>
            <ImageComponent source={image} resizeMode="cover" style={StyleSheet.absoluteFill} />
            <LinearGradient colors={SHADE} style={StyleSheet.absoluteFill} />
          </>
        )}
        <View style={styles.texts}>
          <PressTitle>
            <FontText
              type={Type.medium}
              numberOfLines={NUMBER_OF_TITLE_LINES}
              style={[styles.text, overPicture.details]}
            >
              {name}
            </FontText>
          </PressTitle>
          <FontText numberOfLines={1} style={[styles.text, overPicture.details]}>
            {getClosestEventDate(event)}
          </FontText>
        </View>
      </PressArea>
    </TileParent>
  )
}

/**
 * "flex-end" pushes the texts to the foot of the tile, where they stay whether the title has one
 * line or three.
 */
const styles = StyleSheet.create({
  tile: { flex: 1, justifyContent: 'flex-end' },
  texts: { padding: 5 },
  text: { fontSize: 14 },
})
