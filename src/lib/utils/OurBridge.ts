/**
 * What the app asks of the device beyond the component library. Most of it exists on Android only: elsewhere those
 * operations complete at once, with nothing or false, so that callers never ask for the system themselves.
 */
import { bundle } from '../../host/bundle/Bundle'
import { encodeBase64 } from '../../host/crypto/base64'
import { type HostCallbacks, hostApp } from '../../host/host-app/HostApp'
import { launchSettings } from '../../host/launch/LaunchSettings'
import { screen } from '../../host/screen/Screen'
import { touch } from '../../host/touch/Touch'
import { JSUtils } from './JSUtils'
import { PlatformUtils } from './PlatformUtils'

/** How a native view passes the focus to its children. */
export const DescendantFocusability = {
  block: 'blockDescendants',
  before: 'beforeDescendants',
  after: 'afterDescendants',
} as const

export type CustomNativeProps = {
  descendantFocusability?: (typeof DescendantFocusability)[keyof typeof DescendantFocusability]
  /** The view can take the focus while fingers use the screen. */
  focusableInTouchMode?: boolean
  focusable?: boolean
  focus?: boolean
}

/** `minPointers`: fingers needed before the view scrolls. */
export type TouchRule = { minPointers?: number }

export type OrientationLock = { locked: boolean; orientation: string }

export const OurBridge = {
  customDefaultProps: { focusableInTouchMode: true, focusable: true } satisfies CustomNativeProps,

  isAndroid: (): boolean => PlatformUtils.isAndroid(),

  /** In a browser any view can take the focus, and keys reach the app wherever it is: there is nothing to set. */
  async setCustomNativeProps(_view: unknown, _props: CustomNativeProps = {}): Promise<void> {},
  async setCustomOnTouch(view: unknown, { minPointers = 1 }: TouchRule = {}): Promise<void> {
    const element = JSUtils.getViewByRef(view)
    if (OurBridge.isAndroid() && element instanceof HTMLElement) touch.setMinPointers(element, minPointers)
  },
  /** The bar that browsers show for selected text lies over the page and moves nothing in it. */
  isActionModeVisible: async (): Promise<boolean> => false,

  /** The next start of the app's logic runs this file. */
  saveBundleName: (path: string, appVersion: string): Promise<void> =>
    bundle.chooseLogic({ path, appVersion }),
  /** The next start runs the packaged logic. */
  resetBundleName: (): Promise<void> => OurBridge.saveBundleName('', ''),
  getBundleName: async (): Promise<{ bundleName: string }> => ({
    bundleName: (await bundle.chosenLogic()).path,
  }),
  restartContext: async (): Promise<void> => bundle.restart(),

  /** What the root component receives at the start. */
  initializeGlobals: async (): Promise<Record<string, unknown> | undefined> =>
    OurBridge.isAndroid() ? launchSettings.properties : undefined,
  async assetsCopy(folder: string, directory: string): Promise<void> {
    if (OurBridge.isAndroid()) await bundle.copyPackaged(folder, directory)
  },
  getBase64FromRes: async (name: string): Promise<string | undefined> =>
    OurBridge.isAndroid() ? encodeBase64(await bundle.readPackaged(name)) : undefined,

  /** Only on iOS. */
  getStatusBarOrientation: async (): Promise<string | undefined> =>
    PlatformUtils.isIOS() ? fullOrientation() : undefined,
  /** Browsers don't tell whether the person has locked the rotation. */
  isOrientationLocked: async (): Promise<OrientationLock | undefined> =>
    OurBridge.isAndroid() ? { locked: false, orientation: fullOrientation() } : undefined,

  // Questions to an app that holds the reader

  onClose: () => askHost('onClose'),
  onTrackAction: (action: unknown) => askHost('onTrackAction', action),
  willOpenURL: (url: string) => askHost('willOpenURL', url),
  onTokenExpired: () => askHost('onTokenExpired'),
}

function fullOrientation(): string {
  const names: Record<OrientationType, string> = {
    'portrait-primary': PlatformUtils.PORTRAIT,
    'portrait-secondary': PlatformUtils.PORTRAIT_UP_SIDE_DOWN,
    'landscape-primary': 'LANDSCAPE_LEFT',
    'landscape-secondary': 'LANDSCAPE_RIGHT',
  }
  return names[screen.orientation()]
}

async function askHost<Name extends keyof HostCallbacks>(
  name: Name,
  ...values: Parameters<HostCallbacks[Name]>
): Promise<boolean> {
  return OurBridge.isAndroid() && (await hostApp.ask(name, ...values)) === true
}
