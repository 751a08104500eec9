/** Takes addresses, paths and query strings apart and puts them together again. */

/** The parts of an address. `path` lacks its first "/"; `file` is its last segment when that is a file name. */
export type UrlInfo = {
  protocol: string
  domain: string
  path: string
  file: string
  /** The query, without "?". */
  gets: string
  anchor: string
}

/** Names as they are written, values decoded. */
export type QueryMap = Record<string, string>

export type UrlSegments = Omit<UrlInfo, 'gets'> & {
  baseUrl: string
  getParams: QueryMap
  /** The anchor, read as a query. */
  anchorParams: QueryMap
}

/** Parameters without a value are left out of the query. */
export type QueryParams = Record<string, unknown>

/** A name is what browsers take for one: letters of any script, "_" too. */
export const REGEX_URL =
  /^\s*(?:(?:https?|ftp):\/\/|www\.|ftp\.)[\p{L}\p{M}\d_-]+(?:\.[\p{L}\p{M}\d_-]+)+(?:[/?#].*)?\s*$/imu
const URL_PARTS = /^(?:([a-z]+):\/\/)?([^/?#]*)\/?([^?#]*)\??([^#]*)#?(.*)/
const LONE_SURROGATES = /\p{Surrogate}/gu

export function getUrlInfo(url = ''): UrlInfo {
  const [, protocol = '', domain = '', path = '', gets = '', anchor = ''] = url.match(URL_PARTS) ?? []
  const segment = fileNameFromPath(path)
  return { protocol, domain, path, file: /.\../.test(segment) ? segment : '', gets, anchor }
}

export function segmentUrl(url?: string): UrlSegments {
  const { gets, ...parts } = getUrlInfo(url)
  const { protocol, domain, path, anchor } = parts
  return {
    ...parts,
    baseUrl: `${protocol}://${domain}${path && `/${path}`}`,
    getParams: parseQuerystring(gets),
    anchorParams: parseQuerystring(anchor),
  }
}

export function splitParam(part: string): [name: string, value: string] | undefined {
  const [, name, value = ''] = part.match(/([^=]+)=?(.*)/s) ?? []
  return name === undefined ? undefined : [name, value]
}

/** A name that comes twice keeps its first place and takes the last value. */
export function parseQuerystring(query = '', skipDecoding = false): QueryMap {
  return Object.fromEntries(queryPairs(query, skipDecoding))
}

function queryPairs(query: string, skipDecoding = false): [name: string, value: string][] {
  return query.split('&').flatMap(part => {
    const [name, value] = splitParam(part) ?? []
    if (name === undefined || value === undefined) return []
    return [[name, skipDecoding ? value : decode(value)]]
  })
}

export function getQuerystring(params: QueryParams): string {
  return joinParams(Object.entries(params))
}

function joinParams(params: [name: string, value: unknown][]): string {
  return params
    .filter(([, value]) => value !== undefined && value !== null)
    .map(([name, value]) => `${name}=${encode(String(value))}`)
    .join('&')
}

export { decode as decodeURIComponent, encode as encodeURIComponent }

/** "+" stays what it is, and so does a text that can't be decoded. */
function decode(text: string): string {
  if (!text.includes('%')) return text
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}

/** Half a character, as cutting a text can leave it, makes the browser's own function throw. */
function encode(text: string): string {
  return encodeURIComponent(text.replace(LONE_SURROGATES, '\ufffd'))
}

/** Replaces parameters that are there, and removes those given without a value. The query is encoded anew. */
export function appendParams(url: string, params: QueryParams = {}): string {
  if (Object.keys(params).length === 0) return url
  const { baseUrl, path, file, anchor } = segmentUrl(url)
  const slash = file || path.endsWith('/') ? '' : '/'
  // A record would put names that are numbers first.
  const all = new Map<string, unknown>([...queryPairs(getUrlInfo(url).gets), ...Object.entries(params)])
  return `${baseUrl}${slash}?${joinParams([...all])}${anchor && `#${anchor}`}`
}

/** The other parameters stay as they are written. */
export function removeParams(url: string, names: readonly string[] = []): string {
  if (names.length === 0) return url
  const { baseUrl, anchor } = segmentUrl(url)
  const { gets } = getUrlInfo(url)
  const kept = gets.split('&').filter(part => part && !names.includes(splitParam(part)?.[0] ?? ''))
  const query = kept.join('&')
  return `${baseUrl}${query && `?${query}`}${anchor && `#${anchor}`}`
}

export function getLastPathSegment(text: string, separator = '/'): string {
  return text.split(separator).at(-1) ?? text
}

export function getParentPath(path: string): string {
  return path.slice(0, Math.max(0, path.lastIndexOf('/')))
}

export function fileNameFromPath(path = ''): string {
  return path.slice(path.lastIndexOf('/') + 1)
}

export function removeLastSlash(url: string): string {
  return url.replace(/\/$/, '')
}

export function removeProtocolFromURL(url: string): string {
  return url.replace(/^https?:\/\//, '')
}

/** One line of the text is a web address. Hosts with a port or without a "." don't count. */
export function isUrl(url = ''): boolean {
  return REGEX_URL.test(url)
}

/** Browsers show none in a page that is kept apart from the app. */
export function isPdf(url: string): boolean {
  return /\.pdf$/i.test(segmentUrl(url).path)
}

/** The file name in a "Content-Disposition" header. */
export function getFilenameFromHeader(header = ''): string {
  return header.match(/.*filename="(.*)"/s)?.[1] ?? ''
}
