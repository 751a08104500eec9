import { CustomAlert } from '../core/CustomAlert'
import { getUserSettings, strings } from '../core/Services'
import { PlatformUtils } from '../utils/PlatformUtils'

export const LocationPermission = {
  /** Says once what the app wants to know the device's position for. Android asks for the permission itself later. */
  async ask(): Promise<void> {
    if (PlatformUtils.isIOS()) return
    if (!getUserSettings().userAlreadySetLocationPermission) await explain()
    getUserSettings().setUserAlreadySetLocationPermission()
  },
}

function explain(): Promise<void> {
  return new Promise(resolve => {
    CustomAlert.alert(
      strings('android_location_usage_title'),
      strings('android_location_usage_message'),
      [{ text: strings('btn_ok'), onPress: resolve }],
      { cancelable: false, dontUseModal: true },
    )
  })
}
