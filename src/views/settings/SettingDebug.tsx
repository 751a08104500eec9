/** The hidden panel with which those who help readers look into the app. */

import { Component, createRef, type ReactNode } from 'react'
import { View } from 'react-native'
import { composeMail } from '../../host/mail/Mail'
import { NewspaperSessionManager } from '../../lib/analytics/sessions/NewspaperSessionManager'
import { app, isVmAddon } from '../../lib/core/AppValues'
import { getContentManager } from '../../lib/core/ContentManager'
import { CustomAlert } from '../../lib/core/CustomAlert'
import { GlobalConfig } from '../../lib/core/GlobalConfig'
import { LiveConfig } from '../../lib/core/LiveConfig'
import { LoadingOverlay } from '../../lib/core/LoadingOverlay'
import {
  getActivePSetup,
  getMainPSetup,
  getPaperSetupManager,
  getUserSettings,
  strings,
} from '../../lib/core/Services'
import { updateFolivoxStartupParams } from '../../lib/core/StartupParams'
import { NavigationService } from '../../lib/navigation/NavigationService'
import { VelmoraFileUtils } from '../../lib/store/VelmoraFileUtils'
import { LoginManager } from '../../lib/user/LoginManager'
import { Logger } from '../../lib/utils/Logger'
import { NetworkUtils } from '../../lib/utils/NetworkUtils'
import { OptionalPackages } from '../../lib/utils/OptionalPackages'
import { StringUtils } from '../../lib/utils/StringUtils'
import type { TextName } from '../../locale/english'
import { VelmoraButton } from '../shared/buttons/VelmoraButton'
import { Css } from '../shared/css/Css'
import { FontText } from '../shared/css/FontText'
import { FontTextInput } from '../shared/css/FontTextInput'
import { VmModal } from '../shared/modal/VmModal'
import { VelmoraScrollView } from '../shared/scroll/VelmoraScrollView'
import { LogButton } from './debug/LogButton'
import { Feedback } from './feedback/Feedback'
import { Text, Value } from './rows/Setting'
import { SettingClose, SettingHeader } from './rows/SettingHeader'
import { styles } from './rows/SettingPanelStyles'

type SettingDebugProps = {
  label?: string
  value?: string
  /** On the row, in quick succession. */
  numberOfTapToDebug: number
  onSublayoutChange?: () => void
  /** There is no row: whoever holds the panel opens it. */
  hidden?: boolean
}

/** What stands in the three fields. */
type Texts = { subLayout: string; notificationEmail: string; token: string }

/** For each tap, in milliseconds. */
const PRESS_DELAY = 150

export class SettingDebug extends Component<SettingDebugProps, Texts> {
  override state: Texts = {
    subLayout: getUserSettings().forceLayoutSubStyle ?? '',
    notificationEmail: getUserSettings().notificationEmail ?? '',
    token: currentToken(),
  }
  readonly modalRef = createRef<VmModal>()
  pressCounter = 0
  timeoutId?: ReturnType<typeof setTimeout>

  override componentWillUnmount(): void {
    clearTimeout(this.timeoutId)
  }

  readonly _expand = (): void => this.modalRef.current?.expand()
  readonly _collapse = (): void => this.modalRef.current?.collapse()

  readonly tapAction = (): void => {
    const { numberOfTapToDebug } = this.props
    this.pressCounter++
    this.timeoutId ??= setTimeout(() => {
      if (this.pressCounter >= numberOfTapToDebug) this._expand()
      this.pressCounter = 0
      this.timeoutId = undefined
    }, PRESS_DELAY * numberOfTapToDebug)
  }

  // What the fields change

  /** The app opens another paper than its own from the next start on. */
  readonly setForceNotificationEmail = (): void => {
    const { notificationEmail } = this.state
    const settings = getUserSettings()
    const ok = { text: strings('btn_ok') }
    if (isValid(notificationEmail)) {
      this._collapse()
      settings.setNotificationEmail(notificationEmail)
      tell('msg_valid_notification_email', [ok, { text: strings('restart'), onPress: restart }])
      return
    }
    if (isValid(settings.notificationEmail)) {
      const restartOwnPaper = () => {
        getPaperSetupManager().resetActivePSetup()
        restart()
      }
      this._collapse()
      tell('msg_reset_notification_email', [ok, { text: strings('restart'), onPress: restartOwnPaper }])
    }
    settings.resetNotificationEmail()
  }

  readonly setForceLayoutSubStyle = (): void => {
    getUserSettings().setForceLayoutSubStyle(this.state.subLayout)
    this.props.onSublayoutChange?.()
  }

  readonly editToken = (token: string): void => {
    const { loginStatus } = getActivePSetup()
    if (!loginStatus || token === currentToken()) return
    const forgetLogin = async () => {
      await loginStatus.updateToken('')
      await LoginManager.clearClassicLoginStatus()
    }
    const replace = async () => {
      await forgetLogin()
      await loginStatus.updateUniversalLinkToken(token)
    }
    const restartWithToken = async () => {
      await forgetLogin()
      updateFolivoxStartupParams({ token })
      restart()
    }
    this._collapse()
    CustomAlert.alert(
      strings('title_edit_token_confirm'),
      strings('msg_edit_token_confirm', { token }),
      [
        { text: strings('btn_cancel') },
        { text: strings('btn_ok'), onPress: replace },
        { text: strings('restart'), onPress: restartWithToken },
      ],
      { cancelable: false },
    )
  }

  // What the buttons do

  readonly onShare = async (): Promise<void> => {
    const isCollected = LiveConfig.isEpaperSide() && getActivePSetup().enableSessionCollection
    const path = isCollected
      ? await NewspaperSessionManager.storeActiveSessionToFile().catch(() => undefined)
      : undefined
    await getContentManager().analyze()
    await composeMail({
      to: strings('support_email'),
      subject: strings('feedback_email_subject', { who: app.appName ?? '' }),
      body: GlobalConfig.getDeviceInfoText() + GlobalConfig.getUsedSpaceText(),
      attachment: path ? { path, type: 'application/json' } : undefined,
    }).catch(error => Logger.warn('No mail can be written:', error))
  }

  readonly feedbackAction = async (): Promise<void> => {
    this._collapse()
    if (!NetworkUtils.isOnline()) {
      CustomAlert.alert('', strings('err_internet_connection'), [{ text: strings('btn_ok') }])
      return
    }
    LoadingOverlay.show('feedback')
    await new Feedback().force()
    LoadingOverlay.hide('feedback')
  }

  readonly debugOverlayAction = (): void => {
    getUserSettings().setEnableDebugOverlay(!getUserSettings().enableDebugOverlay)
    this._collapse()
    restart()
  }

  readonly crashAction = (): void => OptionalPackages.getCrashlytics()?.().crash()

  readonly copyAction = async (): Promise<void> => {
    LoadingOverlay.show('copy')
    await VelmoraFileUtils.zipAndCopyNewspaperBaseDirectory()
    LoadingOverlay.hide('copy')
  }

  override render() {
    const { hidden = false, label = '', value } = this.props
    return (
      <>
        {!hidden && (
          <Css classes={['setting-line']}>
            <View style={[styles.row, { flexDirection: 'column' }]}>
              <VelmoraButton onPress={this.tapAction}>
                <Text label={label} />
                <Value value={value} />
              </VelmoraButton>
            </View>
          </Css>
        )}
        <VmModal ref={this.modalRef} backgroundColor={Css.getDefaultBackgroundColor()}>
          <View style={styles.headerParent}>
            <SettingHeader label={strings('debug')} onPress={this._collapse} />
            <SettingClose onPress={this._collapse} />
          </View>
          <Css classes={['settings-header-separator']}>
            <View style={styles.separator} />
          </Css>
          <VelmoraScrollView>{this.#renderTools()}</VelmoraScrollView>
        </VmModal>
      </>
    )
  }

  #renderTools(): ReactNode {
    const { subLayout, notificationEmail, token } = this.state
    const isMaker = app.isDebug || NetworkUtils.isVelmoraIP()
    const isOverlayShown = getUserSettings().enableDebugOverlay
    return (
      <>
        <FontText style={styles.hidden}>{GlobalConfig.getDeviceInfoText()}</FontText>
        <Field
          placeholder="NOTIFICATION EMAIL"
          value={notificationEmail}
          onChangeText={text => this.setState({ notificationEmail: text })}
          onEndEditing={this.setForceNotificationEmail}
        />
        {isMaker && (
          <Field
            placeholder="FORCE LAYOUT SUB STYLE"
            value={subLayout}
            onChangeText={text => this.setState({ subLayout: text })}
            onSubmitEditing={this.setForceLayoutSubStyle}
          />
        )}
        {(isMaker || isVmAddon()) && (
          <Field
            placeholder={strings('edit_token').toUpperCase()}
            value={token}
            onChangeText={text => this.setState({ token: text })}
            onEndEditing={this.editToken}
          />
        )}
        {Logger.enableLog && <LogButton style={styles.log} onSending={this._collapse} />}
        <Tool text={strings('action_share')} onPress={this.onShare} />
        {getMainPSetup().feedbackEnabled && (
          <Tool text={strings('btn_feedback')} onPress={this.feedbackAction} />
        )}
        {(isMaker || app.enableDebugger || isVmAddon()) && (
          <Tool
            text={strings(isOverlayShown ? 'disable_debug_overlay' : 'enable_debug_overlay')}
            onPress={this.debugOverlayAction}
          />
        )}
        {isMaker && OptionalPackages.isCrashlyticsAvailable() && (
          <Tool text={strings('force_crash')} onPress={this.crashAction} />
        )}
        {isMaker && <Tool text={strings('copy_files')} onPress={this.copyAction} />}
      </>
    )
  }
}

type FieldProps = {
  placeholder: string
  value: string
  onChangeText: (text: string) => void
  /** With the text that stands there when the field is left. */
  onEndEditing?: (text: string) => void
  onSubmitEditing?: () => void
}

function Field({ value, onEndEditing, ...props }: FieldProps) {
  const color = Css.getDefaultForegroundColor()
  return (
    <FontTextInput
      {...props}
      value={value}
      aria-label={props.placeholder}
      autoCapitalize="none"
      autoCorrect={false}
      onBlur={() => onEndEditing?.(value)}
      style={[styles.input, { color, paddingHorizontal: 10 }, Css.isDarkTheme() && { borderColor: color }]}
    />
  )
}

function Tool({ text, onPress }: { text: string; onPress: () => void }) {
  const color = Css.getDefaultForegroundColor()
  return (
    <VelmoraButton
      onPress={onPress}
      style={[styles.debugButton, Css.isDarkTheme() && { borderColor: color }]}
    >
      <FontText style={{ color }}>{text}</FontText>
    </VelmoraButton>
  )
}

function currentToken(): string {
  return getActivePSetup().loginStatus?.universalLinkToken ?? ''
}

function isValid(notificationEmail: string | undefined): boolean {
  return !!notificationEmail && StringUtils.validateNotificationEmail(notificationEmail)
}

function tell(message: TextName, buttons: { text: string; onPress?: () => void }[]): void {
  CustomAlert.alert('', strings(message), buttons, { cancelable: false })
}

/** Once the alert or the panel is on its way out. */
function restart(): void {
  setTimeout(NavigationService.restart)
}
