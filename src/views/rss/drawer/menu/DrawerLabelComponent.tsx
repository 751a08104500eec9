/** What a row of the menu shows: its picture, its name, and the sign that it can be folded. */
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native'
import { strings } from '../../../../lib/core/Services'
import type { DrawerItem } from '../../../../lib/news/index/DrawerItem'
import type { ClassStyle } from '../../../../lib/style/classTable'
import { Type } from '../../../../lib/style/fonts'
import { StringUtils } from '../../../../lib/utils/StringUtils'
import { VelmoraButton } from '../../../shared/buttons/VelmoraButton'
import { Css } from '../../../shared/css/Css'
import { FontText, type FontTextStyle } from '../../../shared/css/FontText'
import { ImageIconChooser } from '../../../shared/icon/ImageIconChooser'
import { type IconStyle, VelmoraIcon, VelmoraIconType } from '../../../shared/icon/VelmoraIcon'
import { DRAWER_IMAGE_SIZE } from '../../layouts/rssBaseStyle'
import { getStyle } from './labelStyles'

type DrawerLabelProps = {
  item: DrawerItem
  focused: boolean
  newLayout: boolean
  accordion: boolean
  /** Nothing for a heading with nothing beneath it. */
  onPress?: () => void
  /**
   * Present only when the row has children to fold. For a heading `Scene` passes the very same
   * function as `onPress`, and the label relies on that to tell the two cases apart.
   */
  onAccordionPress?: () => void
}

type GetParent = (item: DrawerItem) => DrawerItem | undefined

/** Whoever is folded hides all that lies beneath, however deep. */
export function isVisible(item: DrawerItem, getParent: GetParent): boolean {
  // The recursion asks this of the ancestors too, so an item that is never shown also takes
  // everything beneath it out of the menu.
  if (item.neverShowInDrawer) return false
  // Only the ancestors' `collapse` counts, so a folded row itself stays in view. If A is folded, B
  // beneath it open and C beneath B, then C passes B's own check, but the call for B finds A
  // folded and C is hidden. The chain of parents must come to an end.
  const parent = getParent(item)
  return !parent || (!parent.collapse && isVisible(parent, getParent))
}

/** The sign can be pressed apart from the row, so it lies beside the row's button, not in it. */
export function DrawerLabelComponent({
  item,
  focused,
  newLayout,
  onPress,
  onAccordionPress,
}: DrawerLabelProps) {
  const { style, imageStyle, imageTint, textStyle, chevronStyle } = getStyle(item, focused, newLayout)
  // One key and one active state for all parts of the row, so that their style classes are looked
  // up alike. A missing or empty `cssKey` falls back to a key made from `drawerItemKey`.
  const look: RowLook = {
    cssKey: item.cssKey || StringUtils.getKeyFromText(item.drawerItemKey),
    toggle: true,
    active: focused,
  }
  const rowStyle = Css.getStyleObjByCssClasses(['drawer-item-parent'], look)
  // A height from the style class wins over the one of the layout. It has to be a number because
  // the icon calculates its padding from it, and it comes last in the row's style so that row and
  // icon agree.
  const height = Number(rowStyle.height ?? style.height)
  // Compares the functions themselves: they are the same only when a press on the row folds. Both
  // can also be missing, but then neither button is drawn and the result has no effect.
  const isFolding = onPress === onAccordionPress
  return (
    <View style={[styles.labelParent, style, rowStyle as ViewStyle, { height }]}>
      {onPress && (
        <VelmoraButton
          aria-label={item.displayName}
          aria-current={focused ? 'page' : undefined}
          aria-expanded={isFolding ? !item.collapse : undefined}
          onPress={onPress}
          style={StyleSheet.absoluteFill}
        />
      )}
      <DrawerLabelIconComponent
        icon={item.image}
        size={height}
        tint={imageTint}
        style={imageStyle}
        look={look}
      />
      <DrawerLabelTextComponent item={item} style={textStyle} look={look} />
      {onAccordionPress && (
        <DrawerLabelChevronComponent
          item={item}
          onAccordionPress={onAccordionPress}
          isSecond={isFolding}
          style={chevronStyle}
          look={look}
        />
      )}
    </View>
  )
}

type RowLook = { cssKey: string; toggle: true; active: boolean }

type DrawerLabelIconProps = {
  icon?: DrawerItem['image']
  /** Of the row. */
  size: number
  style?: StyleProp<ViewStyle>
  /**
   * `getStyle` sets it only for the highlighted row of the compact look outside dark themes.
   */
  tint?: string
  look: RowLook
}

function DrawerLabelIconComponent({ icon, size, style, tint, look }: DrawerLabelIconProps) {
  const iconStyle = Css.getStyleObjByCssClasses(['drawer-item-icon'], look)
  // The picture may come from the item or from the `src` of the style class. With neither, the
  // whole box is left out, so the text moves up to the row's start.
  if (!icon && iconStyle.src === undefined) return null
  // An address in a string is wrapped with its size and a request to load it afresh. Other kinds
  // of image go on unchanged, and so does a missing one, where the style class supplies the
  // picture.
  const source =
    typeof icon === 'string'
      ? { uri: icon, cache: 'reload' as const, width: DRAWER_IMAGE_SIZE, height: DRAWER_IMAGE_SIZE }
      : icon
  // Centres the picture in the row. If the picture were 30 high, a row of 50 would get 10 above
  // and below, while a row of 20 would get 0 instead of -5.
  const paddingVertical = Math.max((size - DRAWER_IMAGE_SIZE) / 2, 0)
  return (
    <Css classes={['drawer-item-icon-parent']} {...look}>
      <View pointerEvents="none" style={[{ maxWidth: size, height: size, paddingVertical }, style]}>
        <ImageIconChooser
          source={source}
          resizeMode="contain"
          tintColor={tint}
          style={[styles.icon, iconStyle as IconStyle]}
        />
      </View>
    </Css>
  )
}

type DrawerLabelTextProps = { item: DrawerItem; style: FontTextStyle; look: RowLook }

/**
 * `isBold` is compared with the string '1', so any other value, or none, gives the regular weight.
 * The capitals of a section are only a matter of style; `displayName` stays as it is.
 */
function DrawerLabelTextComponent({ item, style, look }: DrawerLabelTextProps) {
  return (
    <Css classes={['drawer-item-text']} {...look}>
      <FontText
        aria-hidden
        type={item.isBold === '1' ? Type.bold : Type.regular}
        numberOfLines={1}
        style={[styles.text, style, item.type === 'section' && { textTransform: 'uppercase' }]}
      >
        {item.displayName}
      </FontText>
    </Css>
  )
}

type DrawerLabelChevronProps = {
  item: DrawerItem
  onAccordionPress: () => void
  /** The row itself does the same. */
  isSecond: boolean
  style: ClassStyle
  look: RowLook
}

/**
 * Where the row folds too, this button would be a second one for the same thing. It is then kept
 * from screen readers and from the keyboard's focus, but a finger can still press it.
 */
function DrawerLabelChevronComponent({
  item,
  onAccordionPress,
  isSecond,
  style,
  look,
}: DrawerLabelChevronProps) {
  return (
    <Css classes={['drawer-item-chevron-parent']} {...look}>
      <VelmoraButton
        aria-label={`${strings('toggle')} ${item.displayName}`}
        aria-expanded={!item.collapse}
        aria-hidden={isSecond}
        focusable={!isSecond}
        onPress={onAccordionPress}
        style={styles.chevron}
      >
        <Css classes={['drawer-item-chevron']} {...look}>
          <VelmoraIcon
            type={VelmoraIconType.MATERIAL_COMMUNITY_ICONS}
            name={item.collapse ? 'chevron-down' : 'chevron-up'}
            style={style}
          />
        </Css>
      </VelmoraButton>
    </Css>
  )
}

/**
 * The row's button is drawn first and fills the row, so icon and text lie on top of it. Both must
 * let presses through, or the row would react only in the gaps between them.
 */
const styles = StyleSheet.create({
  labelParent: { width: '100%', flexDirection: 'row', justifyContent: 'flex-start', alignItems: 'center' },
  icon: { width: DRAWER_IMAGE_SIZE, height: DRAWER_IMAGE_SIZE, backgroundColor: 'transparent' },
  text: { flex: 1, pointerEvents: 'none' },
  chevron: { alignSelf: 'stretch', justifyContent: 'center', paddingHorizontal: 10 },
})
