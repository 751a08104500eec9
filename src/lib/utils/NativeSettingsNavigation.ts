/** Leads to pages of the system's settings. Nobody waits for them; a reader whose device has no such page is told. */
import {
  hasSystemSettings,
  openSystemSettings,
  type SystemPage,
} from '../../host/system-settings/SystemSettings'
import { strings } from '../../locale/strings'
import { Toast } from '../core/Toast'
import { PlatformUtils } from './PlatformUtils'

export const NativeSettingsNavigation = {
  /** Whether the device has that page: rows that lead nowhere are left out. */
  isThere: hasSystemSettings,
  /** On iOS they are on the app's own page. */
  appNotificationSettings: (): void => void open('notifications'),
  accessibilitySettings: (): void => openOnAndroid('accessibility'),
  /** Keyboards and the voice input. */
  appInputMethodSettings: (): void => openOnAndroid('inputMethods'),
}

function openOnAndroid(page: SystemPage): void {
  if (PlatformUtils.isAndroid()) void open(page)
}

async function open(page: SystemPage): Promise<void> {
  if (!(await openSystemSettings(page)))
    Toast.show(strings('err_module_unavailable', { module: strings('settings') }))
}
