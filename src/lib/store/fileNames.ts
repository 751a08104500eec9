/**
 * The names of an issue's files, on the device and in requests to the paper's server. An issue that comes with a secret
 * has them encrypted in requests; others are told in the clear, on the CDN with a checksum of the file times.
 */
import { crypto } from '../../host/crypto/Crypto'
import type { PSetup } from '../core/Services'

/** A page's tiles, still packed. */
export const ARCHIVE_ZIP_GRAPH_FILENAME = 'archive.zipgraph'
export const ARCHIVE_ZIP_TEXT_FILENAME = 'archive.ziptext'

/** Years in MS-DOS times count from here. */
const DOS_EPOCH = 1980
const DOS_TIME_LENGTH = 8
const SHORTEST_TIME = 6

type Id = string | number

/** The tile of one box of an article: its picture, or else its text. */
export function getHrImageName(xmlId: Id, boxId: Id, graph: boolean): string {
  return `pag_${xmlId}_${boxId}.${graph ? 'jpg' : 'gif'}`
}

export function getHrGraphImageName(xmlId: Id, boxId: Id): string {
  return getHrImageName(xmlId, boxId, true)
}

export function getHrTextImageName(xmlId: Id, boxId: Id): string {
  return getHrImageName(xmlId, boxId, false)
}

/** An edition's name as it stands in the server's names of files. */
export function normalizeEdition(edition: string): string {
  return edition
    .replace(/&#[a-z\d]+;/gi, '')
    .toLowerCase()
    .replace(/[^a-z\d]/g, '')
}

/**
 * As it stands in names of files on the device. The server's leave out signs and most of the world's letters, which can be what
 * tells two editions apart.
 */
export function editionFileName(edition: string): string {
  const name = normalizeEdition(edition)
  return name && name === edition.toLowerCase() ? name : name + crypto.md5(edition)
}

export function normalizePaperName(paperName: string): string {
  return paperName.replace(/[^a-z\d]/gi, '')
}

/** From where a paper's files come. */
export type FileSource = Pick<PSetup, 'cdnEnabled' | 'cdnServer' | 'cdnVersion'> & {
  /** The setup under which issues' databases are to be fetched. */
  dbDownloadPSetup?: string
}

/** The server can say more about an issue that is opened; else the paper's settings hold. */
export function fileSourceOf({ cdnEnabled, cdnServer, cdnVersion, fileSource }: PSetup): FileSource {
  return { cdnEnabled, cdnServer, cdnVersion, ...fileSource }
}

export function isCDNEnabled(setup: PSetup): boolean {
  const { cdnEnabled, cdnServer } = fileSourceOf(setup)
  return Boolean(cdnEnabled && cdnServer)
}

/**
 * The names, joined and encrypted with the secret: a key part and an IV part with "|" between them. Without both
 * parts they stay legible.
 */
export function encryptFilenames(filenames: readonly string[], secret: string): string {
  const names = filenames.join(',')
  const [keyPart, ivPart] = secret.split('|')
  if (!keyPart || !ivPart) return names
  const encrypted = crypto.aesEncrypt(toBytes(names), digestBytes(keyPart, 32), digestBytes(ivPart, 16))
  return crypto.toBase64(crypto.toBase64(encrypted))
}

/** What the CDN wants beside names in the clear. */
export function getCDNChecksum(setup: PSetup, filetimes: readonly string[]): string | undefined {
  return isCDNEnabled(setup) ? crypto.md5(filetimes.map(time => `,${mtime2Unix(time)}`).join('')) : undefined
}

/** A server's file time, either MS-DOS in hexadecimal or decimal seconds, as an even number of seconds since 1970. */
export function mtime2Unix(mtime: string): string {
  const isDosTime = mtime.length === DOS_TIME_LENGTH
  const seconds = isDosTime ? dosHexTimestamp2Unix(mtime) / 1000 : Number.parseInt(mtime, 10) || 0
  return `${seconds - (seconds % 2)}`.padStart(isDosTime ? 0 : SHORTEST_TIME, '0')
}

/** In milliseconds. */
export function dosHexTimestamp2Unix(dosHex: string): number {
  return dosTimestamp2Unix(Number.parseInt(dosHex, 16))
}

export function dosTimestamp2Unix(dosTimestamp: number): number {
  const bits = (first: number, count: number) => (dosTimestamp >>> first) & (2 ** count - 1)
  return Date.UTC(
    DOS_EPOCH + bits(25, 7),
    bits(21, 4) - 1,
    bits(16, 5),
    bits(11, 5),
    bits(5, 6),
    2 * bits(0, 5),
  )
}

/** The first digits of the text's digest, each as the byte of its character. */
function digestBytes(text: string, length: number): Uint8Array {
  return toBytes(crypto.sha256(text).slice(0, length))
}

function toBytes(text: string): Uint8Array {
  return new TextEncoder().encode(text)
}
