/**
 * Puts the files that a web document names into the document itself: as values of attributes, and in the `url()` of
 * styles. Only pictures, fonts, styles and scripts are taken in: the app did not write all of the document, and what
 * else lies on the device is none of its business.
 */
import { encodeBase64 } from '../crypto/base64.ts'
import { contentType } from './deviceFiles.ts'

/** In style attributes the quotes around an address are character references. */
const QUOTED = /((?:=|\burl\()\s*)(["']|&quot;|&#39;)(file:\/\/.*?)\2/gis
const UNQUOTED = /((?:=|\burl\()\s*)()(file:\/\/[^\s>)]*)/gi

export async function embedFiles(html: string, addressOf: (fileUrl: string) => string): Promise<string> {
  const matches = [...html.matchAll(QUOTED), ...html.matchAll(UNQUOTED)]
  const named = new Set(matches.map(([, , , url]) => url as string))
  const embedded = new Map<string, string>()
  await Promise.all(Array.from(named, async url => embedded.set(url, await dataAddress(url, addressOf(url)))))

  const embed = (_all: string, before: string, quote: string, url: string) =>
    `${before}${quote}${embedded.get(url)}${quote}`
  return html.replace(QUOTED, embed).replace(UNQUOTED, embed)
}

/** What can't be taken in keeps its address. */
async function dataAddress(url: string, address: string): Promise<string> {
  const type = contentType(url)
  const answer = type ? await fetch(address).catch(() => undefined) : undefined
  if (!answer?.ok) return url
  return `data:${type};base64,${encodeBase64(new Uint8Array(await answer.arrayBuffer()))}`
}
