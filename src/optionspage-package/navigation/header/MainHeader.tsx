/** The bar over all screens of the newsstand. */
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native'
import { Css } from '../../../views/shared/css/Css'
import type { ScreenProps } from '../../container/ContainerProps'
import { CssHelper } from '../../style/CssHelper'
import { commonStyles, HEADER_HEIGHT } from '../../style/commonStyles'
import { CloseButton, HamburgerButton, PlaceHolderButton } from './HeaderButton'
import { Logo } from './Logo'

type MainHeaderProps = Pick<
  ScreenProps,
  'LogoComponent' | 'onLogoPress' | 'hideCloseButton' | 'hideHamburger'
> & {
  style?: StyleProp<ViewStyle>
  /** The paper's styles go over both. */
  backgroundColor?: string
  foregroundColor?: string
}

export function MainHeader({
  style,
  hideHamburger,
  hideCloseButton,
  LogoComponent,
  onLogoPress,
  backgroundColor = Css.getDefaultBackgroundColor(),
  foregroundColor = Css.getDefaultForegroundColor(),
}: MainHeaderProps) {
  const own = CssHelper.getStyleObjByCssClasses(['opt-header'])
  // The class 'opt-header' wins over the prop, and the prop over the default of Css. With "||" an
  // empty string falls through as well. The colour is settled once and made a plain string,
  // because the logo, the buttons and the placeholders all take the same ground.
  const ground = String(own.backgroundColor || backgroundColor)
  const button = { backgroundColor: ground, iconColor: String(own.color || foregroundColor) }
  // Later entries win: the ground first, then the caller's style, then the whole class, which can
  // so change even the height. A hidden button leaves a placeholder behind, because
  // "space-between" needs three children to keep the logo between the two sides.
  return (
    <View style={[styles.bar, commonStyles.shadow, { backgroundColor: ground }, style, own as ViewStyle]}>
      {hideHamburger ? <PlaceHolderButton backgroundColor={ground} /> : <HamburgerButton {...button} />}
      <Logo backgroundColor={ground} Component={LogoComponent} onLogoPress={onLogoPress} />
      {hideCloseButton ? <PlaceHolderButton backgroundColor={ground} /> : <CloseButton {...button} />}
    </View>
  )
}

const styles = StyleSheet.create({
  /** Over the screens, or they would cover its shadow. */
  bar: {
    zIndex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    width: '100%',
    height: HEADER_HEIGHT,
  },
})
