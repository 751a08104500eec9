/** A film that plays outside the app. */
import { StyleSheet, View } from 'react-native'
import { strings } from '../../../lib/core/Services'
import type { GalleryItem } from '../../../lib/store/model/GalleryItem'
import { colors } from '../../../lib/utils/colors'
import { VelmoraPlatformUtils } from '../../../lib/utils/VelmoraPlatformUtils'
import { VelmoraButton } from '../../shared/buttons/VelmoraButton'
import { Css } from '../../shared/css/Css'
import { ImageIconChooser } from '../../shared/icon/ImageIconChooser'
import { VelmoraIconType } from '../../shared/icon/VelmoraIcon'
import { ImageComponent } from '../../shared/image/ImageComponent'

/**
 * Nothing plays here: a press hands the item's address to the platform. The thumbnail is just a
 * backdrop, and without one the play button stands alone.
 */
export function GalleryVideoLink({ item }: { item: GalleryItem }) {
  return (
    <Css classes={['gallery-video-link-parent']}>
      <View style={styles.film}>
        {item.thumbnail ? (
          <Css classes={['gallery-video-link-image']}>
            <ImageComponent source={item.thumbnail} resizeMode="contain" style={styles.preview} />
          </Css>
        ) : null}
        <VelmoraButton
          aria-label={strings('action_open_link')}
          onPress={() => void VelmoraPlatformUtils.openURL(item.url)}
        >
          <Css classes={['gallery-video-link-play-icon']}>
            <ImageIconChooser type={VelmoraIconType.FONT_AWESOME} name="play-circle" style={styles.play} />
          </Css>
        </VelmoraButton>
      </View>
    </Css>
  )
}

/**
 * The preview is taken out of the flow and fills the whole area, so it doesn't push the button
 * from the middle. The button comes after it in the tree and therefore lies on top, where it can
 * be pressed.
 */
const styles = StyleSheet.create({
  film: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  preview: { position: 'absolute', inset: 0 },
  play: { fontSize: 80, color: colors.white },
})
