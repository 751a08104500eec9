/*
 * Shows an item's film in the Dailymotion player, filling the room below the toolbar. The
 * gallery's `ref` goes straight to the player through `onRef`, with no handle of its own in
 * between.
 */
import { StyleSheet, View } from 'react-native'
import { colors } from '../../../lib/utils/colors'
import { DailymotionVideoPlayerComponent } from '../../rss/layouts/cards/DailymotionVideoPlayerComponent'
import type { FilmProps } from '../GalleryPager'
import { GALLERY_ITEM_HEIGHT } from '../layout'

export function GalleryVideoDailymotion({ item, ref }: FilmProps) {
  return (
    <View style={styles.film}>
      <DailymotionVideoPlayerComponent
        video={item}
        onRef={ref}
        progressColor={colors.white_transparent_135}
        style={styles.player}
      />
    </View>
  )
}

const styles = StyleSheet.create({
  film: { flex: 1, marginTop: GALLERY_ITEM_HEIGHT, alignItems: 'center', justifyContent: 'center' },
  player: { width: '100%', height: '100%' },
})
