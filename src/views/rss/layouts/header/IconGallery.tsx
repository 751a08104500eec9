/** Opens the pictures and films of an item. */
import { NavigationContext } from '@react-navigation/native'
import { useContext } from 'react'
import { type LayoutRectangle, type StyleProp, StyleSheet, type ViewStyle } from 'react-native'
import { strings } from '../../../../lib/core/Services'
import type { Navigator } from '../../../../lib/navigation/NavigationService'
import type { Article } from '../../../../lib/news/content/Article'
import { colors } from '../../../../lib/utils/colors'
import { VelmoraButton } from '../../../shared/buttons/VelmoraButton'
import { Css } from '../../../shared/css/Css'
import { ImageIconChooser } from '../../../shared/icon/ImageIconChooser'
import type { IconStyle } from '../../../shared/icon/VelmoraIcon'
import { galleryIcon } from './galleryIcon'
import { ICON, ICON_PADDING } from './iconMetrics'
import { doAction } from './tileActions'

/** The icons among which the item has it. */
export const PositionType = { tile: 'tile', article: 'article' } as const

type IconGalleryProps = {
  item: Article
  /**
   * Chooses which of the action's two gallery icons is asked for; the button does not move because
   * of it.
   */
  position?: keyof typeof PositionType
  /** It has a place of its own, and does not lie in the upper corner of what is around it. */
  inline?: boolean
  parentStyle?: StyleProp<ViewStyle>
  imageStyle?: IconStyle
  /**
   * Gets the button's frame as React Native measures it, relative to its parent.
   */
  onLayout?: (layout: LayoutRectangle) => void
  /** Of the screen around it, unless given. */
  navigation?: Navigator
}

export function IconGallery({
  item,
  position = PositionType.tile,
  inline = false,
  parentStyle,
  imageStyle,
  onLayout,
  navigation,
}: IconGalleryProps) {
  // Read from the context directly, because useNavigation throws where there is neither a screen
  // nor a navigation container. Here the value is then simply undefined.
  const ownScreen = useContext(NavigationContext)
  const { action } = item
  // An item without an action has neither icon, and so ends in the return below. That return has
  // to stay behind the hook, which must run in every render.
  const icon = position === PositionType.tile ? action?.getGalleryIcon() : action?.getFullscreenGalleryIcon()
  if (!icon) return null
  return (
    <Css classes={['icon-gallery-parent']}>
      <VelmoraButton
        aria-label={strings('action_open_gallery')}
        style={[styles.box, !inline && styles.floating, parentStyle]}
        onLayout={({ nativeEvent }) => onLayout?.(nativeEvent.layout)}
        onPress={() => doAction(icon, { tile: item, navigation: navigation ?? ownScreen })}
      >
        <Css classes={['icon-gallery']}>
          <ImageIconChooser
            source={icon.icon ? { uri: icon.icon } : galleryIcon}
            style={[styles.picture, imageStyle]}
          />
        </Css>
      </VelmoraButton>
    </Css>
  )
}

/**
 * The box is 30 + 2 * 5 = 40 points wide and high, and its padding of 5 leaves 30 for the picture,
 * so the area to press is larger than what is seen. With `end` instead of `right` the floating
 * button changes sides in languages written from right to left. The parent's styles come later in
 * the list and win over these.
 */
const styles = StyleSheet.create({
  box: { width: ICON + 2 * ICON_PADDING, height: ICON + 2 * ICON_PADDING, padding: ICON_PADDING },
  floating: { position: 'absolute', top: 0, end: 0 },
  /** White on white pictures too. */
  picture: {
    width: ICON,
    height: ICON,
    shadowColor: colors.grey1000,
    shadowOffset: { width: 0, height: 0 },
    shadowRadius: 5,
    shadowOpacity: 1,
  },
})
