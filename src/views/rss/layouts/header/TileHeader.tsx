/** The line of a tile or card that says how old the item is and where it belongs, with the item's own buttons at its end. */
import { NavigationContext } from '@react-navigation/native'
import { useContext, useState } from 'react'
import { type LayoutRectangle, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native'
import { getRSSActivePSetup } from '../../../../lib/core/Services'
import type { Navigator } from '../../../../lib/navigation/NavigationService'
import type { Article } from '../../../../lib/news/content/Article'
import type { ItemAction } from '../../../../lib/news/content/itemActions'
import type { ClassStyle } from '../../../../lib/style/classTable'
import { colors } from '../../../../lib/utils/colors'
import { getAccentColor } from '../../../shared/css/accentColor'
import { Css } from '../../../shared/css/Css'
import { ImageComponent } from '../../../shared/image/ImageComponent'
import { useRedrawAfter } from '../../../shared/useRedrawAfter'
import { IconGallery } from './IconGallery'
import { IconTile, iconRowWidth, type TileIcon } from './IconTile'
import { ICON, ICON_SIZE, MARGIN } from './iconMetrics'
import { type LayoutKey, TileHeaderText } from './TileHeaderText'
import { TilePremiumIcon } from './TilePremiumIcon'
import { doAction, getIconAction, getTitleAction } from './tileActions'

type TileHeaderProps = {
  item: Article
  /**
   * Only passed on to the text, where it becomes part of the class names.
   */
  cssLayoutKey: LayoutKey
  /** The gallery's button, or those of all other actions. */
  iconType?: 'gallery' | 'others'
  /** For so many icons. */
  availableSpace?: number
  isTablet?: boolean
  parentStyle?: StyleProp<ViewStyle>
  textStyle?: StyleProp<ClassStyle>
  textContainerStyle?: StyleProp<ClassStyle>
  iconsStyle?: StyleProp<ViewStyle>
  onLayout?: (layout: LayoutRectangle) => void
  /** Of the screen around it, unless given. */
  navigation?: Navigator
}

export function TileHeader({
  item,
  cssLayoutKey,
  iconType = 'others',
  isTablet = false,
  availableSpace: space = isTablet ? 2 : 1,
  parentStyle,
  textStyle,
  textContainerStyle,
  iconsStyle,
  onLayout,
  navigation,
}: TileHeaderProps) {
  // Serves the action buttons when no navigation is given; the gallery's button looks up its own
  // in the same way.
  const ownScreen = useContext(NavigationContext)
  // Kept from the first render, as IconTile also decides only once whether to fold. Both then go
  // on reckoning with the same number.
  const [availableSpace] = useState(space)
  // The save button's title is worked out in this render and depends on whether the item is saved,
  // so the header must be drawn again after these events. The icon itself listens on its own.
  useRedrawAfter('TOGGLE_FAVORITE', 'CLEAR_FAVORITES')
  const icons = item.action?.getTileIcons() ?? []
  // A category counts unless it is hidden, and a gallery icon counts for either icon type. When
  // nothing is left the header takes no height at all, and onLayout is not called.
  const isEmpty =
    !item.date &&
    item.hideCategory &&
    !item.isPremiumArticle &&
    !item.action?.getGalleryIcon() &&
    icons.length === 0
  if (isEmpty) return null

  // Ties each action to this item and screen, so that IconTile needs to know nothing of articles
  // or navigation.
  const buttons = icons.map(
    (icon): TileIcon<Article> => ({
      title: getTitleAction(icon, { tile: item }),
      component: style => drawIcon(icon, item, style),
      onPress: tile => doAction(icon, { tile, navigation: navigation ?? ownScreen }),
    }),
  )
  // The row of icons is absolute and takes no width by itself, so the text must keep clear of it.
  // Three icons in a space of 2 need 2 * 30 + 2 * 5 = 70 points; without icons the margins of 10
  // remain. The gallery's button stands in the line and makes its own room.
  const iconsWidth = iconType === 'gallery' ? 0 : iconRowWidth(icons.length, availableSpace)
  return (
    <View
      style={[styles.header, parentStyle]}
      onLayout={onLayout && (({ nativeEvent }) => onLayout(nativeEvent.layout))}
    >
      <View style={[styles.start, { marginEnd: iconsWidth }]}>
        <TilePremiumIcon show={item.isPremiumArticle} url={getRSSActivePSetup().premiumIconURL} />
        <TileHeaderText {...{ item, cssLayoutKey, textStyle, textContainerStyle }} />
      </View>
      <Css classes={['tile-header-right-icons-container']} cssKey={iconType}>
        <View>
          {iconType === 'gallery' ? (
            <IconGallery inline item={item} navigation={navigation} />
          ) : (
            <IconTile
              border
              item={item}
              icons={buttons}
              tintColor={getAccentColor()}
              availableSpace={availableSpace}
              parentStyle={iconsStyle}
            />
          )}
        </View>
      </Css>
    </View>
  )
}

/**
 * A picture that the action brings along goes before the icon of the font. It keeps its own
 * colours, since the style with the tint is used only for the other kind.
 */
function drawIcon(icon: ItemAction, tile: Article, style: Parameters<TileIcon<Article>['component']>[0]) {
  if (icon.icon) return <ImageComponent source={icon.icon} resizeMode="contain" style={styles.picture} />
  return getIconAction(icon, { tile, style, size: ICON_SIZE })
}

/**
 * The line is 30 + 2 * 5 = 40 points high. An absolute row leaves the View around it without
 * height, unless a class gives it one, and `alignItems` puts that View in the middle of the line.
 * The row's offset of minus 15 then centres its 30 points there.
 */
const styles = StyleSheet.create({
  header: {
    flexDirection: 'row',
    height: ICON + 2 * MARGIN,
    alignItems: 'center',
    justifyContent: 'space-between',
    backgroundColor: colors.transparent,
  },
  start: { flex: 1, flexDirection: 'row' },
  picture: { width: ICON_SIZE, height: ICON_SIZE },
})
