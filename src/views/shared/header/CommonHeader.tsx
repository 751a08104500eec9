/**
 * What stands in the headers of the app's screens, slot by slot. Navigators put it together for each route and hand over
 * the route's properties.
 */
import { StackActions } from '@react-navigation/native'
import type { ReactNode } from 'react'
import { View } from 'react-native'
import { getRssIndex, strings } from '../../../lib/core/Services'
import { Toast } from '../../../lib/core/Toast'
import type { Navigator } from '../../../lib/navigation/NavigationService'
import { Type } from '../../../lib/style/fonts'
import { FileUtils } from '../../../lib/utils/FileUtils'
import { PlatformUtils } from '../../../lib/utils/PlatformUtils'
import { VelmoraPlatformUtils } from '../../../lib/utils/VelmoraPlatformUtils'
import { readWebAddress } from '../../../lib/utils/webAddress'
import { Css } from '../css/Css'
import { FontText } from '../css/FontText'
import { VelmoraIconType } from '../icon/VelmoraIcon'
import { shareLink } from '../links/shareLink'
import { getNavigationParams } from '../screen/NavigationBaseScreen'
import { velmoraSafeAreaFrame } from '../screen/SafeArea'
import { CustomButton, DrawerButton, HeaderButton, HomeButton, LayoutButton, SearchButton } from './buttons'
import { BUTTON_SIZE, BUTTON_SIZE_IOS_PHONE, pageButtonLook, sized, styles } from './headerStyles'
import { LogoImage } from './LogoImage'

/**
 * Read through `paramsOf` as a `Partial`, so a route may leave out each of these; the methods
 * below bring their own fallback or take absence for false.
 */
type HeaderParams = {
  isArchive: boolean
  isAccessibilityMode: boolean
  /** In the place of the logo. */
  screenTitle: string
  hideLogo: boolean
  backAccessibilityLabel: string
  /** Of the page that is shown. */
  url: string
  /**
   * On when a route doesn't mention it, unlike the share and print switches, which a route has to
   * set before their buttons show.
   */
  externalBrowserIsEnabled: boolean
  shareButtonIsEnabled: boolean
  printButtonIsEnabled: boolean
  openBrowserAccessibilityLabel: string
}

/** A route's properties, as its navigator hands them to a header. */
export type HeaderProps = { navigation?: Navigator; route?: { params?: object } }

/**
 * The methods reach one another through the constant's name and not through `this`, so a navigator
 * can take one out and pass it on as a plain function.
 */
export const CommonHeader = {
  // The general class comes first, because React Native lets later entries of a style array win.
  // With both flags set both variants apply, and the accessibility one has the last word. Flags
  // that are off leave `false` or `undefined`, which the filter drops.
  _getStyle(props: HeaderProps) {
    const { isArchive, isAccessibilityMode } = paramsOf(props)
    return [
      Css.getStyleByCssClasses(['navigation-header']),
      isArchive && Css.getStyleByCssClasses(['navigation-archive-header']),
      isAccessibilityMode && Css.getStyleByCssClasses(['navigation-accessibility-header']),
    ].filter(style => style !== false && style !== undefined)
  },

  // `hideLogo` is asked first, so it suppresses a title as well. An empty title counts as none and
  // gives the logo.
  _getLogo(props: HeaderProps = {}): ReactNode {
    const params = paramsOf(props)
    if (params.hideLogo) return null
    return params.screenTitle ? <Title {...params} /> : <Logo />
  },

  // A place is as large as a round button with its margins: 40 + 2 * 5 = 50, on an iPhone 30 + 2 *
  // 5 = 40. A slot without buttons thus keeps its width, and the centre does not shift. A count of
  // 0 gives a row without width.
  _getEmptyPlaceHolders(count = 1): ReactNode {
    const places = Array.from({ length: count }, (_, place) => place)
    return (
      <View style={styles.container}>
        {places.map(place => (
          <View key={place} style={sized(styles.placeHolder, styles.placeHolderIphone)} />
        ))}
      </View>
    )
  },

  /** The press leaves the screen at once, whatever the screen does on the back key. */
  _getHeaderLeftButtonsBackButtonOnly(props: HeaderProps, onPress?: () => void): ReactNode {
    // A caller's `onPress` replaces the pop altogether, so the caller then has to leave the
    // screen. Without a `navigation` the default press does nothing.
    const params = paramsOf(props)
    return (
      <HeaderButton
        {...pageButtonLook()}
        type={VelmoraIconType.MATERIAL_ICONS}
        name={PlatformUtils.isRTL() ? 'arrow-forward' : 'arrow-back'}
        cssClasses={iconClasses('back', params)}
        accessibilityLabel={params.backAccessibilityLabel ?? strings('btn_back')}
        onPress={onPress ?? (() => props.navigation?.dispatch(StackActions.pop()))}
      />
    )
  },

  /** Always as wide as two buttons. */
  _getRssHeaderLeftButtons({ navigation }: HeaderProps, hasSidebar = false): ReactNode {
    const { showDrawerButton, showHomeButton } = getRssIndex()
    // A sidebar rules the drawer button out even where the index asks for it. With a sidebar and
    // `showHomeButton` the sum below is 1 + 0, so one empty place joins the home button.
    const hasDrawerButton = !hasSidebar && showDrawerButton
    return (
      <View style={styles.container}>
        {hasDrawerButton && <DrawerButton navigation={navigation} />}
        {showHomeButton && <HomeButton navigation={navigation} />}
        {CommonHeader._getEmptyPlaceHolders(Number(!hasDrawerButton) + Number(!showHomeButton))}
      </View>
    )
  },

  // Needs no empty places, since the search button is there whatever the index says.
  _getRssHeaderRightButtons({ navigation }: HeaderProps): ReactNode {
    return (
      <View style={styles.container}>
        <SearchButton navigation={navigation} />
        {getRssIndex().needToShowLayoutButton() && <LayoutButton />}
        {customButtons(navigation)}
      </View>
    )
  },

  _getRssHeaderRightButtonsCustomOnly({ navigation }: HeaderProps): ReactNode {
    if (getRssIndex().actionBarItems.length === 0) return CommonHeader._getEmptyPlaceHolders()
    return <View style={styles.container}>{customButtons(navigation)}</View>
  },

  /** What can be done with the page that is shown. Its address can switch single buttons off. */
  _getSharedHeaderRightButton(props: HeaderProps): ReactNode {
    const params = paramsOf(props)
    const { url = '', externalBrowserIsEnabled = true, shareButtonIsEnabled, printButtonIsEnabled } = params
    // As it opens: many are typed by hand.
    const address = readWebAddress(url)?.url ?? url
    // Each entry carries its own condition, and the filter adds that there must be an address:
    // without a `url` even an enabled share button is dropped. The switches are looked for in
    // `url` as the route gave it, anywhere in the text, while the presses use `address`.
    const buttons = [
      {
        kind: 'browser',
        isShown: externalBrowserIsEnabled && !url.includes('disableBrowserButton'),
        type: VelmoraIconType.MATERIAL_COMMUNITY_ICONS,
        name: PlatformUtils.isIOS() ? 'apple-safari' : 'google-chrome',
        accessibilityLabel: params.openBrowserAccessibilityLabel ?? strings('label_open_browser'),
        onPress: () => VelmoraPlatformUtils.openURL(address),
      },
      {
        kind: 'share',
        isShown: shareButtonIsEnabled && !url.includes('disableShareButton'),
        type: VelmoraIconType.MATERIAL_ICONS,
        name: 'share',
        accessibilityLabel: strings('action_share'),
        onPress: () => shareLink({ url: address }),
      },
      {
        kind: 'print',
        isShown: printButtonIsEnabled && !url.includes('disablePrintButton'),
        type: VelmoraIconType.MATERIAL_ICONS,
        name: 'print',
        onPress: () => printPage(address),
      },
    ].filter(({ isShown }) => url && isShown)
    if (buttons.length === 0) return CommonHeader._getEmptyPlaceHolders()
    // `kind` and `isShown` are taken out so that only real button properties are spread. The
    // result is a bare array and not a row, hence the keys.
    return buttons.map(({ kind, isShown, ...button }) => (
      <HeaderButton key={kind} {...pageButtonLook()} {...button} cssClasses={iconClasses(kind, params)} />
    ))
  },
}

/**
 * The cast only satisfies the compiler. Nothing here checks the values at run time.
 */
function paramsOf(props: HeaderProps): Partial<HeaderParams> {
  return getNavigationParams<HeaderParams>(props as Parameters<typeof getNavigationParams<HeaderParams>>[0])
}

/**
 * Gives the general classes and then those of the variant. For `back` in the archive:
 * `navigation-icon`, `navigation-back-icon`, `navigation-archive-icon`,
 * `navigation-archive-back-icon`. The archive wins over accessibility mode. With neither,
 * `variant` is no string and adds nothing, whereas the empty string passes the test.
 */
function iconClasses(kind: string, { isArchive, isAccessibilityMode }: Partial<HeaderParams>): string[] {
  const variant = isArchive ? 'archive-' : isAccessibilityMode && 'accessibility-'
  return ['', variant].flatMap(of =>
    typeof of === 'string' ? [`navigation-${of}icon`, `navigation-${of}${kind}-icon`] : [],
  )
}

/**
 * The caption serves as the key, so two items of one action bar must not share a `displayName`.
 */
function customButtons(navigation?: Navigator): ReactNode {
  return getRssIndex().actionBarItems.map(item => (
    <CustomButton key={item.displayName} item={item} navigation={navigation} />
  ))
}

/** Pages of other sites can refuse it. */
function printPage(url: string): void {
  FileUtils.printFile(url, url).catch(() => Toast.show(strings('system_error')))
}

/**
 * Counts twice in `Logo`, as the shift and as a part of the width that is taken off, so both have
 * to use the same value.
 */
const leftInset = () => (PlatformUtils.isiPhone() ? 5 : 0)

function Title({ screenTitle, isArchive, isAccessibilityMode }: Partial<HeaderParams>) {
  const variant = isArchive
    ? 'navigation-archive-header-title'
    : isAccessibilityMode && 'navigation-accessibility-header-title'
  return (
    <View style={[styles.headerLogoParent, { flexDirection: 'row', left: leftInset() }]}>
      <Css classes={['navigation-header-title', variant]}>
        <FontText type={Type.bold} style={{ color: Css.getDefaultForegroundColor() }}>
          {screenTitle}
        </FontText>
      </Css>
    </View>
  )
}

function Logo() {
  const slot = PlatformUtils.isiPhone() ? BUTTON_SIZE_IOS_PHONE : BUTTON_SIZE
  // Keeps room for four buttons with their margins. A frame 400 wide leaves 400 - 4 * 50 = 200; on
  // an iPhone 390 wide it is 390 - 4 * 40 - 5 = 225.
  const width = (velmoraSafeAreaFrame()?.width ?? 0) - 4 * slot - leftInset()
  return (
    <View style={[styles.headerLogoParent, { left: leftInset(), alignSelf: 'stretch' }]}>
      <Css classes={['navigation-header-logo']}>
        <LogoImage style={{ flex: 1, width: '100%', maxWidth: width }} />
      </Css>
    </View>
  )
}
