/** The buttons of headers. A paper can give each its own look by its classes. */
import type { StyleProp, ViewStyle } from 'react-native'
import { LiveConfig } from '../../../lib/core/LiveConfig'
import { getRssIndex, getUserSettings, strings } from '../../../lib/core/Services'
import { NavigationService, type Navigator } from '../../../lib/navigation/NavigationService'
import type { DrawerItem } from '../../../lib/news/index/DrawerItem'
import { performNavigation } from '../../../lib/news/index/drawerActions'
import { NavigationUtils } from '../../../lib/news/index/NavigationUtils'
import type { ClassList } from '../../../lib/style/Look'
import { StringUtils } from '../../../lib/utils/StringUtils'
import { VelmoraButton } from '../buttons/VelmoraButton'
import { getAccentColor } from '../css/accentColor'
import { Css } from '../css/Css'
import { FontText } from '../css/FontText'
import { ImageIconChooser } from '../icon/ImageIconChooser'
import { type IconStyle, VelmoraIcon, VelmoraIconType } from '../icon/VelmoraIcon'
import { BUTTON_REACH, sized, styles } from './headerStyles'

type HeaderButtonProps = {
  /**
   * Also the key given to the outer `Css`, so another icon name changes which keyed styles can
   * match.
   */
  name: string
  /** The icon's family. */
  type: string
  /** Of the icon. */
  style?: IconStyle
  parentStyle?: StyleProp<ViewStyle>
  /** Of the icon. */
  cssClasses?: ClassList
  onPress?: () => void
  /** Without it the icon's name is read out. */
  accessibilityLabel?: string
}

/**
 * For the buttons of a page. `pageButtonLook` supplies `parentStyle` for the round surface and
 * `style` for the icon, and the caller adds classes and press.
 */
export function HeaderButton({
  name,
  type,
  style,
  parentStyle,
  cssClasses,
  accessibilityLabel = name,
  onPress,
}: HeaderButtonProps) {
  // `hitSlop` widens the touch area without moving the layout: a surface of 30 takes touches over
  // 30 + 2 * 7 = 44, one of 40 over 54.
  return (
    <Css classes={['navigation-button', 'navigation-button-parent']} cssKey={name}>
      <VelmoraButton
        accessibilityLabel={accessibilityLabel}
        hitSlop={BUTTON_REACH}
        onPress={onPress}
        style={parentStyle}
      >
        <Css classes={cssClasses}>
          <VelmoraIcon type={type} name={name} style={style} />
        </Css>
      </VelmoraButton>
    </Css>
  )
}

/**
 * Both are optional: `navigation` is handed on as it comes, and without a `backgroundColor` the
 * index's colour is taken.
 */
type NewsButtonProps = { navigation?: Navigator; backgroundColor?: string }

/** Opens the drawer, or closes it. */
export function DrawerButton(props: NewsButtonProps) {
  // Asks for the drawer's state at the press and not while rendering, so a button drawn before the
  // drawer moved still goes the right way.
  const toggle = () => {
    if (LiveConfig.isDrawerOpen()) NavigationService.drawer.close(props.navigation)
    else NavigationService.drawer.open(props.navigation)
  }
  // The caller's properties are spread first, so the fixed ones after them can't be overridden
  // from outside.
  return (
    <NewsButton
      {...props}
      kind="drawer"
      type={VelmoraIconType.MATERIAL_COMMUNITY_ICONS}
      name="menu"
      label={strings('str_categories')}
      onPress={toggle}
    />
  )
}

export function HomeButton(props: NewsButtonProps) {
  // Closes the drawer first, without asking whether it is open, and then changes the screen. The
  // search button keeps the same order.
  const goHome = () => {
    NavigationService.drawer.close(props.navigation)
    NavigationUtils.navigateToHome(props.navigation)
  }
  return (
    <NewsButton
      {...props}
      kind="home"
      type={VelmoraIconType.FONT_AWESOME}
      name="home"
      label={strings('home')}
      onPress={goHome}
    />
  )
}

export function SearchButton(props: NewsButtonProps) {
  const search = () => {
    NavigationService.drawer.close(props.navigation)
    NavigationService.default.navigate(props.navigation, 'search')
  }
  return (
    <NewsButton
      {...props}
      kind="search"
      type={VelmoraIconType.MATERIAL_ICONS}
      name="search"
      label={strings('btn_search')}
      onPress={search}
    />
  )
}

/**
 * `kind` goes into the class names, so `search` gives `rss-search-button` and
 * `rss-search-button-icon`. A new kind therefore needs classes of that pattern if a paper is to
 * style it.
 */
type NewsButtonLook = { kind: string; type: string; name: string; label: string; onPress: () => void }

/**
 * What the drawer, home and search buttons share. The default colour is read from the index at
 * each render, so a changed index shows at the next one. It steps in for `undefined` only, not for
 * `null`.
 */
function NewsButton({
  kind,
  type,
  name,
  label,
  onPress,
  backgroundColor = getRssIndex().buttonBackgroundColor,
}: NewsButtonProps & NewsButtonLook) {
  const isMenu = kind === 'drawer'
  // The menu button is 60 wide and starts 20 before its slot, so 40 of it stay inside, and its
  // icon has a start margin of 10 to sit nearer the middle of that part. On an iPhone only the
  // height shrinks, from 40 to 30, while the other buttons shrink in both directions.
  const button = isMenu
    ? sized(styles.menuButton, styles.menuButtonIphone)
    : sized(styles.button, styles.buttonIphone)
  const icon = isMenu ? sized(styles.menuIcon, styles.menuIconIphone) : sized(styles.icon, styles.iconIphone)
  return (
    <Css classes={['rss-button', `rss-${kind}-button`]}>
      <VelmoraButton
        onPress={onPress}
        accessibilityLabel={label}
        hitSlop={BUTTON_REACH}
        style={[button, { backgroundColor }]}
      >
        <Css classes={['rss-button-icon', `rss-${kind}-button-icon`]}>
          <VelmoraIcon type={type} name={name} style={[icon, { color: getAccentColor() }]} />
        </Css>
      </VelmoraButton>
    </Css>
  )
}

/** Shows the news in the next of the index's lists. */
export function LayoutButton({
  backgroundColor = getRssIndex().buttonBackgroundColor,
}: Pick<NewsButtonProps, 'backgroundColor'>) {
  // Changes a user setting instead of the screen, so it needs no `navigation`. It carries the
  // general class `rss-button` alone, without one for its kind. Whether it appears is decided by
  // `CommonHeader`, which asks the index.
  return (
    <Css classes={['rss-button']}>
      <VelmoraButton
        onPress={() => getUserSettings().toggleLayout()}
        accessibilityLabel={strings('toggle_layout')}
        hitSlop={BUTTON_REACH}
        style={[sized(styles.button, styles.buttonIphone), { backgroundColor }]}
      >
        <VelmoraIcon
          type={VelmoraIconType.MATERIAL_ICONS}
          name="view-module"
          style={[sized(styles.icon, styles.iconIphone), { color: getAccentColor() }]}
        />
      </VelmoraButton>
    </Css>
  )
}

/** Of its own size. */
const SMALLEST_CAPTION = 0.5

/** Does what the drawer's item does. */
export function CustomButton({ item, navigation }: { item: DrawerItem; navigation?: Navigator }) {
  const { displayName, image } = item
  // Derived from the caption and given to surface, icon and text alike, so styles for one button
  // can address all three. A changed caption changes the key too.
  const cssKey = StringUtils.getKeyFromText(displayName)
  // The theme's two colours swap roles here, because the button stands on the index's
  // `supportColor` and not on the theme's background. Icon and caption share the result.
  const color = Css.isDarkTheme() ? Css.getDefaultForegroundColor() : Css.getDefaultBackgroundColor()
  // An image given as text is an address and is loaded with `reload`, which passes over cached
  // copies; anything else goes through as a ready source. Without an image the caption has the
  // button to itself. It may shrink from 12 to 12 * 0.5 = 6 points to fit its two lines.
  return (
    <Css classes={['rss-button', 'rss-custom-action-bar-button']} cssKey={cssKey}>
      <VelmoraButton
        onPress={() => performNavigation(navigation, item)}
        style={[styles.customActionBarButton, { backgroundColor: getRssIndex().supportColor }]}
      >
        {image && (
          <Css classes={['rss-button-icon', 'rss-custom-action-bar-button-icon']} cssKey={cssKey}>
            <ImageIconChooser
              source={typeof image === 'string' ? { uri: image, cache: 'reload' } : image}
              resizeMode="contain"
              tintColor={color}
              style={{ height: 25 }}
            />
          </Css>
        )}
        <Css classes={['rss-button-icon-text', 'rss-custom-action-bar-button-text']} cssKey={cssKey}>
          <FontText
            numberOfLines={2}
            adjustsFontSizeToFit
            minimumFontScale={SMALLEST_CAPTION}
            style={[styles.customActionBarButtonText, { color }]}
          >
            {displayName}
          </FontText>
        </Css>
      </VelmoraButton>
    </Css>
  )
}
