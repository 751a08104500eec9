/** How the system's question about tracking is asked, which only iOS has. */
import { keys } from '../config/settings/keys'
import { flag, flagOn, type Setting, type SettingsTable } from '../config/settings/rules'
import { subConfig } from '../config/subConfig'
import { PlatformUtils } from '../utils/PlatformUtils'

const group = keys.app_tracking_transparency

const onIOS =
  (read: Setting<boolean>): Setting<boolean> =>
  texts =>
    PlatformUtils.isIOS() && read(texts)

export class ATTConfig extends subConfig(group, {
  /** Also where no tracker and no advertisement needs the answer. */
  forceAppTrackingTransparencyMessage: onIOS(flagOn(group.force_message)),
  disableAppTrackingTransparencyMessage: onIOS(flag(group.disable_message)),
  /** A page of the paper explains the question first. */
  showPreAppTrackingTransparencyMessage: onIOS(flag(group.show_pre_message)),
  /** Once with each new version of the app, for readers who have said no. */
  forcePreAppTrackingTransparencyMessageOnAppUpdate: onIOS(flag(group.force_pre_message_on_app_update)),
} satisfies SettingsTable) {}
