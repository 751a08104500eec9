/** Asks the paper's server what has changed since a setup was read. */
import { HttpError } from '../../host/http/Http'
import type { ChangingSettings, PaperSetupConfig } from '../../lib/config/PaperSetupConfig'
import { NO_TIME } from '../../lib/config/settings/startUp'
import { API } from '../../lib/core/API'
import { app } from '../../lib/core/AppValues'
import { getFolivoxConfig } from '../../lib/core/Services'
import { HTTP_CODES } from '../../lib/core/server/httpCodes'
import type { ServerParams } from '../../lib/core/server/operations'
import { DeviceUtils } from '../../lib/utils/DeviceUtils'
import { isPlausibleTime } from '../../lib/utils/fileTimes'
import { isRecord, isYes, numberOf, recordOf, textOf } from '../../lib/utils/json'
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
  lastIssue: answer => textOf(answer.lastIssue) || undefined,
  lastEdition: answer => textOf(answer.lastEdition) || undefined,
  lastPSetup: answer => textOf(answer.lastPSetup) || undefined,
  demoIssue: answer => textOf(answer.demoIssue) || undefined,
  isAllowedIP: answer => isYes(answer.isAllowedIP),
  cdnEnabled: answer => given(answer.cdnEnabled, isYes),
  cdnServer: answer => given(answer.cdnEnabled, () => textOf(answer.cdnServer)),
  cdnVersion: answer => given(answer.cdnEnabled, () => numberOf(answer.cdnVersion) ?? 0),
  bundleUpdateAvailable: answer => isYes(answer.newBundleAvailable),
  migrate: answer => given(answer.migrate, isYes),
  showNativeOptionsPageFallbackUrl: answer => given(answer.showNativeOptionsPageFallbackUrl, textOf),
}

/** A small paper's server doesn't know the question: its setup itself tells what is new. */
const ONLY_SETUP: Answer = { pSetupUpdated: true }

export type ConfigAnswer = Record<(typeof NEWS)[number], boolean> & {
  /** Otherwise the server may answer later. */
  isAnswered: boolean
  /** Those that differ from the setup's. */
  settings: Partial<ChangingSettings>
  userIP: string
}

/** Without an answer nothing has changed. Never fails. */
export async function checkConfigUpdateOnPSetup(setup: PaperSetupConfig): Promise<ConfigAnswer> {
  let isRefused = false
  const answer = await ask(setup).catch(error => {
    isRefused = true
    // Any other server refuses its own paper only.
    if (isTrustedServer(setup.originalMachine)) showIfRefused(error)
  })
  const news = NEWS.map(name => [name, isRecord(answer) && isYes(answer[name])])
  return {
    ...(Object.fromEntries(news) as Record<(typeof NEWS)[number], boolean>),
    isAnswered: isRefused || isRecord(answer),
    settings: isRecord(answer) && answer !== ONLY_SETUP ? readSettings(answer, setup) : {},
    userIP: isRecord(answer) ? textOf(answer.userIP) : '',
  }
}

async function ask(setup: PaperSetupConfig): Promise<unknown> {
  const { originalMachine, pSetup, pSetupFileTime, hybridVersion, protectSite, udb } = setup
  const times = timeNames.map(name => [name, known(setup[name])])
  return API.requestWithRetry(
    { request: getConfig },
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

function getConfig(params: ServerParams): Promise<{ data: unknown }> {
  return API.getConfig(params).catch(error => {
    const isUnknown = error instanceof HttpError && error.response?.status === HTTP_CODES.NOT_FOUND
    if (isUnknown) return { data: ONLY_SETUP }
    throw error
  })
}

const known = (time: number) => (time > NO_TIME && isPlausibleTime(time) ? time : undefined)

const timeNames = Object.keys(FILE_TIMES) as (keyof typeof FILE_TIMES)[]

function readSettings(answer: Answer, setup: PaperSetupConfig): Partial<ChangingSettings> {
  const times = recordOf(answer.filetimes)
  const read = [
    ...Object.entries(SETTINGS).map(([name, readFrom]) => [name, readFrom(answer)] as const),
    ...timeNames.map(name => [name, numberOf(times[FILE_TIMES[name]])] as const),
  ]
  const isNew = ([name, value]: (typeof read)[number]) =>
    value !== undefined && value !== Reflect.get(setup, name)
  return Object.fromEntries(read.filter(isNew))
}

function given<Value>(value: unknown, read: (value: unknown) => Value): Value | undefined {
  return value == null ? undefined : read(value)
}
