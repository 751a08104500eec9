/** The end of the settings: which app this is, and a way to write to its makers. */
import { app } from '../../../lib/core/AppValues'
import { strings } from '../../../lib/core/Services'
import { DeviceUtils } from '../../../lib/utils/DeviceUtils'
import { Feedback } from '../feedback/Feedback'
import { SettingButton } from '../rows/SettingButton'
import { SettingDebug } from '../SettingDebug'
import { SettingsBaseManager, type SettingsSection } from './SettingsBaseManager'

/**
 * Also the least length an id must have. A shorter one is not shown in part but replaced as a
 * whole.
 */
const SHOWN_OF_MACHINE_ID = 6

export class SettingsOthers extends SettingsBaseManager {
  override getSettings(): SettingsSection {
    return {
      ...this.getCollapsedParams(),
      data: [
        <SettingDebug
          key="version"
          numberOfTapToDebug={1}
          label={strings('version')}
          value={`${DeviceUtils.getAppVersion()} - ${machineIdTail()}`}
          onSublayoutChange={this.onForceLayoutSubStyle}
        />,
        <SettingButton
          key="feedback"
          label={strings('btn_feedback')}
          button={strings('write')}
          onChange={() => new Feedback().sendFeedback(false)}
        />,
      ],
    }
  }

  /**
   * An arrow function in a field keeps its `this` when the row calls it later as a plain callback.
   */
  readonly onForceLayoutSubStyle = (): void => this._displayToast(strings('msg_available_next_startup'))
}

/**
 * The id is read from `app` at each call. While it is undefined the default has length 0, which is
 * below 6, so the row shows n/a. An id of 'abcdef1234' shows as 'ef1234'.
 */
function machineIdTail({ machineId = '' } = app): string {
  return machineId.length < SHOWN_OF_MACHINE_ID ? 'n/a' : machineId.slice(-SHOWN_OF_MACHINE_ID)
}
