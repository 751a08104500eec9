/**
 * Puts the files that a web document names into the document itself: as values of attributes, and in the `url()` of
 * styles. Only pictures, fonts and styles are taken in, and only from where the app keeps those of papers: it did not
 * write all of the document, and what else lies on the device is none of its business.
 */
import { PACKAGED_URL } from '../bundle/packagedFiles.ts'
import { encodeBase64 } from '../crypto/base64.ts'
import { devicePath, isWithin } from '../files/devicePath.ts'
import { directories } from '../files/directories.ts'
import { patience } from '../patience.ts'
import { contentType } from './deviceFiles.ts'

/** In style attributes the quotes around an address are character references. */
const QUOTED = /((?:=|\burl\()\s*)(["']|&quot;|&#39;)(file:\/\/.*?)\2/gis
const UNQUOTED = /((?:=|\burl\()\s*)()(file:\/\/[^\s>)]*)/gi

/** It would keep the browser from the picture's own address. */
const MISSING_SOURCE = /\ssrcset=(["'])file:\/\/.*?\1/gis

const EMBEDDED = /^(image|font)\/|^text\/css$/
/** Without the reader's own pictures, and what the app keeps for itself. */
const PLACES = [directories.document, directories.mainBundle, directories.cache]

export async function embedFiles(
  html: string,
  addressOf: (fileUrl: string) => string,
  folders: readonly string[] = PLACES,
): Promise<string> {
  const matches = [...html.matchAll(QUOTED), ...html.matchAll(UNQUOTED)]
  const named = new Set(matches.map(([, , , url]) => url as string))
  const embedded = new Map<string, string>()
  const take = async (url: string) =>
    embedded.set(url, isWithinAny(url, folders) ? await dataAddress(url, addressOf) : url)
  await Promise.all(Array.from(named, take))

  const embed = (_all: string, before: string, quote: string, url: string) =>
    `${before}${quote}${embedded.get(url)}${quote}`
  return html.replace(QUOTED, embed).replace(UNQUOTED, embed).replace(MISSING_SOURCE, '')
}

/**
 * Milliseconds. At a first visit the app's own fonts still come over the network, and a text that lies on the device can be
 * read without them.
 */
const PATIENCE_WITH_FONTS = 1000

/** Each article brings its fonts along. By their present addresses: a file that was written anew has another one. */
const kept = new Map<string, Promise<string>>()

function dataAddress(url: string, addressOf: (fileUrl: string) => string): Promise<string> {
  const address = addressOf(url)
  const known = kept.get(address)
  if (known) return known
  const read = readDataAddress(url, address)
  const isFont = contentType(url)?.startsWith('font/')
  if (!isFont && !url.startsWith(PACKAGED_URL)) return read
  // Once it is late no text waits for it any more; those that follow its coming have it.
  const inTime = isFont ? Promise.race([read, addressWhenLate(url)]) : read
  kept.set(address, inTime)
  read.then(data => (data === url ? kept.delete(address) : kept.set(address, read)))
  return inTime
}

const addressWhenLate = (url: string) =>
  new Promise<string>(resolve => setTimeout(resolve, PATIENCE_WITH_FONTS * patience.factor, url))

/** What can't be taken in keeps its address. */
async function readDataAddress(url: string, address: string): Promise<string> {
  const type = isWithinAny(url, PLACES) ? contentType(url) : undefined
  if (!type || !EMBEDDED.test(type)) return url
  const bytes = await fetch(address)
    .then(answer => (answer.ok ? answer.arrayBuffer() : undefined))
    .catch(() => undefined)
  return bytes ? `data:${type};base64,${encodeBase64(new Uint8Array(bytes))}` : url
}

/** The packaged files are for all documents. */
function isWithinAny(url: string, folders: readonly string[]): boolean {
  if (url.startsWith(PACKAGED_URL)) return true
  try {
    const path = devicePath(url.slice('file://'.length))
    return folders.some(folder => isWithin(path, devicePath(folder)))
  } catch {
    return false
  }
}
