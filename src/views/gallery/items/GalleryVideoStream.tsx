/** A film of the paper's own. */
import { type Ref, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { VideoPlayer, type VideoPlayerHandle } from '../../../host/video/VideoPlayer'
import { strings } from '../../../lib/core/Services'
import type { GalleryItem } from '../../../lib/store/model/GalleryItem'
import { colors } from '../../../lib/utils/colors'
import { EmptyComponent } from '../../shared/input/EmptyComponent'
import { GALLERY_ITEM_HEIGHT } from '../layout'

/**
 * `ref` reaches the player itself, so it holds nothing while the message of a failure is shown.
 */
type GalleryVideoStreamProps = { item: GalleryItem; ref?: Ref<VideoPlayerHandle> }

export function GalleryVideoStream({ item, ref }: GalleryVideoStreamProps) {
  // A failure replaces the player with a message. Pressing that clears the flag, which mounts a
  // new player that tries the same address again.
  const [hasFailed, setFailed] = useState(false)
  if (hasFailed)
    return (
      <View style={styles.film}>
        <EmptyComponent
          message={`${strings('system_error')}\n\n${strings('retry')}`}
          color={colors.white}
          onPress={() => setFailed(false)}
        />
      </View>
    )
  return (
    <VideoPlayer
      ref={ref}
      url={item.url}
      label={item.title || item.caption}
      onError={() => setFailed(true)}
      style={styles.film}
    />
  )
}

/**
 * Used for the player and the message alike, so both begin 50 below the top, clear of the toolbar.
 */
const styles = StyleSheet.create({ film: { flex: 1, marginTop: GALLERY_ITEM_HEIGHT } })
