/** Fetches a file from a paper's server or its CDN, and puts it into a folder as it is or unpacked. */
import { files } from '../../../host/files/Files'
import { ARCHIVE_ZIP_GRAPH_FILENAME } from '../../store/fileNames'
import { EPaperImageName } from '../../store/model/EPaperImage'
import { type FetchResponse, FileUtils } from '../../utils/FileUtils'
import { parseRecord } from '../../utils/json'
import { withoutSecrets } from '../../utils/Logger'
import { messageOf } from '../../utils/messageOf'
import { DOWNLOAD_ERROR_CODES, DownloadError, refusalBy } from '../DownloadError'
import { HTTP_CODES } from '../server/httpCodes'
import { needingRoom } from './room'

export type DownloadOptions = {
  /** `total` is -1 when the server doesn't announce it. */
  progressCallback?: (received: number, total: number) => void
  /** At the end of the transfer, whatever came; in kilobits per second, 0 when it can't be told. */
  completionCallback?: (transfer: { speed: number }) => void
  requestHeaders?: Record<string, string>
}

export type DownloadedResource = {
  status: number
  responseHeaders: Headers
  /** The temporary file, which belongs to the caller. */
  resource: string
}

/** How often the download of a database is begun before it counts as failed. */
export const MAX_DOWNLOAD_ATTEMPTS = 3

/** Bytes that an archive without an issue's pages may take on the device: far more than any paper needs. */
export const MOST_UNPACKED = 200 * 2 ** 20

const BITS_IN_KILOBIT = 1024

/** Files below both, in kilobits and milliseconds, say more about the device than about the line. */
const MEASURABLE = { size: 64, time: 200 }

export async function downloadResource(
  url: string,
  options: DownloadOptions = {},
): Promise<DownloadedResource> {
  const answer = await needingRoom(() => fetchMeasured(url, options))
  const { status, headers } = answer.respInfo
  const failure = failureOf(status, headers)
  if (failure) {
    deleteLater(answer.path())
    throw failure
  }
  return { status, responseHeaders: headers, resource: answer.path() }
}

/** The folder ends with "/". Gives the file's path. */
export async function downloadResourceInFolder(
  url: string,
  folder: string,
  fileName?: string,
  options?: DownloadOptions,
): Promise<string> {
  const answer = await downloadResource(url, options)
  const { resource, responseHeaders } = answer
  const isGif =
    fileName === EPaperImageName.PDF && /^image\/gif\b/i.test(responseHeaders.get('Content-Type') ?? '')
  const name = isGif ? EPaperImageName.GIF : (fileName ?? FileUtils.getFilename(resource))
  try {
    if (isAbsentLayer(name, answer)) await files.write(resource, '')
    else if (!(await beginsAsNamed(name, resource)))
      throw new Error(`Unable to download ${withoutSecrets(url)} and move to ${folder}: it is no ${name}`)
    await needingRoom(() => replace(resource, folder + name))
  } catch (error) {
    deleteLater(resource)
    throw error
  }
  return folder + name
}

/** Gives the names of the archive's entries. With `only`, what it holds outside of these folders is passed over. */
export async function downloadResourceAndUnzipInFolder(
  url: string,
  folder: string,
  options?: DownloadOptions,
  only?: readonly string[],
  most?: number,
): Promise<{ files: string[]; responseHeaders: Headers }> {
  const { resource, responseHeaders, status } = await downloadResource(url, options)
  try {
    const files = await needingRoom(() => FileUtils.unzip(resource, folder, only, most))
    return { files, responseHeaders }
  } catch (error) {
    throw whyNoArchive(url, status, error)
  } finally {
    deleteLater(resource)
  }
}

/** Whoever runs the server would look for a fault in his archive where it has none. */
export function whyNoArchive(url: string, status: number, error: unknown): unknown {
  if (status < HTTP_CODES.BAD_REQUEST) return error
  return new Error(`${withoutSecrets(url)} was answered with status ${status}`, { cause: error })
}

async function fetchMeasured(
  url: string,
  { progressCallback, completionCallback, requestHeaders }: DownloadOptions,
): Promise<FetchResponse> {
  let start = performance.now()
  let kilobits = 0
  try {
    const answer = await FileUtils.fetch(url, {
      requestHeaders,
      progressCallback,
      startCallBack(length) {
        start = performance.now()
        kilobits = (Math.max(0, length) * 8) / BITS_IN_KILOBIT
      },
    })
    const milliseconds = Math.max(1, performance.now() - start)
    const isMeasurable = kilobits >= MEASURABLE.size || milliseconds >= MEASURABLE.time
    completionCallback?.({ speed: isMeasurable ? (kilobits / milliseconds) * 1000 : 0 })
    return answer
  } catch (error) {
    const { name = '' } = error instanceof Error ? error : {}
    if (name === 'QuotaExceededError') throw error
    const { GENERIC_ERROR, TIMEOUT } = DOWNLOAD_ERROR_CODES
    // Of one that is too large, another attempt brings as much.
    throw new DownloadError(name === 'RangeError' ? GENERIC_ERROR : TIMEOUT, messageOf(error))
  }
}

/** Every other status counts as a success: what came with it shows its worth when it is used. */
function failureOf(status: number, headers: Headers): Error | undefined {
  switch (status) {
    case HTTP_CODES.PARTIAL_CONTENT:
      return refusalOf(headers)
    case HTTP_CODES.FORBIDDEN:
      return new Error('Forbidden')
    case HTTP_CODES.INTERNAL_SERVER_ERROR:
      return new DownloadError(DOWNLOAD_ERROR_CODES.GENERIC_ERROR, 'Internal server error')
    case HTTP_CODES.BAD_GATEWAY:
    case HTTP_CODES.SERVICE_UNAVAILABLE:
    case HTTP_CODES.GATEWAY_TIMEOUT:
      return new DownloadError(DOWNLOAD_ERROR_CODES.SERVICE_ERROR, 'Server service/gateway error')
    default:
      return undefined
  }
}

function refusalOf(headers: Headers): DownloadError {
  const params = parseRecord(headers.get('Vm-Validation-Error'))
  return (
    refusalBy(params.invalid, params) ?? new DownloadError(DOWNLOAD_ERROR_CODES.NO_GRANTS, undefined, params)
  )
}

/** Papers without text layers or tiles answer so. The empty file that is kept says that there is nothing to ask for. */
function isAbsentLayer(name: string, { status }: DownloadedResource): boolean {
  const isLayer = name === EPaperImageName.PDF || name === ARCHIVE_ZIP_GRAPH_FILENAME
  return isLayer && status === HTTP_CODES.NOT_FOUND
}

/** Line breaks and the like may come first: readers of such files look through as many bytes. */
const PDF_START = 1024

/** Servers send error pages with a good status too. Pictures are found out when their size is read. */
async function beginsAsNamed(name: string, path: string): Promise<boolean> {
  const beginsWith = async (beginning: string, within = beginning.length) =>
    new TextDecoder('latin1').decode(await files.readBytes(path, within)).includes(beginning)
  if (name.endsWith('.pdf')) return beginsWith('%PDF', PDF_START)
  return name !== ARCHIVE_ZIP_GRAPH_FILENAME || beginsWith('PK')
}

async function replace(from: string, to: string): Promise<void> {
  try {
    await FileUtils.moveFile(from, to)
  } catch {
    await FileUtils.unlink(to).catch(() => {})
    await FileUtils.moveFile(from, to)
  }
}

function deleteLater(path: string): void {
  FileUtils.unlink(path).catch(() => {})
}
