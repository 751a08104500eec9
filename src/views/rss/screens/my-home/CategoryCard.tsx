/** A category to choose, with a picture of its news. It is grey until it is chosen. */
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native'
import { getRssIndex, strings } from '../../../../lib/core/Services'
import type { ClassStyle } from '../../../../lib/style/classTable'
import { ColorUtils } from '../../../../lib/utils/ColorUtils'
import { colors } from '../../../../lib/utils/colors'
import { PlatformUtils } from '../../../../lib/utils/PlatformUtils'
import { VelmoraCheckBox } from '../../../settings/rows/VelmoraCheckBox'
import { Css } from '../../../shared/css/Css'
import { FontText } from '../../../shared/css/FontText'
import { FILTERS } from '../../../shared/image/colorFilters'
import { ImageComponent } from '../../../shared/image/ImageComponent'
import { BlurImage } from '../../layouts/pictures/BlurImage'
import { usePictureSize } from '../../layouts/pictures/usePictureSize'
import { Chevron } from './Chevron'
import type { CategoryItem } from './mergeCategories'
import { Separator, TouchArea } from './rowParts'

/**
 * Fallback heights, used when the paper's styles name none for the picture or the line.
 * usualHeight picks one of the three.
 */
export const IMAGE_HEIGHT_PHONE = 140
export const IMAGE_HEIGHT_TABLET = 210
export const IMAGE_HEIGHT_TABLET_LARGE = 250

type CategoryCardProps = {
  item: CategoryItem
  label: string
  /**
   * The category's own tick, which fills the box. The picture's colour follows hasColor instead,
   * so a card can be in colour with an empty box when only something beneath it is chosen.
   */
  isSelected: boolean
  /** It is chosen, or something beneath it. */
  hasColor: boolean
  isExpanded: boolean
  onPress: () => void
  /**
   * Reached through the chevron alone, which is there only if the item has children.
   */
  onToggle: () => void
}

/**
 * The layers are drawn in order, so each lies above the one before it. The touch area covers the
 * picture and its overlay. The content above it has pointerEvents "box-none" and its texts have
 * "none", so a press on them falls through to the touch area, while the check box takes its own.
 * The chevron comes last, or the touch area would lie over it and folding would tick the category.
 */
export function CategoryCard({
  item,
  label,
  isSelected,
  hasColor,
  isExpanded,
  onPress,
  onToggle,
}: CategoryCardProps) {
  const lineStyle = Css.getStyleObjByCssClasses(['my-home-config-line-parent'])
  const imageStyle = Css.getStyleObjByCssClasses(['my-home-config-image', 'my-home-config-line-parent-image'])
  // The picture's class wins over the line's, and the line's over the device: 180 for the picture
  // and 160 for the line give 180. It has to come out as a plain number, because Picture
  // calculates its place from it.
  const height = Number(imageStyle.height ?? lineStyle.height ?? usualHeight())
  return (
    <>
      <View style={[styles.card, lineStyle as ViewStyle, { height }]}>
        <Picture
          item={item}
          height={height}
          style={[imageStyle, !hasColor && { filters: [{ filter: FILTERS.GRAYSCALE }] }]}
        />
        <Css classes={['my-home-config-line-parent-overlay']}>
          <View style={styles.overlay} />
        </Css>
        <TouchArea onPress={onPress} />
        <Css classes={['my-home-config-line-parent-content']}>
          <View pointerEvents="box-none" style={styles.content}>
            <VelmoraCheckBox
              checked={isSelected}
              onPress={onPress}
              aria-label={label}
              style={styles.checkBox}
              {...checkBoxLook()}
            />
            <View pointerEvents="none" style={styles.texts}>
              <Css classes={['my-home-config-line-parent-title']}>
                <FontText numberOfLines={1} adjustsFontSizeToFit style={[styles.text, styles.title]}>
                  {label}
                </FontText>
              </Css>
              <Css classes={['my-home-config-line-parent-counter']}>
                <FontText style={[styles.text, styles.counter]}>
                  {strings('article_count', { count: item.articlesCount })}
                </FontText>
              </Css>
            </View>
          </View>
        </Css>
        {item.hasChildren && (
          <Chevron label={label} color={colors.white} isExpanded={isExpanded} onToggle={onToggle} />
        )}
      </View>
      <Separator />
    </>
  )
}

/**
 * 140 on a phone, 210 on a tablet and 250 on the large iPad, which is asked about only once the
 * device is known to be a tablet.
 */
function usualHeight(): number {
  if (!PlatformUtils.isTablet()) return IMAGE_HEIGHT_PHONE
  return PlatformUtils.isiPadPro12dot9() ? IMAGE_HEIGHT_TABLET_LARGE : IMAGE_HEIGHT_TABLET
}

type PictureProps = { item: CategoryItem; height: number; style: StyleProp<ClassStyle> }

/** A wide one fills the card, which shows it from somewhat below its upper edge. */
function Picture({ item: { image = '' }, height, style }: PictureProps) {
  const size = usePictureSize(image)
  // Without a size there is no ratio to lay the picture out by, so a plain ground fills the card.
  if (!size) return <View style={styles.ground} />
  const { width: pictureWidth, height: pictureHeight } = size
  // A square picture counts as a tall one here.
  if (pictureWidth <= pictureHeight) {
    return (
      <View style={styles.picture}>
        <BlurImage image={image} height={height} style={style} />
      </View>
    )
  }
  // With a height of 210 the picture starts at -70 and is at least 280 high, so it still reaches
  // the lower edge: -70 + 280 = 210. The card cuts off what sticks out. The 'auto' height has to
  // come last in the style list, since the picture's class may bring a height that would override
  // the ratio.
  const place = { top: -height / 3, minHeight: (height * 4) / 3, aspectRatio: pictureWidth / pictureHeight }
  return (
    <ImageComponent
      source={image}
      resizeMode="cover"
      style={[styles.picture, style, place, { height: 'auto' }]}
    />
  )
}

function checkBoxLook() {
  const { supportColor = colors.black } = getRssIndex()
  const isDark = Css.isDarkTheme()
  // A clear support colour gives way to the theme's background in the dark. The tick then takes
  // the theme's foreground, whereas in the light theme its colour is worked out from the support
  // colour.
  const fill =
    isDark && ColorUtils.isClearColor(supportColor) ? Css.getDefaultBackgroundColor() : supportColor
  return {
    checkedStyle: { borderColor: fill, backgroundColor: fill },
    checkStyle: {
      color: isDark ? Css.getDefaultForegroundColor() : ColorUtils.determineTextColor(supportColor),
    },
  }
}

/**
 * The texts end 62 before the edge because the check box takes as much at the start: 16 + 30 + 16.
 * That keeps them in the middle of the card.
 */
const styles = StyleSheet.create({
  card: { overflow: 'hidden' },
  picture: { position: 'absolute', width: '100%' },
  ground: { ...StyleSheet.absoluteFill, backgroundColor: colors.details },
  overlay: { ...StyleSheet.absoluteFill, backgroundColor: colors.transparent1200 },
  content: { flex: 1, flexDirection: 'row', alignItems: 'center' },
  checkBox: { width: 30, height: 30, margin: 16 },
  texts: { flex: 1, alignItems: 'center', marginEnd: 62 },
  text: { color: colors.white, textShadowColor: colors.black, textShadowRadius: 5 },
  title: { fontSize: 30 },
  counter: { fontSize: 18 },
})
