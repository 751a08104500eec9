/** The app's state as a text, for those who help readers. It goes out by mail: no login and no token of one is in it. */
import { OptionspageUtils } from '../config/OptionspageUtils'
import { FOLIVOX_START_MODE } from '../config/paperSetupConstants'
import { PushHelper } from '../push/PushHelper'
import { FolivoxUtils } from '../store/FolivoxUtils'
import { DeviceUtils } from '../utils/DeviceUtils'
import { JSUtils } from '../utils/JSUtils'
import { NetworkUtils } from '../utils/NetworkUtils'
import { OptionalPackages } from '../utils/OptionalPackages'
import { PlatformUtils } from '../utils/PlatformUtils'
import { StringUtils } from '../utils/StringUtils'
import { app, getAppServer, isVmAddon } from './AppValues'
import { getContentManager } from './ContentManager'
import { getActivePSetup, getFolivoxConfig, getMainPSetup, type PSetup } from './Services'

const NEW_LINE = '\n'

/**
 * Each part gives finished lines that carry their own line breaks, so they are joined with nothing
 * between. A part without anything to tell gives an empty list and leaves no trace. The order here
 * is the order in the text.
 */
export function deviceInfoText(): string {
  return [mainPaper(), activePaper(), versions(), screenAndSystem(), connection(), push(), epaperModes()]
    .flat()
    .join('')
}

export function usedSpaceText(): string {
  // These are the numbers that the content manager holds at the moment; nothing is measured here.
  const { usedSpace, numberOfPapersDirs, numberOfIssuesDirs, numberOfPagesDirs } =
    getContentManager().getUsedSpace()
  return [
    NEW_LINE,
    line('USED SPACE', StringUtils.sizeToString(usedSpace)),
    line('PAPERS', numberOfPapersDirs),
    line('ISSUES', numberOfIssuesDirs),
    line('PAGES', numberOfPagesDirs),
  ].join('')
}

/**
 * Expects the mode as a string: "0" gives "Roaming", "1" gives "3G" and "2" gives "WiFi". Any
 * other value is returned unchanged, so an unexpected mode stays visible in the text.
 */
export function networkLabel(mode: string): string {
  if (FolivoxUtils.isModeLow(mode)) return 'Roaming'
  if (FolivoxUtils.isModeMid(mode)) return '3G'
  return FolivoxUtils.isModeFull(mode) ? 'WiFi' : mode
}

/**
 * The domain is the app's server and not the setup's `machine`. `activePaper` compares with the
 * same value, so the two must stay in step.
 */
function mainPaper(): string[] {
  const main = getMainPSetup()
  return [
    line('PSETUP', main.pSetup),
    line('SUB LAYOUT', main.layoutSubStyle),
    line('DOMAIN', getAppServer()),
    line('OPTIONS PAGE', OptionspageUtils.optionPageVersion(main)),
    NEW_LINE,
    ...nativeOptionsPage(main),
  ]
}

function nativeOptionsPage({
  showNativeOptionsPage,
  showNativeOptionsPageFallbackUrl: url,
}: PSetup): string[] {
  // A fallback address wins over the native page, whatever the flag says, and only its last
  // segment is shown.
  if (url) return [line('NATIVE OPTIONS PAGE FALLBACK', lastSegment(url))]
  // "n/d" stands in when the optional package has no methods, no `getVersion`, or an empty
  // version.
  const version = OptionalPackages.getNativeOptionsPage().Methods?.getVersion?.() || 'n/d'
  return showNativeOptionsPage ? [line('NATIVE OPTIONS PAGE', version)] : []
}

/** Only what differs from the main paper. */
function activePaper(): string[] {
  const [main, active] = [getMainPSetup(), getActivePSetup()]
  // The whole setup string is compared, so the same paper with another options page counts as a
  // different one.
  if (active.pSetup === main.pSetup) return []
  const version = OptionspageUtils.optionPageVersion(active)
  const { machine, showNativeOptionsPageFallbackUrl: url } = active
  return [
    line('ACTIVE PSETUP', active.pSetup),
    line('ACTIVE SUB LAYOUT', active.layoutSubStyle),
    ...(machine !== getAppServer() ? [line('ACTIVE DOMAIN', machine)] : []),
    ...(version !== OptionspageUtils.optionPageVersion(main) ? [line('ACTIVE OPTIONS PAGE', version)] : []),
    NEW_LINE,
    ...(url ? [line('ACTIVE NATIVE OPTIONS PAGE FALLBACK', lastSegment(url))] : []),
  ]
}

function versions(): string[] {
  return [
    line('APP VERSION', DeviceUtils.getTextVersionName()),
    line('APP CODE', DeviceUtils.getAppCode()),
    line('BUNDLE VERSION', DeviceUtils.getBundleVersion()),
    line('BYTECODE ENGINE', DeviceUtils.isUsingBytecodeEngine()),
    line('IS ADDON', isVmAddon()),
  ]
}

function screenAndSystem(): string[] {
  // Picks the four sides by name, so the JSON holds just these, in this order.
  const { top, bottom, left, right } = DeviceUtils.getSafeAreaInsets()
  return [
    line('RESOLUTION', PlatformUtils.getResolution()),
    line('SAFE AREA INSETS', { top, bottom, left, right }),
    line('SAFE AREA', DeviceUtils.getSafeArea()),
    line('SDK', PlatformUtils.getSystemSDK()),
    line('OS VERSION', PlatformUtils.getSystemVersion()),
    line('OS', PlatformUtils.getSystemName()),
    line('BRAND', PlatformUtils.getBrand()),
    line('MODEL', PlatformUtils.model),
    line('MODEL ID', PlatformUtils.getDeviceId()),
    NEW_LINE,
    line('MACHINEID', app.machineId),
  ]
}

function connection(): string[] {
  const { type, effectiveType } = NetworkUtils.connectionInfo
  // The band needs a connection type and a known effective type. With type "wifi" and no effective
  // type, only the type line appears.
  const hasBand = type && effectiveType && effectiveType !== 'unknown'
  return [
    ...(type ? [line('CONNECTION TYPE', type)] : []),
    ...(hasBand ? [line('CONNECTION BAND', effectiveType)] : []),
    line('IP ADDRESS', NetworkUtils.getIP()),
    NEW_LINE,
  ]
}

function push(): string[] {
  const { service, token, userId, serverMessage } = PushHelper.getRegistrationInfo()
  // A missing value still gets its label, with nothing after the colon.
  return [
    line('PUSH SERVICE', service),
    line('PUSH TOKEN', token),
    line('PUSH USER ID', userId),
    line('PUSH SERVER MESSAGE', serverMessage),
    NEW_LINE,
  ]
}

function epaperModes(): string[] {
  const config = getFolivoxConfig()
  const { network, lastDbDownloadSpeed: speed } = config
  // The set mode is a string and the last one can be a number, so it must become a string before
  // they are compared. Set to "1" with a last mode of 2, both lines appear; with 1 or no last
  // mode, only the first does.
  const lastMode = String(config.lastDbNetwork ?? network)
  return [
    line('EPAPER DOWNLOAD MODE', networkLabel(network)),
    ...(lastMode !== network ? [line('EPAPER LAST DB DOWNLOAD MODE', networkLabel(lastMode))] : []),
    ...(speed ? [line('EPAPER LAST DB DOWNLOAD SPEED', `${JSUtils.truncateFloat(speed)} Kbps`)] : []),
    ...(PlatformUtils.isTablet()
      ? [
          line('ACTIVE EPAPER MODE', startMode()),
          line('COLUMN MODE', config.columnView > 0 ? 'enabled' : 'disabled'),
        ]
      : []),
    line('NAVIGATION ARROWS', arrows()),
    line('ARTICLE MODE', articleMode()),
    line('FONT SIZE', `${config.fontSize}%`),
    line('GRAPH SIZE', `${config.graphSize}%`),
  ]
}

/**
 * Without the two-finger tap the mode is browsing, whatever `readModeEnabled` says. With the tap
 * on and reading off, it is swiping.
 */
function startMode(): string {
  const { twoFingersTapToArticle, readModeEnabled } = getFolivoxConfig()
  if (!twoFingersTapToArticle) return FOLIVOX_START_MODE.BROWSE
  return readModeEnabled ? FOLIVOX_START_MODE.READ : FOLIVOX_START_MODE.SWIPE
}

function arrows(): string {
  const config = getFolivoxConfig()
  // Animated is asked first, so it wins if both answers are yes. "fixed" is what remains when
  // neither is.
  if (config.pagesNavigationButtonsAnimated()) return 'animated'
  return config.pagesNavigationButtonsHidden() ? 'hidden' : 'fixed'
}

function articleMode(): string {
  const config = getFolivoxConfig()
  if (config.isArticleModeShowTextAndGraph()) return 'text and graph'
  // "only text" is the remainder, reported when neither check holds.
  return config.isArticleModeShowAll() ? 'all' : 'only text'
}

/** Flags in words, records as JSON, nothing for what is missing. */
function line(label: string, value: string | number | boolean | object | undefined): string {
  // A missing value passes through to the `??` below and becomes empty. That operator keeps a 0,
  // which `||` would drop: "PAPERS: 0" depends on it.
  const text =
    typeof value === 'boolean'
      ? value
        ? 'YES'
        : 'NO'
      : typeof value === 'object'
        ? JSON.stringify(value)
        : value
  return ` ${label}: ${text ?? ''}${NEW_LINE}`
}

function lastSegment(url: string): string {
  // A closing slash is taken off first, so that the segment before it counts as the last.
  return StringUtils.getLastPathSegment(StringUtils.removeLastSlash(url))
}
