/** What the app asks a paper's server: the login, lists of issues, articles, translations. */
import type { HttpResponse } from '../../../host/http/Http'
import type { PSetup } from '../../config/loadedSetups'
import { type SentFields, sentFields } from '../../config/loginFields'
import { FolivoxUtils } from '../../store/FolivoxUtils'
import { getFolivoxConfig } from '../../user/FolivoxConfig'
import { isRecord, listOf, recordOf, textOf } from '../../utils/json'
import { PlatformUtils } from '../../utils/PlatformUtils'
import type { QueryParams } from '../../utils/strings/addresses'
import { isTrustedServer } from '../../utils/trustedServer'
import { API } from '../API'
import { getCMPVendorListUrl } from './addresses'
import {
  baseUrl,
  dataOf,
  get,
  getLoginParams,
  getResourceCDNParams,
  getResourceParams,
  post,
} from './requests'

/** `issue` is a date such as "20240305". */
export type ListedIssue = { issue: string; mainEdition: string; pSetup: string }

export type ListedEdition = { edition: string }

/**
 * With a `secret`, the file name travels encrypted as `cc` and `filetime` as `mtime`. Without one,
 * the name goes legibly and the time only as a checksum in `ts`.
 */
export type TranslationRequest = {
  target: string
  issue: string
  edition: string
  filename: string
  artid: string | number
  filetime: string
  secret?: string
}

/**
 * `machine` and `cdnServer` only choose the host. Further keys travel as parameters.
 */
export type FontsRequest = QueryParams & {
  pSetup: string
  machine?: string
  cdnServer?: string
  mtime: number
}

/**
 * The values stay unknown until they are read with helpers such as `textOf`.
 */
type Answer = Record<string, unknown>

/** `timeout` in milliseconds. */
export function login(setup: PSetup, fields: SentFields, timeout?: number): Promise<HttpResponse> {
  // Seconds with a fraction: 1709596800500 milliseconds become 1709596800.5.
  const timepc = Date.now() / 1000
  const LocalUA = PlatformUtils.getUserAgent()
  return get(setup, { action: 'login', timepc, ...sentFields(fields), LocalUA }, { timeout })
}

/** Newest first; none when the server can't be asked. */
export async function getIssues(setup: PSetup, edition?: string): Promise<ListedIssue[]> {
  const { defaultMaxIssues, udb } = setup
  const config = getFolivoxConfig()
  // The reader's preferred editions go along only if the address passes `isTrustedServer`.
  // Otherwise `false` is spread, which adds no key, and the preferences aren't even read.
  const issues = await askForList(setup, {
    action: 'issues',
    maxIssues: defaultMaxIssues,
    edition,
    ...(isTrustedServer(baseUrl(setup)) && {
      prefEdi: await config.getPrefEdi(udb),
      favEdi: await config.getFavEdi(),
    }),
  })
  return issues.map(({ issue, mainEdition, pSetup }) => ({
    issue: textOf(issue),
    mainEdition: textOf(mainEdition),
    pSetup: textOf(pSetup),
  }))
}

/**
 * A failed request gives an empty list too, so a caller can't tell it from an issue without
 * editions.
 */
export async function getEditions(setup: PSetup, issue: string): Promise<ListedEdition[]> {
  const editions = await askForList(setup, { action: 'editions', issue })
  return editions.map(({ edition }) => ({ edition: textOf(edition) }))
}

/** An empty record on failure, like all answers below that are records. */
export function getEditionsAndIssues(
  { loadEditionsUrl, pSetup = '' }: PSetup,
  params: QueryParams = {},
): Promise<Answer> {
  const { mainpSetup } = FolivoxUtils.parseXpSetup(pSetup)
  // `params` come last, so a `pSetup` among them takes the place of the main paper's.
  return recordIn(API.get(loadEditionsUrl, {}, { pSetup: mainpSetup, ...params }))
}

/** The answer's `text` is the article's. Papers may have a server of their own for this. */
export function translateArticle(
  setup: PSetup,
  { target, issue, edition, artid, filename, filetime, secret }: TranslationRequest,
): Promise<Answer> {
  const { translationServer } = setup
  // A translation server of the paper's own rules out the CDN. The flag then has to be the same
  // for the parameters, the naming of the file and the host.
  const useCDN = !translationServer && FolivoxUtils.isCDNEnabled(setup)
  // The file's parameters have to come last: on the CDN they may bring a `pSetup` of the extra
  // paper, which must replace the one from `getResourceParams`.
  const params = {
    ...getResourceParams(setup, useCDN),
    action: 'translate',
    target,
    issue,
    edition,
    artid,
    ...getResourceCDNParams(setup, secret, 'filename', [filename], [filetime], useCDN),
  }
  const url = translationServer ? API.baseUrl(translationServer) : baseUrl(setup, useCDN)
  // The last argument keeps the default parameters from being added, as `getResourceParams` has
  // already put in those that are wanted.
  return recordIn(API.get(url, {}, params, true))
}

export function share(setup: PSetup, request: QueryParams): Promise<Answer> {
  // `oneTimeToken` is left out here. The other two come after `request` in the parameters, so it
  // can't replace them.
  const { VMUID, TOKEN } = getLoginParams(setup)
  return recordIn(get(setup, { action: 'share', ...request, VMUID, TOKEN }))
}

/** The pages of an edition as they are now. */
export async function downloadPaperIndex(setup: PSetup, issue: string, edition: string): Promise<unknown> {
  // Here a failed request rejects with its own error, and an answer without data throws as well.
  const { data } = await get(setup, { action: 'index', issue, edition, ...getLoginParams(setup) })
  if (!data) throw new Error('FolivoxAJAX - downloadPaperIndex: no data returned')
  return data
}

/** The articles of one page. */
export async function downloadArticles(
  setup: PSetup,
  issue: string,
  edition: string,
  filename: string,
  secret?: string,
): Promise<unknown> {
  const resource = getResourceCDNParams(setup, secret, 'filename', [filename])
  // The failure is swallowed only to end in the same error as an empty answer, so its own reason
  // is lost.
  const answer = await get(setup, { action: 'articles', issue, edition, ...resource }).catch(() => undefined)
  if (!answer?.data) throw new Error('FolivoxAJAX - downloadArticles: no data returned')
  return answer.data
}

export function getEpaperLayoutConfig(setup: PSetup): Promise<HttpResponse> {
  return get(setup, { action: 'buttons' })
}

/** From where an issue's files are to be fetched, and whether the reader may have them. */
export function getCDNStatus(setup: PSetup, issue: string, edition: string): Promise<HttpResponse> {
  return get(setup, { action: 'cdn', issue, edition, ...getLoginParams(setup) })
}

/** Whether the server has taken the report. */
export async function uploadSessionReport(
  setup: PSetup,
  sessionId: string,
  session: { getReport(): object },
): Promise<boolean> {
  // An empty address counts as none, hence `||`.
  const url = setup.sessionUploadBaseURL || baseUrl(setup)
  const report = JSON.stringify(session.getReport())
  // The answer's content isn't looked at: a request that succeeds counts as taken, and one that
  // fails gives `false` instead of an error.
  return post(setup, url, { action: 'uploadSessionReport' }, { sessionId, report }).then(
    () => true,
    () => false,
  )
}

export function getCMPVendorList(params?: QueryParams): Promise<Answer> {
  return recordIn(API.get(getCMPVendorListUrl(params), {}, {}, true))
}

/** The fonts of any paper, whether it is open or not. */
export function customFonts({
  pSetup,
  machine,
  cdnServer,
  mtime,
  ...others
}: FontsRequest): Promise<HttpResponse> {
  // `others` come last and may replace `cc`, `mtime` or `action`.
  const params = { ...API.getDefaultParams(true, true), pSetup, action: 'fonts', cc: 1, mtime, ...others }
  return API.get(API.baseUrl(cdnServer || machine), {}, params, true)
}

/**
 * `dataOf` turns a failure into undefined, and `recordOf` makes an empty record of that, so
 * callers need no catch.
 */
async function recordIn(request: Promise<HttpResponse>): Promise<Answer> {
  return recordOf(await dataOf(request))
}

/**
 * Entries that aren't records are dropped, because the callers take them apart at once, which
 * would throw on null.
 */
async function askForList(setup: PSetup, params: QueryParams): Promise<Answer[]> {
  return listOf(await dataOf(get(setup, params))).filter(isRecord)
}
