/** What a reader can do with a picture that stands for a link, such as a QR code. */
import type { StyleProp, TextStyle, ViewStyle } from 'react-native'
import { strings } from '../../../../lib/core/Services'
import { PlatformUtils } from '../../../../lib/utils/PlatformUtils'
import { VelmoraPlatformUtils } from '../../../../lib/utils/VelmoraPlatformUtils'
import { Css } from '../../../shared/css/Css'
import { VelmoraIcon, VelmoraIconType } from '../../../shared/icon/VelmoraIcon'
import { shareLink } from '../../../shared/links/shareLink'
import { MyBottomSheet } from '../../../shared/modal/MyBottomSheet'
import type { BottomSheetOption } from '../../../shared/modal/SheetOption'

const ICON_SIZE = 30

/**
 * The link serves the first two options. The gallery comes as a callback, since only the caller
 * knows which picture to open there.
 */
export function showImageOptions(link: string, openGallery: () => void): void {
  // This picks the icon alone: every platform but iOS gets the second name, and openURL receives
  // the same link either way.
  const browser = PlatformUtils.isIOS() ? 'apple-safari' : 'google-chrome'
  MyBottomSheet.show({
    options: [
      option('link', strings('label_open_browser'), browser, () => VelmoraPlatformUtils.openURL(link)),
      // The system's sheet can't open over the app's.
      {
        ...option('share', strings('action_share'), 'share-variant', () => shareLink({ url: link })),
        waitModalHide: true,
      },
      option('gallery', strings('action_open_gallery'), 'image-multiple-outline', openGallery),
    ],
  })
}

/**
 * The key is never shown; it only ends up in the class names.
 */
function option(key: string, title: string, icon: string, onPress: () => void): BottomSheetOption {
  // One class is shared by all rows and one belongs to this row, so a style can address either.
  // For the icon of 'share' they are folivox-image-options-menu-icon and
  // folivox-image-options-menu-icon-share.
  const classes = (part: string) => [
    `folivox-image-options-menu-${part}`,
    `folivox-image-options-menu-${part}-${key}`,
  ]
  return {
    title,
    onPress,
    icon: (
      <Css classes={classes('icon')}>
        <VelmoraIcon
          type={VelmoraIconType.MATERIAL_COMMUNITY_ICONS}
          name={icon}
          size={ICON_SIZE}
          style={{ width: ICON_SIZE, height: ICON_SIZE }}
        />
      </Css>
    ),
    textStyle: Css.getStyleByCssClasses(classes('text')) as StyleProp<TextStyle>,
    style: Css.getStyleByCssClasses(classes('item')) as StyleProp<ViewStyle>,
  }
}
