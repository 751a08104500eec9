/** The app's settings, in sections that can be folded. Which ones there are depends on the side that asks. */
import { StackActions } from '@react-navigation/native'
import type { ReactElement } from 'react'
import { LayoutAnimation, View } from 'react-native'
import { EventRegister } from '../../lib/core/EventRegister'
import { getFolivoxConfig, getRSSActivePSetup, getUserSettings, strings } from '../../lib/core/Services'
import { NavigationService } from '../../lib/navigation/NavigationService'
import { GeneralSettingsModules } from '../../lib/news/index/NavigationUtils'
import type { FolivoxConfig } from '../../lib/user/FolivoxConfig'
import { JSUtils } from '../../lib/utils/JSUtils'
import { PlatformUtils } from '../../lib/utils/PlatformUtils'
import { getRssHorizontalpadding } from '../rss/layouts/rssBaseStyle'
import { Css } from '../shared/css/Css'
import {
  getNavigationParams,
  NavigationBaseScreen,
  type ScreenProps,
} from '../shared/screen/NavigationBaseScreen'
import { OpenedScreen } from '../shared/screen/OpenedScreen'
import { VelmoraSectionList } from '../shared/scroll/VelmoraSectionList'
import { SettingHeader, SettingHeaderAccordion } from './rows/SettingHeader'
import { styles } from './rows/SettingPanelStyles'
import type { SettingsBaseManager, SettingsLabels, SettingsSection } from './sections/SettingsBaseManager'
import { SettingsFolivoxAdvanceManager } from './sections/SettingsFolivoxAdvanceManager'
import { SettingsFolivoxManager } from './sections/SettingsFolivoxManager'
import { SettingsManager } from './sections/SettingsManager'
import { SettingsOthers } from './sections/SettingsOthers'
import { SettingsRssManager } from './sections/SettingsRssManager'

type SettingsProps = ScreenProps<{
  /** Of `GeneralSettingsModules`. */
  module?: number
  /** What the news feed calls the printed edition. */
  epaperLabel?: string
}>

/** More than there are: a row that the list drops would forget what it shows. */
const EVERY_ROW = 60

export class GeneralSettingsScreen extends NavigationBaseScreen<SettingsProps> {
  /** As they were when the reader came. */
  prevFolivoxConfig: Partial<FolivoxConfig> = {}

  readonly onNavigation = (route: string, params?: object): void => {
    const { navigation } = this.props
    if (!navigation || !route) return
    if (route === 'back') {
      // Work that began here can end when the reader has already gone on.
      if (navigation.isFocused?.() !== false) navigation.dispatch(StackActions.pop())
    } else NavigationService.default.navigate(navigation, route, params)
  }

  readonly updateUI = (): void => {
    LayoutAnimation.configureNext(LayoutAnimation.Presets.easeInEaseOut)
    this.forceUpdate()
  }

  readonly #labels: SettingsLabels = {
    startup: this._getStartupLabel(),
    ePaper: this._getEpaperLabel(),
    rss: this._getRssLabel(),
  }
  readonly settingsMgr = this.#prepared(SettingsManager)
  readonly othersMgr = this.#prepared(SettingsOthers, { collapsable: false })
  readonly rssSettingsMgr = this.#prepared(SettingsRssManager)
  readonly folivoxSettingsMgr = this.#prepared(SettingsFolivoxManager)
  readonly advanceFolivoxSettingsMgr = this.#prepared(SettingsFolivoxAdvanceManager, { collapsed: true })

  #prepared<Manager extends SettingsBaseManager>(
    Section: new (onNavigation: GeneralSettingsScreen['onNavigation'], labels: SettingsLabels) => Manager,
    { collapsed = false, collapsable = true } = {},
  ): Manager {
    const manager = new Section(this.onNavigation, this.#labels)
    manager.setCollapsed(collapsed)
    manager.setCollapsable(collapsable)
    manager.setUpdateUICallback(this.updateUI)
    return manager
  }

  override componentDidMount(): void {
    super.componentDidMount()
    this.catchUpOnFocus()
  }

  override getTag(): string {
    return 'Settings'
  }

  override didFocus(): void {
    super.didFocus()
    this.prevFolivoxConfig = { ...getFolivoxConfig() }
  }

  /** The screens of the printed edition follow what has changed. */
  override willBlur(): void {
    super.willBlur()
    const previousConfig = this.prevFolivoxConfig
    if (JSUtils.equals(previousConfig, { ...getFolivoxConfig() })) return
    EventRegister.emit('FOLIVOX_CONFIG_CHANGE', { previousConfig })
  }

  override orientationListener(orientation: string): void {
    super.orientationListener(orientation)
    this.forceUpdate()
  }

  override handleBackButton(): boolean {
    super.handleBackButton()
    this.onNavigation('back')
    return true
  }

  _getRssLabel(): string {
    return strings('settings_startup_rss')
  }

  _getEpaperLabel(): string {
    return getNavigationParams(this.props).epaperLabel || strings('settings_startup_epaper')
  }

  _getStartupLabel(): string {
    const { userDefinedStartupMode, startInRss } = getUserSettings()
    if (getRSSActivePSetup().appModeSelectionPageEnabled && !userDefinedStartupMode)
      return strings('settings_startup_choose')
    return startInRss ? this._getRssLabel() : this._getEpaperLabel()
  }

  _getSections(): SettingsSection[] {
    const { module } = getNavigationParams(this.props)
    const managers = [
      ...(module === GeneralSettingsModules.EPAPER
        ? [this.folivoxSettingsMgr, this.advanceFolivoxSettingsMgr]
        : []),
      ...(module === GeneralSettingsModules.RSS ? [this.rssSettingsMgr] : []),
      this.settingsMgr,
      this.othersMgr,
    ]
    return managers.map(manager => manager.getSettings())
  }

  override render() {
    const backgroundColor = Css.getDefaultBackgroundColor()
    return (
      <Css classes={['settings-screen']}>
        <View style={[styles.root, { paddingHorizontal: getRssHorizontalpadding() }]}>
          <OpenedScreen name={strings('settings')} />
          <Css classes={['settings-parent']}>
            <View
              style={[
                styles.root,
                { elevation: 1, backgroundColor: PlatformUtils.isIOS() ? 'transparent' : backgroundColor },
              ]}
            >
              <Css classes={['settings-list']}>
                <VelmoraSectionList<ReactElement | undefined, SettingsSection>
                  style={{ backgroundColor }}
                  sections={this._getSections()}
                  stickySectionHeadersEnabled
                  initialNumToRender={EVERY_ROW}
                  keyExtractor={(_, place) => `_item_${place}`}
                  renderItem={({ item }) => item ?? null}
                  renderSectionHeader={({ section }) => <SectionHeader {...section} />}
                />
              </Css>
            </View>
          </Css>
        </View>
      </Css>
    )
  }
}

function SectionHeader({ label, collapsed, collapsable, collapse }: SettingsSection) {
  Css.use()
  if (!label) return null
  const fold = () => collapse(!collapsed)
  return (
    <>
      <View style={[styles.headerParent, { backgroundColor: Css.getDefaultBackgroundColor() }]}>
        {collapsable && <SettingHeaderAccordion collapsed={collapsed} onPress={fold} />}
        <SettingHeader label={label} isOpen={collapsable ? !collapsed : undefined} onPress={fold} />
      </View>
      <Css classes={['settings-header-separator']}>
        <View style={styles.separator} />
      </Css>
    </>
  )
}
