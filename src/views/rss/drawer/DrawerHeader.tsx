/** What stands in the header of other screens, for a menu that stays open beside its lists. */
import { StyleSheet, View } from 'react-native'
import { getRssIndex } from '../../../lib/core/Services'
import type { Navigator } from '../../../lib/navigation/NavigationService'
import { colors } from '../../../lib/utils/colors'
import { DeviceUtils } from '../../../lib/utils/DeviceUtils'
import { Css } from '../../shared/css/Css'
import { HomeButton, LayoutButton, SearchButton } from '../../shared/header/buttons'
import { LogoImage } from '../../shared/header/LogoImage'
import { Bars } from '../../shared/screen/Bars'
import { StyleUtils } from '../../shared/screen/StyleUtils'
import { RSS_HEADER_HEIGHT } from '../layouts/rssBaseStyle'

/**
 * The width is the menu's, so the logo spans it from side to side. The top margin keeps logo and
 * buttons out of the safe area, for which Bars sets the status bar's colour; white stands in when
 * the paper names none.
 */
export function DrawerHeader({ width, navigation }: { width: number; navigation: Navigator }) {
  // Shared by the home and search buttons. Transparent lets the menu's own background, which may
  // itself be see-through, show behind them. The layout button takes the same colour but no
  // navigation.
  const button = { navigation, backgroundColor: colors.transparent }
  return (
    <View style={{ marginTop: DeviceUtils.getSafeAreaInsets().top }}>
      <Css classes={['drawer-header-logo']}>
        <LogoImage style={{ width, height: RSS_HEADER_HEIGHT }} />
      </Css>
      <View style={styles.buttons}>
        <HomeButton {...button} />
        <SearchButton {...button} />
        {getRssIndex().needToShowLayoutButton() && <LayoutButton backgroundColor={colors.transparent} />}
      </View>
      <Bars edges={['top']} statusBarColor={StyleUtils.getRssStatusBarColor() || colors.white} />
    </View>
  )
}

const styles = StyleSheet.create({
  buttons: {
    flexDirection: 'row',
    justifyContent: 'center',
    borderBottomWidth: 0.5,
    borderBottomColor: colors.transparent1200,
  },
})
