/**
 * What a build or a test settles before the app starts: which device it claims to be, and which paper it opens.
 *
 * Values come from `reader.config.json` beside the page, then from the page's own address (development and tests only).
 */

export type LaunchSettings = {
  /** The system the app takes the device for. */
  system: 'android' | 'ios'
  tablet?: boolean
  eInk: boolean
  screenReader: boolean
  fontScale: number
  rightToLeft: boolean
  /** Launch properties handed to the app's root as they are. */
  properties: Record<string, unknown>
}
