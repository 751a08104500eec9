/*
 * Draws one picture of a strip as a button and frames it in white while it is the one shown. A
 * press only hands the item and its index to the owner. The frame changes when
 * GALLERY_THUMBNAIL_CLICK comes with an index: the thumbnail with that index lights up and the
 * others go dark, so they need not know of each other.
 */
import { useEffect, useState } from 'react'
import { Pressable, StyleSheet, View } from 'react-native'
import { EventRegister } from '../../../lib/core/EventRegister'
import { colors } from '../../../lib/utils/colors'
import { StringUtils } from '../../../lib/utils/StringUtils'
import notAvailable from '../../shared/gallery-thumbnail-component/ic_not_available.png'
import { VelmoraIcon, VelmoraIconType } from '../../shared/icon/VelmoraIcon'
import { ImageComponent } from '../../shared/image/ImageComponent'
import { THUMBNAIL_MARGIN, thumbnailSize } from './thumbnailSize'

type GalleryThumbnailProps = {
  item: string
  index: number
  isFilm?: boolean
  /** For those who don't see it. */
  label?: string
  /** At the start only; then the gallery tells it. */
  selected?: boolean
  onPress?: (item: string, index: number) => void
}

/** Of any server, also one with a port. What stands for a film can be markup. */
const ADDRESS = /^https?:\/\/\S+$/i

export function GalleryThumbnail({
  item,
  index,
  isFilm = false,
  label,
  selected = false,
  onPress,
}: GalleryThumbnailProps) {
  const [isSelected, setSelected] = useState(selected)
  useEffect(() => {
    // The listener keeps the index that it was made with. Without `index` among the dependencies,
    // a thumbnail that is given another place would go on answering for its old one.
    const listener = EventRegister.on('GALLERY_THUMBNAIL_CLICK', shown => setSelected(shown.index === index))
    return () => EventRegister.rm(listener)
  }, [index])
  const isPicture = ADDRESS.test(item) || StringUtils.isImageBase64(item)
  // True from the start for what can't be loaded, so the substitute picture shows at once; a film
  // gets only its play sign. A failed picture stays mounted on top of the substitute, as only its
  // own `onLoad` can set this back to false.
  const [isMissing, setMissing] = useState(!isPicture)
  return (
    <Pressable
      role="button"
      aria-label={label}
      aria-selected={isSelected}
      style={[styles.frame, thumbnailSize(), isSelected && styles.selected]}
      onPress={() => onPress?.(item, index)}
    >
      {isMissing && !isFilm && (
        <ImageComponent source={notAvailable} resizeMode="contain" style={styles.picture} />
      )}
      {/* It may still come, once there is a network again. */}
      {isPicture && (
        <ImageComponent
          source={item}
          resizeMode="contain"
          style={isMissing ? styles.missing : styles.picture}
          onLoad={() => setMissing(false)}
          onError={() => setMissing(true)}
        />
      )}
      {isFilm && (
        <View style={styles.film}>
          <VelmoraIcon type={VelmoraIconType.FONT_AWESOME} name="play-circle" style={styles.play} />
        </View>
      )}
    </Pressable>
  )
}

const styles = StyleSheet.create({
  frame: {
    margin: THUMBNAIL_MARGIN,
    padding: 3,
    borderWidth: 2,
    borderRadius: 5,
    borderColor: colors.transparent,
  },
  selected: { borderColor: colors.white },
  picture: { flex: 1 },
  missing: { position: 'absolute', inset: 0 },
  film: { position: 'absolute', inset: 0, alignItems: 'center', justifyContent: 'center' },
  play: { fontSize: 36, color: colors.white },
})
