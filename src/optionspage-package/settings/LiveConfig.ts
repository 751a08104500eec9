/** What the host gave the newsstand, and what was loaded for it: every part reads its settings here when it needs them. */
import { Dimensions } from 'react-native'
import { ColorUtils } from '../../lib/utils/ColorUtils'
import { colors } from '../../lib/utils/colors'
import type { ContainerProps } from '../container/ContainerProps'
import { CssHelper } from '../style/CssHelper'
import { LocaleConfig } from '../texts/LocaleConfig'
import { addProtocol, segmentURL } from '../utils/addresses'
import { PaperSetupConfig } from './PaperSetupConfig'
import { mainPSetupOf, UserConfig } from './UserConfig'

type Loaded = { mPSetup: PaperSetupConfig; mLocale: LocaleConfig; mUserSettings: UserConfig }

const WIDE_SCREEN = 1.3

export class LiveConfig {
  /** The host's own web view. */
  static WebViewComponent?: ContainerProps['WebViewComponent']
  private static initialProps: Partial<ContainerProps & Loaded> = {}

  /** What was loaded for another paper is dropped; that of the same one counts until its newer is there. */
  static setInitialProps(props: Partial<ContainerProps> = {}): void {
    const { pSetup, server, paperMark, mPSetup, mLocale, mUserSettings } = LiveConfig.initialProps
    const isSame = props.pSetup === pSetup && props.server === server && props.paperMark === paperMark
    LiveConfig.initialProps = isSame ? { mPSetup, mLocale, mUserSettings, ...props } : props
  }

  /** Styles that are in use already stay: the app's own come before those of the newsstand. */
  static addProps(props: Partial<ContainerProps & Loaded> = {}): void {
    LiveConfig.initialProps = { ...LiveConfig.initialProps, ...props }
    if (hasMembers(CssHelper.get().rnStyles)) return
    const { disableRnStyles, rnStyles } = LiveConfig.getPSetup()
    CssHelper.set({
      rnStyles: disableRnStyles ? {} : rnStyles,
      activeTheme: LiveConfig.getActiveTheme(),
      isTablet: LiveConfig.isTablet(),
      isDark: LiveConfig.isDark(),
      isPortrait: LiveConfig.isPortrait(),
    })
  }

  // The paper and its server

  static getPSetupName(): string {
    return LiveConfig.initialProps.pSetup ?? ''
  }
  static getMainPSetupName(): string {
    return mainPSetupOf(LiveConfig.getPSetupName())
  }
  static getPaperMark(): string {
    return LiveConfig.initialProps.paperMark ?? ''
  }
  static getServer(): string {
    return LiveConfig.initialProps.server ?? ''
  }
  static apiParams(): Record<string, unknown> {
    return LiveConfig.initialProps.apiParams ?? {}
  }
  /** Go with the address of every page of the paper's server. */
  static urlParams(): Record<string, unknown> {
    return LiveConfig.initialProps.urlParams ?? {}
  }
  static getVisit(): number {
    return LiveConfig.initialProps.visit ?? 0
  }
  static getSavedIssues(): ContainerProps['getSavedIssues'] {
    return LiveConfig.initialProps.getSavedIssues
  }
  /** Of the paper's server, with its colon; nothing when that has no valid address. */
  static getProtocol(): string | undefined {
    return segmentURL(addProtocol(LiveConfig.getServer())).getProtocol()
  }
  static getBaseTabPath(): string {
    return LiveConfig.initialProps.baseTabPath || LiveConfig.getPSetup().optionsPageTabPath
  }
  static getCustomUserAgent(): string | undefined {
    return LiveConfig.initialProps.customUserAgent
  }

  // What was loaded. Until then each call makes a new one with its defaults

  static getPSetup(): PaperSetupConfig {
    return (
      LiveConfig.initialProps.mPSetup ??
      new PaperSetupConfig(LiveConfig.getPSetupName(), LiveConfig.getPaperMark())
    )
  }
  static getLocale(): LocaleConfig {
    return LiveConfig.initialProps.mLocale ?? new LocaleConfig()
  }
  static getSettings(): UserConfig {
    return (
      LiveConfig.initialProps.mUserSettings ??
      new UserConfig(LiveConfig.getPSetupName(), LiveConfig.getPaperMark())
    )
  }

  // The device and the look

  static isTablet(): boolean {
    return LiveConfig.initialProps.isTablet ?? false
  }
  static isDark(): boolean {
    return LiveConfig.initialProps.isDark ?? false
  }
  static getActiveTheme(): string {
    return LiveConfig.initialProps.cssActiveTheme ?? ''
  }
  static isPortrait(): boolean {
    const { width, height } = Dimensions.get('window')
    return width < height
  }
  static isWideScreen(): boolean {
    const { width, height } = Dimensions.get('window')
    return width > WIDE_SCREEN * height
  }
  static getSupportColor(): string {
    const { backgroundColor } = mainHeader()
    return String(backgroundColor || LiveConfig.initialProps.supportColor || colors.black)
  }
  /** On the support colour. */
  static getForegroundColor(): string {
    const chosen = mainHeader().color || LiveConfig.initialProps.foregroundColor
    return String(chosen || ColorUtils.determineTextColor(LiveConfig.getSupportColor()) || colors.white)
  }
}

const mainHeader = () => CssHelper.getStyleObjByCssClasses(['opt-main-header'])

function hasMembers(value: object | undefined): boolean {
  return value !== undefined && Object.keys(value).length > 0
}
