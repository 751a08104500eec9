/** Asks the paper's server what has changed since a setup was read. */
import type { PaperSetupConfig } from '../../lib/config/PaperSetupConfig'
import { API } from '../../lib/core/API'
import { app } from '../../lib/core/AppValues'
import { getFolivoxConfig } from '../../lib/core/Services'
import { DeviceUtils } from '../../lib/utils/DeviceUtils'
import { isRecord } from '../../lib/utils/json'
import { NetworkUtils } from '../../lib/utils/NetworkUtils'
import { showIfRefused } from '../screens/refusal'

export type FileTimes = {
  rssIndexTime: number
  customLanguagePackTime: number
  customFontsTime: number
  rnStylesTime: number
  sslCertificateTime: number
}

export type ConfigAnswer = {
  /** There only in a server's answer. */
  filetimes?: FileTimes
  pSetupUpdated: boolean
  rssIndexUpdated: boolean
  customLanguagePackUpdated: boolean
  customFontsUpdated: boolean
  rnStylesUpdated: boolean
  sslCertificateUpdated: boolean
  hybridUpdated: boolean
  newBundleAvailable: boolean
  forceRestart: boolean
  lastIssue: string
  lastEdition: string
  lastPSetup: string
  demoIssue: string
  userIP: string
  isAllowedIP: boolean
  cdnEnabled?: boolean
  cdnServer: string
  cdnVersion: number
  migrate: boolean
  showNativeOptionsPageFallbackUrl: string
}

/** Without an answer it tells what the setup says itself: then nothing has changed. Never fails. */
export async function checkConfigUpdateOnPSetup(setup: PaperSetupConfig): Promise<ConfigAnswer> {
  const answer = await ask(setup).catch(showIfRefused)
  return isRecord(answer) ? readAnswer(answer, setup) : unchanged(setup)
}

async function ask(setup: PaperSetupConfig): Promise<unknown> {
  const { machine, pSetup, hybridVersion, protectSite, udb } = setup
  return API.requestWithRetry(
    { request: API.getConfig },
    {
      machine,
      pSetup,
      pSetupFileTime: setup.pSetupFileTime,
      rssIndexFileTime: known(setup.rssIndexFileTime),
      customLanguagePackFileTime: known(setup.customLanguagePackFileTime),
      customFontsFileTime: known(setup.customFontsFileTime),
      rnStylesFileTime: known(setup.rnStylesFileTime),
      sslCertificateFileTime: known(setup.sslCertificateFileTime),
      hybridVersion,
      bundleVersion: DeviceUtils.getBundleVersion(),
      protectSite,
      prefEdi: await getFolivoxConfig().getPrefEdi(udb),
      favEdi: await getFolivoxConfig().getFavEdi(),
      apiKey: app.apiKey || undefined,
    },
  )
}

const known = (time: number) => (time > -1 ? time : undefined)

function unchanged(setup: PaperSetupConfig): ConfigAnswer {
  return {
    pSetupUpdated: false,
    rssIndexUpdated: false,
    customLanguagePackUpdated: false,
    customFontsUpdated: false,
    rnStylesUpdated: false,
    sslCertificateUpdated: false,
    hybridUpdated: false,
    newBundleAvailable: setup.bundleUpdateAvailable,
    forceRestart: false,
    lastIssue: setup.lastIssue,
    lastEdition: setup.lastEdition,
    lastPSetup: setup.lastPSetup,
    demoIssue: setup.demoIssue,
    userIP: NetworkUtils.getIP(),
    isAllowedIP: setup.isAllowedIP,
    cdnEnabled: setup.cdnEnabled,
    cdnServer: setup.cdnServer,
    cdnVersion: setup.cdnVersion,
    migrate: setup.migrate,
    showNativeOptionsPageFallbackUrl: setup.showNativeOptionsPageFallbackUrl,
  }
}

type Answer = Record<string, unknown>

function readAnswer(answer: Answer, setup: PaperSetupConfig): ConfigAnswer {
  return {
    filetimes: isRecord(answer.filetimes) ? readTimes(answer.filetimes, setup) : undefined,
    pSetupUpdated: flag(answer.pSetupUpdated),
    rssIndexUpdated: flag(answer.rssIndexUpdated),
    customLanguagePackUpdated: flag(answer.customLanguagePackUpdated),
    customFontsUpdated: flag(answer.customFontsUpdated),
    rnStylesUpdated: flag(answer.rnStylesUpdated),
    sslCertificateUpdated: flag(answer.sslCertificateUpdated),
    hybridUpdated: flag(answer.hybridUpdated),
    newBundleAvailable: flag(answer.newBundleAvailable),
    forceRestart: flag(answer.forceRestart),
    lastIssue: text(answer.lastIssue),
    lastEdition: text(answer.lastEdition),
    lastPSetup: text(answer.lastPSetup),
    demoIssue: text(answer.demoIssue),
    userIP: text(answer.userIP),
    isAllowedIP: flag(answer.isAllowedIP),
    cdnEnabled: answer.cdnEnabled == null ? undefined : flag(answer.cdnEnabled),
    cdnServer: text(answer.cdnServer),
    cdnVersion: number(answer.cdnVersion, 0),
    migrate: answer.migrate == null ? setup.migrate : flag(answer.migrate),
    showNativeOptionsPageFallbackUrl:
      answer.showNativeOptionsPageFallbackUrl == null
        ? setup.showNativeOptionsPageFallbackUrl
        : text(answer.showNativeOptionsPageFallbackUrl),
  }
}

/** A time that the answer leaves out stays as it is. */
function readTimes(times: Answer, setup: PaperSetupConfig): FileTimes {
  return {
    rssIndexTime: number(times.rssIndexTime, setup.rssIndexFileTime),
    customLanguagePackTime: number(times.customLanguagePackTime, setup.customLanguagePackFileTime),
    customFontsTime: number(times.customFontsTime, setup.customFontsFileTime),
    rnStylesTime: number(times.rnStylesTime, setup.rnStylesFileTime),
    sslCertificateTime: number(times.sslCertificateTime, setup.sslCertificateFileTime),
  }
}

/** Servers write flags in several ways. */
const flag = (value: unknown) => [true, 1, '1', 'true'].some(on => on === value)

const text = (value: unknown) => (typeof value === 'string' || typeof value === 'number' ? String(value) : '')

function number(value: unknown, otherwise: number): number {
  const read = Number.parseInt(text(value), 10)
  return Number.isNaN(read) ? otherwise : read
}
