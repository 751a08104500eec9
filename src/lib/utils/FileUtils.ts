/** The app's one doorway to the device's files, to transfers, archives and the printer. */
import { crypto } from '../../host/crypto/Crypto'
import { type FileEntry, files } from '../../host/files/Files'
import { print } from '../../host/print/Print'
import { transfer } from '../../host/transfer/Transfer'
import { zip } from '../../host/zip/Zip'
import { timeouts } from '../core/server/timeouts'
import { JSUtils } from './JSUtils'
import { PlatformUtils } from './PlatformUtils'
import { fileNameFromPath } from './strings/addresses'

export type FetchOptions = {
  /** Milliseconds until the server answers, and between two pieces of its answer. */
  timeout?: number
  readTimeout?: number
  /** With the announced length in bytes, -1 when there is none. */
  startCallBack?: (length: number) => void
  progressCallback?: (received: number, length: number) => void
  /** Takes an earlier download of the same address. */
  cacheEnabled?: boolean
  requestHeaders?: Record<string, string>
}

export type FetchResponse = {
  /** The status is -1 and the headers are empty when an earlier download was taken. */
  respInfo: { status: number; headers: Headers }
  /** The temporary file with the answer's body, whatever its status. It belongs to the caller. */
  path: () => string
}

/** A file whose content is sent from the disk. */
export type FileReference = { path: string }
export type UploadPart = { name: string; filename: string; type: string; data: FileReference }

/** Of an answer that comes in pieces. */
const LENGTH_OF_PIECES = 'Length-If-Chunked'

export class FileUtils {
  /** The defaults of `fetch`. */
  static get networkTimeout(): number {
    return timeouts.connection
  }
  /** iOS knows only one limit. */
  static get readTimeout(): number {
    return PlatformUtils.isAndroid() ? timeouts.read : timeouts.connection
  }

  static readonly mainBundleDirectory = files.directories.mainBundle
  static readonly cacheDirectory = files.directories.cache
  static readonly documentDirectory = files.directories.document
  static readonly libraryDirectory = files.directories.library
  static readonly temporaryDirectory = files.directories.temporary
  static readonly picturesDirectory = files.directories.pictures

  static getMainBundleDirectory(): string {
    return PlatformUtils.isIOS() ? FileUtils.mainBundleDirectory : FileUtils.documentDirectory
  }

  /** What "clear cache" clears. */
  static getCacheDirectory(): string {
    return PlatformUtils.isIOS() ? FileUtils.temporaryDirectory : FileUtils.cacheDirectory
  }

  static getDocumentsDirectory(): string {
    return FileUtils.documentDirectory
  }

  /** The app's logic in a downloaded archive. */
  static getBundleFilename(): string {
    return PlatformUtils.isIOS() ? 'index.ios.bundle' : 'android.bundle'
  }

  static readonly exists = files.exists
  static readonly stat = files.stat
  static readonly readDir = files.list
  static readonly mkdir = files.mkdir
  static readonly unlink = files.unlink
  static readonly copyFile = files.copy
  static readonly moveFile = files.move
  static readonly write = files.write

  static readFile(path: string): Promise<string> {
    return files.read(path)
  }

  static readFileBase64(path: string): Promise<string> {
    return files.read(path, 'base64')
  }

  static appendFile(path: string, text: string): Promise<void> {
    return files.append(path, text)
  }

  static async getFiles(directory: string): Promise<string[]> {
    return (await files.list(directory)).map(({ name }) => name)
  }

  /** False also for a directory that can't be listed. */
  static async empty(directory: string): Promise<boolean> {
    const entries = await files.list(directory).catch(() => undefined)
    return entries?.length === 0
  }

  static assetPath(name: string): string {
    return `${FileUtils.mainBundleDirectory}/${name}`
  }

  /** Shows a saved picture to the person, outside the app. */
  static readonly scanFile = files.saveToDevice

  /** The text after the last "/". */
  static readonly getFilename = fileNameFromPath

  /** Fails only when the transfer itself fails; a status of any kind is a result. */
  static async fetch(
    url: string,
    {
      timeout = FileUtils.networkTimeout,
      readTimeout = FileUtils.readTimeout,
      startCallBack,
      progressCallback,
      cacheEnabled = false,
      requestHeaders,
    }: FetchOptions = {},
  ): Promise<FetchResponse> {
    const cached = temporaryPath(url)
    if (cacheEnabled && (await files.exists(cached))) return fetched(cached, -1, new Headers())

    const target = temporaryPath(url + JSUtils.generateId())
    let lengthOfPieces = -1
    const { status, headers } = await transfer.download({
      url,
      target,
      headers: requestHeaders,
      connectTimeout: PlatformUtils.isAndroid() ? timeout : readTimeout,
      readTimeout,
      onStart(length, head) {
        if (length < 0) lengthOfPieces = Number.parseInt(head.get(LENGTH_OF_PIECES) ?? '-1', 10)
        startCallBack?.(Math.max(length, lengthOfPieces))
      },
      onProgress: (received, length) => progressCallback?.(received, length < 0 ? lengthOfPieces : length),
    })
    if (!cacheEnabled || !isComplete(status)) return fetched(target, status, headers)
    await files.move(target, cached)
    return fetched(cached, status, headers)
  }

  /** Whether an answer of this status has the whole file. */
  static readonly isComplete = isComplete

  /** Uploads one file as a form's only field. Whatever its status, the server's answer is a result. */
  static post(url: string, { data, ...part }: UploadPart): Promise<{ status: number; body: string }> {
    return transfer.upload({ url, part: { ...part, path: data.path } })
  }

  static wrap(path: string): FileReference {
    return { path }
  }

  static zip(directory: string, target: string): Promise<void> {
    return zip.zip(directory, target)
  }

  /** Gives the entry names. An archive with an entry that would leave the directory is refused. */
  static readonly unzip = zip.unzip

  /** Missing ones are passed over. */
  static async clearUnusedDownloadedFiles(...paths: string[]): Promise<void> {
    for (const path of paths) await files.unlink(path).catch(() => {})
  }

  static getCacheSize(): Promise<number> {
    return FileUtils.getFolderSize(FileUtils.getCacheDirectory())
  }

  /** Bytes of all files at any depth; a folder that can't be listed counts 0. */
  static async getFolderSize(directory: string): Promise<number> {
    const entries: FileEntry[] = await files.list(directory).catch(() => [])
    const sizes = await Promise.all(
      entries.map(({ path, size, isDirectory }) => (isDirectory ? FileUtils.getFolderSize(path) : size)),
    )
    return sizes.reduce((sum, size) => sum + size, 0)
  }

  static clearCache(): Promise<void> {
    return emptyDirectory(FileUtils.getCacheDirectory())
  }

  /** For the start of the app: nobody is left to use what an earlier run fetched. */
  static clearTemporaryDirectory(): Promise<void> {
    return emptyDirectory(FileUtils.temporaryDirectory)
  }

  /** Gives the name of the print job, which is empty when the reader cancelled. */
  static printHTML(html: string, name: string, printToLetter: boolean, landscape = false): Promise<string> {
    return print.print({ html, name, letter: printToLetter, landscape })
  }

  /** A document's path or address. */
  static printFile(document: string, name: string): Promise<string> {
    return print.print({ document, name })
  }
}

function temporaryPath(source: string): string {
  return `${FileUtils.temporaryDirectory}/${crypto.md5(source)}`
}

/** With status 206 the paper's server refuses, and others send only a part. An earlier download was complete. */
function isComplete(status: number): boolean {
  return status === -1 || (status >= 200 && status < 300 && status !== 206)
}

function fetched(path: string, status: number, headers: Headers): FetchResponse {
  return { respInfo: { status, headers }, path: () => path }
}

/** The cache holds the temporary directory, which the next download needs. */
async function emptyDirectory(directory: string): Promise<void> {
  if (await files.exists(directory)) await files.unlink(directory)
  await files.mkdir(FileUtils.temporaryDirectory)
}
