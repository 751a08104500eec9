/**
 * Shown while a newer version of the app's logic is fetched. The app then restarts with it. What takes longer comes while the
 * reader reads, and runs from the next start.
 */
import { createRef, type ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'
import { patience } from '../../host/patience'
import { app, appNeedsSafeArea } from '../../lib/core/AppValues'
import { strings } from '../../lib/core/Services'
import { FolivoxUtils } from '../../lib/store/FolivoxUtils'
import { ColorUtils } from '../../lib/utils/ColorUtils'
import { Logger } from '../../lib/utils/Logger'
import { OurBridge } from '../../lib/utils/OurBridge'
import { SDKUtils } from '../../lib/utils/SDKUtils'
import { VelmoraButton } from '../../views/shared/buttons/VelmoraButton'
import { Css } from '../../views/shared/css/Css'
import { FontText } from '../../views/shared/css/FontText'
import { HintOverlay } from '../../views/shared/hint/HintOverlay'
import { ProgressCircle } from '../../views/shared/progress/ProgressCircle'
import { CustomNavigationStyledContainer } from '../../views/shared/screen/CustomNavigationContainer'
import {
  getNavigationParams,
  NavigationBaseScreen,
  type ScreenProps,
} from '../../views/shared/screen/NavigationBaseScreen'
import { downloadLogic } from './logicDownload'

/**
 * onBack comes with the navigation's parameters, manualRestartContext as a plain prop.
 */
type UpdaterScreenProps = ScreenProps<{
  /** The start goes on without the new logic. */
  onBack?: () => void
}> & {
  /** The reader restarts the app. */
  manualRestartContext?: boolean
}

/**
 * error counts only once downloading is false. Both false means that the logic is there and waits
 * for the reader to restart.
 */
type State = { downloading: boolean; error: boolean }

/** Milliseconds. */
const RESTART_HINT_TIME = 3000
/**
 * Limits how long the reader waits, not the download, which runs on after it. The factor in
 * patience scales it: 1 gives 8 seconds, 0 none.
 */
const LONGEST_WAIT = 8000

/**
 * A download and a timer race here. If the download wins with new logic, the app restarts, by
 * itself or by a button; if the timer wins, or there is nothing new, onBack lets the start go on.
 */
export class UpdaterScreen extends NavigationBaseScreen<UpdaterScreenProps, State> {
  /**
   * Progress goes straight to the circle through this ref, so the page isn't rendered anew for
   * each piece that arrives.
   */
  readonly #progress = createRef<ProgressCircle>()
  #patience?: ReturnType<typeof setTimeout>
  /**
   * Set once the start has gone on. A download that ends later must then neither restart the app
   * under the reader nor call onBack again.
   */
  #hasGoneOn = false

  constructor(props: UpdaterScreenProps) {
    super(props, { downloading: true, error: false })
  }

  override async componentDidMount(): Promise<void> {
    super.componentDidMount()
    const { manualRestartContext = app.isDevelopmentBuild } = this.props
    // Runs before the download begins, so that one which never answers can't hold up the start.
    this.#patience = setTimeout(this.onGoBack, LONGEST_WAIT * patience.factor)
    try {
      const isNew = await downloadLogic(this.onProgress)
      // Has to stand before the check for new logic, which would call onBack a second time.
      if (this.#hasGoneOn) return
      if (!isNew) return this.onGoBack()
      // From here on a restart is due. With logic that came after 6 seconds the hint would last
      // until 9, and the timer would go on with the start at 8.
      clearTimeout(this.#patience)
      if (manualRestartContext) this.setState({ downloading: false })
      else this.#announceRestart()
    } catch (error) {
      Logger.warn('The new logic can’t be had:', error)
      this.setState({ downloading: false, error: true })
    }
  }

  override componentWillUnmount(): void {
    super.componentWillUnmount()
    clearTimeout(this.#patience)
  }

  /**
   * Counts the button as handled, so going back does nothing here.
   */
  override handleBackButton(): boolean {
    return true
  }

  override getTag(): string {
    return 'Bundle Update Page'
  }

  /**
   * 300 of 1200 bytes make 0.25. The circle is gone once a question has taken its place, hence the
   * optional call.
   */
  readonly onProgress = (received: number, length: number): void => {
    // Without a length the circle turns.
    this.#progress.current?.updateProgress(length > 0 ? received / length : 0)
  }

  /**
   * onReload is awaited first, since the restart ends the logic that runs it.
   */
  readonly restartContext = async (): Promise<void> => {
    await SDKUtils.onReload()
    await OurBridge.restartContext()
  }

  /**
   * Called by the timer, by the button and for a download without news. It stops the timer and
   * sets the mark before onBack, so that neither the timer nor the download can follow with a call
   * of its own. An arrow function, because it is handed on without its object.
   */
  readonly onGoBack = (): void => {
    clearTimeout(this.#patience)
    this.#hasGoneOn = true
    getNavigationParams(this.props).onBack?.()
  }

  override render(): ReactNode {
    const screen = <Page>{this.#renderState()}</Page>
    return appNeedsSafeArea() ? (
      screen
    ) : (
      <CustomNavigationStyledContainer>{screen}</CustomNavigationStyledContainer>
    )
  }

  #renderState(): ReactNode {
    const { downloading, error } = this.state
    if (downloading) return <Download progress={this.#progress} />
    return error ? (
      <Question
        message={strings('msg_download_bundle_error')}
        button={strings('btn_back')}
        onPress={this.onGoBack}
      />
    ) : (
      <Question
        message={strings('msg_press_restart')}
        button={strings('btn_reload')}
        onPress={this.restartContext}
      />
    )
  }

  /**
   * This screen doesn't render the overlay itself: a HintOverlay has to be mounted elsewhere, or
   * the hint has nowhere to appear. The restart hangs on its hiding.
   */
  #announceRestart(): void {
    const config = {
      key: 'hint_bundle_restart',
      hint: strings('hint_restart'),
      autoHideTime: RESTART_HINT_TIME,
      showAlways: true,
    }
    HintOverlay.show({ config, onHide: this.restartContext })
  }
}

/**
 * A function like the two below, not a method of the screen: Css.use is called as a hook, which a
 * class can't do.
 */
function Page({ children }: { children: ReactNode }) {
  Css.use()
  return <View style={[styles.page, { backgroundColor: Css.getDefaultBackgroundColor() }]}>{children}</View>
}

function Download({ progress }: { progress: React.Ref<ProgressCircle> }) {
  Css.use()
  const color = Css.getDefaultForegroundColor()
  return (
    <ProgressCircle
      ref={progress}
      advanced
      showText
      text={strings('msg_download_bundle')}
      spinnerColor={Css.isDarkTheme() ? color : FolivoxUtils.getSpinnerColor()}
      textStyle={{ margin: 10, color }}
    />
  )
}

type QuestionProps = { message: string; button: string; onPress: () => void }

/**
 * Serves both the error and the restart. The label's colour is worked out from the button's, which
 * comes from FolivoxUtils and not from the theme.
 */
function Question({ message, button, onPress }: QuestionProps) {
  Css.use()
  const backgroundColor = FolivoxUtils.getSpinnerColor()
  return (
    <View style={styles.question}>
      <FontText style={[styles.message, { color: Css.getDefaultForegroundColor() }]}>{message}</FontText>
      <VelmoraButton style={[styles.button, { backgroundColor }]} onPress={onPress}>
        <FontText style={{ color: ColorUtils.determineTextColor(backgroundColor) }}>
          {button.toUpperCase()}
        </FontText>
      </VelmoraButton>
    </View>
  )
}

const styles = StyleSheet.create({
  page: { flex: 1, justifyContent: 'center' },
  question: { alignItems: 'center', padding: 20 },
  message: { fontSize: 16, textAlign: 'center' },
  button: { marginTop: 20, paddingVertical: 14, paddingHorizontal: 24, borderRadius: 4 },
})
