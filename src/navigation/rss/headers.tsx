/** The rows at the top of the news side's screens. All have the colour of the paper's index. */
import type { ReactNode } from 'react'
import type { StyleProp, ViewStyle } from 'react-native'
import { getRssIndex } from '../../lib/core/Services'
import type { Navigator } from '../../lib/navigation/NavigationService'
import { colors } from '../../lib/utils/colors'
import { ActionBar } from '../../views/shared/header/ActionBar'
import { CommonHeader, type HeaderProps } from '../../views/shared/header/CommonHeader'
import { StyleUtils } from '../../views/shared/screen/StyleUtils'

/** What their buttons open lies in the drawer, which the stack's own handle doesn't reach. */
type DrawerHeaderProps = HeaderProps & { drawer?: Navigator }

/**
 * Two handles are at work here. The buttons on both sides get the drawer's, while the logo and the
 * style still get the stack's through props.
 */
export function MainHeader({ drawer, isSidebar, ...props }: DrawerHeaderProps & { isSidebar: boolean }) {
  // The order matters: navigation comes last and replaces the stack's handle, even by undefined
  // while the drawer hasn't reported yet.
  const inDrawer = { ...props, navigation: drawer }
  return (
    <NewsHeader
      {...props}
      left={CommonHeader._getRssHeaderLeftButtons(inDrawer, isSidebar)}
      right={CommonHeader._getRssHeaderRightButtons(inDrawer)}
      style={CommonHeader._getStyle(props)}
    />
  )
}

/**
 * It gives no left side, so NewsHeader puts the back button there. That one keeps the stack's
 * handle, since the article lies on the stack and not in the drawer.
 */
export function ArticleHeader({ drawer, ...props }: DrawerHeaderProps) {
  return (
    <NewsHeader
      {...props}
      right={CommonHeader._getRssHeaderRightButtonsCustomOnly({ ...props, navigation: drawer })}
    />
  )
}

export function PageHeader(props: HeaderProps) {
  return <NewsHeader {...props} right={CommonHeader._getSharedHeaderRightButton(props)} />
}

/**
 * Nothing to press on the right, but the place is still filled with the empty holders.
 */
export function SettingsHeader(props: HeaderProps) {
  return <NewsHeader {...props} right={CommonHeader._getEmptyPlaceHolders()} />
}

/**
 * A header must say what stands on its right. Leaving out left is a choice too: it means the back
 * button.
 */
type NewsHeaderProps = HeaderProps & { left?: ReactNode; right: ReactNode; style?: StyleProp<ViewStyle> }

/**
 * The common frame of the four headers above. What is left in props after taking out the sides and
 * the style goes to the back button and the logo.
 */
function NewsHeader({ left, right, style, ...props }: NewsHeaderProps) {
  return (
    <ActionBar
      considerSafeAreaTop
      backgroundColor={newsBarColor()}
      left={left ?? CommonHeader._getHeaderLeftButtonsBackButtonOnly(props)}
      center={CommonHeader._getLogo(props)}
      right={right}
      style={style}
    />
  )
}

/**
 * An empty colour counts as none, because of the || here, and becomes white. The fix for the dark
 * theme comes after that, so it is applied to the white as well.
 */
export function newsBarColor(): string {
  return StyleUtils.fixColorForDarkTheme(getRssIndex().actionBarBackgroundColor || colors.white)
}
