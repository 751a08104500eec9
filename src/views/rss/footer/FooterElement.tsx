/** A button of the footer: a picture, its caption, or both. */
import { useEffect, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { EventRegister } from '../../../lib/core/EventRegister'
import type { DrawerItem } from '../../../lib/news/index/DrawerItem'
import { colors } from '../../../lib/utils/colors'
import { StringUtils } from '../../../lib/utils/StringUtils'
import { VelmoraButton } from '../../shared/buttons/VelmoraButton'
import { Css } from '../../shared/css/Css'
import { FontText } from '../../shared/css/FontText'
import { ImageIconChooser } from '../../shared/icon/ImageIconChooser'
import { useTextScale } from '../layouts/text/TextAutoMeasure'

type FooterElementProps = {
  item: DrawerItem
  index: number
  onItemClick?: (item: DrawerItem) => void
  backgroundColor: string
  foregroundColor?: string
  displayTextAlways?: boolean
  /** At first. */
  isActive?: boolean
}

/** Of its usual size, however large the device's letters are. */
const SMALLEST_CAPTION = 0.65

/**
 * Once mounted, a button keeps its own active state: the prop `isActive` only sets the start, and
 * later changes of it have no effect. An active button swaps its two colours, so its ground takes
 * `foregroundColor` while picture and caption take `backgroundColor`.
 */
export function FooterElement({
  item,
  onItemClick,
  backgroundColor,
  foregroundColor = colors.black,
  displayTextAlways = false,
  isActive: isActiveAtFirst = false,
}: FooterElementProps) {
  const { drawerItemKey, displayName, image } = item
  const [isActive, setActive] = useState(isActiveAtFirst)
  // Each mounted button hears every click event, so the one whose key matches turns on and the
  // others turn off. A press here only calls `onItemClick` and doesn't set the state itself.
  useEffect(() => {
    const listener = EventRegister.on('FOOTER_ITEM_CLICK', ({ screen }) =>
      setActive(screen === drawerItemKey),
    )
    // Without this, a listener for an old key would stay registered and go on setting the state by
    // that key.
    return () => EventRegister.rm(listener)
  }, [drawerItemKey])

  // The smallest font scale is divided by this: at 1.3 it becomes 0.65 / 1.3 = 0.5, so enlarged
  // letters may shrink further and end at the same smallest size.
  const scale = useTextScale()
  Css.use()
  // One object for all the wrappers and the icon, so that their style rules agree on whether the
  // button is active.
  const look = { cssKey: StringUtils.getKeyFromText(drawerItemKey), toggle: true, active: isActive }
  const iconStyle = Css.getStyleByCssClasses(['rss-footer-element-icon'], look)
  const color = isActive ? backgroundColor : foregroundColor
  // A picture can also come from the style sheet. The caption gives way only to the item's own
  // `image`, so a picture from the style sheet stands together with its caption.
  const hasPicture = !!(image || iconStyle.src)
  return (
    <Css classes={['rss-footer-element']} {...look}>
      <VelmoraButton
        aria-label={displayName}
        aria-current={isActive ? 'page' : undefined}
        style={[styles.element, isActive && { backgroundColor: foregroundColor }]}
        onPress={() => onItemClick?.(item)}
      >
        {hasPicture && (
          <ImageIconChooser
            style={[styles.picture, { color }, iconStyle]}
            source={typeof image === 'string' ? { uri: image, cache: 'reload' } : image}
            resizeMode="contain"
            tintColor={color}
          />
        )}
        {(!image || displayTextAlways) && (
          <Css classes={['rss-footer-element-text-parent']} {...look}>
            <View style={!hasPicture && styles.captionAlone}>
              <Css classes={['rss-footer-element-text']} {...look}>
                <FontText
                  numberOfLines={1}
                  ellipsizeMode="tail"
                  adjustsFontSizeToFit
                  minimumFontScale={SMALLEST_CAPTION / scale}
                  style={[styles.caption, { color }]}
                >
                  {displayName}
                </FontText>
              </Css>
            </View>
          </Css>
        )}
      </VelmoraButton>
    </Css>
  )
}

const styles = StyleSheet.create({
  element: { flex: 1, paddingHorizontal: 5, paddingTop: 5, paddingBottom: 3, alignItems: 'stretch' },
  picture: { flex: 1, marginBottom: 2, width: '100%' },
  /** Under a picture it has the height that its letters need, whatever their size. */
  captionAlone: { flex: 1, justifyContent: 'center' },
  caption: { textAlign: 'center' },
})
