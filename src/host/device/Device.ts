/** Facts about the device that the paper's server and the diagnostics get. None is ever empty. */

export interface Device {
  isAndroid(): boolean
  isIOS(): boolean
  isTablet(): boolean
  isEInk(): boolean
  isRTL(): boolean
  isScreenReaderOn(): boolean
  fontScale(): number
  /** Random, made once, kept for as long as the app's data. */
  uniqueId(): Promise<string>
  /** Without "/": it becomes part of file names. */
  model(): string
  brand(): string
  deviceId(): string
  systemVersion(): string
  webEngineVersion(): string
  userAgent(): string
  languages(): readonly string[]
  packageId(): string
  appVersion(): string
}
