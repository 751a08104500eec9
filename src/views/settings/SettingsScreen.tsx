/** The settings as one short list, for papers that have not switched on the sectioned ones. */
import { StackActions } from '@react-navigation/native'
import type { ReactElement } from 'react'
import { View } from 'react-native'
import { getRSSActivePSetup, getRssIndexManager, getUserSettings, strings } from '../../lib/core/Services'
import { NavigationService } from '../../lib/navigation/NavigationService'
import { DeviceUtils } from '../../lib/utils/DeviceUtils'
import { PlatformUtils } from '../../lib/utils/PlatformUtils'
import { getRssHorizontalpadding } from '../rss/layouts/rssBaseStyle'
import { Css } from '../shared/css/Css'
import {
  getNavigationParams,
  NavigationBaseScreen,
  type ScreenProps,
} from '../shared/screen/NavigationBaseScreen'
import { OpenedScreen } from '../shared/screen/OpenedScreen'
import { VelmoraFlatList } from '../shared/scroll/VelmoraFlatList'
import { Toast } from '../shared/toast/Toast'
import { openPoweredByPage, poweredByText } from './poweredBy'
import { SettingButton } from './rows/SettingButton'
import { styles } from './rows/SettingRowStyles'
import { SettingText } from './rows/SettingText'
import { SettingDebug } from './SettingDebug'
import { fontScalingRow, noticesRow } from './sections/SettingsManager'
import { newsRows, tutorialRow } from './sections/SettingsRssManager'

type SettingsProps = ScreenProps<{
  /** What the news feed calls the printed edition. */
  epaperLabel?: string
}>

export class SettingsScreen extends NavigationBaseScreen<SettingsProps, { items: ReactElement[] }> {
  override state = { items: [] as ReactElement[] }

  override componentDidMount(): void {
    super.componentDidMount()
    this.catchUpOnFocus()
    this.setState({ items: this._getItems() })
  }

  override getTag(): string {
    return 'Feedora Settings'
  }

  override orientationListener(orientation: string): void {
    super.orientationListener(orientation)
    this.forceUpdate()
  }

  override handleBackButton(): boolean {
    super.handleBackButton()
    this.props.navigation?.dispatch(StackActions.pop())
    return true
  }

  readonly toggleStartWith = (): string => {
    if (getUserSettings().startInRss) getUserSettings().setFolivoxAsStartupMode()
    else getUserSettings().setRssAsStartupMode()
    tellNextStartup()
    return this._startupLabel()
  }

  _startupLabel(): string {
    if (getUserSettings().startInRss) return strings('settings_startup_rss')
    return getNavigationParams(this.props).epaperLabel || strings('settings_startup_epaper')
  }

  _getItems(): ReactElement[] {
    const [layout, ...stores] = newsRows(reloadIndex)
    const { foliVoxIsEnabled, rssIsEnabled } = getRSSActivePSetup()
    const rows = [
      layout,
      foliVoxIsEnabled && rssIsEnabled ? (
        <SettingButton
          key="start_with"
          label={strings('start_with')}
          value={this._startupLabel()}
          button={strings('toggle')}
          onChange={this.toggleStartWith}
        />
      ) : undefined,
      fontScalingRow(),
      ...stores,
      noticesRow(strings('change')),
      tutorialRow(() =>
        NavigationService.default.navigate(this.props.navigation, 'TutorialScreen', { goBack: true }),
      ),
      <SettingDebug
        key="version"
        numberOfTapToDebug={3}
        label={strings('version')}
        value={DeviceUtils.getTextVersionName()}
        onSublayoutChange={tellNextStartup}
      />,
      <SettingText key="powered_by" label={poweredByText()} onPress={openPoweredByPage} />,
    ]
    return rows.filter(row => row !== undefined)
  }

  override render() {
    const backgroundColor = Css.getDefaultBackgroundColor()
    return (
      <Css classes={['settings-screen']}>
        <View style={[styles.root, { paddingHorizontal: getRssHorizontalpadding() }]}>
          <OpenedScreen name={strings('settings')} />
          <View
            style={[
              styles.root,
              { elevation: 1, backgroundColor: PlatformUtils.isIOS() ? 'transparent' : backgroundColor },
            ]}
          >
            <VelmoraFlatList
              data={this.state.items}
              style={{ backgroundColor }}
              keyExtractor={({ key }) => String(key)}
              renderItem={({ item }) => item}
              ItemSeparatorComponent={Separator}
            />
          </View>
        </View>
      </Css>
    )
  }
}

function Separator() {
  return <View style={styles.separator} />
}

function tellNextStartup(): void {
  Toast.show(strings('msg_available_next_startup'), { position: 'top' })
}

async function reloadIndex(): Promise<void> {
  const { success } = await getRssIndexManager().init()
  if (!success) throw new Error('The index of the news can’t be loaded again')
}
