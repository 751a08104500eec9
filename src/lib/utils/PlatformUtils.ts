/** Facts about the device as the app asks for them, and the colours of the system's bars. */
import { crypto } from '../../host/crypto/Crypto'
import { device } from '../../host/device/Device'
import { type Size, screen } from '../../host/screen/Screen'

/** Layout units to the inch. */
const DEFAULT_DPI = 160

/** The shorter side, in layout units, from which a tablet counts among the largest. */
const TEN_INCHES_SIDE = 720
const IPAD_PRO_SIDE = 1024
const IPAD_MINI_INCHES = 8.3

/** A permission of the system, and what the person is told before it asks. */
type PermissionRequest = { permission: 'WRITE_EXTERNAL_STORAGE'; title: string; message: string }

// In small letters these are names of orientations to which a screen can be locked.
const PORTRAIT = 'PORTRAIT'
const LANDSCAPE = 'LANDSCAPE'
const PORTRAIT_UP_SIDE_DOWN = 'PORTRAIT_DOWN'

const startSize = screen.window()
const info = { pixelRatio: screen.pixelRatio(), fontScale: device.fontScale() }
const bars: { top?: string; bottom?: string } = {}
let inches = diagonal(screen.screen()) / DEFAULT_DPI
let screenReader: boolean | undefined

export const PlatformUtils = {
  PORTRAIT,
  LANDSCAPE,
  PORTRAIT_UP_SIDE_DOWN,
  defaultDpi: DEFAULT_DPI,
  printDefaultDpi: 300,

  /** As of the last `initPlatformInfo` or `updateFontScale`. */
  info: info as Readonly<typeof info>,
  async initPlatformInfo(): Promise<void> {
    info.pixelRatio = screen.pixelRatio()
    info.fontScale = device.fontScale()
  },
  /** Whether the person has changed the size of texts. */
  async updateFontScale(): Promise<boolean> {
    const before = info.fontScale
    info.fontScale = device.fontScale()
    return info.fontScale !== before
  },
  hasNotDefaultFontScale: (): boolean => info.fontScale !== 1,

  isAndroid: device.isAndroid,
  isIOS: device.isIOS,
  isTablet: device.isTablet,
  isEInk: device.isEInk,
  isRTL: device.isRTL,
  isiPhone: (): boolean => device.isIOS() && !device.isTablet(),
  isTabletTenInches: (): boolean => device.isTablet() && shorterSide() >= TEN_INCHES_SIDE,
  isiPadPro12dot9: (): boolean => device.isIOS() && device.isTablet() && shorterSide() >= IPAD_PRO_SIDE,
  isiPadMini8dot3(deviceDpi: number): boolean {
    const size = (diagonal(screen.screen()) * info.pixelRatio) / deviceDpi
    return device.isIOS() && device.isTablet() && Math.abs(size - IPAD_MINI_INCHES) < 0.1
  },
  isPreviousMarshmallow: (): boolean => device.isAndroid() && PlatformUtils.getMajorSystemVersion() < 6,

  /** A screen reader runs. The app's root reports its changes. */
  isSystemAccessibilityEnabled: (): boolean => screenReader ?? device.isScreenReaderOn(),
  setSystemAccessibilityMode(on: boolean): void {
    screenReader = on
  },

  getSystemName: device.systemName,
  getSystemVersion: device.systemVersion,
  getMajorSystemVersion: (): number => Number.parseInt(device.systemVersion(), 10),
  getSystemSDK: device.systemSdk,
  getAppleWebKitVersion: device.webEngineVersion,
  getUserAgent: device.userAgent,
  getBrand: device.brand,
  get model(): string {
    return device.model()
  },
  getDeviceId: device.deviceId,
  getDeviceUniqueId: device.uniqueId,
  getRandomUUID: crypto.uuid,
  getPackagedId: device.packageId,

  /** The diagonal, with one decimal. */
  getScreenInches: (): number => Math.round(inches * 10) / 10,
  setInchesBySizeAndDPI(dpi: number, size: Size): void {
    inches = diagonal(size) / dpi
  },
  getResolution(): string {
    const { width, height } = screen.screen()
    return [width, height].map(side => Math.round(side * info.pixelRatio)).join(' x ')
  },

  isPortrait: (orientation: string): boolean => orientation.toUpperCase().startsWith(PORTRAIT),
  getStartupOrientation: (): string => (startSize.width > startSize.height ? LANDSCAPE : PORTRAIT),

  /** Whether the app may do it. A browser keeps what it is given without asking. */
  requestPermission: async (_request: PermissionRequest): Promise<boolean> => true,

  setStatusBarHidden: screen.hideStatusBar,
  get topBarColor(): string | undefined {
    return bars.top
  },
  /** A colour that is left out stays as it was; without any, both are applied again. */
  colorBars(top = bars.top, bottom = bars.bottom): void {
    Object.assign(bars, { top, bottom })
    screen.colorBars(top, bottom)
  },
  colorTopBar: (color: string): void => PlatformUtils.colorBars(color),
  colorBottomBar: (color: string): void => PlatformUtils.colorBars(undefined, color),
}

function diagonal({ width, height }: Size): number {
  return Math.hypot(width, height)
}

function shorterSide(): number {
  const { width, height } = screen.screen()
  return Math.min(width, height)
}
