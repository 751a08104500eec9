/** A film of the paper's own. */
import type { Ref } from 'react'
import { StyleSheet } from 'react-native'
import { VideoPlayer, type VideoPlayerHandle } from '../../../host/video/VideoPlayer'
import type { GalleryItem } from '../../folivox/article/gallery/GalleryItem'
import { GALLERY_ITEM_HEIGHT } from '../layout'

type GalleryVideoStreamProps = { item: GalleryItem; ref?: Ref<VideoPlayerHandle> }

export function GalleryVideoStream({ item, ref }: GalleryVideoStreamProps) {
  return <VideoPlayer ref={ref} url={item.url} label={item.title || item.caption} style={styles.film} />
}

const styles = StyleSheet.create({ film: { flex: 1, marginVertical: GALLERY_ITEM_HEIGHT } })
