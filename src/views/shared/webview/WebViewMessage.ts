/** What web pages tell the app: each message is the JSON text of a record. */
import { isRecord, parseJson } from '../../../lib/utils/json'
import { isFileName } from '../../../lib/utils/safePaths'

export type WebViewMessage = {
  /** In upper snake case. Missing in a message that makes no sense. */
  type?: string
  content?: unknown
  /** The page waits for an answer, which has to name this key. */
  asyncKey?: string
  /** A few types carry their values beside the type. */
  [name: string]: unknown
}

/** They name a file of an issue, and any script in a page can send them: an advertisement's, too. */
const ABOUT_FILES = ['SAVE_IMAGE', 'RETRIEVE_IMAGE']
const FILE_NAMES = ['paper', 'issue', 'filename', 'image']

/** Empty for a text that is no message, and for one that reaches for a file outside its issue. */
export function parseWebViewMessage(text: string): WebViewMessage {
  const value = parseJson(text)
  return isMessage(value) && isAllowed(value) ? value : {}
}

function isAllowed({ type = '', content }: WebViewMessage): boolean {
  if (!ABOUT_FILES.includes(type)) return true
  const names = isRecord(content) ? FILE_NAMES.map(name => content[name]) : []
  return names.length > 0 && names.every(name => isText(name) && isFileName(name))
}

function isMessage(value: unknown): value is WebViewMessage {
  return isRecord(value) && [value.type, value.asyncKey].every(name => name === undefined || isText(name))
}

const isText = (value: unknown) => typeof value === 'string'
