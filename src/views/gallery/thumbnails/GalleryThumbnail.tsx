import { useEffect, useState } from 'react'
import { Pressable, StyleSheet } from 'react-native'
import { EventRegister } from '../../../lib/core/EventRegister'
import { colors } from '../../../lib/utils/colors'
import { StringUtils } from '../../../lib/utils/StringUtils'
import notAvailable from '../../shared/gallery-thumbnail-component/ic_not_available.png'
import { ImageComponent } from '../../shared/image/ImageComponent'
import { THUMBNAIL_MARGIN, thumbnailSize } from './thumbnailSize'

type GalleryThumbnailProps = {
  item: string
  index: number
  /** For those who don't see it. */
  label?: string
  /** At the start only; then the gallery tells it. */
  selected?: boolean
  onPress?: (item: string, index: number) => void
}

export function GalleryThumbnail({ item, index, label, selected = false, onPress }: GalleryThumbnailProps) {
  const [isSelected, setSelected] = useState(selected)
  useEffect(() => {
    const listener = EventRegister.on('GALLERY_THUMBNAIL_CLICK', shown => setSelected(shown.index === index))
    return () => EventRegister.rm(listener)
  }, [index])
  const [hasFailed, setFailed] = useState(false)
  const isPicture = StringUtils.isUrl(item) || StringUtils.isImageBase64(item)
  return (
    <Pressable
      role="button"
      aria-label={label}
      aria-selected={isSelected}
      style={[styles.frame, thumbnailSize(), isSelected && styles.selected]}
      onPress={() => onPress?.(item, index)}
    >
      <ImageComponent
        source={isPicture && !hasFailed ? item : notAvailable}
        resizeMode="contain"
        style={styles.picture}
        onError={() => setFailed(true)}
      />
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
})
