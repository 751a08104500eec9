/** What an issue is made of apart from its pages' images: its database, its list of pages now, and their articles. */
import type { HttpResponse } from '../../../host/http/Http'
import { DOWNLOAD_ERROR_CODES, DownloadError, isRefusal, reasonOf, refusalBy } from '../../core/DownloadError'
import { watchSilence } from '../../core/downloads/line'
import { EventRegister } from '../../core/EventRegister'
import type { EditionDownloadResult } from '../../core/epaper/issueFiles'
import { FolivoxAJAX } from '../../core/FolivoxAJAX'
import { type PSetup, strings } from '../../core/Services'
import type { FileSource } from '../../store/fileNames'
import type { EPaperArticle } from '../../store/model/EPaperArticle'
import type { NewspaperIssue } from '../../store/NewspaperIssue'
import { isList, isRecord, isYes, listOf, numberOf, recordOf, textOf } from '../../utils/json'
import { Logger } from '../../utils/Logger'
import { FolivoxToDTO } from '../database/FolivoxToDTO'

type Answer = Record<string, unknown>

/** The pages, and what else the server tells of the issue. */
export type IssueIndex = Answer & { index: unknown[] }

export type DatabaseDownload = {
  /** Otherwise it comes into the issue's directory. */
  folder?: string
  /** The reader sees how far it is. He may have chosen another issue meanwhile. */
  isAwaited?: () => boolean
}

/** Empty when no database came. Fails only when the server refuses the issue. */
export async function downloadEditionDB(
  setup: PSetup,
  paper: string,
  issue: string,
  edition: string,
  appendFirstPages: boolean,
  { folder, isAwaited = () => true }: DatabaseDownload = {},
): Promise<Partial<EditionDownloadResult>> {
  const silence = tellOfSilence(isAwaited)
  try {
    const result = await FolivoxAJAX.downloadEditionDB(setup, paper, issue, edition, appendFirstPages, {
      folder,
      progressCallback(received, total) {
        // What follows the last piece is work on the device.
        if (received === total) silence.end()
        else silence.onPiece()
        if (isAwaited()) EventRegister.emit('FOLIVOX_DB_DOWNLOAD_PROGRESS', { progress: received / total })
      },
      retryCallback(retry, maxRetries) {
        const retryText = strings('msg_download_retry', { retry, maxRetries })
        if (isAwaited()) EventRegister.emit('FOLIVOX_DB_DOWNLOAD_RETRY', { retryText })
      },
    })
    return result.db ? result : {}
  } catch (error) {
    if (isRefusal(error)) throw error
    Logger.warn(`The issue ${issue} can not be downloaded:`, error)
    return {}
  } finally {
    silence.end()
  }
}

/** Until its end, whoever waits for an issue is told when nothing comes. */
export function tellOfSilence(isAwaited: () => boolean): ReturnType<typeof watchSilence> {
  return watchSilence(() => {
    if (isAwaited()) EventRegister.emit('FOLIVOX_DB_DOWNLOAD_STALLED')
  })
}

/** Fails with a `DownloadError` only. */
export async function downloadIndex(newspaper: NewspaperIssue): Promise<IssueIndex> {
  const { TIMEOUT, GENERIC_ERROR } = DOWNLOAD_ERROR_CODES
  const { setup, dbIssue, dbEdition } = newspaper
  const answer = await FolivoxAJAX.downloadPaperIndex(setup, dbIssue, dbEdition).catch(() => {
    throw new DownloadError(TIMEOUT, 'Unable to download index from server')
  })
  const pages = listOf(answer)
  if (hasPages(pages)) return { index: pages }
  const { invalid, index: described, ...others } = recordOf(answer)
  const index = listOf(described)
  const { valErrCode, issue, edition, extraParams } = others
  const refusal = refusalBy(invalid, { valErrCode, issue, edition, extraParams })
  // All others concern files that he has already.
  if (reasonOf(refusal)?.stored === 'withRight') throw refusal
  if (Number.parseInt(String(invalid || 0), 10) !== 0)
    throw new DownloadError(GENERIC_ERROR, 'Invalid response from the server')
  if (!hasPages(index)) throw new DownloadError(GENERIC_ERROR, 'Index is invalid')
  return { ...others, index }
}

/** Some servers put their errors into a list, too. */
function hasPages(index: readonly unknown[]): boolean {
  return FolivoxToDTO.parseIndex(index).length > 0
}

/** Nothing when they can't be had, or are nonsense. The server numbers the pages by itself. */
export async function downloadArticles(
  { setup, dbIssue, dbEdition, dbSecret }: NewspaperIssue,
  pageFileName: string,
): Promise<EPaperArticle[] | undefined> {
  try {
    const articles = await FolivoxAJAX.downloadArticles(setup, dbIssue, dbEdition, pageFileName, dbSecret)
    const given = listOf(articles).map(recordOf)
    const valid = given.filter(({ xmlId }) => xmlId !== undefined)
    if (!isList(articles) || (given.length > 0 && valid.length === 0)) return undefined
    return valid.map((article, inc) =>
      FolivoxToDTO.dbArticleToDTO({ ...article, inc, boxes: joinBoxes(article) }),
    )
  } catch {
    return undefined
  }
}

/** As the issue's database has them. */
function joinBoxes({ boxes, pageDesc, titleBox }: Answer): string {
  const page = pageDesc || titleBox ? `@${pageDesc || ''}` : ''
  return `${boxes || ''}${page}${titleBox ? `@title,${titleBox}` : ''}`
}

/**
 * Learns from where the issue's files are to be fetched, and under which name its database; until the answer comes, and
 * without one, the paper's settings hold. Never fails.
 */
export async function updateCDNStatus(
  setup: PSetup,
  issue: string,
  edition: string,
): Promise<HttpResponse | undefined> {
  // When the reader goes on to another issue, which may lie elsewhere, nobody looks at this one any more.
  const source: Partial<FileSource> = {}
  setup.fileSource = source
  const answer = await FolivoxAJAX.getCDNStatus(setup, issue, edition).catch(() => undefined)
  // An error page says nothing about the reader's token.
  if (!isRecord(answer?.data)) return answer
  const { oneTimeTokenValid, enabled, server, version, pSetupChange } = answer.data
  if (!isYes(oneTimeTokenValid)) setup.loginStatus?.resetOneTimeToken()
  if (enabled != null) source.cdnEnabled = isYes(enabled)
  if (server) source.cdnServer = textOf(server)
  if (version != null) source.cdnVersion = numberOf(version)
  if (pSetupChange) source.dbDownloadPSetup = textOf(pSetupChange)
  return answer
}
