/** Asks the paper's server what has changed since a setup was read. */
import type { ChangingSettings, PaperSetupConfig } from '../../lib/config/PaperSetupConfig'
import { NO_TIME } from '../../lib/config/settings/startUp'
import { API } from '../../lib/core/API'
import { app } from '../../lib/core/AppValues'
import { getFolivoxConfig } from '../../lib/core/Services'
import { DeviceUtils } from '../../lib/utils/DeviceUtils'
import { isPlausibleTime } from '../../lib/utils/fileTimes'
import { isRecord } from '../../lib/utils/json'
import { isTrustedServer } from '../../lib/utils/trustedServer'
import { showIfRefused } from '../screens/refusal'

/** What the server can tell to be newer than the app's copy. */
const NEWS = [
  'pSetupUpdated',
  'rssIndexUpdated',
  'customLanguagePackUpdated',
  'customFontsUpdated',
  'rnStylesUpdated',
  'sslCertificateUpdated',
  'hybridUpdated',
  'forceRestart',
] as const

/** The server's names for the times that the setup keeps. */
const FILE_TIMES = {
  rssIndexFileTime: 'rssIndexTime',
  customLanguagePackFileTime: 'customLanguagePackTime',
  customFontsFileTime: 'customFontsTime',
  rnStylesFileTime: 'rnStylesTime',
  sslCertificateFileTime: 'sslCertificateTime',
} as const satisfies { [name in keyof ChangingSettings]?: string }

type Answer = Record<string, unknown>
type Readers = { [name in keyof ChangingSettings]?: (answer: Answer) => ChangingSettings[name] | undefined }

/** The settings that come with the answer itself. What it leaves out stays as it is. */
const SETTINGS: Readers = {
  lastIssue: answer => text(answer.lastIssue) || undefined,
  lastEdition: answer => text(answer.lastEdition) || undefined,
  lastPSetup: answer => text(answer.lastPSetup) || undefined,
  demoIssue: answer => text(answer.demoIssue) || undefined,
  isAllowedIP: answer => flag(answer.isAllowedIP),
  cdnEnabled: answer => given(answer.cdnEnabled, flag),
  cdnServer: answer => given(answer.cdnEnabled, () => text(answer.cdnServer)),
  cdnVersion: answer => given(answer.cdnEnabled, () => number(answer.cdnVersion) ?? 0),
  bundleUpdateAvailable: answer => flag(answer.newBundleAvailable),
  migrate: answer => given(answer.migrate, flag),
  showNativeOptionsPageFallbackUrl: answer => given(answer.showNativeOptionsPageFallbackUrl, text),
}

export type ConfigAnswer = Record<(typeof NEWS)[number], boolean> & {
  /** Those that differ from the setup's. */
  settings: Partial<ChangingSettings>
  userIP: string
}

/** Without an answer nothing has changed. Never fails. */
export async function checkConfigUpdateOnPSetup(setup: PaperSetupConfig): Promise<ConfigAnswer> {
  const answer = await ask(setup).catch(error => {
    // Any other server refuses its own paper only.
    if (isTrustedServer(setup.originalMachine)) showIfRefused(error)
  })
  const news = NEWS.map(name => [name, isRecord(answer) && flag(answer[name])])
  return {
    ...(Object.fromEntries(news) as Record<(typeof NEWS)[number], boolean>),
    settings: isRecord(answer) ? readSettings(answer, setup) : {},
    userIP: isRecord(answer) ? text(answer.userIP) : '',
  }
}

async function ask(setup: PaperSetupConfig): Promise<unknown> {
  const { originalMachine, pSetup, pSetupFileTime, hybridVersion, protectSite, udb } = setup
  const times = timeNames.map(name => [name, known(setup[name])])
  return API.requestWithRetry(
    { request: API.getConfig },
    {
      // Not the one that the setup names: a wrong one would never be put right.
      machine: originalMachine,
      pSetup,
      pSetupFileTime: known(pSetupFileTime) ?? NO_TIME,
      ...Object.fromEntries(times),
      hybridVersion,
      bundleVersion: DeviceUtils.getBundleVersion(),
      protectSite,
      ...(isTrustedServer(originalMachine) && {
        prefEdi: await getFolivoxConfig().getPrefEdi(udb),
        favEdi: await getFolivoxConfig().getFavEdi(),
        apiKey: app.apiKey || undefined,
      }),
    },
  )
}

const known = (time: number) => (time > NO_TIME && isPlausibleTime(time) ? time : undefined)

const timeNames = Object.keys(FILE_TIMES) as (keyof typeof FILE_TIMES)[]

function readSettings(answer: Answer, setup: PaperSetupConfig): Partial<ChangingSettings> {
  const times = isRecord(answer.filetimes) ? answer.filetimes : {}
  const read = [
    ...Object.entries(SETTINGS).map(([name, readFrom]) => [name, readFrom(answer)] as const),
    ...timeNames.map(name => [name, number(times[FILE_TIMES[name]])] as const),
  ]
  const isNew = ([name, value]: (typeof read)[number]) =>
    value !== undefined && value !== Reflect.get(setup, name)
  return Object.fromEntries(read.filter(isNew))
}

/** Servers write flags in several ways. */
const flag = (value: unknown) => [true, 1, '1', 'true'].some(on => on === value)

const text = (value: unknown) => (typeof value === 'string' || typeof value === 'number' ? String(value) : '')

function number(value: unknown): number | undefined {
  const read = Number.parseInt(text(value), 10)
  return Number.isNaN(read) ? undefined : read
}

function given<Value>(value: unknown, read: (value: unknown) => Value): Value | undefined {
  return value == null ? undefined : read(value)
}
