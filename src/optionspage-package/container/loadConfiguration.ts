/** Loads what the newsstand needs before it can show anything: the paper's settings, its texts, the reader's settings. */
import { API, getPSetup } from '../api/API'
import { LiveConfig } from '../settings/LiveConfig'
import { PaperSetupConfig } from '../settings/PaperSetupConfig'
import { UserConfig } from '../settings/UserConfig'
import { LocaleConfig } from '../texts/LocaleConfig'
import { log } from '../utils/log'
import { Network } from '../utils/Network'
import type { ContainerProps } from './ContainerProps'
import { getVersion } from './version'

/** From then on the paper's server can be asked. */
export function prepare(props: ContainerProps): void {
  LiveConfig.setInitialProps(props)
  LiveConfig.WebViewComponent = props.WebViewComponent
  initAPI(props)
  Network.isHTTPS = LiveConfig.getProtocol() === 'https:'
}

export const askForSetup = ({ pSetup }: ContainerProps) => getPSetup({ pSetup })

/** What fails is told to the host, and the rest goes on without it. Ends early when the newsstand is closed. */
export async function loadConfiguration(
  props: ContainerProps,
  closed: AbortSignal,
  asked?: ReturnType<typeof askForSetup>,
): Promise<void> {
  const start = Date.now()
  prepare(props)
  const mPSetup = new PaperSetupConfig(props.pSetup, props.paperMark)
  const mLocale = new LocaleConfig()
  const mUserSettings = new UserConfig(props.pSetup, props.paperMark)
  const stages: [load: () => Promise<unknown>, onError: (error: unknown) => void][] = [
    [() => mPSetup.download(props.pSetupOverride, asked).then(() => mPSetup.init()), props.onPSetupError],
    [() => mLocale.init(mPSetup, props.languagePackOverride), props.onLocaleError],
    [() => mUserSettings.init(mPSetup), props.onUserSettingsError],
  ]
  for (const [load, onError] of stages) {
    await load().catch(onError)
    if (closed.aborted) return
  }
  LiveConfig.addProps({ mPSetup, mLocale, mUserSettings })
  log.debug(`Load config in: ${secondsSince(start)}s`)
}

export const secondsSince = (start: number) => (Date.now() - start) / 1000

function initAPI({
  entryPoint = '/default_native_optionspage.php',
  apiParams,
  pSetup,
}: ContainerProps): void {
  API.setServer(LiveConfig.getServer())
  API.setEntryPoint(entryPoint)
  API.setParams({ ...apiParams, pSetup, version: getVersion() })
}
