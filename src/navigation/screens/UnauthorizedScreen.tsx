/**
 * The paper's server refuses the app itself. There is nothing to read meanwhile, but the reason can pass: the key comes back,
 * or the answer was that of a strange network. So the app looks again by itself, and whenever the reader wants it to.
 */
import type { ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'
import { launchSettings, loadLaunchSettings } from '../../host/launch/LaunchSettings'
import { API } from '../../lib/core/API'
import type { AppEvents } from '../../lib/core/AppEvents'
import { app } from '../../lib/core/AppValues'
import { strings } from '../../lib/core/Services'
import { NavigationService } from '../../lib/navigation/NavigationService'
import { FolivoxUtils } from '../../lib/store/FolivoxUtils'
import { ColorUtils } from '../../lib/utils/ColorUtils'
import { VelmoraButton } from '../../views/shared/buttons/VelmoraButton'
import { Css } from '../../views/shared/css/Css'
import { FontText } from '../../views/shared/css/FontText'
import { VelmoraIcon, VelmoraIconType } from '../../views/shared/icon/VelmoraIcon'
import { NavigationBaseScreen } from '../../views/shared/screen/NavigationBaseScreen'

/** Milliseconds between two looks. */
const INTERVAL = 60_000

/**
 * There are two ways out. #lookAgain, called by the timer and by a returning network, restarts the
 * app only after the server has accepted the key; #retry, called by the button, restarts it
 * without asking first.
 */
export class UnauthorizedScreen extends NavigationBaseScreen {
  #timer?: ReturnType<typeof setInterval>

  override didFocus(): void {
    super.didFocus()
    // A second focus without a blur between would otherwise leave an older timer running that
    // nothing could stop any more. Clearing undefined does no harm.
    clearInterval(this.#timer)
    // The first look comes after a full interval, not at once.
    this.#timer = setInterval(this.#lookAgain, INTERVAL)
  }

  override willBlur(): void {
    super.willBlur()
    // While another screen is in front, the timer doesn't ask the server.
    clearInterval(this.#timer)
  }

  override handleConnectivityChange({ online }: AppEvents['ON_CONNECTIVITY_CHANGE']): void {
    // A lost network is no reason to look; one that is back is, without waiting for the timer.
    if (online) this.#lookAgain()
  }

  readonly #lookAgain = async (): Promise<void> => {
    // Before the request, so that the request already carries a mended key.
    await readKey()
    // Both outcomes become a value, so a refusal and a broken line alike count as not let in, and
    // the next look can try again.
    const isLetIn = await API.pSetup({ apiKey: app.apiKey }).then(
      () => true,
      () => false,
    )
    // Asked after the request and not before it: the reader may have left in the meantime, and a
    // restart would then tear him out of another screen.
    if (isLetIn && this.hasScreenFocus()) startAnew()
  }

  readonly #retry = async (): Promise<void> => {
    await readKey()
    startAnew()
  }

  override render(): ReactNode {
    return <Refusal onRetry={this.#retry} />
  }
}

/** It comes with the launch settings, which may have been mended since the start. */
async function readKey(): Promise<void> {
  await loadLaunchSettings()
  const { apiKey } = launchSettings.properties
  // Only text replaces the key, so settings without one leave the present key in place. An empty
  // text is taken over, and the page then says that the key is missing.
  if (typeof apiKey === 'string') app.apiKey = apiKey
}

function startAnew(): void {
  // The flag must fall before the restart, or the new start would still find the app marked as
  // refused.
  app.unauthorized = false
  NavigationService.restart()
}

function Refusal({ onRetry }: { onRetry: () => void }) {
  Css.use()
  const color = Css.getDefaultForegroundColor()
  // The button takes the colour of the spinner, which can be light or dark, so the colour of its
  // text is worked out from it.
  const backgroundColor = FolivoxUtils.getSpinnerColor()
  return (
    <View style={[styles.page, { backgroundColor: Css.getDefaultBackgroundColor() }]}>
      <VelmoraIcon
        type={VelmoraIconType.FONT_AWESOME}
        name="exclamation-triangle"
        style={{ fontSize: 30, color }}
      />
      <FontText style={{ color }}>401 UNAUTHORIZED</FontText>
      <FontText style={{ color }}>{app.apiKey ? 'Invalid API key' : 'Missing API key'}</FontText>
      <VelmoraButton style={[styles.button, { backgroundColor }]} onPress={onRetry}>
        <FontText style={{ color: ColorUtils.determineTextColor(backgroundColor) }}>
          {strings('retry')}
        </FontText>
      </VelmoraButton>
    </View>
  )
}

const styles = StyleSheet.create({
  page: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  button: { marginTop: 20, paddingVertical: 14, paddingHorizontal: 24, borderRadius: 4 },
})
