/** Reads a page that the app has fetched by itself: as browsers do, by the character set that the page names. */

/** How far browsers look for it. */
const HEAD = 1024
const CHARSET = /charset\s*=\s*["']?([^\s"';>]+)/i
/** Of old pages, which often name none. */
const OLD = 'windows-1252'

export async function pageText(answer: Response): Promise<string> {
  const bytes = await answer.arrayBuffer()
  const head = new TextDecoder(OLD).decode(bytes.slice(0, HEAD))
  const inPage = head.match(/<meta[^>]+>/gi)?.join('')
  const [, named] = answer.headers.get('Content-Type')?.match(CHARSET) ?? inPage?.match(CHARSET) ?? []
  return decode(bytes, named) ?? decode(bytes) ?? new TextDecoder(OLD).decode(bytes)
}

/** Nothing for a name that no browser knows, and where none is given for what can't be today's. */
function decode(bytes: ArrayBuffer, named?: string): string | undefined {
  try {
    return new TextDecoder(named, { fatal: named === undefined }).decode(bytes)
  } catch {
    return undefined
  }
}
