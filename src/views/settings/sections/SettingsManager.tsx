/** Settings of the whole app: where it starts, how it looks, and what may reach the reader. */
import { CmpUtils } from '../../../lib/consent/CmpUtils'
import { GlobalConfig } from '../../../lib/core/GlobalConfig'
import { getMainPSetup, getRSSActivePSetup, getUserSettings, strings } from '../../../lib/core/Services'
import { NavigationService } from '../../../lib/navigation/NavigationService'
import { PushHelper } from '../../../lib/push/PushHelper'
import { type PushTag, PushTags } from '../../../lib/push/PushTags'
import { Logger } from '../../../lib/utils/Logger'
import { NativeSettingsNavigation } from '../../../lib/utils/NativeSettingsNavigation'
import { OptionalPackages } from '../../../lib/utils/OptionalPackages'
import { PlatformUtils } from '../../../lib/utils/PlatformUtils'
import { Css } from '../../shared/css/Css'
import { openPoweredByPage, poweredByText } from '../poweredBy'
import { SettingButton } from '../rows/SettingButton'
import { SettingCheckbox } from '../rows/SettingCheckbox'
import { SettingPicker, SettingPickerMulti } from '../rows/SettingPicker'
import { SettingText } from '../rows/SettingText'
import { SettingsBaseManager, type SettingsSection } from './SettingsBaseManager'

/**
 * Puts together the rows for the whole app. The methods that are public fields are bound to the
 * object, so they can be passed as handlers; what needs no state of the section stands as plain
 * functions below the class.
 */
export class SettingsManager extends SettingsBaseManager {
  override getSettings(): SettingsSection {
    return {
      label: strings('general'),
      ...this.getCollapsedParams(),
      data: this.isCollapsed()
        ? []
        : [
            this.#startSide(),
            fontScalingRow(),
            this.#theme(),
            ...this.#push(),
            PlatformUtils.isAndroid() && NativeSettingsNavigation.isThere('accessibility') ? (
              <SettingButton
                key="accessibility"
                label={strings('accessibility')}
                button={strings('open')}
                onChange={NativeSettingsNavigation.accessibilitySettings}
              />
            ) : undefined,
            CmpUtils.isConsentNeeded() || CmpUtils.isUSComplianceRequired() ? (
              <SettingButton
                key="manage_privacy_preferences"
                label={strings('settings_manage_privacy_preferences')}
                button={strings('open')}
                onChange={openPrivacySettings}
              />
            ) : undefined,
            <SettingText key="powered_by" label={poweredByText()} onPress={openPoweredByPage} />,
          ],
    }
  }

  // The side on which the app starts

  #startSide() {
    // There is only something to choose if both sides are enabled. The third choice, to be asked
    // at the start, depends on a page that the setup can leave out.
    const { foliVoxIsEnabled, rssIsEnabled, appModeSelectionPageEnabled } = getRSSActivePSetup()
    if (!foliVoxIsEnabled || !rssIsEnabled) return undefined
    const { rss, ePaper, startup } = this.labels
    const sides = [rss, ePaper, ...(appModeSelectionPageEnabled ? [strings('settings_startup_choose')] : [])]
    return (
      <SettingPicker
        key="start_with"
        label={strings('start_with')}
        value={startup}
        values={sides.map(side => ({ value: side, label: side }))}
        button={strings('change')}
        onChange={this.changeStartWith}
      />
    )
  }

  /**
   * The labels themselves serve as values, so they have to differ from each other. Whatever is
   * neither of the two sides counts as the wish to be asked, and clears the stored start. The new
   * label is written into the object given to the constructor, so others who hold that object see
   * it too.
   */
  readonly changeStartWith = (side: string): void => {
    if (side === this.labels.rss) getUserSettings().setRssAsStartupMode()
    else if (side === this.labels.ePaper) getUserSettings().setFolivoxAsStartupMode()
    else getUserSettings().resetStartupMode()
    // For the row that is made anew when the section is folded and unfolded.
    this.labels.startup = side
    this._displayToast(strings('msg_available_next_startup'))
  }

  // The look

  #theme() {
    const themes = Css.getThemes()
    // With no themes the setup's permission isn't enough, and the place stays empty.
    if (!getMainPSetup().showThemesCustomization || themes.length === 0) return undefined
    return (
      <SettingPicker
        key="themes"
        label={strings('settings_themes')}
        value={Css.getActiveTheme()}
        values={themes.map(({ key, name }) => ({ value: key, label: name }))}
        button={strings('change')}
        onChange={changeTheme}
      />
    )
  }

  // Push messages

  #push() {
    const isThere = OptionalPackages.isPushAvailable() || OptionalPackages.isOneSignalAvailable()
    // As many empty places as there are rows below. The result is spread into the section's list,
    // so another number would shift the rows for accessibility and privacy. A new push row has to
    // be added in both lists.
    if (!isThere) return [undefined, undefined, undefined]
    const { pushTags } = getMainPSetup()
    return [
      noticesRow(strings('open')),
      <SettingCheckbox
        key="enable_push_notifications"
        label={strings('settings_enable_push_notifications')}
        value={PushHelper.isReceiving()}
        onChange={this.togglePush}
      />,
      pushTags ? (
        <SettingPickerMulti
          key="push_scopes"
          label={strings('settings_push_scopes')}
          values={PushTags.parseTags(pushTags)}
          selected={PushTags.parseTags(getUserSettings().userDefinedPushTags)}
          button={strings('change')}
          onChange={changePushTags}
        />
      ) : undefined,
    ]
  }

  /** Stays as it was when the service doesn't answer. */
  readonly togglePush = async (): Promise<boolean> => {
    // Read once before the wait: it decides the direction, the message and the answer, and the
    // service's own state can change in between.
    const before = PushHelper.isReceiving()
    try {
      // Awaited inside the `try`, so a refusal is caught here and the new state is only stored
      // once the service has agreed.
      await (before ? PushHelper.deleteRegistration() : PushHelper.registerDevice())
    } catch (error) {
      Logger.warn('Push messages can’t be switched:', error)
      const message = before ? 'err_disabling_push_notifications' : 'err_enabling_push_notifications'
      this._displayToast(strings(message, { error: '' }))
      // Handing back the old state keeps the box as it was; the error itself goes to the log, not
      // to the reader.
      return before
    }
    getUserSettings().setPushNotificationsState(!before)
    return !before
  }
}

/**
 * Gives undefined, not a shorter list, where the system has no such screen, so that the caller's
 * place is kept. The text of the button is left to the caller.
 */
export const noticesRow = (button: string) =>
  NativeSettingsNavigation.isThere('notifications') ? (
    <SettingButton
      key="push_notification"
      label={strings('push_notification')}
      button={button}
      onChange={NativeSettingsNavigation.appNotificationSettings}
    />
  ) : undefined

/**
 * A button with a word as its value instead of a checkbox: the toggle returns the new word, and
 * the row shows it.
 */
export const fontScalingRow = () => (
  <SettingButton
    key="allow_font_scaling"
    label={strings('settings_allow_font_scaling')}
    value={fontScalingLabel()}
    button={strings('toggle')}
    onChange={toggleAllowFontScaling}
  />
)

const fontScalingLabel = () => strings(getUserSettings().allowFontScaling ? 'btn_yes' : 'btn_no')

/**
 * The label is worked out after the switch, so from "yes" it returns "no".
 */
function toggleAllowFontScaling(): string {
  getUserSettings().toggleAllowFontScaling()
  return fontScalingLabel()
}

/** The theme in use is no reason to start anew. */
async function changeTheme(theme: string | undefined): Promise<void> {
  if (!theme || theme === Css.getActiveTheme()) return
  // The restart waits for the new styles and doesn't happen if they couldn't be updated; the app
  // then goes on as it is.
  if (await GlobalConfig.updateCustomStyles(theme)) NavigationService.restart()
}

/**
 * The choice is stored first, and then the service is told without waiting for it. If that fails,
 * the choice stays stored and only the log mentions it. Missing values or labels are filled with
 * empty strings, as `formatTags` is given complete tags.
 */
function changePushTags(tags: readonly Partial<PushTag>[]): void {
  const chosen = tags.map(({ value = '', label = '' }) => ({ value, label }))
  getUserSettings().setUserDefinedPushTags(PushTags.formatTags(chosen), getMainPSetup().pushTags)
  PushHelper.updateTags().catch(error =>
    Logger.warn('The push service doesn’t know the new subjects:', error),
  )
}

async function openPrivacySettings(): Promise<void> {
  // The order matters: the tracking permission is only asked about on iOS and where the GDPR
  // applies, so other readers don't wait for it.
  const isUpToSystem =
    PlatformUtils.isIOS() &&
    CmpUtils.isGDPRComplianceRequired() &&
    (await CmpUtils.isTrackingPermissionDenied())
  // The consent dialog is skipped here, and the app isn't restarted, as nothing has been changed
  // within it.
  if (isUpToSystem) {
    NativeSettingsNavigation.appNotificationSettings()
    return
  }
  const answer = await CmpUtils.changePreferences()
  // Only an answer that says `isAnswered: false` prevents the restart. No answer object at all, or
  // one without that field, counts as answered.
  if (answer?.isAnswered ?? true) NavigationService.restart()
}
