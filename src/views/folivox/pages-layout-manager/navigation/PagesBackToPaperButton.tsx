/** Leads from a special section back to the paper that it belongs to. */
import { StyleSheet } from 'react-native'
import { strings } from '../../../../lib/core/Services'
import { VelmoraButton } from '../../../shared/buttons/VelmoraButton'
import { ImageComponent } from '../../../shared/image/ImageComponent'
import { backToPaper } from '../icons/arrows'
import { NAVIGATION_BUTTON_WIDTH, NAVIGATION_ROUND_BUTTON_HEIGHT } from './sizes'

/**
 * The picture says nothing to a screen reader, so the label carries the meaning. PagesNavigation
 * draws this only while the close strip with the paper's name is not in use, so the two never
 * offer the same way out twice.
 */
export function PagesBackToPaperButton({ onPress }: { onPress: () => void }) {
  return (
    <VelmoraButton accessibilityLabel={strings('btn_close')} onPress={onPress} style={styles.place}>
      <ImageComponent source={backToPaper} resizeMode="contain" style={styles.image} />
    </VelmoraButton>
  )
}

/**
 * Absolute, so the button lies over the pages and shifts none of its siblings.
 */
const styles = StyleSheet.create({
  place: { position: 'absolute', top: 40 },
  image: { width: NAVIGATION_BUTTON_WIDTH, height: NAVIGATION_ROUND_BUTTON_HEIGHT, margin: 2 },
})
